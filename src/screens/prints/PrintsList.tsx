import { type ReactElement, useMemo } from 'react';
import { StyleSheet, Text, View, type RefreshControlProps } from 'react-native';

import { useTranslation } from '../../i18n/useTranslation';
import { useStartBlockDisplay } from '../../printer/useStartBlockDisplay';
import type { PrintCardRow } from '../../prints/printCardRow';
import { FailedState } from '../../ui/FailedState';
import { RowList } from '../../ui/list/RowList';
import { PAGE_COLUMN } from '../../ui/page/pageMeasures';
import { scrollPadding } from '../../ui/page/scrollPadding';
import { PrintCardSkeletonList } from '../../ui/PrintCardSkeletonList';
import { useThemeColors } from '../../ui/theme/themeStore';
import { fontFamily } from '../../ui/theme/tokens';
import type { PrintList } from './usePrintList';

const keyOf = ({ key }: PrintCardRow) => key;
/** Of a closed card, with its gap. */
const usualHeight = () => 96;

interface PrintsListProps extends Pick<PrintList, 'state'> {
  rows: readonly PrintCardRow[];
  /** Of a list that is known to have no rows. */
  emptyText: string;
  /** Of a list that did not come, although its printer or the service is there. */
  failedText: string;
  /** Another try, where that is the service's to give. */
  onRetry?: () => void;
  renderRow: (row: PrintCardRow) => ReactElement;
  /** Covered by what floats over its end. */
  bottomPad: number;
  refreshControl: ReactElement<RefreshControlProps>;
  testID: string;
}

/** The rows of one list, or why there are none. */
export function PrintsList({ rows, renderRow, bottomPad, refreshControl, testID, ...nothing }: PrintsListProps) {
  const blockOf = useStartBlockDisplay();
  // each is told in a card, with as many lines as it needs
  const blocks = useMemo(
    () => [...new Set(rows.map(({ startBlock }) => startBlock && blockOf(startBlock)?.message))].join(),
    [rows, blockOf],
  );
  return (
    <RowList
      rows={rows}
      keyOf={keyOf}
      usualHeight={usualHeight}
      renderRow={renderRow}
      glides
      holdsPlace
      restsAfter={blocks}
      empty={<NoRows {...nothing} />}
      refreshControl={refreshControl}
      showsVerticalScrollIndicator={false}
      style={scrollPadding(0, bottomPad)}
      contentContainerStyle={[styles.content, { paddingBottom: bottomPad }]}
      testID={testID}
    />
  );
}

type NoRowsProps = Pick<PrintsListProps, 'state' | 'emptyText' | 'failedText' | 'onRetry'>;

function NoRows({ state, emptyText, failedText, onRetry }: NoRowsProps) {
  const { t } = useTranslation();
  const { textMuted } = useThemeColors();
  if (state === 'loading') return <PrintCardSkeletonList />;
  const texts = {
    known: emptyText,
    unreachable: t('queueSheet.notReachable'),
    unavailable: t('queueSheet.unavailableCloud'),
    failed: failedText,
  };
  if (state === 'failed' && onRetry) return <FailedState title={texts.failed} onRetry={onRetry} name="prints" />;
  return (
    <View aria-live="polite" style={styles.nothing}>
      <Text style={[styles.nothingText, { color: textMuted }]}>{texts[state]}</Text>
    </View>
  );
}

const styles = StyleSheet.create({
  content: { ...PAGE_COLUMN, paddingTop: 4 },
  nothing: { alignItems: 'center', paddingHorizontal: 32, paddingVertical: 48 },
  nothingText: { textAlign: 'center', fontFamily: fontFamily.regular, fontSize: 14, lineHeight: 21 },
});
