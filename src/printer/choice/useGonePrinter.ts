import { useQueryClient } from '@tanstack/react-query';
import { useEffect, useState } from 'react';

import { usePersistedValue } from '../../platform/persistedStore';
import { isRemovedByUser } from '../groups/useRemovePrinter';
import { useCurrentPrinterCtx } from './CurrentPrinter';
import { usePrinterAliases } from './printerAliases';
import { printerLabel, usePrinters } from './printersQuery';
import { unreadGonePrinter } from './unreadGonePrinter';

/** Gives the name of a printer that somebody took away while the user looked at it, until he has read so. */
export function useGonePrinter() {
  const { currentPrinter } = useCurrentPrinterCtx();
  const { data: printers } = usePrinters();
  const aliases = usePrinterAliases();
  const client = useQueryClient();
  const unread = usePersistedValue(unreadGonePrinter);
  const [shown, setShown] = useState(currentPrinter);
  const [found, setFound] = useState<{ serial: string; name: string | null } | null>(null);
  const gone = found ? found.name : unread;

  // Found while drawing, so that the notice comes together with the other printer and no press falls between them.
  if (printers && shown !== currentPrinter) {
    setShown(currentPrinter);
    const isGone = shown && !printers.some(({ serial }) => serial === shown.serial);
    // Behind a notice that waits nobody has looked at the next printer.
    if (isGone && gone === null && !isRemovedByUser(client, shown.serial)) {
      setFound({ serial: shown.serial, name: printerLabel(shown, aliases[shown.serial]) });
    } else if (gone !== null && found && found.serial === currentPrinter?.serial) {
      // A list may have lacked it for a moment only: its own page is there again.
      setFound({ ...found, name: null });
    }
  }
  useEffect(() => {
    if (found) void unreadGonePrinter.set(found.name);
  }, [found]);

  function haveRead() {
    setFound(null);
    void unreadGonePrinter.set(null);
  }
  return { gone, haveRead };
}
