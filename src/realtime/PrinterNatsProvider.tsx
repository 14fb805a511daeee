import { createContext, useCallback, useContext, useMemo, type ReactNode } from 'react';
import { useStore } from 'zustand';

import type { NatsBrokerConnection } from './broker/brokerConnection';
import { createNatsDataStore, type NatsDataStore } from './broadcasts/dataStore';
import type { DevlaneModelId } from './services/modelServices';
import { useNatsBrokerConnection, useSubscriptionRegistry } from './broker/NatsBrokerProvider';
import { normalizeSerial } from './services/subjects';
import { useManualRefresh } from './broadcasts/useManualRefresh';
import { usePrinterSubscriptions } from './broadcasts/usePrinterSubscriptions';

interface PrinterRealtime {
  natsSerial: string;
  model: DevlaneModelId;
  /** the printer itself was heard from, or is about to come back from a manual refresh */
  isConnected: boolean;
  dataStore: NatsDataStore;
  broker: NatsBrokerConnection;
  refresh: () => Promise<void>;
  /** Asks the printer for a sign of life. True when nobody answers, and then it is shown as offline, too. */
  isAway: () => Promise<boolean>;
  /** Fills the store until the returned function is called, also while another printer is the current one. */
  keepListening: () => () => void;
}

const PrinterRealtimeContext = createContext<PrinterRealtime | null>(null);

/** Shown where no printer is subscribed. Never written. */
const EMPTY_STORE = createNatsDataStore();
const PINNED = { pinned: true };

interface PrinterNatsProviderProps {
  /** null for a printer without a realtime protocol: what is inside stays mounted and sees no realtime printer */
  serial: string | null;
  model: DevlaneModelId | null;
  children: ReactNode;
}

/** Keeps the current printer subscribed and hands its store and its commands to everything inside. */
export function PrinterNatsProvider({ serial, model, children }: PrinterNatsProviderProps) {
  const connection = useNatsBrokerConnection();
  const registry = useSubscriptionRegistry();
  const store = usePrinterSubscriptions(serial, model, PINNED) ?? EMPTY_STORE;
  const isHeardFrom = useStore(store, ({ connectionState }) => connectionState === 'connected');
  const { bridgesConnection, refresh } = useManualRefresh(connection, serial, isHeardFrom);
  const isConnected = isHeardFrom || bridgesConnection;
  const isAway = useCallback(
    async () => registry !== null && connection !== null && serial !== null && registry.isAway(connection, serial),
    [registry, connection, serial],
  );
  const keepListening = useCallback(() => {
    if (!registry || !connection || !serial || !model) return () => {};
    return registry.acquire(connection, serial, model, PINNED).release;
  }, [registry, connection, serial, model]);

  const value = useMemo<PrinterRealtime | null>(() => {
    if (!connection || !serial || !model) return null;
    return {
      natsSerial: normalizeSerial(serial),
      model,
      isConnected,
      dataStore: store,
      broker: connection,
      refresh,
      isAway,
      keepListening,
    };
  }, [connection, serial, model, isConnected, store, refresh, isAway, keepListening]);
  return <PrinterRealtimeContext.Provider value={value}>{children}</PrinterRealtimeContext.Provider>;
}

export function usePrinterRealtime(): PrinterRealtime | null {
  return useContext(PrinterRealtimeContext);
}

/** The store of the current printer, or one that stays empty where there is none. */
export function useNatsDataStore(): NatsDataStore {
  return usePrinterRealtime()?.dataStore ?? EMPTY_STORE;
}

export function useNatsRefresh(): (() => Promise<void>) | null {
  return usePrinterRealtime()?.refresh ?? null;
}
