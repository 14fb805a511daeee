import { useQueryClient } from '@tanstack/react-query';
import { useLayoutEffect, useState } from 'react';

import { usePersistedValue } from '../../platform/persistedStore';
import { isRemovedByUser } from '../groups/useRemovePrinter';
import { useCurrentPrinterCtx } from './CurrentPrinter';
import { useHiddenPrinters } from './hiddenPrinters';
import { lastActivePrinter } from './lastActivePrinter';
import { usePrinterAliases } from './printerAliases';
import { printerLabel, usePrinters } from './printersQuery';
import { type GonePrinter, unreadGonePrinter } from './unreadGonePrinter';

/** Gives the name of a printer that somebody took away while the user looked at it, until he has read so. */
export function useGonePrinter() {
  const { currentPrinter } = useCurrentPrinterCtx();
  const { data: printers } = usePrinters();
  const aliases = usePrinterAliases();
  const hidden = useHiddenPrinters();
  const client = useQueryClient();
  const unread = usePersistedValue(unreadGonePrinter);
  const remembered = usePersistedValue(lastActivePrinter);
  // After a day away the phone has no list any more, and of the printer that its user looked at last only the serial.
  const isKnownBySerial = !printers && remembered !== null && !hidden.has(remembered);
  const [shown, setShown] = useState(isKnownBySerial ? { serial: remembered } : currentPrinter);
  /** Undefined until this run has found a printer gone or back. */
  const [found, setFound] = useState<GonePrinter | null>();
  const gone = found === undefined ? unread : found;
  const isListed = (serial: string | null) => printers?.some((printer) => printer.serial === serial) ?? false;

  // Found while drawing, so that the notice comes together with the other printer and no press falls between them.
  if (printers && shown !== currentPrinter) {
    setShown(currentPrinter);
    // Behind a notice that waits nobody has looked at the next printer.
    if (shown && !gone && !isListed(shown.serial) && !isRemovedByUser(client, shown.serial)) {
      setFound({ serial: shown.serial, name: printerLabel(shown, aliases[shown.serial]) });
    }
  }
  // A list has lacked it for a moment only. What lies behind the notice now has to be of the user's own choice, too.
  if (gone && isListed(gone.serial) && currentPrinter?.serial === remembered) setFound(null);
  // Stored before the choice follows the list: while the notice waits, it remembers no other printer.
  useLayoutEffect(() => {
    if (found !== undefined) void unreadGonePrinter.set(found);
  }, [found]);

  function haveRead() {
    setFound(null);
    void lastActivePrinter.set(currentPrinter?.serial ?? null);
  }
  return { gone: gone?.name ?? null, haveRead };
}
