import { createContext, useContext, useEffect, useRef } from 'react';

import { useNatsBrokerConnection } from '../../realtime/broker/NatsBrokerProvider';
import { natsLog } from '../../telemetry/appLog';
import { type PrintersQuery, usePrinters } from './printersQuery';
import type { SkyhubPrinter } from '../../skyhub/printers';

/** A newly paired printer that is to be shown off. The number grows with each pairing and never starts over. */
export interface PairedReveal {
  readonly serial: string;
  readonly nonce: number;
}

export interface CurrentPrinterValue {
  readonly currentPrinter: SkyhubPrinter | undefined;
  /** Choosing a printer that the user does not have, or has hidden, changes nothing. */
  readonly selectPrinter: (serial: string) => void;
  /** It is not yet known which printer was chosen last, or which are hidden. */
  readonly storageLoading: boolean;
  readonly isLoading: boolean;
  /** Null as long as there are printers to show, also when they could not be loaded anew. */
  readonly error: Error | null;
  readonly refetch: PrintersQuery['refetch'];
  readonly setPairPrinterSerial: (serial: string | undefined) => void;
  readonly pairedReveal: PairedReveal | undefined;
  readonly clearPairedReveal: () => void;
}

export const CurrentPrinterContext = createContext<CurrentPrinterValue | null>(null);

export function useCurrentPrinterCtx(): CurrentPrinterValue {
  const value = useContext(CurrentPrinterContext);
  if (!value) throw new Error('useCurrentPrinterCtx must be used inside PrintersStackScreen (HomeStack)');
  return value;
}

/** The broker's permission covers the printers of the moment in which it was given, so a new one asks for a new one. */
export function useNatsReconnectOnNewPrinter(): void {
  const connection = useNatsBrokerConnection();
  const { data: printers } = usePrinters();
  const known = useRef<ReadonlySet<string> | null>(null);

  useEffect(() => {
    if (!printers) return;
    const previous = known.current;
    known.current = new Set(printers.map(({ serial }) => serial));
    const added = [...known.current].filter((serial) => !previous?.has(serial));
    if (!previous || !connection || added.length === 0) return;
    natsLog.log(`New printer(s) ${added.join(', ')} — reconnecting for a JWT that covers them`);
    void connection.forceReconnect();
  }, [printers, connection]);
}
