/*
 * Lets a caller wait for the end of a photo request by its guid, with a time limit and an optional
 * signal. observe takes the announcements and either settles the pending wait or keeps them in
 * seen, where a later wait finds them.
 */
import { AbortedError } from '../../lib/aborted';
import type { BroadcastPhotoRequestFinished } from '../../protocol/velmarin/devlane/shared/v1/broadcast_photo_request_finished_pb';

class PhotoRequestTimeoutError extends Error {
  /** The name of the broker client's own time-outs, so that this counts as one. */
  override readonly name = 'TimeoutError';

  constructor(guid: string, timeoutMs: number) {
    super(`Photo request ${guid} not finished within ${timeoutMs}ms`);
  }
}

/** Matches the printer's announcements to the one awaited request, whichever of the two comes first. */
export class PhotoRequestWaiter {
  /**
   * A single slot: a wait must end before the next one begins, or its announcement no longer finds
   * it.
   */
  private pending: { guid: string; finish: (finished: BroadcastPhotoRequestFinished) => void } | null = null;
  private readonly seen = new Map<string, BroadcastPhotoRequestFinished>();

  observe(guid: string, finished: BroadcastPhotoRequestFinished): void {
    if (!guid) return;
    if (this.pending?.guid === guid) this.pending.finish(finished);
    else this.seen.set(guid, finished);
  }

  wait(guid: string, timeoutMs: number, signal?: AbortSignal): Promise<BroadcastPhotoRequestFinished> {
    // Looked up before the signal, so a request already finished resolves even after an abort.
    const seen = this.seen.get(guid);
    if (seen) return Promise.resolve(seen);
    if (signal?.aborted) return Promise.reject(new AbortedError());
    return new Promise((resolve, reject) => {
      // Each of the three outcomes passes through here first, so no timer, listener or pending
      // entry outlives the wait.
      const end = () => {
        clearTimeout(timer);
        signal?.removeEventListener('abort', abort);
        this.pending = null;
      };
      const abort = () => {
        end();
        reject(new AbortedError());
      };
      const timer = setTimeout(() => {
        end();
        reject(new PhotoRequestTimeoutError(guid, timeoutMs));
      }, timeoutMs);
      signal?.addEventListener('abort', abort, { once: true });
      this.pending = {
        guid,
        finish: (finished) => {
          end();
          resolve(finished);
        },
      };
    });
  }
}
