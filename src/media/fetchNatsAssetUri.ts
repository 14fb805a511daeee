import { beginMediaDownloadProgress, getMediaDownloadProgress } from '../lib/downloadProgress';
import { retry } from '../lib/retry';
import type { NatsObjectStoreReference } from '../protocol/velmarin/devlane/shared/v1/nats_object_store_reference_pb';
import { AssetMissingError, AssetTruncatedError, PrinterUnreachableError } from '../realtime/assets/assetErrors';
import { extForKind, type AssetKind } from '../realtime/assets/printAssets';
import { NatsNotConnectedError } from '../realtime/broker/brokerErrors';
import type { PrinterLink } from '../realtime/commands/usePrinterLink';
import { natsLog } from '../telemetry/appLog';
import { stageMedia, type StagingOptions } from './stageMedia';

const MAX_MISSING_ATTEMPTS = 8;
const MAX_MS_WITHOUT_BYTES = 120_000;
const LARGE_FILE_BYTES = 1_048_576;

export type AssetReference = Pick<NatsObjectStoreReference, 'bucket' | 'name'>;

export type AssetSource = Pick<PrinterLink, 'natsSerial' | 'fetchAssetBytes'>;

interface FetchNatsAssetOptions extends StagingOptions {
  /** Goes on trying while bytes arrive, as is always done for a video. */
  retry?: boolean;
}

/** Gives the file on the device that holds an object of the printer's object store. */
export async function fetchNatsAssetUri(
  printer: AssetSource,
  reference: AssetReference,
  kind: AssetKind = 'thumbnail',
  { retry: isRetried = kind === 'video', ...options }: FetchNatsAssetOptions = {},
): Promise<string> {
  const { bucket, name } = reference;
  if (!name) throw new AssetMissingError('Asset reference missing name');
  const { signal } = options;
  const media = { key: name, identity: `${printer.natsSerial}/${bucket}/${name}`, extension: extForKind(kind) };
  const attempt = (attemptSignal?: AbortSignal) => printer.fetchAssetBytes(reference, { signal: attemptSignal });
  let transfer: { bytes: number; ms: number; endedAt: number } | null = null;

  const uri = await stageMedia(
    media,
    async () => {
      beginMediaDownloadProgress(name);
      const startedAt = Date.now();
      const bytes = await (isRetried
        ? retry(attempt, { signal, maxAttempts: Infinity, retryIf: createRetryRule(name) })
        : attempt(signal));
      const endedAt = Date.now();
      transfer = { bytes: bytes.length, ms: endedAt - startedAt, endedAt };
      return bytes;
    },
    options,
  );
  if (transfer) logLargeFile(kind, transfer);
  return uri;
}

/** An object can be late, but not for ever; a bad link may take as long as it likes while bytes still come. */
export function createRetryRule(name: string, now: () => number = Date.now): (error: Error) => boolean {
  let missingAttempts = 0;
  let mostReceived = -1;
  let lastGrowthAt = now();
  return (error) => {
    if (error instanceof AssetMissingError) {
      missingAttempts += 1;
      return missingAttempts < MAX_MISSING_ATTEMPTS;
    }
    const isPassing =
      error instanceof NatsNotConnectedError ||
      error instanceof PrinterUnreachableError ||
      error instanceof AssetTruncatedError;
    if (!isPassing) return false;
    const received = getMediaDownloadProgress(name)?.received ?? 0;
    if (received > mostReceived) {
      mostReceived = received;
      lastGrowthAt = now();
    }
    return now() - lastGrowthAt < MAX_MS_WITHOUT_BYTES;
  };
}

function logLargeFile(kind: AssetKind, { bytes, ms, endedAt }: { bytes: number; ms: number; endedAt: number }): void {
  if (bytes <= LARGE_FILE_BYTES) return;
  natsLog.log(`staged ${kind} ${bytes}B: transfer ${ms}ms, disk write ${Date.now() - endedAt}ms`);
}
