import { useEffect, useMemo, useSyncExternalStore } from 'react';

import type { NatsDataStore } from './dataStore';
import type { DevlaneModelId } from '../services/modelServices';
import { useNatsBrokerConnection, useSubscriptionRegistry } from '../broker/NatsBrokerProvider';
import { isSubjectSafe } from '../services/subjects';
import type { WantedSubjects } from './printerSubscriptions';

interface SubscriptionOptions {
  /** absent: all broadcasts. Pass a stable set: another one acquires the printer anew. */
  subjects?: WantedSubjects;
  pinned?: boolean;
  enabled?: boolean;
}

const subscribeToNothing = () => () => {};

/** Holds the printer's subscriptions while mounted. Null while the printer has no live store, such as outside the cap. */
export function usePrinterSubscriptions(
  serial: string | null,
  model: DevlaneModelId | null,
  { subjects, pinned = false, enabled = true }: SubscriptionOptions = {},
): NatsDataStore | null {
  const connection = useNatsBrokerConnection();
  const registry = useSubscriptionRegistry();
  const wanted = useMemo(
    () =>
      registry && connection && serial && model && enabled && isSubjectSafe(serial)
        ? { registry, connection, serial, model }
        : null,
    [registry, connection, serial, model, enabled],
  );

  useEffect(() => {
    if (!wanted) return undefined;
    const handle = wanted.registry.acquire(wanted.connection, wanted.serial, wanted.model, { subjects, pinned });
    return () => handle.release();
  }, [wanted, subjects, pinned]);

  const subscribe = useMemo(
    () => (registry ? (listener: () => void) => registry.subscribe(listener) : subscribeToNothing),
    [registry],
  );
  const getStore = () => wanted?.registry.getStore(wanted.connection, wanted.serial) ?? null;
  return useSyncExternalStore(subscribe, getStore, getStore);
}
