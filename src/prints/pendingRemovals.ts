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

/** Names one list of one printer. */
export function removalScope(kind: 'queue' | 'history', serial: string): string {
  return `${kind}:${serial}`;
}

const entriesOf = (scope: string) => PendingRemovalsStore.getState().pending.get(scope) ?? NO_ENTRIES;

function change(scope: string, edit: (entries: Map<string, Entry>) => void) {
  const entries = new Map(entriesOf(scope));
  edit(entries);
  PendingRemovalsStore.setState(({ pending }) => ({ pending: new Map(pending).set(scope, entries) }));
}

function clear(scope: string, key: string) {
  if (entriesOf(scope).has(key)) change(scope, (entries) => entries.delete(key));
}

function hide(scope: string, key: string, held: boolean) {
  lastId += 1;
  const id = lastId;
  change(scope, (entries) => entries.set(key, { id, held }));
  setTimeout(
    () => {
      if (entriesOf(scope).get(key)?.id === id) clear(scope, key);
    },
    held ? HOLD_TIMEOUT_MS : REMOVAL_TIMEOUT_MS,
  );
}

export interface RowRemoval {
  /** Hides a row whose removal is on its way to the printer. */
  begin: (key: string) => void;
  /** Hides a row whose removal waits for its turn. */
  hold: (key: string) => void;
  /** Shows the row again, if it is still there. */
  clear: (key: string) => void;
}

export function rowRemoval(scope: string): RowRemoval {
  return {
    begin: (key) => hide(scope, key, false),
    hold: (key) => hide(scope, key, true),
    clear: (key) => clear(scope, key),
  };
}

export function useRowRemoval(scope: string): RowRemoval {
  return useMemo(() => rowRemoval(scope), [scope]);
}

/** The removals that have taken effect: no row carries their key any more. */
export function settledKeys(entries: Entries, rows: readonly { key: string }[]): string[] {
  const listed = new Set(rows.map(({ key }) => key));
  return [...entries].flatMap(([key, { held }]) => (held || listed.has(key) ? [] : [key]));
}

/** Takes the whole list, before any filter: a row that only a filter hides must not count as gone. */
export function useWithoutPendingRemovals<Row extends { key: string }>(
  scope: string,
  rows: readonly Row[],
): readonly Row[] {
  const entries = useStore(PendingRemovalsStore, ({ pending }) => pending.get(scope) ?? NO_ENTRIES);
  useEffect(() => {
    if (entries.size > 0) settledKeys(entries, rows).forEach((key) => clear(scope, key));
  }, [scope, entries, rows]);
  return useMemo(() => (entries.size === 0 ? rows : rows.filter(({ key }) => !entries.has(key))), [entries, rows]);
}

/** What one user has removed is no business of the next one. */
export function resetPendingRemovals(): void {
  PendingRemovalsStore.setState({ pending: new Map() });
}
