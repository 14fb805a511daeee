import { useCallback, useEffect, useMemo, useState } from 'react';
import { useStore } from 'zustand';

import { useHydrated, usePersistedValue } from '../../platform/persistedStore';
import type { CurrentPrinterValue } from './CurrentPrinter';
import { useHiddenPrintersHydrated } from './hiddenPrinters';
import { lastActivePrinter } from './lastActivePrinter';
import { createPrinterChoice, shownPrinter } from './printerChoice';
import { useVisiblePrinters } from './printersQuery';

/** For the one provider around the signed-in screens. */
export function useCurrentPrinterValue(): { value: CurrentPrinterValue; visibleCount: number | undefined } {
  const { data: printers, dataUpdatedAt, isLoading, error: queryError, refetch } = useVisiblePrinters();
  const error = printers ? null : queryError;

  const [choice] = useState(createPrinterChoice);
  const remembered = usePersistedValue(lastActivePrinter);
  const { wish, pairedReveal } = useStore(choice.wishes);
  const isHiddenKnown = useHiddenPrintersHydrated();
  const storageLoading = !useHydrated(lastActivePrinter) || !isHiddenKnown;
  const currentPrinter = storageLoading ? undefined : shownPrinter(printers, wish, remembered);

  useEffect(() => {
    if (!storageLoading) choice.follow(printers, dataUpdatedAt);
  }, [choice, storageLoading, printers, dataUpdatedAt]);

  const setPairPrinterSerial = useCallback(
    (serial: string | undefined) => {
      if (serial) choice.selectPaired(serial);
    },
    [choice],
  );

  const value = useMemo<CurrentPrinterValue>(
    () => ({
      currentPrinter,
      selectPrinter: choice.select,
      storageLoading,
      isLoading,
      error,
      refetch,
      setPairPrinterSerial,
      pairedReveal,
      clearPairedReveal: choice.clearPairedReveal,
    }),
    [currentPrinter, choice, storageLoading, isLoading, error, refetch, setPairPrinterSerial, pairedReveal],
  );
  return { value, visibleCount: printers?.length };
}
