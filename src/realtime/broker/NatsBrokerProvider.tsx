import { createContext, useContext, useEffect, useMemo, useState, useSyncExternalStore, type ReactNode } from 'react';

import { MAX_CONCURRENT_STATUS_SUBSCRIPTIONS } from '../../config';
import { NatsBrokerConnection } from './brokerConnection';
import { INITIAL_BROKER_HEALTH, type NatsBrokerHealth } from './brokerHealth';
import { PrinterSubscriptionRegistry } from '../broadcasts/subscriptionRegistry';

const BrokerConnectionContext = createContext<NatsBrokerConnection | null>(null);
const RegistryContext = createContext<PrinterSubscriptionRegistry | null>(null);

interface NatsBrokerProviderProps {
  /** empty while the user needs no broker: what is inside stays mounted and sees no connection */
  brokerUrl: string;
  username: string;
  children: ReactNode;
}

/** Owns the one broker connection of the signed-in user and the subscriptions that all screens share. */
export function NatsBrokerProvider({ brokerUrl, username, children }: NatsBrokerProviderProps) {
  const connection = useMemo(
    () => (brokerUrl === '' ? null : new NatsBrokerConnection(brokerUrl, username)),
    [brokerUrl, username],
  );
  const [registry] = useState(() => new PrinterSubscriptionRegistry(MAX_CONCURRENT_STATUS_SUBSCRIPTIONS));

  useEffect(() => {
    if (!connection) return undefined;
    void connection.connect();
    return () => void connection.dispose();
  }, [connection]);
  useEffect(() => () => registry.disposeAll(), [registry]);

  return (
    <BrokerConnectionContext.Provider value={connection}>
      <RegistryContext.Provider value={registry}>{children}</RegistryContext.Provider>
    </BrokerConnectionContext.Provider>
  );
}

export function useNatsBrokerConnection(): NatsBrokerConnection | null {
  return useContext(BrokerConnectionContext);
}

export function useSubscriptionRegistry(): PrinterSubscriptionRegistry | null {
  return useContext(RegistryContext);
}

const subscribeToNothing = () => () => {};

export function useNatsBrokerHealth(): NatsBrokerHealth {
  const connection = useNatsBrokerConnection();
  const source = useMemo(
    () => ({
      subscribe: connection ? (listener: () => void) => connection.onHealthChange(listener) : subscribeToNothing,
      getHealth: () => connection?.getHealth() ?? INITIAL_BROKER_HEALTH,
    }),
    [connection],
  );
  return useSyncExternalStore(source.subscribe, source.getHealth, source.getHealth);
}
