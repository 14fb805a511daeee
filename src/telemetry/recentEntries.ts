interface RecentEntries<T> {
  /** Keeps the entry and drops the oldest one when the list is full. */
  add(entry: T): void;
  clear(): void;
  /** Oldest first; the same list until the next change. */
  snapshot(): readonly T[];
}

/**
 * The newest entries of an endless stream. Adding takes constant time: a list is built only when somebody reads it.
 */
export function createRecentEntries<T>(limit: number): RecentEntries<T> {
  let ring: T[] = [];
  let oldest = 0;
  let list: readonly T[] | null = [];

  return {
    add(entry) {
      if (ring.length < limit) {
        ring.push(entry);
      } else {
        ring[oldest] = entry;
        oldest = (oldest + 1) % limit;
      }
      list = null;
    },
    clear() {
      ring = [];
      oldest = 0;
      list = [];
    },
    snapshot() {
      list ??= [...ring.slice(oldest), ...ring.slice(0, oldest)];
      return list;
    },
  };
}
