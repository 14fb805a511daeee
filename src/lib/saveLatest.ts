interface Change<Value> {
  value: Value;
  save: (value: Value) => Promise<unknown>;
  /** Runs once for a series of failures. */
  onFailure: (error: unknown) => void;
}

const FIRST_PAUSE_MS = 2000;
const LONGEST_PAUSE_MS = 60_000;

/**
 * Brings the last of several changes to a service: one request at a time, and again after a failure, with growing pauses.
 * It goes on when the screen that made the change has gone.
 */
export function createLatestSaver<Value>() {
  let wanted: Change<Value> | null = null;
  let timer: ReturnType<typeof setTimeout> | undefined;
  let isSaving = false;
  let failures = 0;
  let generation = 0;

  function saveIn(delayMs: number) {
    clearTimeout(timer);
    timer = setTimeout(() => void save(), delayMs);
  }

  async function save() {
    if (!wanted || isSaving) return;
    clearTimeout(timer);
    const change = wanted;
    const begunIn = generation;
    let failure: { error: unknown } | null = null;
    isSaving = true;
    try {
      await change.save(change.value);
    } catch (error) {
      failure = { error };
    }
    if (generation !== begunIn) return;
    isSaving = false;
    if (failure && failures === 0) change.onFailure(failure.error);
    failures = failure ? failures + 1 : 0;
    if (!failure && wanted === change) wanted = null;
    if (wanted) saveIn(failure ? Math.min(FIRST_PAUSE_MS * 2 ** (failures - 1), LONGEST_PAUSE_MS) : 0);
  }

  return {
    /** Saves after the delay, unless another change comes before. */
    change(next: Change<Value>, delayMs: number) {
      wanted = next;
      saveIn(delayMs);
    },
    /** Saves what waits for its delay now. */
    flush: () => void save(),
    /** What has not reached the service yet. */
    pending: () => wanted?.value,
    /** Drops everything: it was another user's. */
    reset() {
      generation += 1;
      clearTimeout(timer);
      wanted = null;
      isSaving = false;
      failures = 0;
    },
  };
}
