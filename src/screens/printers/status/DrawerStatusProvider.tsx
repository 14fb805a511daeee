import { useQueryClient } from '@tanstack/react-query';
import { createContext, type ReactNode, use, useEffect, useReducer, useState } from 'react';
import { AppState } from 'react-native';
import { useStore } from 'zustand';
import { useShallow } from 'zustand/react/shallow';

import { MAX_CONCURRENT_STATUS_SUBSCRIPTIONS } from '../../../config';
import { useNatsBrokerConnection, useSubscriptionRegistry } from '../../../realtime/broker/NatsBrokerProvider';
import { PRINTERS_KEY } from '../../../skyhub/printers';
import { ListPaceContext } from '../../../ui/list/ListPace';
import type { Drawer } from '../../../ui/pager/drawer';
import { useLatest } from '../../../ui/useLatest';
import type { DrawerStatusEntry } from './drawerStatusEntry';
import { NatsDrawerStatusManager } from './NatsDrawerStatusManager';
import { StatusEntries, type StatusEntryMap } from './statusEntries';

const ManagerContext = createContext<NatsDrawerStatusManager | null>(null);
const NOTHING = new StatusEntries();

/** The frame between has the row of the printer that has just answered. */
const afterNextFrame = (run: () => void) => requestAnimationFrame(() => requestAnimationFrame(run));

/**
 * Listens to printers for the drawer's content, from when it is open until it has gone: during the slide, the last that was
 * heard has to do. Behind another app nobody listens: a phone that sleeps could not tell until when its news was true.
 */
export function DrawerStatusProvider({ drawer, children }: { drawer: Drawer; children: ReactNode }) {
  const connection = useNatsBrokerConnection();
  const registry = useSubscriptionRegistry();
  const client = useQueryClient();
  const [manager] = useState(
    () =>
      new NatsDrawerStatusManager(MAX_CONCURRENT_STATUS_SUBSCRIPTIONS, afterNextFrame, () => {
        void client.refetchQueries({ queryKey: PRINTERS_KEY, exact: true }, { cancelRefetch: false });
      }),
  );
  useEffect(() => {
    if (!connection || !registry) return undefined;
    let nextFrame = 0;
    let isBehind = AppState.currentState === 'background';
    const follow = () => {
      const { isVisible, isFullyOpen } = drawer.getState();
      cancelAnimationFrame(nextFrame);
      if (!isVisible || isBehind) manager.suspend();
      // the frame in which the drawer comes to rest has enough to do
      else if (isFullyOpen) nextFrame = requestAnimationFrame(() => manager.attach(connection, registry));
    };
    follow();
    const unsubscribe = drawer.subscribe(follow);
    // at once, since a phone may fall asleep before anything is drawn
    const leaving = AppState.addEventListener('change', (state) => {
      isBehind = state === 'background';
      follow();
    });
    return () => {
      unsubscribe();
      leaving.remove();
      cancelAnimationFrame(nextFrame);
      manager.suspend();
    };
  }, [connection, drawer, manager, registry]);
  return <ManagerContext value={manager}>{children}</ManagerContext>;
}

export function useDrawerStatusManager(): NatsDrawerStatusManager | null {
  return use(ManagerContext);
}

/**
 * What is known of the printer, read anew whenever its row is drawn: a moment ago the row may have been another printer's.
 * News waits until the list can be looked at, and then one row is drawn in a frame.
 */
export function useDrawerStatusEntry(serial: string): DrawerStatusEntry {
  const entries = useDrawerStatusManager()?.entries ?? NOTHING;
  const pace = use(ListPaceContext);
  const [, drawAgain] = useReducer((times: number) => times + 1, 0);
  const entry = entries.get(serial);
  const follow = useLatest(() => {
    if (entries.get(serial) === entry) return;
    if (pace) pace.wait(drawAgain);
    else drawAgain();
  });
  useEffect(() => entries.store.subscribe(() => follow.current()), [entries, follow]);
  // there may have been news while the row was being drawn
  useEffect(() => follow.current(), [entry, follow, serial]);
  return entry;
}

/**
 * Plain values that are made of the entries. Only when one of them changes, the caller is drawn again: most news of a
 * printer, such as a print's progress, changes nothing for the whole list.
 */
export function useOfDrawerEntries<Value>(list: (entries: StatusEntryMap) => readonly Value[]): readonly Value[] {
  const { store } = useDrawerStatusManager()?.entries ?? NOTHING;
  return useStore(
    store,
    useShallow(({ entries }) => list(entries)),
  );
}
