/*
 * Gathers what the header pill shows about the printer and lays it over the top of the page. The
 * outer component reads the model, the age of the status and the count of unread events, and
 * passes them as plain props to a view that only adds the safe area and the blur. The three press
 * handlers go through untouched.
 */
import { memo } from 'react';
import { StyleSheet, View } from 'react-native';
import { useSafeAreaInsets } from 'react-native-safe-area-context';

import { useUnreadEventCount } from '../../skyhub/events';
import { usePrinterModel } from '../../printer/model/PrinterModelProvider';
import { useStatusAge } from '../../printer/useStatusAge';
import { PAGE_COLUMN, PAGE_SIDE_PADDING, topGap } from '../../ui/page/pageMeasures';
import { ProgressiveBlur } from '../../ui/ProgressiveBlur';
import { PRINTER_APP_BAR_GAP } from './measures';
import { PrinterHeaderPill, type PrinterHeaderPillProps } from './PrinterHeaderPill';

/**
 * The outer component is memoized, so these handlers should keep their identity between renders of
 * the page; a new function each time would render the bar again with it.
 */
interface PrinterAppBarProps {
  onAccountPress: () => void;
  onPrinterNamePress: () => void;
  onTimelapsesPress?: () => void;
}

/** Follows the printer alone, not what moves around it. */
export const PrinterAppBar = memo(function PrinterAppBar({
  onAccountPress,
  onPrinterNamePress,
  onTimelapsesPress,
}: PrinterAppBarProps) {
  // Changes in the model render the bar in spite of the memo, which compares props only.
  const model = usePrinterModel();
  const { deviceInfo, status, activePrint, lastPrint, heroThumbnailUri, isInitialLoading } = model;
  const unreadCount = useUnreadEventCount();
  return (
    <PrinterAppBarView
      name={deviceInfo.displayName}
      modelName={deviceInfo.printerTypeInfo?.displayName ?? null}
      online={status.online}
      offlineCause={model.offlineCause}
      statusLabel={status.labelKey}
      state={status.state}
      lastOutcome={(lastPrint ?? activePrint)?.outcome}
      isLoading={isInitialLoading}
      age={useStatusAge(model)}
      thumbnailUri={heroThumbnailUri}
      progressPct={activePrint?.progressPct ?? null}
      hasNotification={unreadCount > 0}
      onPress={onPrinterNamePress}
      onAccountPress={onAccountPress}
      onTimelapsesPress={onTimelapsesPress}
    />
  );
});

/** Floats over the page, which scrolls under it. */
function PrinterAppBarView(pill: PrinterHeaderPillProps) {
  const { top } = useSafeAreaInsets();
  // With box-none on the blur and on the column, touches that miss the pill reach the page
  // beneath.
  return (
    <ProgressiveBlur pointerEvents="box-none" style={[styles.bar, { paddingTop: topGap(top) }]}>
      <View pointerEvents="box-none" style={styles.column}>
        <PrinterHeaderPill {...pill} />
      </View>
    </ProgressiveBlur>
  );
}

/**
 * The column repeats the page's own width and side padding, which lines the pill up with the
 * content below.
 */
const styles = StyleSheet.create({
  bar: { position: 'absolute', top: 0, left: 0, right: 0, zIndex: 10, paddingBottom: PRINTER_APP_BAR_GAP },
  column: { ...PAGE_COLUMN, paddingHorizontal: PAGE_SIDE_PADDING },
});
