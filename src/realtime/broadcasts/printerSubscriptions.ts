import { equals, type Message } from '@bufbuild/protobuf';
import type { JetStreamManager } from '@nats-io/jetstream';
import type { NatsConnection } from '@nats-io/nats-core';

import { AbortedError } from '../../lib/aborted';
import { RetryOptions } from '../../lib/retry';
import { beginRequest } from '../../telemetry/requestLog';
import { natsLog } from '../../telemetry/appLog';
import { recordNatsMessage } from '../../telemetry/stats';
import { getCachedBroadcasts, updateCachedBroadcasts } from './broadcastCache';
import {
  fetchLastBroadcasts,
  subscribeBroadcastsCore,
  type BroadcastHandlers,
  type BroadcastSubscription,
  type ReadOutcome,
} from './broadcasts';
import { BROADCAST_UPDATES, type StoredBroadcastKey } from './broadcastUpdates';
import type { NatsBrokerConnection } from '../broker/brokerConnection';
import {
  isConnectionTeardownError,
  isJetStreamUnavailableError,
  isNoRespondersError,
  isPermissionViolationError,
  isStreamNotFoundError,
} from '../broker/brokerErrors';
import type { NatsConnectionState } from '../broker/brokerHealth';
import { createNatsDataStore, type NatsBroadcastFields, type NatsDataStore } from './dataStore';
import { broadcastsFor, type BroadcastKey, type BroadcastTable, type DevlaneModelId } from '../services/modelServices';
import { resolveSubject, SubjectRouting, type SubjectParams } from '../services/subjects';
import { openJetStreamManager } from './jetStream';
import { ListRestError, listReadsOf, LONGEST_READ_MS, type ListReads } from './listReads';
import { SilenceWatch } from './silenceWatch';
import { UnreachableSpell } from './unreachableSpell';

const ERROR_DEBOUNCE_MS = 4000;
const RESUBSCRIBE_BACKOFF = new RetryOptions({ delayFactorMs: 250, maxDelayMs: 30_000 });

/** Not every printer publishes these: a missing stream of theirs does not make it degraded. */
export const OPTIONAL_SUBJECTS: ReadonlySet<BroadcastKey> = new Set<BroadcastKey>([
  'settingsCameraUpdated',
  'featuresSupported',
  'deviceAppearanceUpdated',
]);

const LISTS = [
  ['jobsUpdated', 'jobs'],
  ['printQueueUpdated', 'printQueue'],
  ['printHistoryUpdated', 'printHistory'],
  ['favoritesUpdated', 'favoriteJobGuids'],
] as const satisfies [StoredBroadcastKey, keyof NatsBroadcastFields][];
const LIST_KEYS: ReadonlySet<string> = new Set(LISTS.map(([key]) => key));

const TIMED_BROADCASTS: ReadonlySet<StoredBroadcastKey> = new Set([
  'statusUpdated',
  'printQueueUpdated',
  'jobsUpdated',
]);

type Timer = ReturnType<typeof setTimeout>;
export type WantedSubjects = ReadonlySet<BroadcastKey>;

/** One setup of the live subscription and the retained reads after it. */
interface Round {
  isCurrent(): boolean;
  connection: NatsConnection;
  jsm: Promise<JetStreamManager>;
  liveSeen: Set<BroadcastKey>;
  /** Of the retained reads, once they are through. */
  outcomes: readonly ReadOutcome[];
  /** No list has been left out. */
  isWhole: boolean;
  hasLogged: boolean;
  hasLoggedTeardown: boolean;
}

export function sameSubjects(a: WantedSubjects | undefined, b: WantedSubjects | undefined): boolean {
  if (a === b) return true;
  if (!a || !b || a.size !== b.size) return false;
  return [...a].every((key) => b.has(key));
}

/**
 * Keeps one printer's data store current while the broker is connected: live messages first, then the retained last
 * values, of which none replaces what arrived live in the same round.
 */
export class NatsPrinterSubscriptions {
  private readonly store: NatsDataStore;
  private readonly params: SubjectParams;
  private readonly unreachable: UnreachableSpell;
  private readonly silence = new SilenceWatch();
  private readonly lists: ListReads;

  private subscription: BroadcastSubscription | null = null;
  private jsm: { connection: NatsConnection; manager: Promise<JetStreamManager> } | null = null;
  private subscriptionGeneration = 0;
  private round: Round | null = null;
  private resubscribeTimer: Timer | null = null;
  private resubscribeCount = 0;
  private errorDebounceTimer: Timer | null = null;
  private permissionDenied = false;
  private connectedSignaledThisSession = false;
  private lastStatus: Message | null = null;

  private pendingUpdate: Partial<NatsBroadcastFields> | null = null;
  private flushTimer: Timer | null = null;
  private timingStart = 0;
  private readonly timingSeen = new Set<string>();
  private unsubscribeStateListener: (() => void) | null = null;
  private disposed = false;

  constructor(
    private readonly broker: NatsBrokerConnection,
    private readonly natsSerial: string,
    private readonly model: DevlaneModelId,
    private subjects?: WantedSubjects,
  ) {
    this.store = createNatsDataStore(getCachedBroadcasts(natsSerial));
    this.params = new SubjectRouting(natsSerial).toSubjectParams();
    this.unreachable = new UnreachableSpell(natsSerial);
    this.lists = listReadsOf(broker);
  }

  start(): void {
    if (this.disposed || this.unsubscribeStateListener) return;
    this.unsubscribeStateListener = this.broker.onStateChange((state) => this.followBroker(state));
  }

  getDataStore(): NatsDataStore {
    return this.store;
  }

  setSubjects(subjects: WantedSubjects | undefined): void {
    if (this.disposed || sameSubjects(this.subjects, subjects)) return;
    this.subjects = subjects;
    this.restartTiming();
    if (!this.broker.getConnection()) return;
    // of what is new among them, nothing has been read
    this.store.setState({ isCaughtUp: false });
    this.setupSubscriptions();
  }

  dispose(): void {
    this.disposed = true;
    if (this.flushTimer) clearTimeout(this.flushTimer);
    this.flushTimer = null;
    this.pendingUpdate = null;
    this.unsubscribeStateListener?.();
    this.unsubscribeStateListener = null;
    this.endRound();
    this.jsm = null;
  }

  /** Not kept from the start on: it brings the whole protocol with it, which nothing needs before the link is up. */
  private get table(): BroadcastTable {
    return broadcastsFor(this.model).broadcastMeta;
  }

  private followBroker(state: NatsConnectionState): void {
    if (this.disposed) return;
    if (state !== 'connected') {
      this.endRound();
      this.store.setState({ connectionState: state, isCaughtUp: false });
      return;
    }
    natsLog.log('subscriptions: broker connected, setting up subscriptions');
    this.resubscribeCount = 0;
    this.permissionDenied = false;
    this.connectedSignaledThisSession = false;
    this.restartTiming();
    this.clearErrorDebounce();
    this.store.setState({
      connectionState: 'connecting',
      isCaughtUp: false,
      subscriptionError: false,
      accessDenied: false,
      readFailed: false,
    });
    this.setupSubscriptions();
  }

  private endRound(): void {
    this.subscriptionGeneration += 1;
    this.silence.stop();
    this.endLiveSubscription();
    this.clearResubscribe();
    this.clearErrorDebounce();
  }

  private endLiveSubscription(): void {
    this.subscription?.unsubscribe();
    this.subscription = null;
  }

  private setupSubscriptions(): void {
    const connection = this.broker.getConnection();
    if (!connection || this.disposed) return;
    this.endLiveSubscription();
    this.silence.stop();
    this.clearResubscribe();
    const generation = ++this.subscriptionGeneration;
    const round: Round = {
      isCurrent: () => generation === this.subscriptionGeneration,
      connection,
      jsm: this.jetStreamManager(connection),
      liveSeen: new Set(),
      outcomes: [],
      isWhole: true,
      hasLogged: false,
      hasLoggedTeardown: false,
    };
    this.round = round;
    try {
      this.subscribeLive(round);
    } catch (error) {
      this.endLiveSubscription();
      if (isConnectionTeardownError(error)) {
        natsLog.log('Subscribe skipped — connection tearing down:', error);
        return;
      }
      natsLog.error('Failed to create subscriptions:', error);
      this.armErrorDebounce();
      this.scheduleResubscribe();
    }
  }

  private jetStreamManager(connection: NatsConnection): Promise<JetStreamManager> {
    if (this.jsm?.connection !== connection) {
      const manager = openJetStreamManager(connection, this.model, this.natsSerial, LONGEST_READ_MS);
      manager.catch(() => {}); // every use reports it
      this.jsm = { connection, manager };
    }
    return this.jsm.manager;
  }

  private subscribeLive(round: Round): void {
    const live = this.handlers((key, handle) => (message) => {
      const isFirst = !round.liveSeen.has(key);
      round.liveSeen.add(key);
      handle(message);
      if (isFirst && round.outcomes.some((read) => read.key === key && read.status === 'broken'))
        this.judgeStreams(round);
    });
    const endRequest = beginRequest('subscribe', this.subjects ? 'subset' : 'all', this.natsSerial);
    const subscription = subscribeBroadcastsCore(round.connection, this.params, this.table, live, {
      onError: (error) => this.handleFailure(round, error),
      onMessageError: this.logMessageError,
    });
    this.subscription = subscription;
    subscription.ready.then(
      () => {
        endRequest({ ok: true });
        void this.runRefresh(round);
      },
      () => endRequest({ ok: false }),
    );
  }

  private async runRefresh(round: Round): Promise<void> {
    if (!round.isCurrent()) return;
    try {
      const outcomes = await this.readRetained(round);
      if (!round.isCurrent()) return;
      this.markTiming('refresh');
      this.permissionDenied = false;
      // Only now the printer's JetStream is known to answer. A live message alone does not show that.
      this.resubscribeCount = 0;
      round.outcomes = outcomes;
      this.judgeStreams(round);
      const cameraIsMissing = outcomes.some(
        ({ key, status }) => key === 'settingsCameraUpdated' && status === 'missing',
      );
      if (cameraIsMissing && !round.liveSeen.has('settingsCameraUpdated') && this.store.getState().cameraSettings) {
        this.scheduleStoreUpdate({ cameraSettings: null });
      }
      if (outcomes.some(({ status }) => status !== 'missing')) this.signalHeardFrom();
      this.noteEmptyLists(round);
      this.flushStoreUpdate();
      // whoever has heard that may want more, of which nothing has been read
      if (!round.isCurrent()) return;
      this.store.setState({ isCaughtUp: round.isWhole, readFailed: !round.isWhole });
    } catch (error) {
      this.handleFailure(round, error);
    }
  }

  /** The lists are asked for last: over a slow link all else would wait behind them, the status, too. */
  private async readRetained(round: Round): Promise<ReadOutcome[]> {
    const retained = this.handlers((key, handle) => (message) => {
      if (round.isCurrent() && !round.liveSeen.has(key)) handle(message);
    });
    const wanted = Object.entries(retained);
    const lists = wanted.filter(([key]) => LIST_KEYS.has(key));
    const readOthers = async () => {
      const outcomes = await this.read(round, Object.fromEntries(wanted.filter((one) => !lists.includes(one))));
      // From now on the printer looks live, however long its lists take.
      if (round.isCurrent()) this.silence.start(() => void this.askForSignOfLife(round));
      return outcomes;
    };
    const readLists = async () => {
      if (lists.length > 0) await this.lists.waitForTurn(round.connection);
      return Promise.all(lists.map(([key, handle]) => this.readList(round, key, { [key]: handle })));
    };
    return (await Promise.all([readOthers(), readLists()])).flat(2);
  }

  private async readList(round: Round, key: string, handler: BroadcastHandlers): Promise<ReadOutcome[]> {
    try {
      const list = `${this.natsSerial} ${key}`;
      return await this.lists.read(list, round.connection, () => this.read(round, handler, true));
    } catch (error) {
      if (!(error instanceof ListRestError)) throw error;
      natsLog.log(error.message);
      round.isWhole = false;
      this.scheduleResubscribe(error.leftMs);
      return [];
    }
  }

  private async read(round: Round, handlers: BroadcastHandlers, areLong = false): Promise<ReadOutcome[]> {
    if (!round.isCurrent()) throw new AbortedError();
    return fetchLastBroadcasts(round.jsm, this.params, this.table, handlers, {
      ...this.lists.overLink(round.connection),
      areLong,
      onMessageError: this.logMessageError,
      onRead: (key) => {
        const endRequest = beginRequest('broadcast', key, this.natsSerial);
        return (ok, bytes) => endRequest({ ok, bytes });
      },
    });
  }

  /** A new printer sends no list before there is something in it. */
  private noteEmptyLists({ liveSeen, outcomes }: Round): void {
    const known = this.store.getState();
    for (const [key, field] of LISTS) {
      const isEmpty = outcomes.some((outcome) => outcome.key === key && outcome.status === 'empty');
      if (isEmpty && known[field] === null && !liveSeen.has(key)) this.scheduleStoreUpdate({ [field]: [] });
    }
  }

  /** An idle printer says nothing for hours, and so does one that has lost its power. Only asking tells them apart. */
  private async askForSignOfLife(round: Round): Promise<unknown> {
    void this.lists.checkLink();
    let hasMissed = false;
    const compare = (status: Message) => {
      hasMissed = this.lastStatus !== null && !equals(this.table.statusUpdated!.schema, status, this.lastStatus);
    };
    try {
      await fetchLastBroadcasts(
        round.jsm,
        this.params,
        this.table,
        { statusUpdated: compare },
        this.lists.overLink(round.connection),
      );
      // What a printer says while its own link is down is kept there, and said to nobody again.
      if (hasMissed && round.isCurrent()) this.setupSubscriptions();
      return null;
    } catch (error) {
      this.handleFailure(round, error);
      return error;
    }
  }

  /**
   * Asks at once, for a request that found nobody. When nobody answers here either, the printer is shown as out of reach
   * without the time that a short gap is given. Any other failure says nothing for certain, and takes its usual way.
   */
  async isAway(): Promise<boolean> {
    if (!this.round?.isCurrent()) return false;
    const failure = await this.askForSignOfLife(this.round);
    if (!isNoRespondersError(failure)) return false;
    if (this.errorDebounceTimer) await this.raiseError(this.errorDebounceTimer);
    return this.store.getState().subscriptionError;
  }

  /** What cannot be read is as good as missing, until it is said anew. */
  private judgeStreams(round: Round): void {
    const missing = round.outcomes
      .filter(({ key, status }) => status === 'missing' || (status === 'broken' && !round.liveSeen.has(key)))
      .map(({ subject }) => subject);
    const optionalSubjects = new Set(
      [...OPTIONAL_SUBJECTS].flatMap((key) => {
        const entry = this.table[key];
        return entry ? [resolveSubject(entry.template, this.params)] : [];
      }),
    );
    const optional = missing.filter((subject) => optionalSubjects.has(subject));
    const required = missing.filter((subject) => !optionalSubjects.has(subject));
    if (optional.length > 0) {
      natsLog.log(`Optional broadcast not provisioned on ${this.natsSerial}, skipping: ${optional.join(', ')}`);
    }
    if (required.length > 0) this.markStreamsMissing(round, required.join(', '));
    else if (this.store.getState().streamsMissing) this.store.setState({ streamsMissing: false });
  }

  private markStreamsMissing(round: Round, detail: string): void {
    if (!round.hasLogged) {
      round.hasLogged = true;
      natsLog.warn(`JetStream streams not found for ${this.natsSerial} — degraded until reconnect: ${detail}`);
    }
    if (!this.store.getState().streamsMissing) this.store.setState({ streamsMissing: true });
  }

  /** The wanted handlers, each wrapped by the rule of the road on which its message comes. */
  private handlers(
    wrap: (key: StoredBroadcastKey, handle: (message: unknown) => void) => (message: unknown) => void,
  ): BroadcastHandlers {
    const keys = (Object.keys(BROADCAST_UPDATES) as StoredBroadcastKey[]).filter(
      (key) =>
        (key !== 'deviceAppearanceUpdated' || this.model === 'tavonook') && (!this.subjects || this.subjects.has(key)),
    );
    return Object.fromEntries(keys.map((key) => [key, wrap(key, (message) => this.receive(key, message))]));
  }

  private receive(key: StoredBroadcastKey, message: unknown): void {
    if (this.disposed) return;
    const startedAt = performance.now();
    this.signalHeardFrom();
    if (key === 'statusUpdated') {
      this.silence.heard();
      this.lastStatus = message as Message;
    }
    const { label, read } = BROADCAST_UPDATES[key];
    // The table binds each key to its message type; the broadcast core decoded it with the schema of the same key.
    const update = (read as (message: unknown) => Partial<NatsBroadcastFields> | null)(message);
    if (update) this.scheduleStoreUpdate(update);
    if (TIMED_BROADCASTS.has(key)) this.markTiming(label);
    recordNatsMessage(label, performance.now() - startedAt);
  }

  private signalHeardFrom(): void {
    this.clearErrorDebounce();
    if (!this.subjects) this.unreachable.noteReachable();
    this.markTiming('first-message');
    const isFirst = !this.connectedSignaledThisSession;
    this.connectedSignaledThisSession = true;
    const hadError = this.store.getState().subscriptionError;
    if (!isFirst && !hadError) return;
    this.store.setState({
      ...(isFirst && { connectionState: 'connected' }),
      ...(hadError && { subscriptionError: false }),
    });
  }

  /** A burst of messages becomes one store change: the retained values of a printer arrive all at once. */
  private scheduleStoreUpdate(update: Partial<NatsBroadcastFields>): void {
    if (this.disposed) return;
    this.pendingUpdate = Object.assign(this.pendingUpdate ?? {}, update);
    this.flushTimer ??= setTimeout(() => this.flushStoreUpdate(), 0);
  }

  private flushStoreUpdate(): void {
    if (this.flushTimer) clearTimeout(this.flushTimer);
    this.flushTimer = null;
    const update = this.pendingUpdate;
    this.pendingUpdate = null;
    if (this.disposed || !update) return;
    this.store.setState(update);
    updateCachedBroadcasts(this.natsSerial, update);
  }

  private handleFailure(round: Round, error: unknown): void {
    if (!round.isCurrent()) return;
    if (isConnectionTeardownError(error)) {
      if (!round.hasLoggedTeardown) natsLog.log('Subscription ended by connection teardown:', error);
      round.hasLoggedTeardown = true;
      return;
    }
    if (isStreamNotFoundError(error)) {
      this.markStreamsMissing(round, String(error));
      return;
    }
    if (!this.store.getState().readFailed) this.store.setState({ readFailed: true });
    if (isPermissionViolationError(error)) this.notePermissionDenied(round, error);
    else this.noteSubscriptionFailure(round, error);
    this.scheduleResubscribe();
  }

  private notePermissionDenied(round: Round, error: unknown): void {
    if (!round.hasLogged && !this.permissionDenied) {
      natsLog.warn(`NATS permission denied for ${this.natsSerial} — retrying with backoff:`, String(error));
    }
    round.hasLogged = true;
    this.permissionDenied = true;
    if (!this.store.getState().accessDenied) this.store.setState({ accessDenied: true });
    // Data that already flowed shows that the printer is there; the refusal then concerns one subject only.
    if (!this.connectedSignaledThisSession) this.armErrorDebounce();
  }

  private noteSubscriptionFailure(round: Round, error: unknown): void {
    this.permissionDenied = false;
    if (!round.hasLogged) {
      round.hasLogged = true;
      if (isJetStreamUnavailableError(error)) {
        if (!this.subjects) this.unreachable.noteUnreachable(error);
        if (this.resubscribeCount === 0) {
          natsLog.warn(`JetStream unavailable for ${this.natsSerial} — retrying with backoff:`, String(error));
        }
      } else {
        natsLog.error('Subscription error:', error);
      }
    }
    this.armErrorDebounce();
  }

  private scheduleResubscribe(delayMs = RESUBSCRIBE_BACKOFF.delay(this.resubscribeCount + 1)): void {
    if (this.disposed || this.resubscribeTimer) return;
    this.resubscribeCount += 1;
    this.resubscribeTimer = setTimeout(() => {
      this.resubscribeTimer = null;
      this.setupSubscriptions();
    }, delayMs);
  }

  private armErrorDebounce(): void {
    if (this.disposed || this.errorDebounceTimer || this.store.getState().subscriptionError) return;
    const timer = setTimeout(() => void this.raiseError(timer), ERROR_DEBOUNCE_MS);
    this.errorDebounceTimer = timer;
  }

  /** A dead link is as silent as a printer without power, but says nothing of the printer. */
  private async raiseError(timer: Timer): Promise<void> {
    await this.lists.checkLink();
    if (this.errorDebounceTimer !== timer) return;
    this.clearErrorDebounce();
    this.store.setState({ subscriptionError: true });
  }

  private clearErrorDebounce(): void {
    if (this.errorDebounceTimer) clearTimeout(this.errorDebounceTimer);
    this.errorDebounceTimer = null;
  }

  private clearResubscribe(): void {
    if (this.resubscribeTimer) clearTimeout(this.resubscribeTimer);
    this.resubscribeTimer = null;
  }

  private restartTiming(): void {
    this.timingStart = Date.now();
    this.timingSeen.clear();
  }

  private markTiming(label: string): void {
    if (this.subjects || this.timingSeen.has(label)) return;
    this.timingSeen.add(label);
    console.log(`[sub-timing ${this.natsSerial}] ${label} +${Date.now() - this.timingStart}ms`);
  }

  private readonly logMessageError = (error: unknown, subject: string, payload: Uint8Array): void => {
    natsLog.warn(`Broadcast message error on ${subject} (${payload.length} bytes):`, error);
  };
}
