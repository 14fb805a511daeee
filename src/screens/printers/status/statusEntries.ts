import { createStore, type StoreApi } from 'zustand/vanilla';

import { type DrawerStatusEntry, UNKNOWN_ENTRY } from './drawerStatusEntry';

export type StatusEntryMap = ReadonlyMap<string, DrawerStatusEntry>;
type StatusEntriesStore = StoreApi<{ entries: StatusEntryMap }>;

/** The entries by serial. Only what has changed gets a new record, so that a row draws again only for its own printer. */
export class StatusEntries {
  readonly store: StatusEntriesStore = createStore(() => ({ entries: new Map() }));

  get(serial: string): DrawerStatusEntry {
    return this.store.getState().entries.get(serial) ?? UNKNOWN_ENTRY;
  }

  change(serial: string, change: Partial<DrawerStatusEntry>): void {
    this.changeAll([serial], change);
  }

  /** The listener is gone: what was live is from now on the last that is known. */
  markStale(serial: string): void {
    const { status, stale } = this.get(serial);
    if (status && !stale) this.change(serial, { stale: true, updatedAt: new Date() });
  }

  markOffline(serial: string): void {
    this.change(serial, {
      status: null,
      shown: null,
      lastOutcome: null,
      updatedAt: null,
      phase: 'offline',
      stale: false,
    });
  }

  forgetOwnerMisses(): void {
    this.changeAll([...this.store.getState().entries.keys()], { ownerMiss: null });
  }

  private changeAll(serials: readonly string[], change: Partial<DrawerStatusEntry>): void {
    const { entries } = this.store.getState();
    const changed = serials.flatMap((serial) => {
      const entry = this.get(serial);
      const isNew = !entries.has(serial);
      const differs = (Object.keys(change) as (keyof DrawerStatusEntry)[]).some((key) => change[key] !== entry[key]);
      return isNew || differs ? [[serial, { ...entry, ...change }] as const] : [];
    });
    if (changed.length > 0) this.store.setState({ entries: new Map([...entries, ...changed]) });
  }
}
