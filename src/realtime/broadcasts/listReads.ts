import { errors, type NatsConnection } from '@nats-io/nats-core';

import { hasPassed } from '../../lib/hasPassed';
import { inTime } from '../../lib/inTime';
import { RetryOptions } from '../../lib/retry';
import { sleep } from '../../lib/sleep';
import type { NatsBrokerConnection } from '../broker/brokerConnection';
import { isConnectionTeardownError } from '../broker/brokerErrors';
import type { ReadRules } from './broadcasts';
import { JETSTREAM_API_TIMEOUT_MS } from './jetStream';

/** What a printer has for a list. A link that is slow itself has longer. */
const PRINTER_MS = 60_000;
/**
 * For so long a list may keep all else from coming: enough for 300 kB at 10 kB a second. Meanwhile nobody notices that the
 * link is dead.
 */
const HOLD_MS = 30_000;
/** Where the list has cost a link. The client's own pings give up soon after this. */
const LONGEST_HOLD_MS = 75_000;
export const LONGEST_READ_MS = 180_000;
/** The broker itself answers sooner, unless something stands in the way. */
const BROKER_ANSWER_MS = 1000;
const REST = new RetryOptions({ delayFactorMs: 15_000, maxDelayMs: 3_600_000 });

/** A list has cost one link after the other, and is left alone for a while. */
export class ListRestError extends Error {
  constructor(
    list: string,
    readonly leftMs: number,
  ) {
    super(`${list} has cost the link more than once — left alone for ${Math.round(leftMs / 1000)}s`);
  }
}

interface Loss {
  links: number;
  at: number;
  restMs: number;
  /** The last one over which the list was wanted. */
  connection: NatsConnection;
}

/**
 * The reads of the printers' lists. That of an old printer is long, and comes as one message: over a slow link all other
 * answers wait behind it. Then not even the broker answers, which tells a slow link from a slow printer.
 */
export class ListReads {
  /** What a list has cost in a row. */
  private readonly losses = new Map<string, Loss>();
  private readonly underWay = new Set<{ askedAt: number }>();
  private readonly indirect = new Set<string>();

  constructor(private readonly broker: Pick<NatsBrokerConnection, 'checkConnection' | 'heardAt'>) {}

  /** What is short passes first where a list holds up the link. */
  async whenFree(connection: NatsConnection): Promise<void> {
    const [oldest] = this.underWay;
    if (oldest && hasPassed(BROKER_ANSWER_MS, oldest.askedAt)) await hasAnswered(connection);
  }

  async read<T>(list: string, connection: NatsConnection, ask: () => Promise<T>): Promise<T> {
    const links = this.lostLinks(list, connection);
    const read = { askedAt: Date.now() };
    this.underWay.add(read);
    let value: T;
    try {
      const coming = this.overLiveLink(ask(), links > 0 ? LONGEST_HOLD_MS : HOLD_MS);
      value = await inTime(coming, PRINTER_MS, () => late(connection));
      this.losses.delete(list);
    } catch (error) {
      // The broker gives up whoever cannot take a message in time, and so does a command that waits behind one.
      if (isConnectionTeardownError(error) && hasPassed(JETSTREAM_API_TIMEOUT_MS, read.askedAt)) {
        const restMs = links > 0 ? REST.delay(links + 1) : 0;
        this.losses.set(list, { links: links + 1, at: Date.now(), restMs, connection });
      }
      throw error;
    } finally {
      this.underWay.delete(read);
    }
    // What has waited behind it is newer, such as the answer to a command, which would be sent once more.
    if (hasPassed(BROKER_ANSWER_MS, read.askedAt)) await hasAnswered(connection);
    return value;
  }

  /** How all that a printer keeps is read. */
  overLink(connection: NatsConnection): ReadRules {
    return { inTime: (answer) => this.answer(connection, answer), indirect: this.indirect };
  }

  /** Behind a list the broker's answer is as late as on a dead link. Which of both it is, the read of the list shows. */
  async checkLink(): Promise<void> {
    if (this.underWay.size === 0) await this.broker.checkConnection();
  }

  private answer<T>(connection: NatsConnection, asked: Promise<T>): Promise<T> {
    return inTime(asked, JETSTREAM_API_TIMEOUT_MS, async () => {
      await this.checkLink();
      return late(connection);
    });
  }

  /** While other lists come, the link is only slow. One over which nothing comes is given up. */
  private overLiveLink<T>(asked: Promise<T>, holdMs: number, since = Date.now()): Promise<T> {
    return inTime(asked, since + holdMs - Date.now(), async () => {
      const { heardAt } = this.broker;
      if (heardAt > since) return this.overLiveLink(asked, holdMs, heardAt);
      await this.broker.checkConnection();
      return this.overLiveLink(asked, holdMs);
    });
  }

  /** Fails while the list is left alone. */
  private lostLinks(list: string, connection: NatsConnection): number {
    const loss = this.losses.get(list);
    // A link that the app has ended itself was not lost. Whoever pulls to refresh wants to see the list, too.
    if (!loss || loss.connection.isDraining()) return 0;
    loss.connection = connection;
    if (!hasPassed(loss.restMs, loss.at)) throw new ListRestError(list, loss.at + loss.restMs - Date.now());
    return loss.links;
  }
}

/** Fails once the broker has answered, and after what has come together with that: nothing else is on its way. */
async function late(connection: NatsConnection): Promise<never> {
  await hasAnswered(connection);
  await sleep(0);
  throw new errors.TimeoutError();
}

/** Stays open when the link is lost. */
function hasAnswered(connection: NatsConnection): Promise<void> {
  return connection.flush().catch(() => {}); // it is closed, as the next question will find
}

const reads = new WeakMap<NatsBrokerConnection, ListReads>();

export function listReadsOf(broker: NatsBrokerConnection): ListReads {
  const known = reads.get(broker) ?? new ListReads(broker);
  reads.set(broker, known);
  return known;
}
