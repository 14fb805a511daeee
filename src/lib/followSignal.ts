import { AbortedError } from './aborted';

/** A controller that also aborts with the given signal, until it is released. */
export function followSignal(signal: AbortSignal | undefined) {
  const controller = new AbortController();
  const follow = () => controller.abort();
  if (signal?.aborted) follow();
  signal?.addEventListener('abort', follow, { once: true });
  return {
    signal: controller.signal,
    abort: () => controller.abort(),
    release: () => signal?.removeEventListener('abort', follow),
  };
}

/** For an operation that knows no signal, or may never settle: with the abort nobody waits for it any longer. */
export function unlessAborted<T>(operation: Promise<T>, signal: AbortSignal): Promise<T> {
  return new Promise((resolve, reject) => {
    const stop = () => reject(new AbortedError());
    if (signal.aborted) stop();
    signal.addEventListener('abort', stop, { once: true });
    operation.then(resolve, reject).finally(() => signal.removeEventListener('abort', stop));
  });
}
