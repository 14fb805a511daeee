/*
 * Works out the current printer from the visible printers, a wish the user has just made and the
 * serial remembered in storage. Selecting or pairing only sets a wish; an effect has `wishVerdict`
 * judge it and stores the serial once it is granted. A second effect stores the shown printer when
 * it differs from the remembered one. Until the storage and the hidden printers are read, no
 * printer is current and neither effect writes.
 */
import { useCallback, useEffect, useMemo, useRef, useState } from 'react';

import { createPersistedStore, useHydrated, usePersistedValue } from '../platform/persistedStore';
import type { CurrentPrinterValue, PairedReveal } from './CurrentPrinter';
import { useHiddenPrintersHydrated } from './hiddenPrinters';
import { useVisiblePrinters } from './printersQuery';
import { chosenPrinter, type PrinterWish, wishVerdict } from './printerChoice';

const APP_STARTED_AT = Date.now();

const createRememberedChoice = () =>
  createPersistedStore<string | null>({
    key: 'lastActivePrinterSerial',
    initial: null,
    parse: (serial) => serial || null,
    serialise: (serial) => serial,
  });

/** Which printer the app shows, for the one provider around the signed-in screens. */
export function useCurrentPrinterValue(): { value: CurrentPrinterValue; visibleCount: number | undefined } {
  const { data: printers, dataUpdatedAt, isLoading, error, refetch } = useVisiblePrinters();
  const isHiddenKnown = useHiddenPrintersHydrated();

  // The initialiser runs on the first render only, so one store serves the component for its whole
  // life and `init` is not repeated.
  const [rememberedChoice] = useState(createRememberedChoice);
  const remembered = usePersistedValue(rememberedChoice);
  const storageLoading = !useHydrated(rememberedChoice) || !isHiddenKnown;
  useEffect(() => void rememberedChoice.init(), [rememberedChoice]);

  const [wish, setWish] = useState<PrinterWish | null>(null);
  const [pairedReveal, setPairedReveal] = useState<PairedReveal>();
  const [drawerSwitch, setDrawerSwitch] = useState(false);
  const pairings = useRef(0);

  const currentPrinter = storageLoading ? undefined : chosenPrinter(printers, wish, remembered);

  // Judges the wish again with each new list for as long as the verdict is 'wait'. A wish that is
  // not granted also takes its reveal along, but a reveal for another serial stays.
  useEffect(() => {
    if (!wish || storageLoading) return;
    const verdict = wishVerdict(wish, printers, dataUpdatedAt);
    if (verdict === 'wait') return;
    if (verdict === 'grant') void rememberedChoice.set(wish.serial);
    else setPairedReveal((reveal) => (reveal?.serial === wish.serial ? undefined : reveal));
    setWish(null);
  }, [wish, storageLoading, printers, dataUpdatedAt, rememberedChoice]);

  // A list of an earlier run may lack the remembered printer, so it does not settle that it is gone.
  const replacement = dataUpdatedAt > APP_STARTED_AT && !wish ? currentPrinter?.serial : undefined;
  useEffect(() => {
    if (replacement !== undefined && replacement !== remembered) void rememberedChoice.set(replacement);
  }, [replacement, remembered, rememberedChoice]);

  const selectPrinter = useCallback((serial: string) => {
    // The bound is the start of the app, so a list already fetched in this run can settle the
    // wish.
    setWish({ serial, judgedByListsAfter: APP_STARTED_AT });
  }, []);

  // A printer paired just now may be absent from the list at hand, so the bound is the present
  // moment. The nonce rises with each pairing, 1 and then 2, which makes a second pairing of the
  // same serial a new reveal.
  const setPairPrinterSerial = useCallback((serial: string | undefined) => {
    if (!serial) return;
    pairings.current += 1;
    setPairedReveal({ serial, nonce: pairings.current });
    setWish({ serial, judgedByListsAfter: Date.now() });
  }, []);

  const selectPrinterFromDrawer = useCallback(
    (serial: string) => {
      setDrawerSwitch(true);
      selectPrinter(serial);
    },
    [selectPrinter],
  );
  const clearPairedReveal = useCallback(() => setPairedReveal(undefined), []);
  const clearDrawerSwitch = useCallback(() => setDrawerSwitch(false), []);

  // A failed refetch is not shown as an error while an earlier list is still there.
  const shownError = printers ? null : error;
  const value = useMemo<CurrentPrinterValue>(
    () => ({
      currentPrinter,
      selectPrinter,
      storageLoading,
      isLoading,
      error: shownError,
      refetch,
      setPairPrinterSerial,
      pairedReveal,
      clearPairedReveal,
      drawerSwitch,
      selectPrinterFromDrawer,
      clearDrawerSwitch,
    }),
    [
      currentPrinter,
      selectPrinter,
      storageLoading,
      isLoading,
      shownError,
      refetch,
      setPairPrinterSerial,
      pairedReveal,
      clearPairedReveal,
      drawerSwitch,
      selectPrinterFromDrawer,
      clearDrawerSwitch,
    ],
  );
  return { value, visibleCount: printers?.length };
}
