import { createContext, type ReactNode, startTransition, use, useEffect, useState } from 'react';
import { useStore } from 'zustand';

import { MAX_CONCURRENT_STATUS_SUBSCRIPTIONS } from '../../../config';
import { useNatsBrokerConnection, useSubscriptionRegistry } from '../../../realtime/broker/NatsBrokerProvider';
import type { DrawerStatusEntry } from './drawerStatusEntry';
import { NatsDrawerStatusManager } from './NatsDrawerStatusManager';
import { StatusEntries, type StatusEntryMap } from './statusEntries';

const ManagerContext = createContext<NatsDrawerStatusManager | null>(null);
const NOTHING = new StatusEntries();

/** Listens to printers for the drawer inside it, while it is active. What was heard stays. */
export function DrawerStatusProvider({ active, children }: { active: boolean; children: ReactNode }) {
  const connection = useNatsBrokerConnection();
  const registry = useSubscriptionRegistry();
  const [manager] = useState(() => new NatsDrawerStatusManager(MAX_CONCURRENT_STATUS_SUBSCRIPTIONS));
  useEffect(() => {
    if (!active || !connection || !registry) return undefined;
    manager.attach(connection, registry);
    return () => manager.suspend();
  }, [active, connection, manager, registry]);
  return <ManagerContext value={manager}>{children}</ManagerContext>;
}

export function useDrawerStatusManager(): NatsDrawerStatusManager | null {
  return use(ManagerContext);
}

/** News of a printer never holds up the drawer under the finger: its row is drawn when there is time. */
export function useDrawerStatusEntry(serial: string): DrawerStatusEntry {
  const entries = useDrawerStatusManager()?.entries ?? NOTHING;
  const [entry, setEntry] = useState(() => entries.get(serial));
  useEffect(() => {
    let known: DrawerStatusEntry | undefined;
    const take = () => {
      const next = entries.get(serial);
      if (next !== known) startTransition(() => setEntry(next));
      known = next;
    };
    take();
    return entries.store.subscribe(take);
  }, [entries, serial]);
  return entry;
}

/** Disabled, it is an empty map that never changes. */
export function useDrawerStatusEntries(enabled = true): StatusEntryMap {
  const manager = useDrawerStatusManager();
  return useStore((enabled && manager ? manager.entries : NOTHING).store, ({ entries }) => entries);
}
