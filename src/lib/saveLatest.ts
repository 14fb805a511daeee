import { createListeners } from './listeners';

interface Change<Value> {
  value: Value;
  save: (value: Value) => Promise<unknown>;
  /** Runs once for a series of failures. */
  onFailure: (error: unknown) => void;
}

const FIRST_PAUSE_MS = 2000;
const LONGEST_PAUSE_MS = 60_000;

/** Calls the function whenever the app leaves the screen, until it is told to stop. */
type OnLeave = (leave: () => void) => () => void;

/**
 * Brings the last of several changes to a service: one request at a time, and again after a failure, with growing pauses.
 * It goes on when the screen that made the change has gone. Before the app leaves, where timers may rest, it waits no longer.
 */
export function createLatestSaver<Value>(onLeave: OnLeave = () => () => {}) {
  let wanted: Change<Value> | null = null;
  let stopListening: (() => void) | null = null;
  let timer: ReturnType<typeof setTimeout> | undefined;
  let isSaving = false;
  let failures = 0;
  let generation = 0;
  const { subscribe, notify } = createListeners();

  function want(next: Change<Value> | null) {
    wanted = next;
    if (next) {
      stopListening ??= onLeave(() => void save());
    } else {
      stopListening?.();
      stopListening = null;
    }
    notify();
  }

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
    if (failure) saveIn(Math.min(FIRST_PAUSE_MS * 2 ** (failures - 1), LONGEST_PAUSE_MS));
    else if (wanted === change) want(null);
    else void save();
  }

  return {
    /** Saves after the delay, unless another change comes before. */
    change(next: Change<Value>, delayMs: number) {
      want(next);
      saveIn(delayMs);
    },
    /** Saves what waits for its delay now. */
    flush: () => void save(),
    /** What has not reached the service yet. */
    pending: () => wanted?.value,
    subscribe,
    /** Drops everything: it was another user's. */
    reset() {
      generation += 1;
      clearTimeout(timer);
      want(null);
      isSaving = false;
      failures = 0;
    },
  };
}
