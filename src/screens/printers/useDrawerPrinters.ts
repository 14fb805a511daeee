/*
 * Works out which printers the drawer lists for the given search, order and filters, and hands
 * those that only a status filter hides to the status manager. What the manager learns of them
 * comes back through the entries: it changes the categories, these change the selection, and a
 * printer may thus move from the background into the list.
 */
import { useQuery } from '@tanstack/react-query';
import { useEffect, useMemo } from 'react';

import { usePrinterAliases } from '../../printer/choice/printerAliases';
import type { SkyhubPrinter } from '../../skyhub/printers';
import { userProfileQuery } from '../../skyhub/userProfile';
import {
  buildPrinterFilterOptions,
  type DrawerSection,
  buildSections,
  drawerIsPrintingMine,
  drawerLastUsedAt,
  drawerNatsStatusModel,
  drawerStatusCategory,
  EMPTY_PRINTER_FILTERS,
  natsStatusBucket,
  PRINTER_FILTER_MIN_COUNT,
  PRINTER_SORT_DEFAULT,
  type PrinterFilterOptions,
  type PrinterFilters,
  type PrinterSort,
  pruneFilters,
  selectDrawerPrinters,
  SHOW_MATERIAL_FILTER,
  STATUS_MINE,
  statusHiddenPrinters,
} from './drawerList';
import { useDrawerStatusManager, useOfDrawerEntries } from './status/DrawerStatusProvider';
import type { OwnerPredicate, RealtimePrinter } from './status/NatsDrawerStatusManager';
import type { StatusEntryMap } from './status/statusEntries';

export interface DrawerChoice {
  query: string;
  sort: PrinterSort;
  filters: PrinterFilters;
  /** When each printer was last used, as it was when the list was put in order: rows do not move under the finger. */
  usedAt: ReadonlyMap<string, number>;
}

interface DrawerPrinters {
  sections: readonly DrawerSection[];
  /** There are enough printers to sort and filter them. */
  offersFilters: boolean;
  options: PrinterFilterOptions;
  /** The chosen ones that still exist. */
  filters: PrinterFilters;
  /** Printers may still join the list, when more is known of them. */
  isSearching: boolean;
}

export function usedTimes(printers: readonly SkyhubPrinter[], entries: StatusEntryMap): ReadonlyMap<string, number> {
  return new Map(printers.map((printer) => [printer.serial, drawerLastUsedAt(printer, entries.get(printer.serial))]));
}

/** The printers that the drawer shows. Those that only a status filter hides are looked after in the background. */
export function useDrawerPrinters(
  printers: readonly SkyhubPrinter[],
  { query, sort, filters: chosen, usedAt }: DrawerChoice,
): DrawerPrinters {
  const aliases = usePrinterAliases();
  // With fewer printers the chosen filters and order are passed over, not changed.
  const offersFilters = printers.length >= PRINTER_FILTER_MIN_COUNT;
  const options = useMemo(() => {
    const { groups, materials } = buildPrinterFilterOptions(printers);
    return { groups, materials: SHOW_MATERIAL_FILTER ? materials : [] };
  }, [printers]);
  const filters = useMemo(
    () => (offersFilters ? pruneFilters(chosen, options) : EMPTY_PRINTER_FILTERS),
    [chosen, offersFilters, options],
  );
  const { statuses } = filters;
  const wantsMine = statuses.has(STATUS_MINE);
  const { data: profile } = useQuery({ ...userProfileQuery, enabled: wantsMine });
  // Null without the filter for one's own prints, while the profile loads, and for an empty name.
  // Then no owner is looked for.
  const username = (wantsMine && profile?.user?.username) || null;
  // One category per printer, in the order of `printers`; empty without a status filter, so that
  // statusOf then gives null for everybody.
  const categories = useOfDrawerEntries((entries) =>
    statuses.size > 0 ? printers.map((printer) => drawerStatusCategory(printer, entries.get(printer.serial))) : [],
  );
  const areMine = useOfDrawerEntries((entries) =>
    wantsMine ? printers.map((printer) => drawerIsPrintingMine(printer, entries.get(printer.serial), username)) : [],
  );

  const { sections, background, isSearching } = useMemo(() => {
    // Leads from a printer to its place in `categories` and `areMine`, which are plain lists and
    // know no serials.
    const places = new Map(printers.map((printer, place) => [printer, place]));
    const criteria = {
      query,
      filters,
      aliases,
      statusOf: (printer: SkyhubPrinter) => categories[places.get(printer)!] ?? null,
      mineOf: (printer: SkyhubPrinter) => areMine[places.get(printer)!] ?? null,
    };
    const shown = selectDrawerPrinters(printers, {
      ...criteria,
      sort: offersFilters ? sort : PRINTER_SORT_DEFAULT,
      // A printer that is missing from `usedAt` is placed without its entry, so later news does
      // not move it.
      lastUsedOf: (printer) => usedAt.get(printer.serial) ?? drawerLastUsedAt(printer, undefined),
    });
    // Those without a realtime model are left out: they are not handed to the manager and do not
    // count as searched for.
    const hidden = statusHiddenPrinters(printers, criteria).filter(drawerNatsStatusModel);
    return {
      sections: buildSections(shown),
      background: realtimePrinters(hidden),
      isSearching: hidden.some(
        (printer) => criteria.statusOf(printer) === null || (wantsMine && criteria.mineOf(printer) === null),
      ),
    };
  }, [aliases, areMine, categories, filters, offersFilters, printers, query, sort, usedAt, wantsMine]);

  // Whose print it is matters only for printers that the filter does not show anyway.
  const wantsOwner = useMemo<OwnerPredicate | null>(() => {
    if (!username) return null;
    return (status) => {
      // An unknown category counts as not shown, so the owner is looked for there too. If the
      // category is among the chosen ones, the printer passes without its owner.
      const category = natsStatusBucket(status);
      return category === null || !statuses.has(category);
    };
  }, [statuses, username]);
  const manager = useDrawerStatusManager();
  // Runs after a draw in which the background or the predicate is new. The predicate goes first,
  // so that it is in place when the background arrives.
  useEffect(() => {
    manager?.setOwnerLookup(wantsOwner);
    manager?.setBackground(background);
  }, [background, manager, wantsOwner]);

  return { sections, offersFilters, options, filters, isSearching };
}

export function realtimePrinters(printers: readonly SkyhubPrinter[]): RealtimePrinter[] {
  return printers.flatMap((printer) => {
    const model = drawerNatsStatusModel(printer);
    return model ? [{ serial: printer.serial, model }] : [];
  });
}
