/** What work fails with that its abort signal has ended. A phone's signals hold no reason and throw nothing. */
export class AbortedError extends Error {
  override name = 'AbortError';

  constructor() {
    super('Aborted');
  }
}

export function throwIfAborted(signal?: AbortSignal): void {
  if (signal?.aborted) throw new AbortedError();
}
