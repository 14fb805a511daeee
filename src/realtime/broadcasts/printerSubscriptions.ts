import { RetryOptions } from '../../lib/retry';
import { Timer } from '../../lib/timer';
import { natsLog } from '../../telemetry/appLog';
import { recordNatsMessage } from '../../telemetry/stats';
import type { NatsBrokerConnection } from '../broker/brokerConnection';
import {
  isJetStreamUnavailableError,
  isNoRespondersError,
  isPermissionViolationError,
  isStreamNotFoundError,
} from '../broker/brokerErrors';
import type { NatsConnectionState } from '../broker/brokerHealth';
import type { BroadcastKey, DevlaneModelId } from '../services/modelServices';
import { getCachedBroadcasts } from './broadcastCache';
import { BROADCAST_UPDATES, type StoredBroadcastKey } from './broadcastUpdates';
import { createNatsDataStore, type NatsBroadcastFields, type NatsDataStore } from './dataStore';
import { FailureGrace } from './failureGrace';
import { ListRestError, listReadsOf } from './listReads';
import { StoreUpdates } from './storeUpdates';
import { LISTS, SubscriptionRound } from './subscriptionRound';
import { startTiming } from './subscriptionTiming';
import { UnreachableSpell } from './unreachableSpell';

const RESUBSCRIBE_BACKOFF = new RetryOptions({ delayFactorMs: 250, maxDelayMs: 30_000 });
const TIMED: ReadonlySet<StoredBroadcastKey> = new Set(['statusUpdated', 'printQueueUpdated', 'jobsUpdated']);

/** Not every printer publishes these: a missing stream of theirs does not make it degraded. */
export const OPTIONAL_SUBJECTS: ReadonlySet<BroadcastKey> = new Set<BroadcastKey>([
  'settingsCameraUpdated',
  'featuresSupported',
  'deviceAppearanceUpdated',
]);

export type WantedSubjects = ReadonlySet<BroadcastKey>;

function sameSubjects(a: WantedSubjects | undefined, b: WantedSubjects | undefined): boolean {
  return a?.size === b?.size && [...(a ?? [])].every((key) => b?.has(key));
}

/**
 * Keeps one printer's data store current while the broker is connected. It listens in rounds: another one begins with
 * each connection, with other wishes, and some time after a failure.
 */
export class NatsPrinterSubscriptions {
  private readonly store: NatsDataStore;
  private readonly updates: StoreUpdates;
  private readonly grace: FailureGrace;
  private readonly unreachable: UnreachableSpell;
  private round: SubscriptionRound | null = null;
  private readonly retry = new Timer();
  private retryCount = 0;
  private permissionDenied = false;
  private markTiming: (label: string) => void = () => {};
  private unsubscribeStateListener: (() => void) | null = null;
  private disposed = false;

  constructor(
    private readonly broker: NatsBrokerConnection,
    private readonly natsSerial: string,
    private readonly model: DevlaneModelId,
    private subjects?: WantedSubjects,
  ) {
    this.store = createNatsDataStore(getCachedBroadcasts(natsSerial));
    this.updates = new StoreUpdates(this.store, natsSerial);
    this.grace = new FailureGrace(this.store, () => listReadsOf(broker).checkLink());
    this.unreachable = new UnreachableSpell(natsSerial);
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
    this.markTiming = startTiming(this.natsSerial, !subjects);
    if (!this.broker.getConnection()) return;
    // of what is new among them, nothing has been read
    this.store.setState({ isCaughtUp: false });
    this.beginRound();
  }

  /**
   * Asks at once, for a request that found nobody. When nobody answers here either, the printer is shown as out of reach
   * without the time that a short gap is given. Any other failure says nothing for certain, and takes its usual way.
   */
  async isAway(): Promise<boolean> {
    if (!isNoRespondersError(await this.round?.askForSignOfLife())) return false;
    await this.grace.giveUp();
    return this.store.getState().subscriptionError;
  }

  dispose(): void {
    this.disposed = true;
    this.updates.stop();
    this.unsubscribeStateListener?.();
    this.endRound();
    this.grace.cancel();
  }

  private followBroker(state: NatsConnectionState): void {
    if (this.disposed) return;
    this.grace.cancel();
    if (state !== 'connected') {
      this.endRound();
      this.store.setState({ connectionState: state, isCaughtUp: false });
      return;
    }
    natsLog.log('subscriptions: broker connected, setting up subscriptions');
    this.retryCount = 0;
    this.permissionDenied = false;
    this.markTiming = startTiming(this.natsSerial, !this.subjects);
    this.store.setState({
      connectionState: 'connecting',
      isCaughtUp: false,
      subscriptionError: false,
      accessDenied: false,
      readFailed: false,
    });
    this.beginRound();
  }

  private beginRound(): void {
    const { broker, natsSerial, model, subjects } = this;
    const connection = broker.getConnection();
    if (!connection || this.disposed) return;
    this.endRound();
    const lastStatus = this.round?.lastStatus ?? null;
    const round = new SubscriptionRound(connection, natsSerial, model, subjects, listReadsOf(broker), lastStatus, {
      onMessage: (key, message) => this.receive(key, message),
      onRead: () => this.finishRead(round),
      onMended: () => this.judgeStreams(round),
      onMissed: () => this.beginRound(),
      onFailure: (error) => this.handleFailure(round, error),
    });
    this.round = round;
    round.start();
  }

  private endRound(): void {
    this.round?.end();
    this.retry.stop();
  }

  private receive(key: StoredBroadcastKey, message: unknown): void {
    const startedAt = performance.now();
    this.signalHeardFrom();
    const { label, read } = BROADCAST_UPDATES[key];
    // The table binds each key to its message type; the broadcast core decoded it with the schema of the same key.
    const update = (read as (message: unknown) => Partial<NatsBroadcastFields> | null)(message);
    if (update) this.updates.add(update);
    if (TIMED.has(key)) this.markTiming(label);
    recordNatsMessage(label, performance.now() - startedAt);
  }

  private signalHeardFrom(): void {
    this.grace.cancel();
    if (!this.subjects) this.unreachable.noteReachable();
    this.markTiming('first-message');
    const { connectionState, subscriptionError } = this.store.getState();
    if (connectionState !== 'connecting' && !subscriptionError) return;
    this.store.setState({ connectionState: 'connected', subscriptionError: false });
  }

  private finishRead(round: SubscriptionRound): void {
    this.markTiming('refresh');
    this.permissionDenied = false;
    // Only now the printer's JetStream is known to answer. A live message alone does not show that.
    this.retryCount = 0;
    this.judgeStreams(round);
    const known = this.store.getState();
    if (known.cameraSettings && round.isUnsaid('settingsCameraUpdated', 'missing')) {
      this.updates.add({ cameraSettings: null });
    }
    if (round.outcomes.some(({ status }) => status !== 'missing')) this.signalHeardFrom();
    // A new printer sends no list before there is something in it.
    for (const [key, field] of LISTS) {
      if (known[field] === null && round.isUnsaid(key, 'empty')) this.updates.add({ [field]: [] });
    }
    this.updates.flush();
    // whoever has heard that may want more, of which nothing has been read
    if (!round.isOver) this.store.setState({ isCaughtUp: round.isWhole, readFailed: !round.isWhole });
  }

  /** What cannot be read is as good as missing, until it is said anew. */
  private judgeStreams(round: SubscriptionRound): void {
    const optional: string[] = [];
    const required: string[] = [];
    for (const { key, subject, status } of round.outcomes) {
      if (status !== 'missing' && !round.isUnsaid(key, 'broken')) continue;
      (OPTIONAL_SUBJECTS.has(key) ? optional : required).push(subject);
    }
    if (optional.length > 0) {
      natsLog.log(`Optional broadcast not provisioned on ${this.natsSerial}, skipping: ${optional.join(', ')}`);
    }
    if (required.length > 0) this.markStreamsMissing(round, required.join(', '));
    else if (this.store.getState().streamsMissing) this.store.setState({ streamsMissing: false });
  }

  private markStreamsMissing(round: SubscriptionRound, detail: string): void {
    const warning = `JetStream streams not found for ${this.natsSerial} — degraded until reconnect: ${detail}`;
    round.logOnce(() => natsLog.warn(warning));
    if (!this.store.getState().streamsMissing) this.store.setState({ streamsMissing: true });
  }

  private handleFailure(round: SubscriptionRound, error: unknown): void {
    if (error instanceof ListRestError) {
      natsLog.log(error.message);
      this.scheduleRetry(error.leftMs);
      return;
    }
    if (isStreamNotFoundError(error)) {
      this.markStreamsMissing(round, String(error));
      return;
    }
    const isRefused = isPermissionViolationError(error);
    if (!this.store.getState().readFailed) this.store.setState({ readFailed: true });
    round.logOnce(() => this.logFailure(error, isRefused));
    this.permissionDenied = isRefused;
    if (isRefused && !this.store.getState().accessDenied) this.store.setState({ accessDenied: true });
    // whoever has heard that may want nothing more of the printer
    if (this.disposed) return;
    // Data that already flowed shows that the printer is there; the refusal then concerns one subject only.
    if (!isRefused || this.store.getState().connectionState === 'connecting') this.grace.begin();
    this.scheduleRetry();
  }

  private logFailure(error: unknown, isRefused: boolean): void {
    const warn = (what: string) =>
      natsLog.warn(`${what} for ${this.natsSerial} — retrying with backoff:`, String(error));
    if (isRefused) {
      if (!this.permissionDenied) warn('NATS permission denied');
    } else if (isJetStreamUnavailableError(error)) {
      if (!this.subjects) this.unreachable.noteUnreachable(error);
      if (this.retryCount === 0) warn('JetStream unavailable');
    } else {
      natsLog.error('Subscription error:', error);
    }
  }

  private scheduleRetry(delayMs = RESUBSCRIBE_BACKOFF.delay(this.retryCount + 1)): void {
    if (this.retry.isRunning) return;
    this.retryCount += 1;
    this.retry.start(delayMs, () => this.beginRound());
  }
}
