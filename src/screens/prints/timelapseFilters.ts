import { createStore, type StoreApi } from 'zustand/vanilla';

import type { PrintResult } from '../../printer/model/normalizedStatus';
import { OWNER_SCOPE_DEFAULT, type OwnerScope } from '../../prints/printsScope';
import type { TimelapseSort } from './timelapseRows';

interface Filters {
  /** What the search field shows. */
  text: string;
  /** The words by which the list is searched: they follow when the user pauses. */
  query: string;
  /** None lets all of them through. */
  outcomes: ReadonlySet<PrintResult>;
  scope: OwnerScope;
  sort: TimelapseSort;
}

/** What one visit of the timelapses shows, and in which order. Each part of the screen follows only what it draws. */
export type TimelapseFilters = StoreApi<Filters>;

export const SORT_DEFAULT: TimelapseSort = 'dateNewest';
const UNFILTERED = { text: '', query: '', outcomes: new Set<PrintResult>(), scope: OWNER_SCOPE_DEFAULT };

export const createTimelapseFilters = (): TimelapseFilters =>
  createStore<Filters>(() => ({ ...UNFILTERED, sort: SORT_DEFAULT }));

/** Leaves the order as it is. */
export const resetFilters = (filters: TimelapseFilters) => filters.setState(UNFILTERED);

export const countFilters = ({ text, outcomes, scope }: Filters) =>
  [text.trim() !== '', outcomes.size > 0, scope !== OWNER_SCOPE_DEFAULT].filter(Boolean).length;
