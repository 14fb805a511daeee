import { create } from '@bufbuild/protobuf';

import { ReplyAbortPrintSchema } from '../../protocol/velmarin/devlane/shared/v1/reply_abort_print_pb';
import { ReplyPausePrintSchema } from '../../protocol/velmarin/devlane/shared/v1/reply_pause_print_pb';
import { ReplyResumePrintSchema } from '../../protocol/velmarin/devlane/shared/v1/reply_resume_print_pb';
import { ReplyStartPrintSchema } from '../../protocol/velmarin/devlane/shared/v1/reply_start_print_pb';
import type { Resolution } from '../../protocol/velmarin/devlane/shared/v1/resolution_pb';
import { EMPTY_LIST } from '../../realtime/broadcasts/jobCollections';
import { useNatsDataStore } from '../../realtime/PrinterNatsProvider';
import { AnalyticsEvent } from '../../telemetry/analytics';
import { queueItemGuidForJob } from '../model/normalizeNats';
import type { NormalizedNotificationEvent } from '../model/normalizedStatus';
import { isJobStarted, isNotificationGone, isPrintAborted, isPrintPaused, isPrintResumed } from './commandEffects';
import { startJob, type JobToStart } from './startJob';
import { usePrinterCommand } from './usePrinterCommand';

/** Where a start or a new queue entry came from, for the analytics. */
export type CommandSource = 'dashboard' | 'suggested' | 'queue' | 'history' | 'favorites' | 'job-detail';

export const useAbortPrint = () =>
  usePrinterCommand({
    operation: 'abort',
    event: AnalyticsEvent.PrinterAbort,
    send: (printer, printGuid: string, options) => printer.abortPrint(printGuid, options),
    effect: { isSeenIn: isPrintAborted, reply: () => create(ReplyAbortPrintSchema) },
  });

export const usePausePrint = () =>
  usePrinterCommand({
    operation: 'pause',
    event: AnalyticsEvent.PrinterPause,
    send: (printer, printGuid: string, options) => printer.pausePrint(printGuid, options),
    effect: { isSeenIn: isPrintPaused, reply: () => create(ReplyPausePrintSchema) },
  });

export const useResumePrint = () =>
  usePrinterCommand({
    operation: 'resume',
    event: AnalyticsEvent.PrinterResume,
    send: (printer, printGuid: string, options) => printer.resumePrint(printGuid, options),
    effect: { isSeenIn: isPrintResumed, reply: () => create(ReplyResumePrintSchema) },
  });

export function useStartJob(source: CommandSource) {
  const store = useNatsDataStore();
  return usePrinterCommand({
    operation: 'start-job',
    event: AnalyticsEvent.PrinterStart,
    properties: { source },
    send: (printer, { jobGuid, queueItemGuid }: JobToStart, options) => {
      const queue = store.getState().printQueue ?? EMPTY_LIST;
      const item = queueItemGuid ?? queueItemGuidForJob(queue, jobGuid);
      return startJob(printer, { jobGuid, queueItemGuid: item }, options);
    },
    effect: {
      isSeenIn: (data, { jobGuid }) => isJobStarted(data, jobGuid),
      reply: () => create(ReplyStartPrintSchema),
    },
  });
}

export const useAddJobToQueue = (source: CommandSource) =>
  usePrinterCommand({
    operation: 'add-to-queue',
    event: AnalyticsEvent.QueueAddJob,
    properties: { source },
    send: (printer, jobGuid: string, options) => printer.addJobToQueue({ jobGuid }, options),
  });

export const useRemoveJobFromQueue = () =>
  usePrinterCommand({
    operation: 'remove-from-queue',
    event: AnalyticsEvent.QueueRemoveJob,
    send: (printer, queueItemGuid: string, options) => printer.removeJobFromQueue(queueItemGuid, options),
  });

export const useDeletePrintFromHistory = () =>
  usePrinterCommand({
    operation: 'delete-from-history',
    event: AnalyticsEvent.HistoryDeletePrint,
    send: (printer, print: { jobGuid: string; printGuid: string }, options) =>
      printer.deletePrintFromHistory(print, options),
  });

export const useSetJobFavorite = () =>
  usePrinterCommand({
    operation: 'set-favorite',
    event: AnalyticsEvent.JobFavorite,
    send: (printer, job: { jobGuid: string; isFavorite: boolean }, options) => printer.setJobFavorite(job, options),
  });

/** Takes whether the platform is clean. */
export const useConfirmBuildPlatform = () =>
  usePrinterCommand({
    operation: 'confirm-build-platform',
    event: AnalyticsEvent.PrinterConfirmBuildPlatform,
    send: (printer, isClean: boolean, options) => printer.confirmBuildPlatform(isClean, options),
  });

/** Takes whether the mixer is in its place. */
export const useConfirmTankMixer = () =>
  usePrinterCommand({
    operation: 'confirm-tank-mixer',
    event: AnalyticsEvent.PrinterConfirmTankMixer,
    send: (printer, isPresent: boolean, options) => printer.confirmTankMixer(isPresent, options),
  });

export const useLaunchFirmwareUpdate = () =>
  usePrinterCommand({
    operation: 'launch-firmware-update',
    event: AnalyticsEvent.PrinterLaunchFirmwareUpdate,
    send: (printer, _: void, options) => printer.launchFirmwareUpdate(options),
  });

export const useCheckForFirmwareUpdate = () =>
  usePrinterCommand({
    operation: 'check-firmware-update',
    event: AnalyticsEvent.PrinterCheckForFirmwareUpdate,
    send: (printer, _: void, options) => printer.checkForFirmwareUpdate(options),
  });

/** Answers a resolution request. A warning is dismissed, whatever the answer. */
export const useResolveResolution = (kind: NormalizedNotificationEvent['type']) =>
  usePrinterCommand({
    operation: 'resolve-notification',
    event: AnalyticsEvent.PrinterResolveNotification,
    send: (printer, answer: { key: string; resolution: Resolution }, options): Promise<unknown> => {
      const { resolveResolution, dismissWarning } = printer;
      return kind === 'resolutionRequest' ? resolveResolution(answer, options) : dismissWarning(answer, options);
    },
    effect: { isSeenIn: isNotificationGone, reply: () => null },
  });
