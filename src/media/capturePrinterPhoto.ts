import { throwIfAborted } from '../lib/aborted';
import { AssetMissingError } from '../realtime/assets/assetErrors';
import { classifyRpcFailure, reportRpcFailure } from '../realtime/commands/rpcFailure';
import type { PrinterLink } from '../realtime/commands/usePrinterLink';
import { AnalyticsEvent, trackEvent } from '../telemetry/analytics';
import { natsLog } from '../telemetry/appLog';
import { writeSnapshot } from './snapshotFiles';

export type PhotoEntryPoint = 'build_platform' | 'mid_print';

/** A printing printer first has to pause. */
const TAKE_PHOTO_TIMEOUT_MS: Record<PhotoEntryPoint, number> = {
  build_platform: 60_000,
  mid_print: 180_000,
};

export interface CapturedPhoto {
  /** A file that belongs to the caller, who deletes it. */
  uri: string;
  capturedAt: Date | null;
}

type PhotoPrinter = Pick<PrinterLink, 'natsSerial' | 'takePhoto' | 'fetchAssetBytes'>;

/** Lets the printer take a photo and brings it onto the device. */
export async function capturePrinterPhoto(
  printer: PhotoPrinter,
  entryPoint: PhotoEntryPoint,
  printerName: string,
  signal?: AbortSignal,
): Promise<CapturedPhoto> {
  const properties = { entry_point: entryPoint, serial: printer.natsSerial };
  const startedAt = Date.now();
  trackEvent(AnalyticsEvent.PrinterPhotoRequested, properties);
  try {
    const { image, capturedAt } = await printer.takePhoto({ timeoutMs: TAKE_PHOTO_TIMEOUT_MS[entryPoint], signal });
    const bytes = await printer.fetchAssetBytes(image, { signal });
    throwIfAborted(signal);
    const uri = writeSnapshot(bytes, printerName);
    trackEvent(AnalyticsEvent.PrinterPhotoSucceeded, { ...properties, duration_ms: Date.now() - startedAt });
    return { uri, capturedAt };
  } catch (error) {
    if (!signal?.aborted) {
      natsLog.warn(`take-photo: ${entryPoint} failed`, error);
      trackEvent(AnalyticsEvent.PrinterPhotoFailed, {
        ...properties,
        duration_ms: Date.now() - startedAt,
        cause: error instanceof AssetMissingError ? 'expired' : classifyRpcFailure(error),
      });
      reportRpcFailure('takePhoto', error, printer.natsSerial);
    }
    throw error;
  }
}
