import { type StoreApi, useStore } from 'zustand';
import { createStore } from 'zustand/vanilla';

import { keepThroughSignOut, type PlainStorage, storage as deviceStorage } from './storage';

interface PersistedState<T> {
  value: T;
  /** The stored value has been read, or a value that replaces it has been set. */
  hydrated: boolean;
}

type Readable<T> = Pick<StoreApi<PersistedState<T>>, 'getState' | 'getInitialState' | 'subscribe'>;

interface StoredUnderOneKey<T> {
  /** What is the user's ends with the sign-out. What is the phone's stays for whoever signs in next. */
  whose: 'user' | 'phone';
  key: string;
  /** A failure counts as nothing stored. */
  parse(text: string): T;
  /** `null` removes the key. */
  serialise(value: T): string | null;
  storage?: PlainStorage;
}

interface StoredByHand<T> {
  whose: 'user';
  /** A failure counts as nothing stored. */
  load(): Promise<T>;
  save(value: T, previous: T): Promise<unknown>;
}

type PersistedStoreOptions<T> = { initial: T } & (StoredUnderOneKey<T> | StoredByHand<T>);

/**
 * A small value that outlives the app: changed in memory first and written behind. The promises of `set` and `update`
 * end with the write and never fail; a value that could not be written lasts until the app ends.
 */
export interface PersistedStore<T> extends Readable<T> {
  /** Reads the stored value, once until the next `reset`. */
  init(): Promise<void>;
  /** Replaces the whole value. Before hydration that settles the matter: what is stored no longer counts. */
  set(value: T): Promise<void>;
  /**
   * Changes a part of the value. The change is made in memory, and once more on what is stored by then, so nothing is lost
   * that has not been read yet or that another tab has stored. Memory does not follow the other tab: what the user looks
   * at must not change by itself. The same value back means no change.
   */
  update(change: (value: T) => T): Promise<void>;
  /**
   * Empties the memory for the next user, or leaves there what is not the user's. Reads and writes that began before it
   * have no effect any more. A store of the phone stays as it is.
   */
  reset(left?: T): void;
}

function storedUnderOneKey<T>(initial: T, options: StoredUnderOneKey<T>): Pick<StoredByHand<T>, 'load' | 'save'> {
  const { whose, key, parse, serialise, storage = deviceStorage } = options;
  if (whose === 'phone') keepThroughSignOut(key);
  return {
    async load() {
      const text = await storage.getItemAsync(key);
      try {
        return text === null ? initial : parse(text);
      } catch {
        return initial;
      }
    },
    save(value) {
      const text = serialise(value);
      return text === null ? storage.deleteItemAsync(key) : storage.setItemAsync(key, text);
    },
  };
}

export function createPersistedStore<T>(options: PersistedStoreOptions<T>): PersistedStore<T> {
  const { initial } = options;
  const { load, save } = 'key' in options ? storedUnderOneKey(initial, options) : options;
  const store = createStore<PersistedState<T>>(() => ({ value: initial, hydrated: false }));

  let generation = 0;
  let hydration: Promise<void> | null = null;
  /** The changes that storage does not have yet. */
  let unwritten: ((value: T) => T)[] = [];
  let writes: Promise<void> = Promise.resolve();

  function inTurn(write: (isPast: () => boolean) => Promise<unknown>): Promise<void> {
    const begunIn = generation;
    const isPast = () => generation !== begunIn;
    writes = writes.then(async () => {
      if (isPast()) {
        return;
      }
      try {
        await write(isPast);
      } catch {
        // The value holds in memory; it is only missing at the next start.
      }
    });
    return writes;
  }

  const changed = (value: T) => unwritten.reduce((current, change) => change(current), value);

  function writeChanges(read: () => Promise<T>): Promise<void> {
    return inTurn(async (isPast) => {
      if (unwritten.length === 0) {
        return;
      }
      const stored = await read();
      if (isPast()) {
        return;
      }
      const written = unwritten;
      const value = changed(stored);
      if (!Object.is(value, stored)) {
        await save(value, stored);
      }
      unwritten = unwritten.filter((change) => !written.includes(change));
    });
  }

  async function hydrate(): Promise<void> {
    const begunIn = generation;
    let stored = initial;
    let read = load;
    try {
      stored = await load();
      read = async () => stored;
    } catch {
      // For now nothing counts as stored. It is read again before anything is written over it.
    }
    if (generation !== begunIn || store.getState().hydrated) {
      return;
    }
    store.setState({ value: changed(stored), hydrated: true });
    void writeChanges(read);
  }

  function init(): Promise<void> {
    hydration ??= hydrate();
    return hydration;
  }

  return {
    getState: store.getState,
    getInitialState: store.getInitialState,
    subscribe: store.subscribe,
    init,
    set(value) {
      const previous = store.getState().value;
      unwritten = [];
      store.setState({ value, hydrated: true });
      return inTurn(() => save(value, previous));
    },
    async update(change) {
      const { value, hydrated } = store.getState();
      const next = change(value);
      if (!Object.is(next, value)) {
        store.setState({ value: next });
      }
      unwritten = [...unwritten, change];
      if (hydrated) {
        await writeChanges(load);
      } else {
        await init();
        await writes;
      }
    },
    reset(left = initial) {
      if (options.whose === 'phone') return;
      generation += 1;
      hydration = null;
      unwritten = [];
      store.setState({ value: left, hydrated: false });
    },
  };
}

/** Renders again when the selected part changes; `select` gives the same object for the same value. */
export function usePersistedValue<T>(store: PersistedStore<T>): T;
export function usePersistedValue<T, S>(store: PersistedStore<T>, select: (value: T) => S): S;
export function usePersistedValue<T, S>(store: PersistedStore<T>, select?: (value: T) => S): T | S {
  return useStore(store, ({ value }) => (select ? select(value) : value));
}

export function useHydrated<T>(store: PersistedStore<T>): boolean {
  return useStore(store, ({ hydrated }) => hydrated);
}
