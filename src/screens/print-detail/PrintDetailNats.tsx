/*
 * Joins what the printer broadcasts about a job or run with the actions open to the user.
 * `useRunInView` settles what is in view and `useDetailActions` builds on its run guid. The two
 * also feed each other: a start announces its run through `expectRun`, and a deletion sets
 * `isLeaving`, which goes back into the view. From the result the component renders the service's
 * record, a notice, a skeleton or the full detail.
 */
import { useIsFocused } from '@react-navigation/native';
import { useState } from 'react';

import { useTranslation } from '../../i18n/useTranslation';
import { useStagedNatsAsset } from '../../media/useNatsAsset';
import { getPrinterTypeInfo } from '../../printer/catalogue/printerTypes';
import { useNatsPrintQueue } from '../../realtime/broadcasts/useNatsData';
import { usePrinterLink } from '../../realtime/commands/usePrinterLink';
import { usePrinterModel } from '../../printer/model/PrinterModelProvider';
import { natsPrintSuccessVote, queueItemGuidForJob } from '../../printer/model/normalizeNatsPrints';
import { pickAssetRefs } from '../../realtime/assets/printAssets';
import { useRealtimeScreenLoad } from '../../printer/useRealtimeScreenLoad';
import { useResolvePrintVote } from '../../prints/usePrintVote';
import type { SkyhubPrinter } from '../../skyhub/printers';
import { PendingConfirmTray } from '../../ui/popup/PendingConfirmTray';
import { NatsHero } from './NatsHero';
import { fromNats, isTerminalState } from './printDetailData';
import { PrintDetailNotice } from './PrintDetailNotice';
import { PrintDetailSkeleton } from './PrintDetailSkeleton';
import { PrintDetailSkyhub } from './PrintDetailSkyhub';
import { PrintDetailView } from './PrintDetailView';
import { useDetailActions } from './useDetailActions';
import { useRunInView } from './useRunInView';

export interface PrintDetailNatsProps {
  jobGuid: string;
  /** Null for a job that has not run. */
  printGuid: string | null;
  /** The entry of the queue that the user has opened. Without it the first one that holds the job counts. */
  queueItemGuid?: string;
  /** The current printer, whose job it is. */
  printer: SkyhubPrinter;
  showHero: boolean;
}

/** A job or print as its printer tells of it, with all that the printer can be asked to do about it. */
export function PrintDetailNats({ jobGuid, printGuid, queueItemGuid, printer, showHero }: PrintDetailNatsProps) {
  const { t } = useTranslation();
  const isFocused = useIsFocused();
  const { serial } = printer;
  const printerType = getPrinterTypeInfo(printer.machine_type_id);
  const link = usePrinterLink();
  const model = usePrinterModel();
  // Kept here because `useRunInView` needs it before `useDetailActions`, which sets it, has been
  // called.
  const [isLeaving, setIsLeaving] = useState(false);
  const { shown, isMissing, runGuid, liveStatus, expectRun } = useRunInView({
    jobGuid,
    askedRunGuid: printGuid,
    queueItemGuid,
    isLeaving,
  });
  const waitingItemGuid = queueItemGuidForJob(useNatsPrintQueue(), jobGuid, queueItemGuid);
  // An entry that the user opened keeps its guid here even after it has left the queue, so an
  // action cannot slip to another entry of the same job. `isQueued` tells separately whether an
  // entry still waits: with `first` opened and just `second` left, it is false.
  const actions = useDetailActions({
    serial,
    jobGuid,
    runGuid,
    queueItemGuid: queueItemGuid ?? waitingItemGuid,
    isQueued: waitingItemGuid !== undefined,
    expectRun,
    onLeaving: setIsLeaving,
  });
  const assets = pickAssetRefs(shown?.job ?? null, shown?.print ?? null);
  const image = useStagedNatsAsset(assets.thumbnail);
  const resolveVote = useResolvePrintVote(serial, jobGuid);
  const isTakenFromService = isMissing && runGuid !== null;

  // Has to stand above the early returns, since hooks must run in the same order on every render.
  // It is inactive when the service's view takes over.
  useRealtimeScreenLoad('print_detail', {
    active: isFocused && !isTakenFromService,
    serial,
    // The thumbnail holds up readiness only where the hero is shown.
    ready: (isLinkHealthy) => isLinkHealthy && shown !== null && !(showHero && image.isLoading),
    failReason: isMissing ? 'not_found' : null,
    cachedContent: shown !== null,
    media: 'hero_media',
    context: { printerType: printerType?.canonicalId },
  });

  // A known run may still have a record with the service, which gets the text in case it has none.
  // A job without a run has no other source. The link decides between not found and unreachable.
  if (isMissing) {
    const text = link?.isConnected ? t('printDetail.notFound') : t('printDetail.unavailableOffline');
    return runGuid ? (
      <PrintDetailSkyhub printRunGuid={runGuid} showHero={showHero} withoutRecord={text} />
    ) : (
      <PrintDetailNotice text={text} testID="print-detail-missing" />
    );
  }
  // Neither missing nor shown: the broadcasts have not settled it yet.
  if (!shown) return <PrintDetailSkeleton showHero={showHero} />;

  // `||` also lets the serial stand in for an empty display name.
  const data = fromNats({
    ...shown,
    liveStatus,
    printerName: model.deviceInfo.displayName || serial,
    hasTimelapse: assets.video !== null,
    t,
  });
  // `toldAt` is set only when the model is old and the print is neither over nor queued, since
  // only a running print's details go stale.
  return (
    <>
      <PrintDetailView
        data={data}
        hero={
          showHero && (
            <NatsHero
              data={data}
              assets={assets}
              mediaContext={{ serial, printerType: printerType?.canonicalId ?? null, transport: 'nats' }}
              hasCoarseRemainingTime={printerType?.hasCoarseRemainingTime}
              toldAt={
                model.isOld && !isTerminalState(data.state) && data.state !== 'queued' ? model.lastUpdatedAt : null
              }
            />
          )
        }
        vote={{
          serial,
          printRunGuid: runGuid,
          source: 'nats',
          serverVote: natsPrintSuccessVote(shown.print),
          resolveVote,
        }}
        {...actions.offered}
      />
      <PendingConfirmTray pending={actions.question} onDone={actions.dropQuestion} />
    </>
  );
}
