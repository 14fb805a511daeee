/**
 * Reads the memory counters of the Hermes engine and returns them in megabytes, or null when the
 * engine or its heap size is missing.
 */
interface HeapStatistics {
  js_heap_mb: number;
  js_allocated_mb: number;
  js_gcs: number;
}

interface InstrumentedRuntime {
  HermesInternal?: { getInstrumentedStats?(): Record<string, number | undefined> } | null;
}

/** Null where the engine does not count. */
export function heapStatistics(): HeapStatistics | null {
  const stats = (globalThis as InstrumentedRuntime).HermesInternal?.getInstrumentedStats?.();
  const heapSize = stats?.js_heapSize;
  // Zero is a valid size, so only undefined counts as missing.
  if (!stats || heapSize === undefined) {
    return null;
  }
  return {
    js_heap_mb: megabytes(heapSize),
    js_allocated_mb: megabytes(stats.js_allocatedBytes ?? 0),
    js_gcs: stats.js_numGCs ?? 0,
  };
}

function megabytes(bytes: number): number {
  // Rounds to one decimal: 15,000,000 bytes give 14.3.
  return Math.round((bytes / 2 ** 20) * 10) / 10;
}
