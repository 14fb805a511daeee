/*
 * Turns the shared record of download progress into React state: one hook follows the progress of
 * a key, and the other weighs that progress against the clock to tell whether the download has
 * stalled.
 */
import { useCallback, useSyncExternalStore } from 'react';

import {
  getMediaDownloadProgress,
  isMediaDownloadStalled,
  subscribeMediaDownloadProgress,
  type MediaDownloadProgress,
} from '../lib/downloadProgress';
import { useClock } from '../platform/clock';

export function useMediaDownloadProgress(key: string | null): MediaDownloadProgress | null {
  // A hook cannot be skipped, so a null key still subscribes but reads null.
  const read = useCallback(() => (key === null ? null : getMediaDownloadProgress(key)), [key]);
  return useSyncExternalStore(subscribeMediaDownloadProgress, read, read);
}

/** Turns true in time although a stalled download reports nothing. */
export function useMediaDownloadStalled(progress: MediaDownloadProgress | null): boolean {
  return useClock((now) => isMediaDownloadStalled(progress, now));
}
