interface Listeners {
  subscribe(listener: () => void): () => void;
  notify(): void;
}

/** Who calls `notify` is in the middle of his own work, so a listener that throws stops neither him nor the others. */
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
          // one before it may have taken it away
          if (listeners.has(listener)) listener();
        } catch {
          // A broken reader must not break what it reads.
        }
      }
    },
  };
}
