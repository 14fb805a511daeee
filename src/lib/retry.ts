import { AbortedError } from './aborted';
import { sleep } from './sleep';

interface RetrySettings {
  /** Base of the exponential delay. The first wait is already twice as long. */
  delayFactorMs?: number | null;
  maxDelayMs?: number | null;
  /** Attempts in total, the first included. */
  maxAttempts?: number | null;
}

interface RetryControl {
  /** Asked only while attempts remain. */
  retryIf?: (error: Error) => boolean | Promise<boolean>;
  signal?: AbortSignal;
}

type RetriedOperation<T> = (signal?: AbortSignal) => Promise<T>;

const MAX_EXPONENT = 31;
/** Relative spread of every delay below the cap. */
const SPREAD = 0.25;

export class RetryOptions {
  readonly delayFactorMs: number;
  readonly maxDelayMs: number;
  readonly maxAttempts: number;

  constructor(settings: RetrySettings = {}) {
    this.delayFactorMs = settings.delayFactorMs ?? 200;
    this.maxDelayMs = settings.maxDelayMs ?? 30_000;
    this.maxAttempts = settings.maxAttempts ?? 8;
  }

  /** The wait after the given attempt, in ms. */
  delay(attempt: number): number {
    if (attempt < 0) {
      throw new Error('attempt cannot be negative');
    }
    if (attempt === 0) {
      return 0;
    }
    const spread = SPREAD * (2 * Math.random() - 1);
    const delayMs = this.delayFactorMs * 2 ** Math.min(attempt, MAX_EXPONENT) * (1 + spread);
    return Math.min(delayMs, this.maxDelayMs);
  }

  /** A rejection that is no Error is passed on at once: an operation can opt out of retrying that way. */
  async retry<T>(operation: RetriedOperation<T>, { retryIf, signal }: RetryControl = {}): Promise<T> {
    for (let attempt = 1; !signal?.aborted; attempt += 1) {
      try {
        return await operation(signal);
      } catch (error) {
        if (signal?.aborted) {
          break;
        }
        if (!(error instanceof Error) || attempt >= this.maxAttempts || (retryIf && !(await retryIf(error)))) {
          throw error;
        }
      }
      await sleep(this.delay(attempt), signal);
    }
    throw new AbortedError();
  }
}

export function retry<T>(
  operation: RetriedOperation<T>,
  { retryIf, signal, ...settings }: RetryControl & RetrySettings = {},
): Promise<T> {
  return new RetryOptions(settings).retry(operation, { retryIf, signal });
}
