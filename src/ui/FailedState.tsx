import type { ReactNode } from 'react';
import { StyleSheet, View } from 'react-native';

import { useTranslation } from '../i18n/useTranslation';
import { EmptyState } from './EmptyState';
import { FramedButton } from './FramedButton';
import type { IconGlyph } from './Icon';
import { TOLD_AT_ONCE } from './toldAtOnce';

interface FailedStateProps {
  icon?: IconGlyph;
  /** What went wrong, where more is known than that. */
  title?: string;
  message?: string;
  isRetrying?: boolean;
  onRetry: () => void;
  /** Other ways on: buttons in the shape of a pill. */
  children?: ReactNode;
  /** Begins the test ids: `NAME-failed` and `NAME-retry`. */
  name: string;
}

/** Stands where something would be that could not be loaded, and lets the user try again. */
export function FailedState({ title, isRetrying, onRetry, children, name, ...texts }: FailedStateProps) {
  const { t } = useTranslation();
  return (
    <View {...TOLD_AT_ONCE}>
      <EmptyState title={title ?? t('printerView.somethingWentWrong')} {...texts} testID={`${name}-failed`}>
        <View style={styles.buttons}>
          <FramedButton
            label={t('printerView.retry')}
            shape="pill"
            loading={isRetrying}
            onPress={onRetry}
            testID={`${name}-retry`}
          />
          {children}
        </View>
      </EmptyState>
    </View>
  );
}

const styles = StyleSheet.create({
  buttons: { flexDirection: 'row', flexWrap: 'wrap', justifyContent: 'center', gap: 12, marginTop: 8 },
});
