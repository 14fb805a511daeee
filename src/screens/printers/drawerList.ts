/*
 * Decides which printers the drawer lists, in which order and in which sections. A printer's
 * status comes from its broker entry where drawerNatsStatusModel finds a model, and otherwise from
 * its REST record; the filter tests get such readings through the callbacks in their criteria.
 * Selecting applies search and filters first and sorts afterwards, while statusHiddenPrinters
 * tells which printers the status filter alone holds back. The filter options are built from the
 * printers at hand, and a selection is pruned against them.
 */
import { compareNames } from '../../lib/compareNames';
import { resolveMaterialCodeName } from '../../printer/catalogue/materials';
import {
  connectableModel,
  getDevlaneModel,
  getPrinterDisplayName,
  getRealtimeCapabilityStatus,
  type RealtimeCapabilityStatus,
} from '../../printer/catalogue/printerTypes';
import { printerLabel } from '../../printer/choice/printersQuery';
import { normalizeStatusFromNats } from '../../printer/model/normalizeNats';
import { getPrinterStatusCategory } from '../../printer/model/normalizeSkyhub';
import { type NormalizedStatus, type StatusCategory, statusCategory } from '../../printer/model/normalizedStatus';
import type { NatsStatus } from '../../realtime/broadcasts/dataStore';
import type { DevlaneModelId } from '../../realtime/services/modelServices';
import type { SkyhubPrinter } from '../../skyhub/printers';
import { type DrawerStatusEntry, natsOwnedJob } from './status/drawerStatusEntry';

/** With fewer printers there is nothing to sort or to filter. */
export const PRINTER_FILTER_MIN_COUNT = 6;

export const PRINTER_SORT_OPTIONS = ['name', 'lastUsed'] as const;
export type PrinterSort = (typeof PRINTER_SORT_OPTIONS)[number];
export const PRINTER_SORT_DEFAULT: PrinterSort = 'name';

/** The printer is at work on the user's own print, or has finished it. */
export const STATUS_MINE = 'mine';
export const PRINTER_STATUS_OPTIONS = ['printing', STATUS_MINE, 'ready', 'attention', 'error', 'offline'] as const;
export type PrinterStatusOption = (typeof PRINTER_STATUS_OPTIONS)[number];

/** Of printers that tell neither the broker nor the REST service. */
const STATUS_UNKNOWN = 'unknown';
/** Null as long as it can still arrive. */
type DrawerStatusCategory = StatusCategory | typeof STATUS_UNKNOWN | null;

export const NO_GROUP = 'none';

/** Switched off until the materials of realtime printers are known here. */
export const SHOW_MATERIAL_FILTER: boolean = false;

/**
 * An empty set means that this kind of filter is off, not that nothing passes.
 */
export interface PrinterFilters {
  readonly statuses: ReadonlySet<PrinterStatusOption>;
  /** Ids of groups, or `NO_GROUP`. */
  readonly groups: ReadonlySet<string>;
  readonly materials: ReadonlySet<string>;
}

/**
 * The freeze holds the three fields but not the sets in them. This one record is the default of
 * several functions, so only the ReadonlySet types keep its sets empty.
 */
export const EMPTY_PRINTER_FILTERS: PrinterFilters = Object.freeze({
  statuses: new Set<PrinterStatusOption>(),
  groups: new Set<string>(),
  materials: new Set<string>(),
});

export interface FilterOptionRow {
  readonly value: string;
  /** Empty for `NO_GROUP`. */
  readonly label: string;
}

export interface PrinterFilterOptions {
  readonly groups: readonly FilterOptionRow[];
  readonly materials: readonly FilterOptionRow[];
}

/** The model with which the drawer listens to the printer; null where the REST record has to do. */
export function drawerNatsStatusModel(printer: SkyhubPrinter): DevlaneModelId | null {
  return getRealtimeCapabilityStatus(printer) === 'capable' ? connectableModel(printer) : null;
}

/**
 * A printer that is heard over the broker is not judged by its REST record, even when that record
 * has a status: without a shown status it is offline if its entry says so, and otherwise null,
 * also when there is no entry yet.
 */
export function drawerStatusCategory(
  printer: SkyhubPrinter,
  entry: DrawerStatusEntry | undefined,
): DrawerStatusCategory {
  if (drawerNatsStatusModel(printer)) {
    if (entry?.shown) return shownCategory(entry.shown);
    return entry?.phase === 'offline' ? 'offline' : null;
  }
  return getDevlaneModel(printer.machine_type_id) === 'tavonook' ? STATUS_UNKNOWN : getPrinterStatusCategory(printer);
}

export function natsStatusBucket(status: NatsStatus | null): StatusCategory | null {
  const normalized = normalizeStatusFromNats(status);
  return normalized && shownCategory(normalized);
}

/**
 * The state of a printer that is not online is replaced before it is sorted into a category, so
 * one that was last seen printing counts as offline.
 */
function shownCategory({ online, state }: NormalizedStatus): StatusCategory {
  return statusCategory(online ? state : 'offline');
}

/**
 * The later of both sources wins, in milliseconds: 7000 from the broker and 5000 from the record
 * give 7000. A missing entry counts as 0.
 */
export function drawerLastUsedAt(printer: SkyhubPrinter, entry: DrawerStatusEntry | undefined): number {
  return Math.max(entry?.lastPrintAt ?? 0, printerLastUsedAt(printer));
}

function printerLastUsedAt(printer: SkyhubPrinter): number {
  const run = printer.printer_status?.current_print_run;
  const times = [run?.print_finished_at, run?.print_started_at, run?.created_at];
  // A missing time and one that cannot be parsed both become 0. A NaN left among them would make
  // the whole maximum NaN and upset the sorting.
  return Math.max(...times.map((time) => (time && Date.parse(time)) || 0));
}

/** Null as long as it is not decided. */
export function drawerIsPrintingMine(
  printer: SkyhubPrinter,
  entry: DrawerStatusEntry | undefined,
  username: string | null | undefined,
): boolean | null {
  // Here no job is going to be told, so the answer is a firm no rather than null.
  if (!drawerNatsStatusModel(printer) || entry?.phase === 'offline') return false;
  if (!entry?.status) return null;
  const job = natsOwnedJob(entry.status, entry.finishedJobGuid);
  // This comes before the check of the username, since a printer without a job is nobody's,
  // whoever the user is.
  if (!job) return false;
  if (!username) return null;
  // An owner counts only for the job it was looked up for. One that is remembered of an earlier
  // job is passed over, and the line below decides.
  if (entry.jobOwner?.jobGuid === job) return entry.jobOwner.username === username;
  // A lookup that failed for this very job settles it as not the user's; a miss of another job
  // leaves it open.
  return entry.ownerMiss === job ? false : null;
}

/**
 * Missing fields are dropped before joining, so that they leave no double spaces. A query may run
 * across neighbours: location "Lab" and group "North" are found by "lab north".
 */
function printerSearchText(printer: SkyhubPrinter, alias: string | null | undefined): string {
  const { serial, alias: ownAlias, location, group, machine_type_id: typeId, printer_status: status } = printer;
  const model = getPrinterDisplayName(typeId, status?.printer_capabilities);
  return [printerLabel(printer, alias), serial, ownAlias, location, group?.name, typeId, model]
    .filter(Boolean)
    .join(' ')
    .toLocaleLowerCase();
}

function printerGroupKey({ group }: SkyhubPrinter): string {
  return group?.id || NO_GROUP;
}

/**
 * The cartridges may come as one record, as a list or not at all, and flat() makes a list of each.
 * Missing codes drop out and repeated ones are merged: cartridges with X and X and a tank with Y
 * give X and Y.
 */
function printerMaterialCodes({ cartridge_status: cartridges, tank_status: tank }: SkyhubPrinter): string[] {
  const inCartridges = [cartridges ?? []].flat().map(({ cartridge }) => cartridge?.material);
  const codes = [...inCartridges, tank?.tank?.material].flatMap((code) => code || []);
  return [...new Set(codes)];
}

export function buildPrinterFilterOptions(printers: readonly SkyhubPrinter[]): PrinterFilterOptions {
  // Printers of the same group fall on the same key, so each group gives one row, named after the
  // last of its printers.
  const groups = new Map(printers.map((printer) => [printerGroupKey(printer), printer.group?.name ?? '']));
  // The deletion also tells whether the key was there. It keeps the ungrouped out of the sorting
  // by name, and their row is put at the end instead.
  const hasUngrouped = groups.delete(NO_GROUP);
  const materials = new Set(printers.flatMap(printerMaterialCodes));
  return {
    groups: [...byLabel(groups), ...(hasUngrouped ? [{ value: NO_GROUP, label: '' }] : [])],
    materials: byLabel([...materials].map((code) => [code, resolveMaterialCodeName(code)])),
  };
}

function byLabel(labels: Iterable<readonly [value: string, label: string]>): FilterOptionRow[] {
  return Array.from(labels, ([value, label]) => ({ value, label })).sort((a, b) => compareNames(a.label, b.label));
}

/** Drops what is no longer offered. The same record when nothing is. */
export function pruneFilters(filters: PrinterFilters, options: PrinterFilterOptions): PrinterFilters {
  const offered = (selected: ReadonlySet<string>, rows: readonly FilterOptionRow[]) =>
    rows.flatMap(({ value }) => (selected.has(value) ? [value] : []));
  const groups = offered(filters.groups, options.groups);
  const materials = offered(filters.materials, options.materials);
  // Comparing sizes is enough, because pruning can only leave values out. Statuses are not looked
  // at, as their options are fixed.
  const isSame = groups.length === filters.groups.size && materials.length === filters.materials.size;
  return isSame ? filters : { ...filters, groups: new Set(groups), materials: new Set(materials) };
}

/** How many kinds of filter are set. */
export function activeFilterCount({ statuses, groups, materials }: PrinterFilters): number {
  // Two groups and one status count as 2, not as 3.
  return [statuses, groups, materials].filter(({ size }) => size > 0).length;
}

export function hasActiveFilters(filters: PrinterFilters): boolean {
  return activeFilterCount(filters) > 0;
}

/**
 * What is left out here narrows nothing: no query, no filters, the status of the REST record, and
 * no print that is the user's.
 */
interface FilterCriteria {
  query?: string;
  filters?: PrinterFilters;
  /** The names that are remembered of the printers themselves, by serial. */
  aliases?: Readonly<Record<string, string>>;
  statusOf?: (printer: SkyhubPrinter) => DrawerStatusCategory;
  mineOf?: (printer: SkyhubPrinter) => boolean | null;
}

interface ListCriteria extends FilterCriteria {
  sort?: PrinterSort;
  lastUsedOf?: (printer: SkyhubPrinter) => number;
}

/** The printers that pass search and filters, in order. */
export function selectDrawerPrinters(printers: readonly SkyhubPrinter[], criteria: ListCriteria): SkyhubPrinter[] {
  const { sort = PRINTER_SORT_DEFAULT, lastUsedOf = printerLastUsedAt, aliases } = criteria;
  const matches = besidesStatusTest(criteria);
  const hasStatus = statusTest(criteria);
  // Label and time are worked out once per printer, not in each comparison. The latest comes first
  // and names settle ties; when sorting by name each time is 0, so that the names alone decide.
  return printers
    .filter((printer) => matches(printer) && hasStatus(printer))
    .map((printer) => ({
      printer,
      label: printerLabel(printer, aliases?.[printer.serial]).toLocaleLowerCase(),
      usedAt: sort === 'lastUsed' ? lastUsedOf(printer) : 0,
    }))
    .sort((a, b) => b.usedAt - a.usedAt || compareNames(a.label, b.label))
    .map(({ printer }) => printer);
}

/** The printers that only the status filter hides, and that more knowledge may bring back. */
export function statusHiddenPrinters(printers: readonly SkyhubPrinter[], criteria: FilterCriteria): SkyhubPrinter[] {
  const { filters = EMPTY_PRINTER_FILTERS, statusOf = getPrinterStatusCategory } = criteria;
  if (filters.statuses.size === 0) return [];
  const matches = besidesStatusTest(criteria);
  const hasStatus = statusTest(criteria);
  // A printer whose status is unknown will not tell more, so it is left out. One whose status is
  // null is kept, as its status may still arrive and match.
  return printers.filter((printer) => statusOf(printer) !== STATUS_UNKNOWN && matches(printer) && !hasStatus(printer));
}

type Test = (printer: SkyhubPrinter) => boolean;

/**
 * The kinds of filter must all be met, but within a kind one value is enough. The needle is
 * trimmed and lower-cased to match the lower-cased search text.
 */
function besidesStatusTest({ query = '', filters = EMPTY_PRINTER_FILTERS, aliases }: FilterCriteria): Test {
  const needle = query.trim().toLocaleLowerCase();
  const { groups, materials } = filters;
  return (printer) =>
    (needle === '' || printerSearchText(printer, aliases?.[printer.serial]).includes(needle)) &&
    (groups.size === 0 || groups.has(printerGroupKey(printer))) &&
    (materials.size === 0 || printerMaterialCodes(printer).some((code) => materials.has(code)));
}

function statusTest({
  filters: { statuses } = EMPTY_PRINTER_FILTERS,
  statusOf = getPrinterStatusCategory,
  mineOf = () => false,
}: FilterCriteria): Test {
  if (statuses.size === 0) return () => true;
  return (printer) => {
    const status = statusOf(printer);
    // Neither a status that is still awaited nor an unknown one matches. The user's own print is a
    // second way in, so "ready" with "mine" passes ready printers as well as those at the user's
    // job; an undecided owner is not enough.
    const isWanted = status !== null && status !== STATUS_UNKNOWN && statuses.has(status);
    return isWanted || (statuses.has(STATUS_MINE) && mineOf(printer) === true);
  };
}

export interface DrawerSection {
  readonly bucket: RealtimeCapabilityStatus;
  readonly data: readonly SkyhubPrinter[];
}

/**
 * Sections appear in this order, and each keeps the order of the printers it was given.
 */
const BUCKETS: readonly RealtimeCapabilityStatus[] = ['capable', 'needs_update', 'unsupported'];

export function buildSections(printers: readonly SkyhubPrinter[]): DrawerSection[] {
  return BUCKETS.map((bucket) => ({
    bucket,
    data: printers.filter((printer) => getRealtimeCapabilityStatus(printer) === bucket),
  })).filter(({ data }) => data.length > 0);
}
