import { equals, type Message } from '@bufbuild/protobuf';
import type { JetStreamManager } from '@nats-io/jetstream';
import type { NatsConnection } from '@nats-io/nats-core';

import { AbortedError } from '../../lib/aborted';
import { natsLog } from '../../telemetry/appLog';
import { beginRequest } from '../../telemetry/requestLog';
import { isConnectionTeardownError } from '../broker/brokerErrors';
import { broadcastsFor, type BroadcastKey, type BroadcastTable, type DevlaneModelId } from '../services/modelServices';
import { SubjectRouting, type SubjectParams } from '../services/subjects';
import {
  fetchLastBroadcasts,
  subscribeBroadcastsCore,
  type BroadcastSubscription,
  type ReadOutcome,
} from './broadcasts';
import { BROADCAST_UPDATES, type StoredBroadcastKey } from './broadcastUpdates';
import type { NatsBroadcastFields } from './dataStore';
import { openJetStreamManager } from './jetStream';
import { ListRestError, LONGEST_READ_MS, type ListReads } from './listReads';
import { SilenceWatch } from './silenceWatch';

export const LISTS = [
  ['jobsUpdated', 'jobs'],
  ['printQueueUpdated', 'printQueue'],
  ['printHistoryUpdated', 'printHistory'],
  ['favoritesUpdated', 'favoriteJobGuids'],
] as const satisfies [StoredBroadcastKey, keyof NatsBroadcastFields][];
const LIST_KEYS: ReadonlySet<string> = new Set(LISTS.map(([key]) => key));

/** Hears of a round until it ends. */
interface RoundListener {
  onMessage(key: StoredBroadcastKey, message: unknown): void;
  /** All that the printer keeps has been read. */
  onRead(): void;
  /** What could not be read has been said anew. */
  onMended(): void;
  /** The printer has said something that was not heard. */
  onMissed(): void;
  /** A list that is left alone fails alone: all else is read. */
  onFailure(error: unknown): void;
}

/**
 * Listens to one printer over one connection: live messages first, then the retained last values, of which none replaces
 * what arrived live. A printer that falls silent after that is asked for signs of life.
 */
export class SubscriptionRound {
  isOver = false;
  /** Of the retained reads, once they are through. */
  outcomes: readonly ReadOutcome[] = [];
  /** No list has been left out. */
  isWhole = true;
  private readonly wanted: StoredBroadcastKey[];
  private readonly table: BroadcastTable;
  private readonly params: SubjectParams;
  private readonly jetStream: Promise<JetStreamManager>;
  private readonly liveSeen = new Set<BroadcastKey>();
  private readonly silence = new SilenceWatch();
  private live: BroadcastSubscription | null = null;
  private hasLogged = false;
  private hasLoggedTeardown = false;

  constructor(
    private readonly connection: NatsConnection,
    private readonly natsSerial: string,
    model: DevlaneModelId,
    private readonly subjects: ReadonlySet<BroadcastKey> | undefined,
    private readonly lists: ListReads,
    /** As it was heard last, be it in an earlier round. */
    public lastStatus: Message | null,
    private readonly listener: RoundListener,
  ) {
    const keys = Object.keys(BROADCAST_UPDATES) as StoredBroadcastKey[];
    this.wanted = keys.filter((key) => !subjects || subjects.has(key));
    this.table = broadcastsFor(model).broadcastMeta;
    this.params = new SubjectRouting(natsSerial).toSubjectParams();
    this.jetStream = openJetStreamManager(connection, model, natsSerial, LONGEST_READ_MS);
    this.jetStream.catch(() => {}); // every use reports it
  }

  start(): void {
    const live = handlersOf(this.wanted, (key, message) => {
      const isMended = this.isUnsaid(key, 'broken');
      this.liveSeen.add(key);
      this.receive(key, message);
      if (isMended) this.listener.onMended();
    });
    const endRequest = beginRequest('subscribe', this.subjects ? 'subset' : 'all', this.natsSerial);
    this.live = subscribeBroadcastsCore(this.connection, this.params, this.table, live, {
      onError: (error) => this.fail(error),
      onMessageError: logMessageError,
    });
    this.live.ready.then(
      () => {
        endRequest({ ok: true });
        void this.readRetained();
      },
      () => endRequest({ ok: false }),
    );
  }

  end(): void {
    this.isOver = true;
    this.silence.stop();
    this.live?.unsubscribe();
    this.live = null;
  }

  /** Whether the read of a broadcast has ended so, and the printer has not said it live. */
  isUnsaid(wanted: BroadcastKey, as: ReadOutcome['status']): boolean {
    return !this.liveSeen.has(wanted) && this.outcomes.some(({ key, status }) => key === wanted && status === as);
  }

  /** A round tells the log of one failure, however much of it fails. */
  logOnce(log: () => void): void {
    if (!this.hasLogged) log();
    this.hasLogged = true;
  }

  /**
   * An idle printer says nothing for hours, and so does one that has lost its power. Only asking tells them apart. Gives
   * the failure, if there is one.
   */
  async askForSignOfLife(): Promise<unknown> {
    if (this.isOver) return null;
    void this.lists.checkLink();
    let hasMissed = false;
    const compare = (status: Message) => {
      hasMissed = this.lastStatus !== null && !equals(this.table.statusUpdated!.schema, status, this.lastStatus);
    };
    try {
      const rules = this.lists.overLink(this.connection);
      await fetchLastBroadcasts(this.jetStream, this.params, this.table, { statusUpdated: compare }, rules);
      // What a printer says while its own link is down is kept there, and said to nobody again.
      if (hasMissed && !this.isOver) this.listener.onMissed();
      return null;
    } catch (error) {
      this.fail(error);
      return error;
    }
  }

  private async readRetained(): Promise<void> {
    if (this.isOver) return;
    try {
      const outcomes = await Promise.all([this.readOthers(), this.readLists()]);
      if (this.isOver) return;
      this.outcomes = outcomes.flat();
      this.listener.onRead();
    } catch (error) {
      this.fail(error);
    }
  }

  private async readOthers(): Promise<ReadOutcome[]> {
    const outcomes = await this.read(this.wanted.filter((key) => !LIST_KEYS.has(key)));
    // From now on the printer looks live, however long its lists take.
    if (!this.isOver) this.silence.start(() => void this.askForSignOfLife());
    return outcomes;
  }

  /** They are asked for last: over a slow link all else would wait behind them, the status, too. */
  private async readLists(): Promise<ReadOutcome[]> {
    const wanted = this.wanted.filter((key) => LIST_KEYS.has(key));
    if (wanted.length > 0) await this.lists.whenFree(this.connection);
    return (await Promise.all(wanted.map((key) => this.readList(key)))).flat();
  }

  private async readList(key: StoredBroadcastKey): Promise<ReadOutcome[]> {
    try {
      return await this.lists.read(`${this.natsSerial} ${key}`, this.connection, () => this.read([key], true));
    } catch (error) {
      if (!(error instanceof ListRestError)) throw error;
      this.isWhole = false;
      this.fail(error);
      return [];
    }
  }

  private async read(keys: StoredBroadcastKey[], areLong = false): Promise<ReadOutcome[]> {
    if (this.isOver) throw new AbortedError();
    const retained = handlersOf(keys, (key, message) => {
      if (!this.isOver && !this.liveSeen.has(key)) this.receive(key, message);
    });
    return fetchLastBroadcasts(this.jetStream, this.params, this.table, retained, {
      ...this.lists.overLink(this.connection),
      areLong,
      onMessageError: logMessageError,
      onRead: (key) => {
        const endRequest = beginRequest('broadcast', key, this.natsSerial);
        return (ok, bytes) => endRequest({ ok, bytes });
      },
    });
  }

  private receive(key: StoredBroadcastKey, message: unknown): void {
    if (key === 'statusUpdated') {
      this.silence.heard();
      this.lastStatus = message as Message;
    }
    this.listener.onMessage(key, message);
  }

  private fail(error: unknown): void {
    if (this.isOver) return;
    if (!isConnectionTeardownError(error)) {
      this.listener.onFailure(error);
      return;
    }
    if (!this.hasLoggedTeardown) natsLog.log('Subscription ended by connection teardown:', error);
    this.hasLoggedTeardown = true;
  }
}

function handlersOf(keys: StoredBroadcastKey[], receive: (key: StoredBroadcastKey, message: unknown) => void) {
  return Object.fromEntries(keys.map((key) => [key, (message: unknown) => receive(key, message)]));
}

function logMessageError(error: unknown, subject: string, payload: Uint8Array): void {
  natsLog.warn(`Broadcast message error on ${subject} (${payload.length} bytes):`, error);
}
