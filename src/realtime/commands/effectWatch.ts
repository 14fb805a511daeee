import { AbortedError } from '../../lib/aborted';
import type { NatsBroadcastFields, NatsDataState, NatsDataStore } from '../broadcasts/dataStore';

/** A timer that fires this much too late was held up by a phone that slept. */
const SLEPT_MS = 1000;

/**
 * Follows what a printer says from now on, and remembers when it has shown the effect of a command. What was known
 * before does not count: it may be about to change by a command that was given just before.
 */
export function watchForEffect(
  store: NatsDataStore,
  hasEffect: (told: NatsBroadcastFields, before: NatsBroadcastFields) => boolean,
  onSeen: () => void,
) {
  let before = store.getState();
  let isSeen = false;
  const stop = store.subscribe((now) => {
    if (isSeen || !hasEffect(toldSince(before, now), before)) return;
    isSeen = true;
    onSeen();
  });
  return {
    isSeen: () => isSeen,
    stop,
    /** Forgets what was seen so far. */
    restart() {
      before = store.getState();
      isSeen = false;
    },
  };
}

function toldSince(before: NatsDataState, now: NatsDataState): NatsBroadcastFields {
  const fields = Object.entries(now).map(([key, value]) => [
    key,
    value === before[key as keyof NatsDataState] ? null : value,
  ]);
  return Object.fromEntries(fields) as NatsBroadcastFields;
}

/** Whether the store comes to be so in time. Rejects when the signal aborts. */
export function storeReaches(
  store: NatsDataStore,
  isSo: (state: NatsDataState) => boolean,
  ms: number,
  signal: AbortSignal,
): Promise<boolean> {
  return new Promise((resolve, reject) => {
    let timer: ReturnType<typeof setTimeout> | undefined;
    let unsubscribe = () => {};
    const end = (settle: () => void) => {
      clearTimeout(timer);
      unsubscribe();
      signal.removeEventListener('abort', abort);
      settle();
    };
    const abort = () => end(() => reject(new AbortedError()));
    const check = () => {
      if (isSo(store.getState())) end(() => resolve(true));
    };
    const wait = () => {
      const dueAt = Date.now() + ms;
      timer = setTimeout(() => {
        if (Date.now() - dueAt > SLEPT_MS) wait();
        else end(() => resolve(false));
      }, ms);
    };
    if (signal.aborted) {
      abort();
      return;
    }
    wait();
    signal.addEventListener('abort', abort, { once: true });
    unsubscribe = store.subscribe(check);
    check();
  });
}
