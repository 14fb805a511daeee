import { useMemo } from 'react';
import { useStore } from 'zustand';

import type { NatsDataStore } from '../broadcasts/dataStore';
import { useNatsDataStore, usePrinterRealtime } from '../PrinterNatsProvider';
import { openPrinterAccess, type PrinterAccess } from './printerLink';

/** The current printer at the other end: whether it is there, what it has said, and what can be asked of it. */
export interface PrinterLink extends PrinterAccess {
  isConnected: boolean;
  natsSerial: string;
  dataStore: NatsDataStore;
  /** Asks the printer for a sign of life. True when nobody answers, and then it is shown as offline, too. */
  isAway: () => Promise<boolean>;
  /** Fills the store until the returned function is called, also while another printer is the current one. */
  keepListening: () => () => void;
  hasConnectionError: boolean;
  hasDegradedFunctionality: boolean;
}

/** Null where the current printer has no realtime link. */
export function usePrinterLink(): PrinterLink | null {
  const { broker, model, natsSerial, isConnected = false, isAway, keepListening } = usePrinterRealtime() ?? {};
  const dataStore = useNatsDataStore();
  const hasConnectionError = useStore(dataStore, (state) => state.subscriptionError);
  const hasDegradedFunctionality = useStore(dataStore, (state) => state.streamsMissing);

  // What can be asked keeps its identity while the printer and its connection stay the same.
  const access = useMemo(
    () =>
      broker && model && natsSerial && isAway && keepListening
        ? { ...openPrinterAccess(broker, model, natsSerial), isAway, keepListening }
        : null,
    [broker, model, natsSerial, isAway, keepListening],
  );
  return useMemo(
    () =>
      access && natsSerial
        ? { ...access, isConnected, natsSerial, dataStore, hasConnectionError, hasDegradedFunctionality }
        : null,
    [access, natsSerial, isConnected, dataStore, hasConnectionError, hasDegradedFunctionality],
  );
}
