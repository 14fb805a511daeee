import type { NatsDataState, NatsDataStore } from '../../../realtime/broadcasts/dataStore';
import { sameSubjects } from '../../../realtime/broadcasts/printerSubscriptions';
import type { SubscriptionHandle, WantedSubjects } from '../../../realtime/broadcasts/subscriptionRegistry';
import type { BroadcastKey } from '../../../realtime/services/modelServices';
import {
  type DrawerStatusEntry,
  FINISHED_JOB_UNREAD,
  isFinished,
  natsLastPrintAt,
  natsPrintingJobGuid,
} from './drawerStatusEntry';
import type { StatusEntries } from './statusEntries';

export const OWNER_ATTEMPT_MS = 15_000;

const subjects = (...keys: BroadcastKey[]): WantedSubjects => new Set(keys);
const DRAWER_SUBJECTS = subjects('statusUpdated');
const DRAWER_JOB_OWNER_SUBJECTS = subjects('jobsUpdated');
const DRAWER_FINISHED_OWNER_SUBJECTS = subjects('jobsUpdated', 'printHistoryUpdated');

/** What a watch needs of the manager that started it. */
export interface WatchManager {
  readonly entries: StatusEntries;
  isLinkUp(): boolean;
  wantsOwnerOf(status: NatsDataState['status']): boolean;
  /** The owner of this job was looked for a moment ago, and in vain. */
  hasMissed(serial: string, jobGuid: string): boolean;
  /** The printer's status is known to be true, now. */
  onHeard(serial: string): void;
  onOwnerFound(): void;
  onUnreachable(serial: string): void;
  /** `mustRestart`: the subscription has taken harm from the search. */
  onOwnerMissed(serial: string, jobGuid: string, mustRestart: boolean): void;
}

type Acquire = (subjects: WantedSubjects, onStoreChange?: (store: NatsDataStore | null) => void) => SubscriptionHandle;

interface OwnerSearch {
  /** `FINISHED_JOB_UNREAD` while the history is awaited that names it. */
  jobGuid: string;
  /** Widens the subscription, where nobody else does. */
  handle: SubscriptionHandle | null;
  /** As they were when the search began: other ones are news. */
  jobs: NatsDataState['jobs'];
  history: NatsDataState['printHistory'];
  timer: ReturnType<typeof setTimeout>;
}

/** Listens to one printer for the drawer, and finds out whose print it holds when that is wanted. */
export class PrinterWatch {
  private handle: SubscriptionHandle | null = null;
  private store: NatsDataStore | null = null;
  private unsubscribe: (() => void) | null = null;
  private search: OwnerSearch | null = null;
  /** The entry names the job of the present finish, not of an earlier one. */
  private isFinishedJobRead = false;

  constructor(
    private readonly serial: string,
    private readonly acquire: Acquire,
    private readonly manager: WatchManager,
  ) {}

  start(): void {
    this.handle = this.acquire(DRAWER_SUBJECTS, (store) => {
      if (this.handle) this.follow(store);
    });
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

  syncOwner(state: NatsDataState | undefined = this.store?.getState()): void {
    if (!state || !this.handle) return;
    const job = this.manager.wantsOwnerOf(state.status) ? this.ownedJob(state, this.handle) : null;
    if (!job || this.entry.jobOwner?.jobGuid === job) {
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
      this.manager.onOwnerFound();
      return;
    }
    if (this.search?.jobGuid === FINISHED_JOB_UNREAD) this.search.jobGuid = job;
    if (this.search && this.search.jobGuid !== job) this.endSearch();
    if (this.search) this.judgeSearch(this.search, state);
    else if (!this.manager.hasMissed(this.serial, job)) this.startSearch(job, state, this.handle);
  }

  private get entry(): DrawerStatusEntry {
    return this.manager.entries.get(this.serial);
  }

  private leaveStore(): void {
    this.unsubscribe?.();
    this.unsubscribe = null;
    this.store = null;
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
    if (this.search) Object.assign(this.search, { jobs: state.jobs, history: state.printHistory });
    this.apply(state);
    // what it says can end the watch at once
    if (this.store === store) this.unsubscribe = store.subscribe((next) => this.apply(next));
  }

  private apply(state: NatsDataState): void {
    const { handle, manager, serial, entry } = this;
    if (!handle) return;
    // Without a link, silence says nothing about the printer.
    if (manager.isLinkUp()) {
      if (state.subscriptionError && this.search?.handle) {
        this.miss(this.search, true);
        return;
      }
      const isOwn = sameSubjects(handle.getSubjects(), DRAWER_SUBJECTS);
      if (isUnreachable(state, isOwn)) {
        // A subscription that a screen shares goes on, and so the printer may come back by itself.
        if (isOwn) manager.onUnreachable(serial);
        else manager.entries.markOffline(serial);
        return;
      }
    }
    const { status } = state;
    const stale = status !== null && state.connectionState !== 'connected';
    manager.entries.change(serial, {
      status,
      updatedAt: knownUntil(state, entry, stale),
      phase: status ? 'live' : 'loading',
      stale,
      lastPrintAt: Math.max(entry.lastPrintAt, natsLastPrintAt(status)),
      finishedJobGuid: this.finishedJobGuid(status, entry),
    });
    if (status && !stale) manager.onHeard(serial);
    this.syncOwner(state);
  }

  /** Whoever saw the print run knows what has finished without reading the history. */
  private finishedJobGuid(status: NatsDataState['status'], before: DrawerStatusEntry): string | null {
    if (!status) return before.finishedJobGuid;
    if (!isFinished(status)) {
      this.isFinishedJobRead = false;
      return null;
    }
    const seenRunning = before.stale ? null : natsPrintingJobGuid(before.status);
    if (!seenRunning) return before.finishedJobGuid;
    this.isFinishedJobRead = true;
    return seenRunning;
  }

  /** Empty where there is none. */
  private ownedJob({ status, printHistory }: NatsDataState, handle: SubscriptionHandle): string | null {
    const printing = natsPrintingJobGuid(status);
    if (printing || !isFinished(status)) return printing;
    const { finishedJobGuid } = this.entry;
    if (this.isFinishedJobRead && finishedJobGuid !== null) return finishedJobGuid;

    const held = handle.getSubjects();
    const isCurrent =
      this.search?.jobGuid === FINISHED_JOB_UNREAD
        ? printHistory !== this.search.history
        : !held || held.has('printHistoryUpdated');
    if (!printHistory || !isCurrent) return FINISHED_JOB_UNREAD;
    const latest = printHistory[0]?.jobGuid ?? '';
    this.isFinishedJobRead = true;
    this.manager.entries.change(this.serial, { finishedJobGuid: latest });
    return latest;
  }

  private startSearch(jobGuid: string, state: NatsDataState, own: SubscriptionHandle): void {
    const search: OwnerSearch = {
      jobGuid,
      handle: null,
      jobs: state.jobs,
      history: state.printHistory,
      timer: setTimeout(() => this.miss(search, false), OWNER_ATTEMPT_MS),
    };
    this.search = search;
    const extra = jobGuid === FINISHED_JOB_UNREAD ? DRAWER_FINISHED_OWNER_SUBJECTS : DRAWER_JOB_OWNER_SUBJECTS;
    const held = own.getSubjects();
    if (!held || [...extra].every((key) => held.has(key))) return;
    const handle = this.acquire(extra);
    if (this.search === search) search.handle = handle;
    else handle.release();
  }

  private judgeSearch(search: OwnerSearch, { jobs, streamsMissing }: NatsDataState): void {
    const isNewListWithout = search.jobGuid !== FINISHED_JOB_UNREAD && jobs !== search.jobs;
    const isStreamMissing = streamsMissing && search.handle !== null;
    if (isNewListWithout || isStreamMissing) this.miss(search, isStreamMissing);
  }

  private miss(search: OwnerSearch, isHarmed: boolean): void {
    if (this.search !== search) return;
    this.manager.entries.change(this.serial, { ownerMiss: search.jobGuid });
    if (!isHarmed) this.endSearch();
    this.manager.onOwnerMissed(this.serial, search.jobGuid, isHarmed);
  }

  private endSearch(): void {
    const { search } = this;
    this.search = null;
    clearTimeout(search?.timer);
    search?.handle?.release();
  }
}

function isUnreachable(state: NatsDataState, isOwn: boolean): boolean {
  const hasNeverSaidAnything = state.isCaughtUp && !state.status;
  // The jobs that a search asked for can be missing too: a printer that was heard from is there.
  const hasNoStream = isOwn && state.streamsMissing && state.connectionState !== 'connected';
  return state.subscriptionError || hasNeverSaidAnything || hasNoStream;
}

function knownUntil(state: NatsDataState, before: DrawerStatusEntry, stale: boolean): Date | null {
  if (state.status !== before.status) return state.status && state.statusUpdatedAt;
  return stale && !before.stale ? new Date() : before.updatedAt;
}
