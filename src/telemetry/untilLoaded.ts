interface UntilLoaded<T> {
  /** The value, if it is there already. */
  current(): T | null;
  /** Runs with the value: at once when it is there, else in order as soon as it is. */
  use(action: (value: T) => void): void;
  load(value: T): void;
}

const WAITING_LIMIT = 500;

/** Holds calls back for a library that is loaded after the first picture. */
export function createUntilLoaded<T extends object>(): UntilLoaded<T> {
  let loaded: T | null = null;
  let waiting: ((value: T) => void)[] = [];

  return {
    current: () => loaded,
    use(action) {
      if (loaded) {
        action(loaded);
      } else if (waiting.length < WAITING_LIMIT) {
        waiting.push(action);
      }
    },
    load(value) {
      loaded = value;
      const actions = waiting;
      waiting = [];
      for (const action of actions) {
        action(value);
      }
    },
  };
}
