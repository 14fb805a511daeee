import { type Query, useQuery, type UseQueryResult } from '@tanstack/react-query';
import { useMemo } from 'react';

import { compareNames } from '../../lib/compareNames';
import { useHiddenPrinters, useHiddenPrintersHydrated } from './hiddenPrinters';
import { renamePrinter, usePrinterAliases } from './printerAliases';
import { printerIsSupported, printerIsToldByRecord } from '../catalogue/printerTypes';
import { loadPrinters, PRINTERS_KEY, type SkyhubPrinter } from '../../skyhub/printers';

export type PrintersQuery = UseQueryResult<SkyhubPrinter[]>;

const HOUR_MS = 3_600_000;
const SHORT_INTERVAL_MS = 30_000;

/**
 * The user's printers of supported models, by label. `isLoading` is true while there is nothing to show and nothing has
 * failed, also offline: an owner of printers is never told in a tunnel that he has none.
 */
export function usePrinters(): PrintersQuery {
  const aliases = usePrinterAliases();
  const query = useQuery({
    queryKey: PRINTERS_KEY,
    queryFn: async ({ signal, client }) => {
      const printers = await loadPrinters(signal);
      noteNewNames(client.getQueryData(PRINTERS_KEY) ?? [], printers);
      return printers;
    },
    // As stale time too: whoever comes back to the app, or out of a tunnel, does not wait for the next interval.
    staleTime: listLifetimeMs,
    refetchInterval: listLifetimeMs,
    meta: { failure: { op: 'load-printers' } },
  });
  const { data } = query;
  return withField(withField(query, 'isLoading', query.isPending), 'data', data && listOnce(data, aliases));
}

type Aliases = Readonly<Record<string, string>>;

const lists = new WeakMap<readonly SkyhubPrinter[], { aliases: Aliases; shown: SkyhubPrinter[] }>();

/** Many places of a screen ask for the same list, which can be long: it is put in order once for all of them. */
function listOnce(printers: readonly SkyhubPrinter[], aliases: Aliases): SkyhubPrinter[] {
  const known = lists.get(printers);
  if (known?.aliases === aliases) return known.shown;
  const shown = shownPrinters(printers, aliases);
  lists.set(printers, { aliases, shown });
  return shown;
}

const lifetimes = new WeakMap<readonly SkyhubPrinter[], number>();

/** Every observer asks several times whenever it is drawn, which the printer's page is with each layer. */
function listLifetimeMs({
  state: { data },
}: Query<SkyhubPrinter[], Error, SkyhubPrinter[], typeof PRINTERS_KEY>): number {
  if (!data) return HOUR_MS;
  const known = lifetimes.get(data) ?? lifetimeOf(data);
  lifetimes.set(data, known);
  return known;
}

/**
 * Only the list tells of printers without a realtime link, or with firmware too old for the drawer to listen to, and of a
 * first one that is added elsewhere.
 */
function lifetimeOf(printers: readonly SkyhubPrinter[]): number {
  return printers.some(printerIsToldByRecord) || !printers.some(printerIsSupported) ? SHORT_INTERVAL_MS : HOUR_MS;
}

/** The printers that the user has not hidden; all of them until it is known which he has. */
export function useVisiblePrinters(): PrintersQuery {
  const query = usePrinters();
  const hidden = useHiddenPrinters();
  const isHydrated = useHiddenPrintersHydrated();
  const { data } = query;
  const visible = useMemo(
    () => (isHydrated ? data?.filter(({ serial }) => !hidden.has(serial)) : data),
    [data, hidden, isHydrated],
  );
  return withField(query, 'data', visible);
}

/** `alias` is the name that is remembered of the printer itself. */
export function printerLabel(printer: SkyhubPrinter, alias: string | null | undefined): string {
  return alias || printer.user_facing_name || printer.alias || printer.serial || '';
}

/** Gives a printer's name by its serial, which is all that is known of one that is not in the list. */
export function usePrinterLabels(): (serial: string) => string {
  const { data } = usePrinters();
  const aliases = usePrinterAliases();
  return useMemo(() => {
    const labels = new Map(data?.map((printer) => [printer.serial, printerLabel(printer, aliases[printer.serial])]));
    return (serial) => labels.get(serial) ?? serial;
  }, [aliases, data]);
}

/** A printer tells its own name only while it is the current one: what it said before it was renamed no longer holds. */
function noteNewNames(before: readonly SkyhubPrinter[], now: readonly SkyhubPrinter[]): void {
  const names = new Map(before.map((printer) => [printer.serial, printerLabel(printer, null)]));
  for (const printer of now) {
    const name = printerLabel(printer, null);
    if (names.get(printer.serial) !== name) renamePrinter(printer.serial, name);
  }
}

export function shownPrinters(printers: readonly SkyhubPrinter[], aliases: Aliases): SkyhubPrinter[] {
  return printers
    .filter(printerIsSupported)
    .map((printer) => ({ printer, label: printerLabel(printer, aliases[printer.serial]).toLocaleLowerCase() }))
    .sort((a, b) => compareNames(a.label, b.label))
    .map(({ printer }) => printer);
}

/** Replaces a field without reading the others: a component renders again only for the fields that it reads. */
function withField<Field extends keyof PrintersQuery>(
  query: PrintersQuery,
  field: Field,
  value: PrintersQuery[Field],
): PrintersQuery {
  return Object.create(query, { [field]: { value, enumerable: true } }) as PrintersQuery;
}
