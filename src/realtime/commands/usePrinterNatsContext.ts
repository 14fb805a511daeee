import { useMemo } from 'react';
import { useStore } from 'zustand';

import { createPrinterCommands, type PrinterCommands } from './printerCommands';
import { useNatsDataStore, usePrinterRealtime } from '../PrinterNatsProvider';

export interface PrinterNatsContextValue extends PrinterCommands {
  isConnected: boolean;
  natsSerial: string;
  hasConnectionError: boolean;
  hasDegradedFunctionality: boolean;
}

/** What screens call on the current printer; null where it has no realtime link. */
export function usePrinterNatsContext(): PrinterNatsContextValue | null {
  const { broker, model, natsSerial, isConnected = false } = usePrinterRealtime() ?? {};
  const store = useNatsDataStore();
  const hasConnectionError = useStore(store, (state) => state.subscriptionError);
  const hasDegradedFunctionality = useStore(store, (state) => state.streamsMissing);

  // The commands keep their identity while the printer and its connection stay the same.
  const commands = useMemo(
    () => (broker && model && natsSerial ? createPrinterCommands(broker, model, natsSerial) : null),
    [broker, model, natsSerial],
  );
  return useMemo(
    () =>
      commands && natsSerial
        ? { ...commands, isConnected, natsSerial, hasConnectionError, hasDegradedFunctionality }
        : null,
    [commands, natsSerial, isConnected, hasConnectionError, hasDegradedFunctionality],
  );
}
