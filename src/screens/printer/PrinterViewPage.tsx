import { useQueryClient } from '@tanstack/react-query';
import { useDeferredValue, useState } from 'react';
import { ScrollView, StyleSheet, View } from 'react-native';

import { NotificationBannerList } from '../../notifications/NotificationBannerList';
import { usePrinterModel } from '../../printer/model/PrinterModelProvider';
import type { PrinterModel } from '../../printer/model/printerModel';
import { PRINTERS_KEY } from '../../skyhub/printers';
import { useRealtimeScreenLoad } from '../../printer/useRealtimeScreenLoad';
import { PAGE_MAX_WIDTH, PAGE_SIDE_PADDING } from '../../ui/page/pageMeasures';
import { scrollPadding } from '../../ui/page/scrollPadding';
import { StatusLastUpdatedText } from './cards/StatusLastUpdatedText';
import { CurrentPrint } from './CurrentPrint';
import { PrinterHero } from './hero/PrinterHero';
import { PAGE_GAP } from './measures';
import { NatsRefreshControl } from '../../printer/NatsRefreshControl';
import { NextPrint } from './NextPrint';
import { NoJobsInQueueCard } from './NoJobsInQueueCard';
import { OfflineNotice } from './OfflineNotice';
import { ThemedRefreshControl } from '../../ui/ThemedRefreshControl';
import { UnfinishedPrintCard } from './UnfinishedPrintCard';
import { PrinterParts } from './PrinterParts';
import { usePrintCommands } from './usePrintCommands';

interface PrinterViewPageProps {
  serial: string;
  onScreen: boolean;
  /** How much of its top and bottom lies under the floating bars. */
  insets: { top: number; bottom: number };
}

/** The current printer from top to bottom: its picture, what needs the user, the prints, and the state of its parts. */
export function PrinterViewPage({ serial, onScreen, insets: { top, bottom } }: PrinterViewPageProps) {
  const queryClient = useQueryClient();
  const model = usePrinterModel();
  const commands = usePrintCommands();
  const [isHeroExpanded, setHeroExpanded] = useState(false);
  const { source, isInitialLoading, queueState } = model;
  // The picture of the print is drawn first, and what lies below it a moment later.
  const showsBody = useDeferredValue(true, false);
  useRealtimeScreenLoad('printer', {
    serial,
    active: onScreen,
    cachedContent: source === 'nats',
    media: 'hero_media',
    context: {
      printerType: model.deviceInfo.printerTypeInfo?.canonicalId ?? null,
      firmwareVersion: model.firmware.currentVersion,
    },
    ready: (isLinkHealthy) =>
      isLinkHealthy &&
      !isInitialLoading &&
      !model.isLoadingPhysicalStatus &&
      !model.isLoadingFinishedPrint &&
      queueState !== 'unknown',
  });

  return (
    <ScrollView
      showsVerticalScrollIndicator={false}
      style={scrollPadding(top, bottom)}
      contentContainerStyle={[styles.content, { paddingTop: top, paddingBottom: bottom }]}
      onScrollBeginDrag={() => setHeroExpanded(false)}
      refreshControl={
        source === 'skyhub' ? (
          <ThemedRefreshControl
            progressViewOffset={top}
            onRefresh={() => queryClient.refetchQueries({ queryKey: PRINTERS_KEY })}
          />
        ) : (
          <NatsRefreshControl progressViewOffset={top} />
        )
      }
      testID="printer-page"
    >
      <PrinterHero serial={serial} onScreen={onScreen} expanded={isHeroExpanded} onExpandedChange={setHeroExpanded} />
      {showsBody && (
        <View style={styles.body}>
          <OfflineNotice />
          <NotificationBannerList notifications={model.notificationEvents} />
          <UnfinishedPrintCard />
          <CurrentPrint commands={commands} />
          <NextPrint commands={commands} />
          {queueState === 'empty' && isIdle(model) && <NoJobsInQueueCard />}
          <PrinterParts />
          <StatusLastUpdatedText />
        </View>
      )}
    </ScrollView>
  );
}

/** The printer could print, and has nothing to show of a print that has ended. */
function isIdle({ activePrint, readiness, status }: PrinterModel): boolean {
  return readiness !== null && status.state !== 'finished' && !activePrint;
}

const styles = StyleSheet.create({
  content: { width: '100%', maxWidth: PAGE_MAX_WIDTH, alignSelf: 'center' },
  body: { gap: PAGE_GAP, paddingTop: PAGE_GAP, paddingHorizontal: PAGE_SIDE_PADDING },
});
