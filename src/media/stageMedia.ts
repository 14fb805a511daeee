import { clearMediaDownloadProgress } from '../lib/downloadProgress';
import { assertFileName, getCachedUri, getCacheGeneration, putAsset, type MediaId } from './assetCache';
import { NoMediaError } from './mediaFailures';
import { canBeMedia } from './mediaType';

export interface StagingOptions {
  signal?: AbortSignal;
  /**
   * For a file that the user asked for himself: waits for a download that a screen has begun, but does not share its
   * failure.
   */
  bypassInflight?: boolean;
}

interface Staging {
  uri: Promise<string>;
  signal?: AbortSignal;
}

class CacheClearedError extends Error {
  override name = 'CacheClearedError';
}

const running = new Map<string, Staging>();

/** The medium's file on the device: the one that is there, or what `download` brings. One download runs for each. */
export async function stageMedia(
  media: MediaId,
  download: () => Promise<Uint8Array>,
  options: StagingOptions = {},
): Promise<string> {
  const { signal, bypassInflight = false } = options;
  // After a sign-out the next user joins no download of the last one.
  const flight = `${getCacheGeneration()} ${media.identity}`;
  const other = running.get(flight);
  if (other) {
    try {
      return await other.uri;
    } catch (error) {
      // That its screen went away says nothing about the medium.
      const wasAbandoned = other.signal?.aborted && !signal?.aborted;
      if (!bypassInflight && !wasAbandoned) throw error;
      if (!bypassInflight) return stageMedia(media, download, options);
    }
  }
  const uri = stage(media, download);
  if (!bypassInflight) {
    running.set(flight, { uri, signal });
    const leave = () => running.delete(flight);
    uri.then(leave, leave);
  }
  return uri;
}

async function stage(media: MediaId, download: () => Promise<Uint8Array>): Promise<string> {
  const generation = getCacheGeneration();
  const cachedUri = await getCachedUri(media);
  if (cachedUri) return cachedUri;
  try {
    assertFileName(media.key);
    const bytes = await download();
    if (generation !== getCacheGeneration()) throw new CacheClearedError('The cache was cleared during the download');
    if (!canBeMedia(bytes)) throw new NoMediaError(media.identity);
    return await putAsset(media, bytes);
  } catch (error) {
    clearMediaDownloadProgress(media.key);
    throw error;
  }
}
