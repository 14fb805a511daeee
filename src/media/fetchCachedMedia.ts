import { announcedLength } from '../lib/announcedLength';
import { MediaTooLargeError, readStreamWithProgress } from '../lib/chunkCollector';
import { followSignal, unlessAborted } from '../lib/followSignal';
import { retry } from '../lib/retry';
import { SILENCE_MS, watchSilence } from '../lib/watchSilence';
import { AssetTruncatedError } from '../realtime/assets/assetErrors';
import { AssetReadStalledError } from '../realtime/assets/stallGuard';
import { timeRequest } from '../telemetry/requestLog';
import type { MediaId } from './assetCache';
import { remoteMediaId } from './cacheIdentity';
import { MediaFetchError } from './mediaFailures';
import { stageMedia, type StagingOptions } from './stageMedia';

interface FetchMediaOptions extends StagingOptions {
  /** Tries again after failures that can pass, as long as they come quickly. */
  retry?: boolean;
}

/** Gives the file on the device that holds what lies at the address. */
export function fetchCachedMedia(
  url: string,
  { retry: isRetried = false, ...options }: FetchMediaOptions = {},
): Promise<string> {
  const media = remoteMediaId(url);
  const { signal } = options;
  return stageMedia(
    media,
    () =>
      timeRequest(
        'media',
        'download',
        null,
        () => (isRetried ? downloadWithRetries(url, media, signal) : download(url, media, signal)),
        ({ length }) => length,
      ),
    options,
  );
}

/** Somebody waits for it: silence counts over all tries. */
async function downloadWithRetries(url: string, media: MediaId, signal?: AbortSignal): Promise<Uint8Array> {
  let isSilent = false;
  const silence = watchSilence(() => {
    isSilent = true;
  });
  try {
    return await retry((attemptSignal) => download(url, media, attemptSignal, silence.heard), {
      signal,
      retryIf: (error) => !isSilent && canPass(error),
    });
  } finally {
    silence.stop();
  }
}

/** Takes as long as bytes come. */
async function download(
  url: string,
  { key, identity }: MediaId,
  signal?: AbortSignal,
  onBytes?: () => void,
): Promise<Uint8Array> {
  const request = followSignal(signal);
  const silence = watchSilence(request.abort);
  const heard = () => {
    onBytes?.(); // first, so that who waits for several tries knows of the silence that ends this one
    silence.heard();
  };
  try {
    const response = await fetch(url, { signal: request.signal });
    if (!response.ok) throw new MediaFetchError(response.status, identity);
    heard();
    const total = announcedLength(response.headers);
    // On a phone the stream of a body that breaks off at once can stay open for ever, whatever becomes of its request.
    const bytes = response.body
      ? await unlessAborted(readStreamWithProgress(response.body, { key, total, onBytes: heard }), request.signal)
      : new Uint8Array();
    if (total !== null && bytes.length < total) {
      throw new AssetTruncatedError(`download of ${identity} short: ${bytes.length}B of ${total}B`);
    }
    return bytes;
  } catch (error) {
    const isGivenUp = request.signal.aborted && !signal?.aborted;
    throw isGivenUp ? new AssetReadStalledError(`download of ${identity}`, SILENCE_MS) : error;
  } finally {
    silence.stop();
    request.release();
  }
}

function canPass(error: Error): boolean {
  if (error instanceof MediaFetchError) return error.status === 404 || error.status >= 500;
  return !(error instanceof MediaTooLargeError);
}
