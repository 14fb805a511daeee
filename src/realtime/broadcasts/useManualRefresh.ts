import { useCallback, useEffect, useRef, useState } from 'react';

import type { NatsBrokerConnection } from '../broker/brokerConnection';

const REFRESH_LIMIT_MS = 8000;

interface ManualRefresh {
  /** the printer was connected when the refresh began, and counts as connected until it has come back */
  bridgesConnection: boolean;
  refresh: () => Promise<void>;
}

/**
 * Reconnects the broker on the user's wish. The refresh ends when the printer has gone and come back, or after a time
 * without either. Another printer is not part of it.
 */
export function useManualRefresh(
  connection: NatsBrokerConnection | null,
  serial: string | null,
  isConnected: boolean,
): ManualRefresh {
  const [refreshed, setRefreshed] = useState<{ serial: string | null; wasConnected: boolean } | null>(null);
  const isRefreshing = refreshed !== null && refreshed.serial === serial;
  const hasLeft = useRef(false);

  useEffect(() => {
    if (!isRefreshing) {
      hasLeft.current = false;
      return undefined;
    }
    if (isConnected && hasLeft.current) {
      setRefreshed(null);
      return undefined;
    }
    if (!isConnected) hasLeft.current = true;
    const timer = setTimeout(() => setRefreshed(null), REFRESH_LIMIT_MS);
    return () => clearTimeout(timer);
  }, [isRefreshing, isConnected]);

  const refresh = useCallback(async () => {
    if (!connection) return;
    setRefreshed((running) => ({
      serial,
      wasConnected: isConnected || (running?.serial === serial && running.wasConnected),
    }));
    await connection.forceReconnect();
  }, [connection, serial, isConnected]);
  return { bridgesConnection: isRefreshing && refreshed.wasConnected, refresh };
}
