export interface Listeners {
  subscribe(listener: () => void): () => void;
  notify(): void;
}

/** Callers of `notify` are in the middle of their own work, so a listener that throws stops neither them nor the rest. */
export function createListeners(): Listeners {
  const listeners = new Set<() => void>();
  return {
    subscribe(listener) {
      listeners.add(listener);
      return () => void listeners.delete(listener);
    },
    notify() {
      for (const listener of [...listeners]) {
        try {
          listener();
        } catch {
          // A broken reader must not break what it reads.
        }
      }
    },
  };
}
