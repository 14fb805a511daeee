import type { ReactNode } from 'react';
import { StyleSheet, View } from 'react-native';

import { useTranslation } from '../../i18n/useTranslation';
import { EmptyState } from '../../ui/EmptyState';
import { PageFrame } from '../../ui/page/PageFrame';

interface PrintDetailNoticeProps {
  text: string;
  /** A way on. */
  children?: ReactNode;
  testID: string;
}

/** Stands in place of a print that cannot be shown, and says why. */
export function PrintDetailNotice({ text, children, testID }: PrintDetailNoticeProps) {
  const { t } = useTranslation();
  return (
    <PageFrame title={t('printDetail.title')} backTestID="print-detail-back" testID={testID}>
      <View style={styles.centre}>
        <EmptyState title={text}>{children}</EmptyState>
      </View>
    </PageFrame>
  );
}

const styles = StyleSheet.create({ centre: { flex: 1, justifyContent: 'center' } });
