/*
 * Draws one printer's row in the drawer and picks the source of its status. The outer component
 * settles the name, the edition and the accent, then hands the row to one of two variants: one
 * reads the printer's entry from the drawer's status provider, the other derives everything from
 * the loaded record. Both end in the same view and differ only in the props they fill in. They are
 * separate components because each calls hooks of its own, which could not be switched within one.
 */
import { memo } from 'react';

import { useClock } from '../../platform/clock';
import { usePrinterAlias } from '../../printer/choice/printerAliases';
import { usePrinterEdition } from '../../printer/choice/printerEditions';
import { printerLabel } from '../../printer/choice/printersQuery';
import { normalizeActivePrintFromNats, natsPrintState } from '../../printer/model/normalizeNatsPrints';
import {
  normalizeActivePrintFromSkyhub,
  normalizeLastPrintFromSkyhub,
  normalizeStatusFromSkyhub,
} from '../../printer/model/normalizeSkyhub';
import { computeIsOld, computeLiveness, type OfflineCause } from '../../printer/model/printerModelDerivations';
import type { SkyhubPrinter } from '../../skyhub/printers';
import { AccentScope, useMatchPrinterColourway } from '../../ui/theme/themeStore';
import { drawerNatsStatusModel } from './drawerList';
import { PrintersDrawerItemView, type PrintersDrawerItemViewProps } from './PrintersDrawerItemView';
import { useDrawerStatusEntry } from './status/DrawerStatusProvider';

interface PrintersDrawerItemProps {
  printer: SkyhubPrinter;
  isActive: boolean;
  onPress?: (printer: SkyhubPrinter) => void;
  /** Set while the cloud cannot be reached. */
  linkFault: OfflineCause | null;
  /** When the printer's record was loaded. */
  loadedAt: number;
}

export const PrintersDrawerItem = memo(function PrintersDrawerItem({
  linkFault,
  loadedAt,
  ...props
}: PrintersDrawerItemProps) {
  const { printer } = props;
  const alias = usePrinterAlias(printer.serial);
  const edition = usePrinterEdition(printer.serial);
  const matchesColourway = useMatchPrinterColourway();
  // The rest props hold neither linkFault nor loadedAt, so each variant is given just the one that
  // it reads.
  const known = { ...props, edition, displayName: printerLabel(printer, alias) };
  const item = drawerNatsStatusModel(printer) ? (
    <PrintersDrawerItemNats {...known} linkFault={linkFault} />
  ) : (
    <PrintersDrawerItemSkyhub {...known} loadedAt={loadedAt} />
  );
  // While colourways are matched, a printer without an edition is still scoped, to 'velmarin', and
  // so does not take on an accent from around it.
  return matchesColourway ? <AccentScope variant={edition ?? 'velmarin'}>{item}</AccentScope> : item;
});

type KnownProps = Pick<PrintersDrawerItemViewProps, 'printer' | 'displayName' | 'edition' | 'isActive' | 'onPress'>;

function PrintersDrawerItemNats({ linkFault, ...known }: KnownProps & Pick<PrintersDrawerItemProps, 'linkFault'>) {
  const { status, shown, lastOutcome, phase, stale, updatedAt } = useDrawerStatusEntry(known.printer.serial);
  // Some printers go on naming a print that is over.
  const printState = shown?.state === 'finished' ? null : natsPrintState(status);
  // The spinner ends once the entry goes offline or the cloud is lost. A row without a status then
  // reads as offline, and a link fault goes before the printer as the cause.
  return (
    <PrintersDrawerItemView
      {...known}
      status={shown}
      lastOutcome={lastOutcome}
      activePrint={normalizeActivePrintFromNats(printState?.activePrint, null, printState?.guid)}
      isLoadingStatus={phase !== 'offline' && !linkFault}
      isRealtime
      stale={stale}
      updatedAt={updatedAt}
      offlineCause={linkFault ?? 'printer'}
    />
  );
}

/** Its status is that of the moment when the record was loaded: later, only its age is known. */
function PrintersDrawerItemSkyhub({ loadedAt, ...known }: KnownProps & Pick<PrintersDrawerItemProps, 'loadedAt'>) {
  const { printer } = known;
  const status = normalizeStatusFromSkyhub(printer, loadedAt);
  // A missing ping time is made NaN on purpose: it gives an invalid date, as an unreadable text
  // does, and both become null below. A plain null would give the epoch instead.
  const lastContact = new Date(printer.printer_status?.last_pinged_at ?? Number.NaN);
  const updatedAt = Number.isNaN(lastContact.getTime()) ? null : lastContact;
  // Reckoned from the clock's time, so the row can turn stale while its record stays the same.
  const liveness = useClock((now) => computeLiveness('skyhub', updatedAt, now));
  const isPrinting = status?.online && status.state === 'printing';
  return (
    <PrintersDrawerItemView
      {...known}
      status={status}
      lastOutcome={normalizeLastPrintFromSkyhub(printer)?.outcome}
      activePrint={isPrinting ? normalizeActivePrintFromSkyhub(printer) : null}
      stale={status?.online && computeIsOld('skyhub', liveness, status.state, false)}
      updatedAt={updatedAt}
    />
  );
}
