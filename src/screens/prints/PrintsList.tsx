import { createContext, type ReactElement, use, useEffect, useState } from 'react';
import { FlatList, StyleSheet, Text, View, type RefreshControlProps } from 'react-native';
import Animated, { FadeIn, LinearTransition } from 'react-native-reanimated';

import { useTranslation } from '../../i18n/useTranslation';
import type { PrintCardRow } from '../../prints/printCardRow';
import { FramedButton } from '../../ui/FramedButton';
import { PAGE_COLUMN } from '../../ui/page/pageMeasures';
import { PrintCardSkeletonList } from '../../ui/PrintCardSkeletonList';
import { useThemeColors } from '../../ui/theme/themeStore';
import { fontFamily } from '../../ui/theme/tokens';
import type { PrintList } from './usePrintList';

const MOTION_MS = 350;
const GLIDE = LinearTransition.duration(MOTION_MS);
/** A longer list is scrolled far, and its places stay light. */
const LONGEST_MOVING_LIST = 100;
const APPEAR = FadeIn.duration(MOTION_MS);

interface PrintsListProps extends Pick<PrintList, 'state'> {
  rows: readonly PrintCardRow[];
  /** Of a list that is known to have no rows. */
  emptyText: string;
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
  return (
    <RowMotion value={useIsMoving(rows)}>
      <FlatList
        data={rows}
        renderItem={({ item }) => renderRow(item)}
        keyExtractor={({ key }) => key}
        CellRendererComponent={rows.length > LONGEST_MOVING_LIST ? undefined : Cell}
        ListEmptyComponent={<NoRows {...nothing} />}
        refreshControl={refreshControl}
        showsVerticalScrollIndicator={false}
        initialNumToRender={8}
        maxToRenderPerBatch={2}
        updateCellsBatchingPeriod={16}
        windowSize={4}
        contentContainerStyle={[styles.content, { paddingBottom: bottomPad }]}
        testID={testID}
      />
    </RowMotion>
  );
}

function NoRows({ state, emptyText, onRetry }: Pick<PrintsListProps, 'state' | 'emptyText' | 'onRetry'>) {
  const { t } = useTranslation();
  const { textMuted } = useThemeColors();
  if (state === 'loading') return <PrintCardSkeletonList />;
  const texts = {
    known: emptyText,
    unreachable: t('queueSheet.notReachable'),
    unavailable: t('queueSheet.unavailableCloud'),
    failed: t('queueSheet.historyLoadError'),
  };
  return (
    <View aria-live="polite" style={styles.nothing}>
      <Text style={[styles.nothingText, { color: textMuted }]}>{texts[state]}</Text>
      {state === 'failed' && onRetry && (
        <FramedButton label={t('printerView.retry')} shape="pill" onPress={onRetry} testID="prints-retry" />
      )}
    </View>
  );
}

const RowMotion = createContext(false);

/** True from a change of the rows until they have come to rest. Motion that is always on stops the list while it scrolls. */
function useIsMoving(rows: readonly PrintCardRow[]): boolean {
  const [shown, setShown] = useState({ rows, isMoving: false });
  if (shown.rows !== rows) {
    const isSameList = shown.rows.length > 0 && rows.length > 0;
    const hasMoved = rows.length !== shown.rows.length || rows.some(({ key }, index) => key !== shown.rows[index]?.key);
    setShown({ rows, isMoving: shown.isMoving || (isSameList && hasMoved) });
  }
  const { isMoving } = shown;
  useEffect(() => {
    if (!isMoving) return undefined;
    const timer = setTimeout(() => setShown((last) => ({ ...last, isMoving: false })), MOTION_MS);
    return () => clearTimeout(timer);
  }, [isMoving, rows]);
  return isMoving;
}

type CellProps = React.ComponentProps<typeof Animated.View> & { children?: React.ReactNode };

/** The place of a row: when another one leaves or joins, it glides to where it belongs. */
function Cell({ children, style, onLayout }: CellProps) {
  const isMoving = use(RowMotion);
  return (
    <Animated.View
      entering={isMoving ? APPEAR : undefined}
      layout={isMoving ? GLIDE : undefined}
      onLayout={onLayout}
      style={style}
    >
      {children}
    </Animated.View>
  );
}

const styles = StyleSheet.create({
  content: { ...PAGE_COLUMN, paddingTop: 4 },
  nothing: { alignItems: 'center', gap: 16, paddingHorizontal: 32, paddingVertical: 48 },
  nothingText: { textAlign: 'center', fontFamily: fontFamily.regular, fontSize: 14, lineHeight: 21 },
});
