/*
 * Remembers per user whether the print lists show all prints or only the user's own, and applies
 * that kind of narrowing to rows by comparing owner names.
 */
import { createPersistedStore, usePersistedValue } from '../platform/persistedStore';

export const OWNER_SCOPE_OPTIONS = ['all', 'mine'] as const;
export type OwnerScope = (typeof OWNER_SCOPE_OPTIONS)[number];
export const OWNER_SCOPE_DEFAULT: OwnerScope = 'all';

/** Whose prints the lists of the home screen show. */
const PrintsScopeStore = createPersistedStore<OwnerScope>({
  whose: 'user',
  key: 'printsOwnerScope',
  initial: OWNER_SCOPE_DEFAULT,
  // Stored text other than 'mine' reads as 'all', so an unknown value shows more rows and never
  // fails.
  parse: (text) => (text === 'mine' ? 'mine' : 'all'),
  serialise: (scope) => scope,
});

export const initPrintsScopeStore = PrintsScopeStore.init;
export const resetPrintsScopeStore = PrintsScopeStore.reset;
export const setPrintsScope = PrintsScopeStore.set;
export const usePrintsScope = () => usePersistedValue(PrintsScopeStore);

/** All rows while there is no name to compare with. */
export function filterByOwner<Row extends { ownerUsername: string | null }>(
  rows: readonly Row[],
  username: string | null | undefined,
): readonly Row[] {
  // An empty name counts as none. With a name, rows whose owner is null drop out, since the
  // comparison is exact.
  return username ? rows.filter(({ ownerUsername }) => ownerUsername === username) : rows;
}
