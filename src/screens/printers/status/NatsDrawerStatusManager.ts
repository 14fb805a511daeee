import type { NatsBrokerConnection } from '../../../realtime/broker/brokerConnection';
import type { NatsStatus } from '../../../realtime/broadcasts/dataStore';
import type { PrinterSubscriptionRegistry } from '../../../realtime/broadcasts/subscriptionRegistry';
import type { DevlaneModelId } from '../../../realtime/services/modelServices';
import { natsLog } from '../../../telemetry/appLog';
import { natsOwnedJob } from './drawerStatusEntry';
import { PrinterWatch, type WatchManager } from './PrinterWatch';
import { computeDesiredStatusSet, orderVisibleForCoverage } from './statusCoverage';
import { StatusEntries } from './statusEntries';

export const ROTATE_MS = 10_000;
export const OWNER_RETRY_MS = 30_000;

export interface RealtimePrinter {
  readonly serial: string;
  readonly model: DevlaneModelId;
}

export type OwnerPredicate = (status: NatsStatus) => boolean;

interface Link {
  connection: NatsBrokerConnection;
  registry: PrinterSubscriptionRegistry;
  unfollow: () => void;
}

interface OwnerMiss {
  jobGuid: string;
  timer: ReturnType<typeof setTimeout>;
}

/**
 * Chooses to which printers the drawer listens, since the app may listen to a few at a time only. Rows on the screen come
 * first, and each makes room for the next as soon as its status is known. Printers that a filter hides for want of a
 * status take turns, and so do those that could not be reached: one that is switched on again is heard at once, or when
 * its turn comes.
 */
export class NatsDrawerStatusManager implements WatchManager {
  readonly entries = new StatusEntries();
  private link: Link | null = null;
  private readonly models = new Map<string, DevlaneModelId>();
  private readonly watches = new Map<string, PrinterWatch>();
  /** Offline until they are heard. Whoever had a turn in vain stands at the end. */
  private readonly unreachable = new Set<string>();
  /** Whose status was true at some moment since the drawer opened, the user refreshed, or the link was made. */
  private readonly heard = new Set<string>();
  private visible: readonly string[] = [];
  private background: readonly string[] = [];
  private backgroundCursor = 0;
  private desired: readonly string[] = [];
  private rotateTimer: ReturnType<typeof setInterval> | null = null;
  private isRecomputeQueued = false;
  /** Another one has been started a moment ago. */
  private isStarting = false;
  private wantsOwner: OwnerPredicate | null = null;
  private readonly ownerMisses = new Map<string, OwnerMiss>();

  constructor(
    private readonly cap: number,
    private readonly soon: (run: () => void) => void,
    /** A printer may be the user's no longer: the service's list knows. */
    private readonly onRefused: () => void = () => {},
  ) {}

  attach(connection: NatsBrokerConnection, registry: PrinterSubscriptionRegistry): void {
    if (this.link?.connection === connection && this.link.registry === registry) return;
    this.detach();
    const link: Link = { connection, registry, unfollow: () => {} };
    this.link = link;
    link.unfollow = connection.onStateChange((state) => {
      // What was found over the old link, which may have been dying, is no longer worth anything.
      if (state === 'connected') this.startOver();
    });
    this.reconcile();
    this.syncRotateTimer();
  }

  /** The drawer has closed. What was heard stays, as old as it gets. */
  suspend(): void {
    this.detach();
    this.syncRotateTimer();
    this.forgetOwnerMisses();
    this.unreachable.clear();
    this.heard.clear();
  }

  /** Asks every printer anew. */
  refresh(): void {
    this.stopWatches();
    this.startOver();
  }

  /** The rows on the screen, from top to bottom. */
  setVisible(printers: readonly RealtimePrinter[]): void {
    this.visible = this.remember(printers);
    this.recompute();
  }

  /** The printers that are missing on the screen because too little is known of them. */
  setBackground(printers: readonly RealtimePrinter[]): void {
    const serials = this.remember(printers);
    const isSame =
      serials.length === this.background.length && serials.every((serial, index) => serial === this.background[index]);
    if (isSame) return;
    this.background = serials;
    this.recompute();
    this.syncRotateTimer();
  }

  /** Says of which printers it matters whose print they hold; null for none. */
  setOwnerLookup(wantsOwner: OwnerPredicate | null): void {
    if (wantsOwner === this.wantsOwner) return;
    this.wantsOwner = wantsOwner;
    if (!wantsOwner) this.forgetOwnerMisses();
    for (const watch of [...this.watches.values()]) watch.syncOwner();
    this.recompute();
  }

  isLinkUp(): boolean {
    return this.link?.connection.getConnectionState() === 'connected';
  }

  wantsOwnerOf(status: NatsStatus | null): boolean {
    return status !== null && this.wantsOwner !== null && this.wantsOwner(status);
  }

  hasMissed(serial: string, jobGuid: string): boolean {
    return this.ownerMisses.get(serial)?.jobGuid === jobGuid;
  }

  isUnreachable(serial: string): boolean {
    return this.unreachable.has(serial);
  }

  onUnreachable(serial: string, isRefused: boolean): void {
    if (this.unreachable.has(serial)) return;
    this.unreachable.add(serial);
    if (isRefused) this.onRefused();
    natsLog.log(`Drawer status: ${serial} unreachable (offline)`);
    this.entries.markOffline(serial);
    this.recompute();
    this.syncRotateTimer();
  }

  onHeard(serial: string): void {
    const isBack = this.unreachable.delete(serial);
    if (isBack) this.syncRotateTimer();
    else if (this.heard.has(serial)) return;
    this.heard.add(serial);
    this.makeRoom();
  }

  onOwnerFound(): void {
    this.makeRoom();
  }

  /** Whoever has been served lets the next one in. Several in one turn do so together. */
  private makeRoom(): void {
    if (this.isRecomputeQueued || !this.link) return;
    this.isRecomputeQueued = true;
    queueMicrotask(() => {
      this.isRecomputeQueued = false;
      if (this.link) this.recompute();
    });
  }

  onOwnerMissed(serial: string, jobGuid: string, mustRestart: boolean): void {
    clearTimeout(this.ownerMisses.get(serial)?.timer);
    const timer = setTimeout(() => {
      this.ownerMisses.delete(serial);
      this.watches.get(serial)?.syncOwner();
      this.recompute();
    }, OWNER_RETRY_MS);
    this.ownerMisses.set(serial, { jobGuid, timer });
    if (mustRestart) {
      this.stopWatch(serial);
      this.recompute();
    } else {
      this.makeRoom();
    }
  }

  private remember(printers: readonly RealtimePrinter[]): string[] {
    for (const { serial, model } of printers) this.models.set(serial, model);
    return printers.map(({ serial }) => serial);
  }

  private isServed(serial: string): boolean {
    const { status, finishedJobGuid, jobOwner } = this.entries.get(serial);
    if (!status || !this.heard.has(serial)) return false;
    const job = this.wantsOwnerOf(status) && natsOwnedJob(status, finishedJobGuid);
    return !job || jobOwner?.jobGuid === job || this.hasMissed(serial, job);
  }

  private isAnyWaiting(): boolean {
    return [...this.visible, ...this.background].some(
      (serial) => !this.unreachable.has(serial) && !this.isServed(serial) && !this.watches.get(serial)?.isShared(),
    );
  }

  private recompute(): void {
    const start = this.backgroundCursor % Math.max(this.background.length, 1);
    const rotated = [...this.background.slice(start), ...this.background.slice(0, start)];
    const order = (serials: readonly string[]) =>
      orderVisibleForCoverage(serials, (serial) => this.isServed(serial), this.desired);
    const shared = this.visible.filter((serial) => this.watches.get(serial)?.isShared());
    this.desired = computeDesiredStatusSet({
      visible: [...shared, ...order(this.visible)],
      background: order(rotated),
      previous: this.desired,
      unreachable: this.unreachable,
      isAnyWaiting: this.isAnyWaiting(),
      cap: this.cap,
    });
    this.reconcile();
  }

  private reconcile(): void {
    const { desired } = this;
    for (const serial of [...this.watches.keys()]) if (!desired.includes(serial)) this.stopWatch(serial);
    this.startNext();
  }

  /** One after the other: each answers at once, and what it says is drawn. */
  private startNext(): void {
    if (!this.link || this.isStarting) return;
    const next = this.desired.find((serial) => !this.watches.has(serial));
    if (next === undefined) return;
    this.isStarting = true;
    this.startWatch(next, this.link);
    this.soon(() => {
      this.isStarting = false;
      this.startNext();
    });
  }

  private startWatch(serial: string, { connection, registry }: Link): void {
    const model = this.models.get(serial)!;
    const watch = new PrinterWatch(
      serial,
      (subjects, onStoreChange) => registry.acquire(connection, serial, model, { subjects, onStoreChange }),
      this,
    );
    this.watches.set(serial, watch);
    watch.start();
  }

  private stopWatch(serial: string): void {
    const watch = this.watches.get(serial);
    this.watches.delete(serial);
    watch?.stop();
  }

  private stopWatches(): void {
    for (const serial of [...this.watches.keys()]) this.stopWatch(serial);
  }

  private detach(): void {
    this.link?.unfollow();
    this.stopWatches();
    this.link = null;
  }

  private startOver(): void {
    this.unreachable.clear();
    this.heard.clear();
    this.recompute();
  }

  private forgetOwnerMisses(): void {
    for (const { timer } of this.ownerMisses.values()) clearTimeout(timer);
    this.ownerMisses.clear();
    this.entries.forgetOwnerMisses();
  }

  private syncRotateTimer(): void {
    const shouldRun = this.link !== null && (this.background.length > 0 || this.unreachable.size > 0);
    if (shouldRun) {
      this.rotateTimer ??= setInterval(() => this.rotate(), ROTATE_MS);
    } else if (this.rotateTimer) {
      clearInterval(this.rotateTimer);
      this.rotateTimer = null;
    }
  }

  private rotate(): void {
    for (const serial of [...this.unreachable].filter((lost) => this.desired.includes(lost))) {
      this.unreachable.delete(serial);
      this.unreachable.add(serial);
    }
    const covered = this.background.filter((serial) => this.desired.includes(serial)).length;
    if (covered < this.background.length) {
      this.backgroundCursor = (this.backgroundCursor + Math.max(covered, 1)) % this.background.length;
      this.desired = this.desired.filter((serial) => !this.background.includes(serial));
    }
    this.recompute();
  }
}
