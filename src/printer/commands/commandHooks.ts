import type { NormalizedNotificationEvent } from '../model/normalizedStatus';
import { usePrinterCommand } from './usePrinterCommand';

/** Where a start or a new queue entry came from, for the analytics. */
export type CommandSource = 'dashboard' | 'suggested' | 'queue' | 'history' | 'favorites' | 'job-detail';

// What each one takes and does stands in commandTable.ts.
export const useAbortPrint = () => usePrinterCommand('abort');
export const usePausePrint = () => usePrinterCommand('pause');
export const useResumePrint = () => usePrinterCommand('resume');
export const useRemoveJobFromQueue = () => usePrinterCommand('remove-from-queue');
export const useDeletePrintFromHistory = () => usePrinterCommand('delete-from-history');
export const useSetJobFavorite = () => usePrinterCommand('set-favorite');
export const useConfirmBuildPlatform = () => usePrinterCommand('confirm-build-platform');
export const useConfirmTankMixer = () => usePrinterCommand('confirm-tank-mixer');
export const useLaunchFirmwareUpdate = () => usePrinterCommand('launch-firmware-update');
export const useCheckForFirmwareUpdate = () => usePrinterCommand('check-firmware-update');
export const useAddJobToQueue = (source: CommandSource) =>
  usePrinterCommand('add-to-queue', { properties: { source } });

export const useStartJob = (source: CommandSource) => usePrinterCommand('start-job', { properties: { source } });

/** Answers a resolution request. A warning is dismissed, whatever the answer. */
export const useResolveResolution = (kind: NormalizedNotificationEvent['type']) =>
  usePrinterCommand(kind === 'resolutionRequest' ? 'resolve-notification' : 'dismiss-warning');
