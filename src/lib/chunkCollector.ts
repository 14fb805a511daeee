import {
  getProgressGeneration,
  reportMediaDownloadProgress,
  resumeMediaDownloadProgress,
  settleMediaDownloadProgress,
} from './downloadProgress';

/** A size is somebody else's word: no more memory than this is taken on it. */
export const MAX_MEDIA_BYTES = 256 * 1024 * 1024;

export interface ChunkCollector {
  readonly received: number;
  /** True when the progress was published: a good moment to let the screen draw. */
  push(chunk: Uint8Array): boolean;
  republish(): void;
  finish(): Uint8Array<ArrayBuffer>;
}

export class MediaTooLargeError extends Error {
  override name = 'MediaTooLargeError';
}

/** Gathers a download. With a known size the bytes go straight to their place and are never copied again. */
export function createChunkCollector(key: string, total: number | null): ChunkCollector {
  assertWithinLimit(total ?? 0);
  const generation = getProgressGeneration();
  const isCurrent = () => generation === getProgressGeneration();
  const buffer = total ? new Uint8Array(total) : null;
  const overflow: Uint8Array[] = [];
  let filled = 0;
  let received = 0;
  const report = () => isCurrent() && reportMediaDownloadProgress(key, received, total);
  report();

  return {
    get received() {
      return received;
    },
    push(chunk) {
      if (chunk.length === 0) return false;
      assertWithinLimit(received + chunk.length);
      if (buffer && overflow.length === 0 && filled + chunk.length <= buffer.length) {
        buffer.set(chunk, filled);
        filled += chunk.length;
      } else {
        overflow.push(chunk.slice());
      }
      received += chunk.length;
      return report();
    },
    republish() {
      if (isCurrent()) resumeMediaDownloadProgress(key, received, total);
    },
    finish() {
      if (isCurrent()) settleMediaDownloadProgress(key);
      if (buffer && filled === buffer.length && overflow.length === 0) return buffer;
      const bytes = new Uint8Array(received);
      if (buffer) bytes.set(buffer.subarray(0, filled));
      let offset = filled;
      for (const chunk of overflow) {
        bytes.set(chunk, offset);
        offset += chunk.length;
      }
      return bytes;
    },
  };
}

function assertWithinLimit(bytes: number): void {
  if (bytes > MAX_MEDIA_BYTES) throw new MediaTooLargeError(`${bytes} bytes are more than a medium may have`);
}

/** Lets queued events and drawing run in the middle of a long transfer. */
export function yieldToEventLoop(): Promise<void> {
  return new Promise((resolve) => {
    setTimeout(resolve, 0);
  });
}

export async function readStreamWithProgress(
  stream: ReadableStream<Uint8Array>,
  { key, total, onBytes }: { key: string; total: number | null; onBytes?: () => void },
): Promise<Uint8Array<ArrayBuffer>> {
  const reader = stream.getReader();
  try {
    const collector = createChunkCollector(key, total);
    for (let next = await reader.read(); !next.done; next = await reader.read()) {
      if (next.value.length > 0) onBytes?.();
      const isPublished = collector.push(next.value);
      if (isPublished && (total === null || collector.received < total)) await yieldToEventLoop();
    }
    return collector.finish();
  } catch (error) {
    reader.cancel(error).catch(() => {}); // the rest need not arrive
    throw error;
  }
}
