import type { LatestPrint } from '../../../printer/model/latestPrint';
import type { NatsBrokerConnection } from '../../../realtime/broker/brokerConnection';
import type { NatsStatus } from '../../../realtime/broadcasts/dataStore';
import type { PrinterSubscriptionRegistry } from '../../../realtime/broadcasts/subscriptionRegistry';
import type { DevlaneModelId } from '../../../realtime/services/modelServices';
import { natsLog } from '../../../telemetry/appLog';
import { natsOwnedJob } from './drawerStatusEntry';
import { PrinterWatch, type WatchManager } from './PrinterWatch';
import { PrinterTurns } from './printerTurns';
import { StatusEntries } from './statusEntries';

/** How exactly turns are timed. */
const TICK_MS = 1000;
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
 * Listens to printers for the drawer, a few at a time: `PrinterTurns` says to which, and a `PrinterWatch` follows each of
 * them.
 */
export class NatsDrawerStatusManager implements WatchManager {
  readonly entries = new StatusEntries();
  readonly latestPrints = new Map<string, LatestPrint>();
  private link: Link | null = null;
  private readonly models = new Map<string, DevlaneModelId>();
  private readonly watches = new Map<string, PrinterWatch>();
  private readonly turns: PrinterTurns;
  private visible: readonly string[] = [];
  private background: readonly string[] = [];
  /** Who is listened to. */
  private places: readonly string[] = [];
  private ticking: ReturnType<typeof setInterval> | null = null;
  private isChoiceQueued = false;
  /** Another one has been started a moment ago. */
  private isStarting = false;
  private wantsOwner: OwnerPredicate | null = null;
  private readonly ownerMisses = new Map<string, OwnerMiss>();

  constructor(
    cap: number,
    private readonly soon: (run: () => void) => void,
    /** A printer may be the user's no longer: the service's list knows. */
    private readonly onRefused: () => void = () => {},
  ) {
    this.turns = new PrinterTurns(cap);
  }

  attach(connection: NatsBrokerConnection, registry: PrinterSubscriptionRegistry): void {
    if (this.link?.connection === connection && this.link.registry === registry) return;
    this.detach();
    const link: Link = { connection, registry, unfollow: () => {} };
    this.link = link;
    this.choose();
    link.unfollow = connection.onStateChange((state) => {
      // What was found over the old link, which may have been dying, is no longer worth anything.
      if (state === 'connected') this.startOver();
    });
  }

  /** The drawer has closed. What was heard stays, as old as it gets. */
  suspend(): void {
    this.detach();
    this.forgetOwnerMisses();
    this.forgetTurns();
    this.syncTicking();
  }

  /** Asks every printer anew. */
  refresh(): void {
    this.stopWatches();
    this.startOver();
  }

  /** The rows on the screen, from top to bottom. */
  setVisible(printers: readonly RealtimePrinter[]): void {
    const before = this.visible;
    this.visible = this.remember(printers);
    // of a row, more is wanted than of a hidden printer
    for (const serial of this.visible) if (!before.includes(serial)) this.watches.get(serial)?.review();
    this.choose();
  }

  /** The printers that are missing on the screen because too little is known of them. */
  setBackground(printers: readonly RealtimePrinter[]): void {
    const serials = this.remember(printers);
    const isSame =
      serials.length === this.background.length && serials.every((serial, index) => serial === this.background[index]);
    if (isSame) return;
    this.background = serials;
    this.choose();
  }

  /** Says of which printers it matters whose print they hold; null for none. */
  setOwnerLookup(wantsOwner: OwnerPredicate | null): void {
    if (wantsOwner === this.wantsOwner) return;
    this.wantsOwner = wantsOwner;
    if (!wantsOwner) this.forgetOwnerMisses();
    for (const serial of this.models.keys()) if (this.lacksOwner(serial)) this.turns.askAnew(serial, performance.now());
    for (const watch of [...this.watches.values()]) watch.review();
    this.choose();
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

  isInSight(serial: string): boolean {
    return this.visible.includes(serial);
  }

  isUnreachable(serial: string): boolean {
    return this.turns.isLost(serial);
  }

  onUnreachable(serial: string, isRefused: boolean): void {
    if (this.turns.isLost(serial)) return;
    this.turns.lose(serial, performance.now());
    if (isRefused) this.onRefused();
    natsLog.log(`Drawer status: ${serial} unreachable (offline)`);
    this.entries.markOffline(serial);
    this.choose();
  }

  onHeard(serial: string, hasToldAll: boolean): void {
    if (this.turns.hear(serial, hasToldAll, performance.now())) this.makeRoom();
  }

  /** Whoever has told all lets the next one in. Several in one turn do so together. */
  private makeRoom(): void {
    if (this.isChoiceQueued) return;
    this.isChoiceQueued = true;
    queueMicrotask(() => {
      this.isChoiceQueued = false;
      if (this.link) this.choose();
    });
  }

  onOwnerMissed(serial: string, jobGuid: string, mustRestart: boolean): void {
    clearTimeout(this.ownerMisses.get(serial)?.timer);
    const timer = setTimeout(() => {
      this.ownerMisses.delete(serial);
      this.watches.get(serial)?.review();
    }, OWNER_RETRY_MS);
    this.ownerMisses.set(serial, { jobGuid, timer });
    if (mustRestart) {
      this.stopWatch(serial);
      this.reconcile();
    }
  }

  private remember(printers: readonly RealtimePrinter[]): string[] {
    for (const { serial, model } of printers) this.models.set(serial, model);
    return printers.map(({ serial }) => serial);
  }

  private lacksOwner(serial: string): boolean {
    const { status, finishedJobGuid, jobOwner } = this.entries.get(serial);
    const job = this.wantsOwnerOf(status) && natsOwnedJob(status, finishedJobGuid);
    return Boolean(job) && jobOwner?.jobGuid !== job;
  }

  private choose(): void {
    const { visible, background: hidden } = this;
    const shared = visible.filter((serial) => this.watches.get(serial)?.isShared());
    this.places = this.turns.choose({ visible, hidden, shared }, performance.now());
    this.reconcile();
    this.syncTicking();
  }

  private reconcile(): void {
    for (const serial of [...this.watches.keys()]) if (!this.places.includes(serial)) this.stopWatch(serial);
    this.startNext();
  }

  /** One after the other: each answers at once, and what it says is drawn. */
  private startNext(): void {
    if (!this.link || this.isStarting) return;
    const next = this.places.find((serial) => !this.watches.has(serial));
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
    this.forgetTurns();
    this.choose();
  }

  private forgetTurns(): void {
    this.turns.startOver();
    this.latestPrints.clear();
  }

  private forgetOwnerMisses(): void {
    for (const { timer } of this.ownerMisses.values()) clearTimeout(timer);
    this.ownerMisses.clear();
    this.entries.forgetOwnerMisses();
  }

  /** Time changes nothing as long as everybody has a place. */
  private syncTicking(): void {
    const isAnyWaiting = [...this.visible, ...this.background].some((serial) => !this.places.includes(serial));
    if (this.link && isAnyWaiting) {
      this.ticking ??= setInterval(() => this.choose(), TICK_MS);
    } else if (this.ticking) {
      clearInterval(this.ticking);
      this.ticking = null;
    }
  }
}
