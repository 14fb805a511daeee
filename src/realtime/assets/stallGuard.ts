import { getMediaDownloadProgress } from './downloadProgress';

export class AssetReadStalledError extends Error {
  override name = 'AssetReadStalledError';

  constructor(label: string, ms: number) {
    super(`${label} stalled for ${ms}ms`);
  }
}

export async function raceStall<T>(wait: Promise<T>, ms: number, label: string): Promise<T> {
  let timer: ReturnType<typeof setTimeout> | undefined;
  const stall = new Promise<never>((_, reject) => {
    timer = setTimeout(() => reject(new AssetReadStalledError(label, ms)), ms);
  });
  try {
    return await Promise.race([wait, stall]);
  } finally {
    clearTimeout(timer);
  }
}

/** Ends the wait for a read whose byte count stands still, which never ends by itself when its link was cut. */
export async function guardProgress<T>(key: string, read: Promise<T>, ms: number): Promise<T> {
  const receivedNow = () => getMediaDownloadProgress(key)?.received ?? -1;
  let received = receivedNow();
  let timer: ReturnType<typeof setInterval> | undefined;
  const stall = new Promise<never>((_, reject) => {
    timer = setInterval(() => {
      const next = receivedNow();
      if (next === received) reject(new AssetReadStalledError(`object "${key}" read`, ms));
      received = next;
    }, ms);
  });
  try {
    return await Promise.race([read, stall]);
  } finally {
    clearInterval(timer);
  }
}
