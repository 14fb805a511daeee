import { followLatestPrint, type LatestPrint, seenPrints } from '../../../printer/model/latestPrint';
import { isFinished } from '../../../printer/model/normalizeNats';
import { natsPrintState, normalizeLastPrintFromNats } from '../../../printer/model/normalizeNatsPrints';
import { reuseEqual } from '../../../printer/model/keepIdentity';
import type { NatsDataState, NatsDataStore } from '../../../realtime/broadcasts/dataStore';
import type { WantedSubjects } from '../../../realtime/broadcasts/printerSubscriptions';
import type { SubscriptionHandle } from '../../../realtime/broadcasts/subscriptionRegistry';
import type { BroadcastKey } from '../../../realtime/services/modelServices';
import {
  type DrawerStatusEntry,
  FINISHED_JOB_UNREAD,
  natsOwnedJob,
  natsPrintAt,
  natsShownStatus,
} from './drawerStatusEntry';
import type { StatusEntries } from './statusEntries';

export const OWNER_ATTEMPT_MS = 15_000;
/** A status waits so long for what belongs to it. */
export const PATIENCE_MS = 2000;

const subjects = (...keys: BroadcastKey[]): WantedSubjects => new Set(keys);
const STATUS_SUBJECTS = subjects('statusUpdated', 'physicalStatusUpdated');
const ENDED_SUBJECTS = subjects('statusUpdated', 'physicalStatusUpdated', 'printHistoryUpdated');
const OWNER_SUBJECTS = subjects('jobsUpdated');

/** What a store holds before its printer is heard. */
type OldState = Pick<NatsDataState, 'status' | 'physicalStatus' | 'printHistory' | 'isCaughtUp'>;
const NOTHING_OLD: OldState = { status: null, physicalStatus: null, printHistory: null, isCaughtUp: false };

/** What a watch needs of the manager that started it. */
export interface WatchManager {
  readonly entries: StatusEntries;
  /** On what each printer worked when it was heard last, or what it had ended. */
  readonly latestPrints: Map<string, LatestPrint>;
  isLinkUp(): boolean;
  /** The printer counts as offline until it is heard. */
  isUnreachable(serial: string): boolean;
  wantsOwnerOf(status: NatsDataState['status']): boolean;
  /** The owner of this job was looked for a moment ago, and in vain. */
  hasMissed(serial: string, jobGuid: string): boolean;
  /** The user sees its row. */
  isInSight(serial: string): boolean;
  /** The printer's status is known to be true, now. `hasToldAll`: so is whatever else is wanted of it. */
  onHeard(serial: string, hasToldAll: boolean): void;
  /** `isRefused`: the broker does not let this user hear it. */
  onUnreachable(serial: string, isRefused: boolean): void;
  /** `mustRestart`: the subscription has taken harm from the search. */
  onOwnerMissed(serial: string, jobGuid: string, mustRestart: boolean): void;
}

type Acquire = (subjects: WantedSubjects, onStoreChange?: (store: NatsDataStore | null) => void) => SubscriptionHandle;

interface OwnerSearch {
  jobGuid: string;
  /** Widens the subscription, where nobody else does. */
  handle: SubscriptionHandle | null;
  /** As they were when the search began: other ones are news. */
  jobs: NatsDataState['jobs'];
  timer: ReturnType<typeof setTimeout>;
}

/** Listens to one printer for the drawer, and finds out whose print it holds when that is wanted. */
export class PrinterWatch {
  private handle: SubscriptionHandle | null = null;
  private store: NatsDataStore | null = null;
  private unsubscribe: (() => void) | null = null;
  private search: OwnerSearch | null = null;

  /** What differs from it has been read since the printer was heard. */
  private old = NOTHING_OLD;
  /** The store still says so from before the printer fell silent. */
  private wasCaughtUp = false;
  private isPhysicalStatusRead = false;
  private isHistoryRead = false;
  private latestPrint: LatestPrint | null;
  private patience: ReturnType<typeof setTimeout> | null = null;
  private isImpatient = false;
  /** The print whose end was looked for twice. */
  private soughtTwice: string | null = null;

  constructor(
    private readonly serial: string,
    private readonly acquire: Acquire,
    private readonly manager: WatchManager,
  ) {
    this.latestPrint = manager.latestPrints.get(serial) ?? seenPrints.get(serial) ?? null;
  }

  start(): void {
    this.handle = this.listen(isFinished(this.entry.status) && !this.isEndRead() ? ENDED_SUBJECTS : STATUS_SUBJECTS);
    this.follow(this.handle.getStore());
  }

  stop(): void {
    const { handle } = this;
    this.handle = null;
    this.leaveStore();
    this.endSearch();
    handle?.release();
    this.manager.entries.markStale(this.serial);
  }

  /** A screen listens to all that the printer says: it is live whatever the drawer does. */
  isShared(): boolean {
    return this.handle !== null && this.handle.getSubjects() === undefined;
  }

  /** What is wanted of the printer may have changed. */
  review(): void {
    if (this.store) this.apply(this.store.getState());
  }

  private syncOwner(state: NatsDataState): void {
    if (!this.handle) return;
    const { status, finishedJobGuid, jobOwner } = this.entry;
    const job = this.manager.wantsOwnerOf(status) ? natsOwnedJob(status, finishedJobGuid) : null;
    if (!job || job === FINISHED_JOB_UNREAD || jobOwner?.jobGuid === job) {
      this.endSearch();
      return;
    }
    const known = state.jobs?.find(({ guid }) => guid === job);
    if (known) {
      this.manager.entries.change(this.serial, {
        jobOwner: { jobGuid: job, username: known.user?.username || null },
        ownerMiss: null,
      });
      this.endSearch();
      return;
    }
    if (this.search && this.search.jobGuid !== job) this.endSearch();
    if (this.search) this.judgeSearch(this.search, state);
    else if (!this.manager.hasMissed(this.serial, job)) this.startSearch(job, state, this.handle);
  }

  private get entry(): DrawerStatusEntry {
    return this.manager.entries.get(this.serial);
  }

  private listen(wanted: WantedSubjects): SubscriptionHandle {
    return this.acquire(wanted, (store) => {
      if (this.handle && store !== this.store) this.follow(store);
    });
  }

  private leaveStore(): void {
    this.unsubscribe?.();
    this.unsubscribe = null;
    this.store = null;
    this.endWait();
  }

  /** Null while other printers have taken all places. */
  private follow(store: NatsDataStore | null): void {
    this.leaveStore();
    this.store = store;
    if (!store) {
      this.endSearch();
      this.manager.entries.markStale(this.serial);
      return;
    }
    const state = store.getState();
    // what a screen has heard before is as good
    this.readAnew(state.connectionState === 'connected' ? NOTHING_OLD : state);
    if (this.search) this.search.jobs = state.jobs;
    this.apply(state);
    // what it says can end the watch at once
    if (this.store === store) this.unsubscribe = store.subscribe((next) => this.apply(next));
  }

  private apply(state: NatsDataState): void {
    const { handle, manager, serial } = this;
    if (!handle) return;
    // Without a link, silence says nothing about the printer.
    if (manager.isLinkUp()) {
      if (state.subscriptionError && this.search?.handle) {
        this.miss(this.search, true);
        return;
      }
      if (isSilent(state)) {
        this.endWait();
        this.readAnew(state);
        // A subscription that a screen shares needs no place of the drawer's.
        if (this.isShared()) manager.entries.markOffline(serial);
        else manager.onUnreachable(serial, state.accessDenied);
        return;
      }
    }
    this.wasCaughtUp &&= state.isCaughtUp;
    this.latestPrint = followLatestPrint(this.latestPrint, state.status, state.printHistory);
    const isHeard = state.connectionState === 'connected';
    if (!isHeard) this.readAnew(state);
    // any message counts as a sign of life, and the status can come after it
    const isLive = isHeard && state.status !== null && state.status !== this.old.status;
    if (!isLive && manager.isUnreachable(serial)) return;
    if (isLive && !this.isComplete(state, handle)) {
      this.patience ??= setTimeout(() => this.goOnWithout(), PATIENCE_MS);
      if (!this.isImpatient) return;
    } else {
      this.endWait();
    }
    this.tell(state, isLive);
    this.syncOwner(state);
    if (isLive) manager.onHeard(serial, this.search === null);
  }

  private tell(state: NatsDataState, isLive: boolean): void {
    const { entry, latestPrint, manager, serial } = this;
    const { status } = state;
    const stale = status !== null && !isLive;
    const isEndKnown = !isLive || this.isEndRead();
    const lastPrint = isFinished(status) && isEndKnown ? latestPrint?.ended : null;
    const named = natsPrintState(status)?.activePrint;
    if (isLive && latestPrint && (isEndKnown || !isFinished(status))) manager.latestPrints.set(serial, latestPrint);
    manager.entries.change(serial, {
      status,
      shown: reuseEqual(entry.shown, natsShownStatus(status, state.physicalStatus)),
      lastOutcome: normalizeLastPrintFromNats(lastPrint ?? named, [])?.outcome ?? null,
      updatedAt: knownUntil(state, entry, stale),
      phase: status ? 'live' : 'loading',
      stale,
      lastPrintAt: Math.max(entry.lastPrintAt, natsPrintAt(named), natsPrintAt(lastPrint)),
      finishedJobGuid: isFinished(status) && (state.printHistory || isLive) ? (lastPrint?.jobGuid ?? '') : null,
    });
  }

  /**
   * A status alone is not the whole truth. What has to be confirmed before the next print, and how the last one has
   * ended, comes a moment later, and nobody should read first that all is well.
   */
  private isComplete(state: NatsDataState, handle: SubscriptionHandle): boolean {
    this.isPhysicalStatusRead ||= this.isNews(state, 'physicalStatus');
    if (!isFinished(state.status)) return this.isPhysicalStatusRead;
    if (!this.isEndRead()) this.isHistoryRead = this.readsHistory(state, handle);
    return this.isPhysicalStatusRead && this.isEndRead() && !this.lacksEnd(state);
  }

  private lacksEnd({ status, printHistory }: NatsDataState): boolean {
    return isFinished(status) && printHistory !== null && this.latestPrint?.ended === null;
  }

  /** Histories are long. While a finished printer is hidden, it is enough to have read its own once. */
  private isEndRead(): boolean {
    const { entry, manager, serial } = this;
    const isKnown = isFinished(entry.status) && manager.latestPrints.get(serial)?.ended;
    return this.isHistoryRead || Boolean(isKnown && !manager.isInSight(serial));
  }

  private readsHistory(state: NatsDataState, handle: SubscriptionHandle): boolean {
    const held = handle.getSubjects();
    if (!held || held.has('printHistoryUpdated')) return this.isNews(state, 'printHistory');
    const wider = this.listen(ENDED_SUBJECTS);
    // others have heard of it, and one of them may have ended this watch
    if (this.handle === handle) this.handle = wider;
    else wider.release();
    handle.release();
    return false;
  }

  private isNews(state: NatsDataState, field: 'physicalStatus' | 'printHistory'): boolean {
    const isAllRead = state.isCaughtUp && (!this.wasCaughtUp || state[field] === null);
    return isAllRead || state[field] !== this.old[field];
  }

  /** What the store holds now is old, until something else comes. */
  private readAnew(old: OldState): void {
    this.old = old;
    this.wasCaughtUp = old.isCaughtUp;
    this.isPhysicalStatusRead = false;
    this.isHistoryRead = false;
  }

  private goOnWithout(): void {
    const state = this.store?.getState();
    const ending = state && this.isHistoryRead && this.lacksEnd(state) ? this.latestPrint!.guid : null;
    if (ending === null || ending === this.soughtTwice || this.isShared()) {
      this.isImpatient = true;
      this.review();
      return;
    }
    // the broker stores a message a moment after it has passed it on: the history can have been read in between
    this.soughtTwice = ending;
    this.stop();
    this.start();
  }

  private endWait(): void {
    if (this.patience) clearTimeout(this.patience);
    this.patience = null;
    this.isImpatient = false;
  }

  private startSearch(jobGuid: string, state: NatsDataState, own: SubscriptionHandle): void {
    const search: OwnerSearch = {
      jobGuid,
      handle: null,
      jobs: state.jobs,
      timer: setTimeout(() => {
        this.miss(search, false);
        this.review();
      }, OWNER_ATTEMPT_MS),
    };
    this.search = search;
    const held = own.getSubjects();
    if (!held || held.has('jobsUpdated')) return;
    const handle = this.acquire(OWNER_SUBJECTS);
    if (this.search === search) search.handle = handle;
    else handle.release();
  }

  /** All has been read anew for the search, or a new list has come: the job is not there. */
  private judgeSearch(search: OwnerSearch, { jobs, isCaughtUp }: NatsDataState): void {
    if (jobs !== search.jobs || (search.handle && isCaughtUp)) this.miss(search, false);
  }

  private miss(search: OwnerSearch, isHarmed: boolean): void {
    if (this.search !== search) return;
    this.manager.entries.change(this.serial, { ownerMiss: search.jobGuid });
    this.manager.onOwnerMissed(this.serial, search.jobGuid, isHarmed);
    if (!isHarmed) this.endSearch();
  }

  private endSearch(): void {
    const { search } = this;
    this.search = null;
    clearTimeout(search?.timer);
    search?.handle?.release();
  }
}

/** The printer says nothing, or nothing of what it does. Not every printer has all streams that were asked for. */
function isSilent({ status, connectionState, isCaughtUp, streamsMissing, subscriptionError }: NatsDataState): boolean {
  const isHeard = connectionState === 'connected';
  const hasNoStream = streamsMissing && !status && !isHeard;
  return subscriptionError || hasNoStream || (isCaughtUp && !(status && isHeard));
}

function knownUntil(state: NatsDataState, before: DrawerStatusEntry, stale: boolean): Date | null {
  if (state.status !== before.status) return state.status && state.statusUpdatedAt;
  return stale && !before.stale ? new Date() : before.updatedAt;
}
