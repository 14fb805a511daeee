import { getMediaDownloadProgress } from '../../lib/downloadProgress';
import { inTime } from '../../lib/inTime';

export class AssetReadStalledError extends Error {
  override name = 'AssetReadStalledError';

  constructor(label: string, ms: number) {
    super(`${label} stalled for ${ms}ms`);
  }
}

export function raceStall<T>(wait: Promise<T>, ms: number, label: string): Promise<T> {
  return inTime(wait, ms, () => {
    throw new AssetReadStalledError(label, ms);
  });
}

/** Ends the wait for a read whose byte count stands still, which never ends by itself when its link was cut. */
export async function guardProgress<T>(key: string, read: Promise<T>, ms: number): Promise<T> {
  const receivedNow = () => getMediaDownloadProgress(key)?.received ?? -1;
  const ended = read.then((value) => ({ value }));
  for (let received = receivedNow(); ; received = receivedNow()) {
    const end = await inTime(ended, ms, () => null);
    if (end) return end.value;
    if (receivedNow() === received) throw new AssetReadStalledError(`object "${key}" read`, ms);
  }
}
