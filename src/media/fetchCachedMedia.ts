import { announcedLength } from '../lib/announcedLength';
import { MediaTooLargeError, readStreamWithProgress } from '../lib/chunkCollector';
import { retry } from '../lib/retry';
import { AssetTruncatedError } from '../realtime/assets/assetErrors';
import { timeRequest } from '../telemetry/requestLog';
import type { MediaId } from './assetCache';
import { remoteMediaId } from './cacheIdentity';
import { MediaFetchError } from './mediaFailures';
import { stageMedia, type StagingOptions } from './stageMedia';

interface FetchMediaOptions extends StagingOptions {
  /** Tries again after failures that can pass. */
  retry?: boolean;
}

/** Gives the file on the device that holds what lies at the address. */
export function fetchCachedMedia(
  url: string,
  { retry: isRetried = false, ...options }: FetchMediaOptions = {},
): Promise<string> {
  const media = remoteMediaId(url);
  const attempt = (signal?: AbortSignal) => download(url, media, signal);
  const { signal } = options;
  return stageMedia(
    media,
    () =>
      timeRequest(
        'media',
        'download',
        null,
        () => (isRetried ? retry(attempt, { signal, retryIf: canPass }) : attempt(signal)),
        ({ length }) => length,
      ),
    options,
  );
}

async function download(url: string, { key, identity }: MediaId, signal?: AbortSignal): Promise<Uint8Array> {
  const response = await fetch(url, { signal });
  if (!response.ok) throw new MediaFetchError(response.status, identity);
  const total = announcedLength(response.headers);
  const bytes = response.body
    ? await readStreamWithProgress(response.body, { key, total })
    : new Uint8Array(await response.arrayBuffer());
  if (total !== null && bytes.length < total) {
    throw new AssetTruncatedError(`download of ${identity} short: ${bytes.length}B of ${total}B`);
  }
  return bytes;
}

function canPass(error: Error): boolean {
  if (error instanceof MediaFetchError) return error.status === 404 || error.status >= 500;
  return !(error instanceof MediaTooLargeError);
}
