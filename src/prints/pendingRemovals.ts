import { useEffect, useMemo } from 'react';
import { useStore } from 'zustand';
import { createStore } from 'zustand/vanilla';

/** The printer shows a removal with its next list. When it does not, the row comes back. */
export const REMOVAL_TIMEOUT_MS = 15_000;
/** Of a row that waits for its turn. */
export const HOLD_TIMEOUT_MS = 120_000;

interface Entry {
  readonly id: number;
  /** Also when the row has left its list, the entry stays. */
  readonly held: boolean;
}

type Entries = ReadonlyMap<string, Entry>;

const NO_ENTRIES: Entries = new Map();

/** The rows that the user has removed and the printer still lists, by list and row key. */
const PendingRemovalsStore = createStore<{ pending: ReadonlyMap<string, Entries> }>(() => ({ pending: new Map() }));

let lastId = 0;

/** Names one list of one printer. Nothing is ever pending among the favourites. */
export function removalScope(kind: 'queue' | 'history' | 'favorites', serial: string): string {
  return `${kind}:${serial}`;
}

const entriesOf = (scope: string) => PendingRemovalsStore.getState().pending.get(scope) ?? NO_ENTRIES;

function change(scope: string, edit: (entries: Map<string, Entry>) => void) {
  const entries = new Map(entriesOf(scope));
  edit(entries);
  PendingRemovalsStore.setState(({ pending }) => ({ pending: new Map(pending).set(scope, entries) }));
}

function clear(scope: string, keys: readonly string[]) {
  if (keys.some((key) => entriesOf(scope).has(key))) {
    change(scope, (entries) => keys.forEach((key) => entries.delete(key)));
  }
}

function hide(scope: string, keys: readonly string[], held: boolean) {
  if (keys.length === 0) return;
  lastId += 1;
  const entry: Entry = { id: lastId, held };
  change(scope, (entries) => keys.forEach((key) => entries.set(key, entry)));
  const expire = () => {
    const entries = entriesOf(scope);
    clear(
      scope,
      keys.filter((key) => entries.get(key)?.id === entry.id),
    );
  };
  setTimeout(expire, held ? HOLD_TIMEOUT_MS : REMOVAL_TIMEOUT_MS);
}

interface RowRemoval {
  /** Hides rows whose removal is on its way to the printer. */
  begin: (...keys: string[]) => void;
  /** Hides rows whose removal waits for its turn. */
  hold: (...keys: string[]) => void;
  /** Shows the rows again that are still there. */
  clear: (...keys: string[]) => void;
}

export function rowRemoval(scope: string): RowRemoval {
  return {
    begin: (...keys) => hide(scope, keys, false),
    hold: (...keys) => hide(scope, keys, true),
    clear: (...keys) => clear(scope, keys),
  };
}

export function useRowRemoval(scope: string): RowRemoval {
  return useMemo(() => rowRemoval(scope), [scope]);
}

/** The removals that have taken effect: no row carries their key any more. */
function settledKeys(entries: Entries, rows: readonly { key: string }[]): string[] {
  const listed = new Set(rows.map(({ key }) => key));
  return [...entries].flatMap(([key, { held }]) => (held || listed.has(key) ? [] : [key]));
}

/**
 * Takes the whole list, before any filter: a row that only a filter hides must not count as gone. Of a list that is not
 * known, which is null, no row has gone.
 */
export function useWithoutPendingRemovals<Row extends { key: string }>(
  scope: string,
  rows: readonly Row[] | null,
): readonly Row[] {
  const entries = useStore(PendingRemovalsStore, ({ pending }) => pending.get(scope) ?? NO_ENTRIES);
  useEffect(() => {
    if (rows && entries.size > 0) clear(scope, settledKeys(entries, rows));
  }, [scope, entries, rows]);
  return useMemo(() => {
    if (!rows) return [];
    return entries.size === 0 ? rows : rows.filter(({ key }) => !entries.has(key));
  }, [entries, rows]);
}

/** What one user has removed is no business of the next one. */
export function resetPendingRemovals(): void {
  PendingRemovalsStore.setState({ pending: new Map() });
}
