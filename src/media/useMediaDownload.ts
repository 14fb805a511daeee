import { useCallback, useEffect, useState, useSyncExternalStore } from 'react';

import {
  getMediaDownloadProgress,
  isMediaDownloadComplete,
  isMediaDownloadStalled,
  MEDIA_DOWNLOAD_STALL_MS,
  subscribeMediaDownloadProgress,
  type MediaDownloadProgress,
} from '../lib/downloadProgress';

const RECHECK_DELAY_MS = 50;

export function useMediaDownloadProgress(key: string | null): MediaDownloadProgress | null {
  const read = useCallback(() => (key === null ? null : getMediaDownloadProgress(key)), [key]);
  return useSyncExternalStore(subscribeMediaDownloadProgress, read, read);
}

/** Turns true in time although a stalled download reports nothing. */
export function useMediaDownloadStalled(progress: MediaDownloadProgress | null): boolean {
  const [now, setNow] = useState(() => Date.now());
  const lastProgressAt = progress?.lastProgressAt ?? null;
  const isComplete = isMediaDownloadComplete(progress);

  useEffect(() => {
    if (lastProgressAt === null || isComplete) return undefined;
    const remainingMs = Math.max(0, lastProgressAt + MEDIA_DOWNLOAD_STALL_MS - Date.now());
    const timer = setTimeout(() => setNow(Date.now()), remainingMs + RECHECK_DELAY_MS);
    return () => clearTimeout(timer);
  }, [lastProgressAt, isComplete]);
  return isMediaDownloadStalled(progress, Math.max(now, lastProgressAt ?? 0));
}
