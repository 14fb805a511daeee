import type { TFunction } from 'i18next';
import { createContext, type ReactNode, useContext, useEffect, useState } from 'react';

import { useTranslation } from '../../i18n/useTranslation';
import { setSentryPrinterScope } from '../../telemetry/crashReporting';
import { CurrentPrinterContext } from '../choice/CurrentPrinter';
import { type RefusalAdvice, refusalAdvice } from '../refusalAdvice';
import type { PrinterModel } from './printerModel';
import { usePrinter } from './usePrinter';

/** Null where no printer is shown. */
export const PrinterModelContext = createContext<PrinterModel | null>(null);
/** For those who need no more of it: the model changes with every layer of a print. */
export const PrinterNameContext = createContext<string | undefined>(undefined);
export const RefusalAdviceContext = createContext<(t: TFunction) => RefusalAdvice>(() => ({}));

interface PrinterModelProviderProps {
  /** By default the current printer's. */
  serial?: string;
  children: ReactNode;
}

export function PrinterModelProvider({ serial: givenSerial, children }: PrinterModelProviderProps) {
  const current = useContext(CurrentPrinterContext)?.currentPrinter;
  const serial = givenSerial ?? current?.serial ?? '';
  const model = usePrinter(serial);
  const advice = useRefusalAdvice(model);
  useCrashReportScope(model);
  return (
    <PrinterModelContext.Provider value={serial ? model : null}>
      <PrinterNameContext value={model.deviceInfo.displayName}>
        <RefusalAdviceContext value={advice}>{children}</RefusalAdviceContext>
      </PrinterNameContext>
    </PrinterModelContext.Provider>
  );
}

export function usePrinterModel(): PrinterModel {
  const model = useContext(PrinterModelContext);
  if (!model) throw new Error('usePrinterModel must be used within a PrinterModelProvider');
  return model;
}

/** Stays the same as long as its words do. They are needed later, and then in the language of that moment. */
function useRefusalAdvice(model: PrinterModel): (t: TFunction) => RefusalAdvice {
  const { t } = useTranslation();
  const { toStart, toContinue } = refusalAdvice(model, t);
  const words = `${toStart}\n${toContinue}`;
  const [advice, setAdvice] = useState({ words, tell: adviceOf(model) });
  if (advice.words !== words) setAdvice({ words, tell: adviceOf(model) });
  return advice.tell;
}

const adviceOf = (model: PrinterModel) => (t: TFunction) => refusalAdvice(model, t);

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
