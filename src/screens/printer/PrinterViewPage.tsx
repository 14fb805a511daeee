/*
 * Draws the scrolling page of one printer and holds what its sections share: the expanded hero,
 * the print commands, the suggestions, and a height kept in reserve while a suggested job starts.
 * The hero comes with the first render, the body with a deferred one. During a start the current
 * and next print give way to a morph, whose target height first fixes the page's minimum height
 * and then goes to the suggestions. `arrangementOf` sums up model and suggestions in a string, by
 * which the resting area can tell that its controls have changed.
 */
import { useQueryClient } from '@tanstack/react-query';
import { useDeferredValue, useRef, useState } from 'react';
import { Platform, ScrollView, StyleSheet } from 'react-native';

import { NotificationBannerList } from '../../notifications/NotificationBannerList';
import type { PrinterModel } from '../../printer/model/printerModel';
import { usePrinterModel } from '../../printer/model/PrinterModelProvider';
import { PRINTERS_KEY } from '../../skyhub/printers';
import { useRealtimeScreenLoad } from '../../printer/useRealtimeScreenLoad';
import { PAGE_COLUMN, PAGE_SIDE_PADDING } from '../../ui/page/pageMeasures';
import { scrollPadding } from '../../ui/page/scrollPadding';
import { StatusLastUpdatedText } from './cards/StatusLastUpdatedText';
import { CurrentPrint } from './CurrentPrint';
import { PrinterHero } from './hero/PrinterHero';
import { PAGE_GAP } from './measures';
import { NatsRefreshControl } from '../../printer/NatsRefreshControl';
import { NextPrint } from './NextPrint';
import { NoJobsInQueueCard } from './NoJobsInQueueCard';
import { OfflineNotice } from './OfflineNotice';
import { RestingArea } from '../../ui/RestingArea';
import { ThemedRefreshControl } from '../../ui/ThemedRefreshControl';
import { UnfinishedPrintCard } from './UnfinishedPrintCard';
import { isAtWork, PrinterParts } from './PrinterParts';
import { SuggestedJobs } from './suggested/SuggestedJobs';
import { SuggestedStartMorph } from './suggested/SuggestedStartMorph';
import { type SuggestionsOfPage, useSuggestions } from './suggested/useSuggestions';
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
  // Takes no serial, so the provider above must hold the same printer as the `serial` prop, which
  // goes to the hero, the load measurement and the refetch key.
  const model = usePrinterModel();
  const commands = usePrintCommands();
  const [isHeroExpanded, setHeroExpanded] = useState(false);
  const foldHero = () => setHeroExpanded(false);
  const { source, isInitialLoading, queueState, actions } = model;
  const suggestions = useSuggestions();
  // `start` is null unless a suggested job is being started; `CurrentPrint` and `NextPrint` stay
  // away for as long as it is set.
  const { start, refs, motion } = suggestions;
  // 0 reserves nothing. If the content is 1400 high when the morph reports its target height, this
  // becomes 1400, and the page keeps that height though its content shrinks.
  const [minHeight, setMinHeight] = useState(0);
  // The room that a started job has left at the page's end goes when the page moves anyway, or has filled it.
  const hasSpareRoom = minHeight > 0 && !start;
  // Set during render, so that React renders again before it draws the children with the old
  // height. The new 0 makes `hasSpareRoom` false, which ends the repetition.
  if (hasSpareRoom && !isAtWork(model)) setMinHeight(0);
  const dropSpareRoom = () => hasSpareRoom && setMinHeight(0);
  // A ref, since a new height alone needs no render: it is read when the morph reports its target.
  const height = useRef(0);
  // Handed to the resting area as `moveRef`; null until the body has been drawn, hence the
  // optional call.
  const moveBody = useRef<() => void>(null);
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
    // All of these must hold at once: a healthy link with a queue that is still `unknown` does not
    // yet count as a loaded screen.
    ready: (isLinkHealthy) =>
      isLinkHealthy &&
      !isInitialLoading &&
      !model.isLoadingPhysicalStatus &&
      !model.isLoadingFinishedPrint &&
      queueState !== 'unknown' &&
      suggestions.isReady,
  });

  // A drag folds the hero at its start but gives up the spare room only at its end, so that the
  // page keeps its height during the drag. On the web both happen in `onScroll`, attached only
  // while there is something to fold or drop.
  return (
    <ScrollView
      showsVerticalScrollIndicator={false}
      style={scrollPadding(top, bottom)}
      contentContainerStyle={[styles.content, { paddingTop: top, paddingBottom: bottom, minHeight }]}
      onScrollBeginDrag={foldHero}
      onScrollEndDrag={dropSpareRoom}
      // browsers tell of no drag
      onScroll={
        Platform.OS === 'web' && (isHeroExpanded || hasSpareRoom)
          ? () => {
              foldHero();
              dropSpareRoom();
            }
          : undefined
      }
      onContentSizeChange={(_, contentHeight) => {
        height.current = contentHeight;
        moveBody.current?.();
      }}
      scrollEnabled={!motion.isMoving}
      refreshControl={
        source === 'skyhub' ? (
          <ThemedRefreshControl
            progressViewOffset={top}
            onRefresh={() => {
              // a new photo of its camera takes too long to be waited for
              void queryClient.refetchQueries({ queryKey: [...PRINTERS_KEY, serial] }, { cancelRefetch: false });
              // The refresh control gets this promise alone. Without `exact` the key would match
              // by prefix and take in the printer's own queries too, with the slow photo.
              return queryClient.refetchQueries({ queryKey: PRINTERS_KEY, exact: true });
            }}
          />
        ) : (
          <NatsRefreshControl progressViewOffset={top} />
        )
      }
      testID="printer-page"
    >
      <PrinterHero
        serial={serial}
        onScreen={onScreen}
        expanded={isHeroExpanded}
        onExpandedChange={setHeroExpanded}
        suggestion={suggestions.hero}
        awaitsSuggestion={!suggestions.isReady}
      />
      {showsBody && (
        <RestingArea
          of={arrangementOf(model, suggestions)}
          moveRef={moveBody}
          ref={refs.body}
          collapsable={false}
          style={styles.body}
        >
          <OfflineNotice />
          <NotificationBannerList notifications={model.notificationEvents} disabled={!actions.canCommand} />
          <UnfinishedPrintCard />
          {!start && <CurrentPrint commands={commands} isReplaced={!suggestions.isReady} />}
          {!start && <NextPrint commands={commands} />}
          {suggestions.isShown && <SuggestedJobs suggestions={suggestions} />}
          {suggestions.isNothingToDo && <NoJobsInQueueCard />}
          <PrinterParts isStarting={start !== null} motion={motion} below={refs.below}>
            <StatusLastUpdatedText />
          </PrinterParts>
          {start?.way && (
            <SuggestedStartMorph
              print={start.print}
              from={start.way.from}
              to={start.way.to}
              showControls={model.supportsRealtime}
              progress={motion.progress}
              onTargetHeight={(targetHeight) => {
                // The page becomes shorter when the card lands, and must not jump under the finger.
                setMinHeight(height.current);
                suggestions.move(targetHeight);
              }}
            />
          )}
        </RestingArea>
      )}
    </ScrollView>
  );
}

/** With each change of it, other controls stand below the picture, or the same ones elsewhere or for another print. */
function arrangementOf(model: PrinterModel, { start, prints, isShown, isNothingToDo }: SuggestionsOfPage): string {
  const { status, activePrint, lastPrint, nextPrint, notificationEvents } = model;
  const { coverClosed, buildPlatform, tank, firmware } = model;
  // Only the first notification counts; with none, `question` is undefined and both its entries
  // read null in the JSON.
  const [question] = notificationEvents;
  // A string, because equal contents must compare as equal though the arrays are new each time.
  // `tank !== null` has its own entry, since the fields of a missing tank and unset fields would
  // both read null. Suggestions that are not shown give `false`, so a change among them does not
  // alter the result.
  return JSON.stringify([
    [model.serial, status.state, model.offlineCause, model.isDegraded, coverClosed, buildPlatform],
    [tank !== null, tank?.latched, tank?.mixerState, firmware.availableVersion, firmware.updateInProgress !== null],
    [activePrint?.guid, lastPrint?.guid, lastPrint?.outcome, question?.key, question?.options],
    [nextPrint?.jobGuid, nextPrint?.canStart, nextPrint?.startBlockReason, nextPrint?.startBlockWarning],
    [start !== null, isNothingToDo, isShown && prints.map(({ jobGuid }) => jobGuid)],
  ]);
}

const styles = StyleSheet.create({
  content: PAGE_COLUMN,
  body: { gap: PAGE_GAP, paddingTop: PAGE_GAP, paddingHorizontal: PAGE_SIDE_PADDING },
});
