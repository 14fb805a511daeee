import { createListeners } from '../lib/listeners';
import type { CapturedPhoto } from './capturePrinterPhoto';
import { deleteSnapshot } from './snapshotFiles';

export type PhotoState =
  | { phase: 'idle' | 'capturing' | 'failed'; uri: null; capturedAt: null }
  | { phase: 'ready'; uri: string; capturedAt: Date | null };

const withoutPhoto = (phase: 'idle' | 'capturing' | 'failed'): PhotoState => ({ phase, uri: null, capturedAt: null });
const IDLE = withoutPhoto('idle');

/** Holds one photo at most. Its file lives as long as it is shown, unless `remove` has a reason to keep it. */
export function createPhotoHolder(remove: (uri: string) => void = deleteSnapshot) {
  const { subscribe, notify } = createListeners();
  let state = IDLE;
  let capture: AbortController | null = null;

  function replace(next: PhotoState): void {
    if (state.uri !== null) remove(state.uri);
    state = next;
    notify();
  }

  function reset(): void {
    capture?.abort();
    capture = null;
    if (state !== IDLE) replace(IDLE);
  }

  return {
    getState: () => state,

    subscribe,

    /** Takes the place of an earlier photo, and of one that is still being taken. */
    async take(takePhoto: (signal: AbortSignal) => Promise<CapturedPhoto>): Promise<void> {
      capture?.abort();
      const own = new AbortController();
      capture = own;
      replace(withoutPhoto('capturing'));
      const photo = await takePhoto(own.signal).catch(() => null); // reported where it failed
      if (capture !== own) {
        if (photo) deleteSnapshot(photo.uri);
        return;
      }
      capture = null;
      replace(photo ? { phase: 'ready', ...photo } : withoutPhoto('failed'));
    },

    reset,
  };
}
