import type { ReactNode } from 'react';
import { StyleSheet, View } from 'react-native';

import { useTranslation } from '../../i18n/useTranslation';
import { EmptyState } from '../../ui/EmptyState';
import { FailedState } from '../../ui/FailedState';
import { PageFrame } from '../../ui/page/PageFrame';

interface PrintDetailNoticeProps {
  text: string;
  /** For what may work at another time. */
  onRetry?: () => void;
  isRetrying?: boolean;
  /** Another way on than to try again. */
  children?: ReactNode;
  testID: string;
}

/** Stands in place of a print that cannot be shown, and says why. */
export function PrintDetailNotice({ text, onRetry, isRetrying, children, testID }: PrintDetailNoticeProps) {
  const { t } = useTranslation();
  return (
    <PageFrame title={t('printDetail.title')} backTestID="print-detail-back" testID={testID}>
      <View style={styles.centre}>
        {onRetry ? (
          <FailedState title={text} isRetrying={isRetrying} onRetry={onRetry} name="print-detail">
            {children}
          </FailedState>
        ) : (
          <EmptyState title={text} />
        )}
      </View>
    </PageFrame>
  );
}

const styles = StyleSheet.create({ centre: { flex: 1, justifyContent: 'center' } });
