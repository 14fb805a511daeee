import { createContext, type ReactNode, useContext, useEffect } from 'react';

import { setSentryPrinterScope } from '../../telemetry/crashReporting';
import { CurrentPrinterContext } from '../choice/CurrentPrinter';
import type { PrinterModel } from './printerModel';
import { usePrinter } from './usePrinter';

/** Null where no printer is shown. */
export const PrinterModelContext = createContext<PrinterModel | null>(null);
/** For those who need no more of it: the model changes with every layer of a print. */
export const PrinterNameContext = createContext<string | undefined>(undefined);

interface PrinterModelProviderProps {
  /** By default the current printer's. */
  serial?: string;
  children: ReactNode;
}

export function PrinterModelProvider({ serial: givenSerial, children }: PrinterModelProviderProps) {
  const current = useContext(CurrentPrinterContext)?.currentPrinter;
  const serial = givenSerial ?? current?.serial ?? '';
  const model = usePrinter(serial);
  useCrashReportScope(model);
  return (
    <PrinterModelContext.Provider value={serial ? model : null}>
      <PrinterNameContext value={model.deviceInfo.displayName}>{children}</PrinterNameContext>
    </PrinterModelContext.Provider>
  );
}

export function usePrinterModel(): PrinterModel {
  const model = useContext(PrinterModelContext);
  if (!model) throw new Error('usePrinterModel must be used within a PrinterModelProvider');
  return model;
}

/** Crash reports name the printer that was shown. */
function useCrashReportScope({ serial, source, deviceInfo, firmware, status }: PrinterModel): void {
  const type = deviceInfo.printerTypeInfo?.canonicalId ?? null;
  const { currentVersion } = firmware;
  const { state } = status;
  useEffect(() => {
    setSentryPrinterScope(serial ? { serial, type, firmware: currentVersion, state, source } : null);
  }, [serial, type, currentVersion, state, source]);
  useEffect(() => () => setSentryPrinterScope(null), []);
}
