import type { NatsConnection } from '@nats-io/nats-core';

/** As large as the chunks in which printers keep their films. */
const CHUNK_BYTES = 128 * 1024;
const MOST_BYTES = 16 * CHUNK_BYTES;
const MOST_MS = 2000;
/** What a film is still worth waiting for. */
const SLOW_BYTES_PER_MS = 25;
/** A phone on its way soon has another link than the one that was measured. */
const MEMORY_MS = 10_000;
/** Longer than a chunk takes over a slow link. */
const STUCK_MS = 10_000;

/**
 * The parts of objects that are on their way over one connection. Every other reply waits behind them, also the sign of
 * life without which the app gives the link up. So all reads together ask for no more than comes within two seconds, or
 * else for one chunk at a time.
 */
export class ObjectTraffic {
  private bytesPerMs = 0;
  private measuredAt = 0;
  private underWay = 0;
  private readonly waiting: (() => void)[] = [];

  /** How long an answer may have to wait behind them. */
  get waitMs(): number {
    return this.underWay / Math.max(SLOW_BYTES_PER_MS, this.bytesPerMs);
  }

  /** Runs `read` when it is its turn, with the number of chunks that it may ask for. */
  async share<T>(wanted: { chunkBytes: number; chunks: number }, read: (chunks: number) => Promise<T>): Promise<T> {
    const { chunkBytes } = wanted;
    // A printer that loses its power in the middle of a film must not hold up the pictures of the others.
    let isStuck = false;
    while (!isStuck && this.underWay > 0 && this.room() < chunkBytes) {
      await new Promise<void>((resolve) => {
        const timer = setTimeout(() => {
          isStuck = true;
          resolve();
        }, STUCK_MS);
        this.waiting.push(() => {
          clearTimeout(timer);
          resolve();
        });
      });
    }
    const chunks = Math.min(wanted.chunks, Math.max(1, Math.floor(this.room() / chunkBytes)));
    const bytes = chunks * chunkBytes;
    this.underWay += bytes;
    const askedAt = performance.now();
    try {
      return await read(chunks);
    } finally {
      this.underWay -= bytes;
      this.learn(bytes, performance.now() - askedAt);
      for (const goOn of this.waiting.splice(0)) goOn();
    }
  }

  private room(): number {
    if (performance.now() - this.measuredAt > MEMORY_MS) this.bytesPerMs = 0;
    return Math.min(MOST_BYTES, Math.max(CHUNK_BYTES, this.bytesPerMs * MOST_MS)) - this.underWay;
  }

  /** What is small, or comes beside others, makes the link look slower than it is, and never quicker. */
  private learn(bytes: number, ms: number): void {
    const measured = bytes / ms;
    this.bytesPerMs = ms > MOST_MS ? measured : Math.max(this.bytesPerMs, measured);
    this.measuredAt = performance.now();
  }
}

const traffic = new WeakMap<NatsConnection, ObjectTraffic>();

export function objectTrafficOf(connection: NatsConnection): ObjectTraffic {
  const known = traffic.get(connection) ?? new ObjectTraffic();
  traffic.set(connection, known);
  return known;
}
