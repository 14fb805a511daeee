/*
 * Keeps the latest result of `watchNatsReachability` for one printer in state. The watch runs
 * while there is a connection and the hook is enabled, and starts anew when the serial or the
 * connection changes.
 */
import { useEffect, useState } from 'react';

import { useNatsBrokerConnection } from '../realtime/broker/NatsBrokerProvider';
import { type ReachabilityResult, watchNatsReachability } from './brokerReachability';

/** Null while it is disabled and until the first probe has ended. */
export function useNatsReachability(serial: string, isEnabled: boolean): ReachabilityResult | null {
  const connection = useNatsBrokerConnection();
  const [result, setResult] = useState<ReachabilityResult | null>(null);

  useEffect(() => {
    if (!connection || !isEnabled) return undefined;
    const stop = watchNatsReachability(serial, connection, setResult);
    return () => {
      stop();
      // Otherwise the result of the former serial would stand for the next one until its first
      // probe ends.
      setResult(null);
    };
  }, [serial, connection, isEnabled]);

  return result;
}
