import type { NatsConnection } from '@nats-io/nats-core';

import { hasPassed } from '../../lib/hasPassed';
import { inTime } from '../../lib/inTime';
import { sleep } from '../../lib/sleep';
import type { NatsBrokerConnection } from '../broker/brokerConnection';
import { isConnectionTeardownError, isTimeoutError } from '../broker/brokerErrors';
import { JETSTREAM_API_TIMEOUT_MS } from './jetStream';

/** Enough for 300 kB over a link of 8 kB a second. */
const LONG_REPLY_MS = 8 * JETSTREAM_API_TIMEOUT_MS;
const LONGEST_REPLY_MS = 2 * LONG_REPLY_MS;
/** The broker itself answers sooner, unless something stands in the way. */
const BROKER_ANSWER_MS = 1000;

/** The printer answers, but its lists took longer than they were given. The next read gives them more. */
export class SlowListsError extends Error {}

interface ListRead<T> {
  serial: string;
  connection: NatsConnection;
  /** All lists of the printer are read. */
  isWhole: boolean;
  /** Gives the lists so much time, or the usual, and says when one has come. */
  run: (longMs: number | null, onList: () => void) => Promise<T>;
}

/**
 * The reads of the printers' lists. That of an old printer is long, and comes as one message: over a slow link it takes
 * longer than any other answer, and all others wait behind it.
 */
export class ListReads {
  /**
   * What the lists of a printer are given where the usual time is too short. It outlives the link, for the next one may be
   * as slow, and whoever listens to the printer.
   */
  private readonly longMs = new Map<string, number>();
  /** Those over which a list took long: so may the lists of other printers. */
  private readonly slowLinks = new WeakSet<NatsConnection>();
  private readonly underWay = new Set<Promise<unknown>>();
  /** The end of the one that may take long. */
  private long: Promise<unknown> | null = null;

  async read<T>(read: ListRead<T>): Promise<T> {
    const { serial, connection } = read;
    // Side by side, long lists would all be late.
    while (this.long) await this.long;
    const longMs = this.longMs.get(serial) ?? (this.slowLinks.has(connection) ? LONG_REPLY_MS : null);
    const reading = this.readWithin(longMs, read);
    if (longMs !== null) this.long = this.endOf(reading, connection);
    this.underWay.add(reading);
    try {
      return await reading;
    } finally {
      this.underWay.delete(reading);
    }
  }

  private async endOf(reading: Promise<unknown>, connection: NatsConnection): Promise<void> {
    await Promise.allSettled([reading]);
    // lets the short answers pass that have waited
    if (this.slowLinks.has(connection)) await sleep(BROKER_ANSWER_MS);
    this.long = null;
  }

  private async readWithin<T>(longMs: number | null, { serial, connection, isWhole, run }: ListRead<T>): Promise<T> {
    const askedAt = Date.now();
    let lastListAt: number | null = null;
    try {
      const result = await run(longMs, () => (lastListAt = Date.now()));
      if (lastListAt === null) return result;
      if (hasPassed(JETSTREAM_API_TIMEOUT_MS, askedAt, lastListAt)) {
        this.slowLinks.add(connection);
        this.longMs.set(serial, longMs ?? LONG_REPLY_MS);
      } else if (isWhole) {
        this.longMs.delete(serial);
      }
      // What has waited behind them is newer, such as the answer to a command, which would be sent once more.
      if (hasPassed(BROKER_ANSWER_MS, askedAt, lastListAt)) {
        await inTime(hasAnswered(connection), JETSTREAM_API_TIMEOUT_MS, () => false);
      }
      return result;
    } catch (error) {
      // The link can also be given up because of them.
      const replyMs = longMs ?? JETSTREAM_API_TIMEOUT_MS;
      const isLate = isTimeoutError(error) || (isConnectionTeardownError(error) && hasPassed(replyMs, askedAt));
      if (!isLate || longMs === LONGEST_REPLY_MS) throw error;
      this.longMs.set(serial, longMs === null ? LONG_REPLY_MS : LONGEST_REPLY_MS);
      throw new SlowListsError(`The lists of ${serial} did not come within ${replyMs}ms`, { cause: error });
    }
  }

  /** Whether answers wait behind a list now: not even the broker's own comes. */
  async holdUp(connection: NatsConnection): Promise<boolean> {
    if (this.underWay.size === 0) return false;
    return !(await inTime(hasAnswered(connection), BROKER_ANSWER_MS, () => false));
  }

  /** Asks again when the answer did not come in time because a list held it up. */
  async askBeside<T>(connection: NatsConnection, ask: () => Promise<T>): Promise<T> {
    for (;;) {
      try {
        return await ask();
      } catch (error) {
        const lists = [...this.underWay];
        if (!isTimeoutError(error) || lists.length === 0) throw error;
        if (await this.holdUp(connection)) await Promise.race([hasAnswered(connection), Promise.allSettled(lists)]);
        // Of those that have come meanwhile, one may have held the answer up until a moment ago.
        else if (lists.every((list) => this.underWay.has(list))) throw error;
      }
    }
  }
}

/** Stays open when the link is lost. */
function hasAnswered(connection: NatsConnection): Promise<boolean> {
  return connection.flush().then(
    () => true,
    () => true, // it is closed, as the next question will find
  );
}

const reads = new WeakMap<NatsBrokerConnection, ListReads>();

export function listReadsOf(broker: NatsBrokerConnection): ListReads {
  const known = reads.get(broker) ?? new ListReads();
  reads.set(broker, known);
  return known;
}
