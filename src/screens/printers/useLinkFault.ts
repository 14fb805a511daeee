import { useEffect, useState } from 'react';

import type { OfflineCause } from '../../printer/model/printerModelDerivations';
import { REALTIME_OUTAGE_GRACE_MS } from '../../realtime/broker/brokerOutage';
import { useNatsBrokerHealth } from '../../realtime/broker/NatsBrokerProvider';

/** Why nothing can be said of the printers; null while the cloud is reached, and for a short while after that. */
export function useLinkFault(): OfflineCause | null {
  const { state, isRealtimeUnavailable } = useNatsBrokerHealth();
  const isConnected = state === 'connected';
  const [isGraceOver, setGraceOver] = useState(false);
  useEffect(() => {
    if (isConnected) return undefined;
    const timer = setTimeout(() => setGraceOver(true), REALTIME_OUTAGE_GRACE_MS);
    return () => {
      clearTimeout(timer);
      setGraceOver(false);
    };
  }, [isConnected]);
  return !isConnected && (isRealtimeUnavailable || isGraceOver) ? 'connection' : null;
}
