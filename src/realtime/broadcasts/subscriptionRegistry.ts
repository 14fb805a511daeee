import { createListeners } from '../../lib/listeners';
import { natsLog } from '../../telemetry/appLog';
import type { NatsBrokerConnection } from '../broker/brokerConnection';
import type { NatsDataStore } from './dataStore';
import type { BroadcastKey, DevlaneModelId } from '../services/modelServices';
import { NatsPrinterSubscriptions, type WantedSubjects } from './printerSubscriptions';
import { assertSubjectSafe, normalizeSerial } from '../services/subjects';

interface AcquireOptions {
  /** absent: all broadcasts */
  subjects?: WantedSubjects;
  /** stays live whatever the cap says */
  pinned?: boolean;
  onStoreChange?: (store: NatsDataStore | null) => void;
}

export interface SubscriptionHandle {
  getStore(): NatsDataStore | null;
  getSubjects(): WantedSubjects | undefined;
  release(): void;
}

interface Holder extends AcquireOptions {
  lastSeenStore: NatsDataStore | null;
}

interface Entry {
  connection: NatsBrokerConnection;
  natsSerial: string;
  model: DevlaneModelId;
  subscriptions: NatsPrinterSubscriptions | null;
  holders: Set<Holder>;
  /** the tick of the latest acquire: the most recently wanted printers stay live */
  touched: number;
}

type CreateSubscriptions = (
  connection: NatsBrokerConnection,
  natsSerial: string,
  model: DevlaneModelId,
  subjects: WantedSubjects | undefined,
) => NatsPrinterSubscriptions;

/** Shares one set of subscriptions per printer between all who want it, and caps how many printers are live. */
export class PrinterSubscriptionRegistry {
  private tick = 0;
  private readonly entries = new Map<string, Entry>();
  private readonly listeners = createListeners();
  readonly subscribe = this.listeners.subscribe;

  constructor(
    private readonly cap: number,
    private readonly createSubscriptions: CreateSubscriptions = (...wanted) => new NatsPrinterSubscriptions(...wanted),
  ) {}

  acquire(
    connection: NatsBrokerConnection,
    serial: string,
    model: DevlaneModelId,
    options: AcquireOptions = {},
  ): SubscriptionHandle {
    assertSubjectSafe(serial);
    const entry = this.entryFor(connection, normalizeSerial(serial), model);
    entry.touched = ++this.tick;
    const holder: Holder = { ...options, lastSeenStore: null };
    entry.holders.add(holder);
    this.reconcile();
    const isHeld = () => entry.holders.has(holder);
    return {
      getStore: () => (isHeld() ? storeOf(entry) : null),
      getSubjects: () => (isHeld() ? wantedByAll(entry) : options.subjects),
      release: () => {
        if (entry.holders.delete(holder)) this.reconcile();
      },
    };
  }

  getStore(connection: NatsBrokerConnection, serial: string): NatsDataStore | null {
    const entry = this.entries.get(entryKey(connection, normalizeSerial(serial)));
    return entry ? storeOf(entry) : null;
  }

  /** Asks a printer that seems not to be there. False where that cannot be known. */
  async isAway(connection: NatsBrokerConnection, serial: string): Promise<boolean> {
    const entry = this.entries.get(entryKey(connection, normalizeSerial(serial)));
    return (await entry?.subscriptions?.isAway()) ?? false;
  }

  liveCount(): number {
    return [...this.entries.values()].filter((entry) => entry.subscriptions).length;
  }

  disposeAll(): void {
    for (const entry of this.entries.values()) stop(entry);
    this.entries.clear();
  }

  private entryFor(connection: NatsBrokerConnection, natsSerial: string, model: DevlaneModelId): Entry {
    const key = entryKey(connection, natsSerial);
    const known = this.entries.get(key);
    if (!known) {
      const entry: Entry = { connection, natsSerial, model, subscriptions: null, holders: new Set(), touched: 0 };
      this.entries.set(key, entry);
      return entry;
    }
    if (known.model !== model) {
      natsLog.log(`registry: ${natsSerial} model ${known.model} → ${model}, rebuilding instance`);
      stop(known);
      known.model = model;
    }
    return known;
  }

  private reconcile(): void {
    for (const [key, entry] of this.entries) {
      if (entry.holders.size > 0) continue;
      stop(entry);
      this.entries.delete(key);
    }
    const live = this.chooseLive();
    for (const entry of this.entries.values()) {
      if (!live.has(entry)) stop(entry);
      else if (entry.subscriptions) entry.subscriptions.setSubjects(wantedByAll(entry));
      else this.start(entry);
    }
    this.notifyHolders();
  }

  /** A pinned printer takes a slot of the cap only when someone unpinned wants it too. */
  private chooseLive(): Set<Entry> {
    const entries = [...this.entries.values()];
    const isPinned = (entry: Entry) => [...entry.holders].some((holder) => holder.pinned);
    const pinned = entries.filter(isPinned);
    const shared = pinned.filter((entry) => [...entry.holders].some((holder) => !holder.pinned));
    const unpinned = entries.filter((entry) => !isPinned(entry)).sort((a, b) => b.touched - a.touched);
    return new Set([...pinned, ...unpinned.slice(0, Math.max(0, this.cap - shared.length))]);
  }

  private start(entry: Entry): void {
    entry.subscriptions = this.createSubscriptions(entry.connection, entry.natsSerial, entry.model, wantedByAll(entry));
    entry.subscriptions.start();
  }

  private notifyHolders(): void {
    let hasChanged = false;
    for (const entry of [...this.entries.values()]) {
      const store = storeOf(entry);
      for (const holder of [...entry.holders]) {
        if (holder.lastSeenStore === store) continue;
        holder.lastSeenStore = store;
        hasChanged = true;
        holder.onStoreChange?.(store);
      }
    }
    if (hasChanged) this.listeners.notify();
  }
}

const connectionNumbers = new WeakMap<NatsBrokerConnection, number>();
let lastConnectionNumber = 0;

function entryKey(connection: NatsBrokerConnection, natsSerial: string): string {
  let number = connectionNumbers.get(connection);
  if (number === undefined) {
    number = ++lastConnectionNumber;
    connectionNumbers.set(connection, number);
  }
  return `${number}::${natsSerial}`;
}

function storeOf(entry: Entry): NatsDataStore | null {
  return entry.subscriptions?.getDataStore() ?? null;
}

function stop(entry: Entry): void {
  entry.subscriptions?.dispose();
  entry.subscriptions = null;
}

/** The union over all holders; absent as soon as one of them wants everything. */
function wantedByAll(entry: Entry): WantedSubjects | undefined {
  const union = new Set<BroadcastKey>();
  for (const { subjects } of entry.holders) {
    if (!subjects) return undefined;
    for (const subject of subjects) union.add(subject);
  }
  return union;
}
