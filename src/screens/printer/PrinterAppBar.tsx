import { useTranslation } from 'react-i18next';
import { StyleSheet, View } from 'react-native';
import { useSafeAreaInsets } from 'react-native-safe-area-context';

import { useUnreadEventCount } from '../../notifications/notificationEvents';
import { usePrinterModel } from '../../printer/model/PrinterModelProvider';
import type { PrinterModel } from '../../printer/model/printerModel';
import { formatTimeAgo } from '../../printer/printerTexts';
import { isActivelyRunning } from '../../printer/commands/printTransitions';
import { useMinuteTick } from '../../printer/useMinuteTick';
import { ProgressiveBlur } from '../../ui/ProgressiveBlur';
import { appBarTopGap, PAGE_MAX_WIDTH, PAGE_SIDE_PADDING, PRINTER_APP_BAR_GAP } from './measures';
import { PrinterHeaderPill, type PrinterHeaderPillProps } from './PrinterHeaderPill';
import { useUnfinishedPrint } from './useUnfinishedPrint';

interface PrinterAppBarProps {
  onAccountPress: () => void;
  onPrinterNamePress: () => void;
}

export function PrinterAppBar({ onAccountPress, onPrinterNamePress }: PrinterAppBarProps) {
  const model = usePrinterModel();
  const { deviceInfo, status, activePrint, heroThumbnailUri, isInitialLoading } = model;
  const unreadCount = useUnreadEventCount();
  return (
    <PrinterAppBarView
      name={deviceInfo.displayName}
      modelName={deviceInfo.printerTypeInfo?.displayName ?? null}
      online={status.online}
      statusLabel={status.labelKey}
      state={status.state}
      unfinished={useUnfinishedPrint()?.result}
      isLoading={isInitialLoading}
      age={useStatusAge(model)}
      thumbnailUri={heroThumbnailUri}
      progressPct={activePrint?.progressPct ?? null}
      hasNotification={unreadCount > 0}
      onPress={onPrinterNamePress}
      onAccountPress={onAccountPress}
    />
  );
}

/** Floats over the page, which scrolls under it. */
export function PrinterAppBarView(pill: PrinterHeaderPillProps) {
  const { top } = useSafeAreaInsets();
  return (
    <ProgressiveBlur pointerEvents="box-none" style={[styles.bar, { paddingTop: appBarTopGap(top) }]}>
      <View pointerEvents="box-none" style={styles.column}>
        <PrinterHeaderPill {...pill} />
      </View>
    </ProgressiveBlur>
  );
}

/** Null while the status can be taken as the printer's present one. */
function useStatusAge({ status, lastUpdatedAt, liveness, source, isRealtimeConnected }: PrinterModel): string | null {
  const { t } = useTranslation();
  const now = useMinuteTick();
  const isCutOff = source === 'nats' && !isRealtimeConnected;
  // A printer tells what changes: one that prints has always something to tell, an idle one may be silent for hours.
  const isSilent = liveness === 'stale' && (source === 'skyhub' || isActivelyRunning(status.state));
  return (isCutOff || isSilent) && status.online && lastUpdatedAt ? formatTimeAgo(lastUpdatedAt, now, t) : null;
}

const styles = StyleSheet.create({
  bar: { position: 'absolute', top: 0, left: 0, right: 0, zIndex: 10, paddingBottom: PRINTER_APP_BAR_GAP },
  column: { width: '100%', maxWidth: PAGE_MAX_WIDTH, alignSelf: 'center', paddingHorizontal: PAGE_SIDE_PADDING },
});
