import { AbortedError } from './aborted';

export type ConcurrencyLimit = <T>(task: () => Promise<T>, options?: { signal?: AbortSignal }) => Promise<T>;

/**
 * Runs at most `maxConcurrent` tasks at once, the others first in, first out. An abort takes a waiting task out of the
 * queue; a running task looks after its own signal.
 */
export function createConcurrencyLimit(maxConcurrent: number): ConcurrencyLimit {
  if (!Number.isInteger(maxConcurrent) || maxConcurrent < 1) {
    throw new Error(`maxConcurrent must be a positive integer, got ${maxConcurrent}`);
  }
  const waiting: (() => void)[] = [];
  let running = 0;

  async function runInSlot<T>(task: () => Promise<T>): Promise<T> {
    try {
      return await task();
    } finally {
      const next = waiting.shift();
      if (next) {
        next();
      } else {
        running -= 1;
      }
    }
  }

  return function limit<T>(task: () => Promise<T>, { signal }: { signal?: AbortSignal } = {}): Promise<T> {
    if (signal?.aborted) {
      return Promise.reject(new AbortedError());
    }
    if (running < maxConcurrent) {
      running += 1;
      return runInSlot(task);
    }
    return new Promise<T>((resolve, reject) => {
      const start = () => {
        signal?.removeEventListener('abort', leave);
        runInSlot(task).then(resolve, reject);
      };
      const leave = () => {
        waiting.splice(waiting.indexOf(start), 1);
        reject(new AbortedError());
      };
      signal?.addEventListener('abort', leave, { once: true });
      waiting.push(start);
    });
  };
}
