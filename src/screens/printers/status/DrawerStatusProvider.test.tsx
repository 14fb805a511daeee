/*
 * Runs the provider with a single row against a faked connection, and counts the printers listened
 * to after each change of the drawer or the app. A fake subscription adds its serial to a shared
 * set when it starts and removes it when disposed. The row both reports its printer as visible and
 * shows its phase, which stays 'loading' because the fake never sends a status.
 */
import { act, screen } from '@testing-library/react-native';
import { useEffect } from 'react';
import { AppState, type AppStateStatus, Text } from 'react-native';

import { createNatsDataStore } from '../../../realtime/broadcasts/dataStore';
import type { NatsPrinterSubscriptions } from '../../../realtime/broadcasts/printerSubscriptions';
import { PrinterSubscriptionRegistry } from '../../../realtime/broadcasts/subscriptionRegistry';
import { createDrawer } from '../../../ui/pager/drawer';
import { renderInApp } from '../../../ui/testing';
import { DrawerStatusProvider, useDrawerStatusEntry, useDrawerStatusManager } from './DrawerStatusProvider';

const mockConnection = { getConnectionState: () => 'connected', onStateChange: () => () => {} };
/**
 * Jest lifts the mock factory above the imports and lets it use outer variables only if their
 * names begin with "mock". It is read when the hook is called, after the test has filled it.
 */
let mockRegistry: PrinterSubscriptionRegistry;
jest.mock('../../../realtime/broker/NatsBrokerProvider', () => ({
  useNatsBrokerConnection: () => mockConnection,
  useSubscriptionRegistry: () => mockRegistry,
}));

function Row() {
  const manager = useDrawerStatusManager();
  useEffect(() => manager?.setVisible([{ serial: 'a', model: 'tavocielo' }]), [manager]);
  return <Text>{useDrawerStatusEntry('a').phase}</Text>;
}

test('listens to printers from when the drawer lies open until nothing of it is seen', async () => {
  const appListeners = new Set<(state: AppStateStatus) => void>();
  jest.spyOn(AppState, 'addEventListener').mockImplementation((_event, listener) => {
    appListeners.add(listener);
    return { remove: () => appListeners.delete(listener) } as ReturnType<typeof AppState.addEventListener>;
  });
  const live = new Set<string>();
  mockRegistry = new PrinterSubscriptionRegistry(5, (_connection, serial) => {
    const store = createNatsDataStore();
    return {
      start: () => live.add(serial),
      dispose: () => live.delete(serial),
      setSubjects: () => {},
      getDataStore: () => store,
    } as unknown as NatsPrinterSubscriptions;
  });
  const drawer = createDrawer();
  const { unmount } = await renderInApp(
    <DrawerStatusProvider drawer={drawer}>
      <Row />
    </DrawerStatusProvider>,
  );
  const heardAfter = async (change: () => void) => {
    await act(async () => change());
    // The provider attaches in the next frame, so one has to pass before counting.
    await act(async () => void (await new Promise(requestAnimationFrame)));
    return live.size;
  };
  const heard = (isVisible: boolean, isFullyOpen: boolean) =>
    heardAfter(() => drawer.setState({ isOpen: isFullyOpen, isVisible, isFullyOpen }));
  const heardWhenApp = (state: AppStateStatus) => heardAfter(() => appListeners.forEach((listener) => listener(state)));
  expect(await heard(true, false)).toBe(0);
  expect(await heard(true, true)).toBe(1);
  expect(screen.getByText('loading')).toBeOnTheScreen();
  // The same drawer state as in the first step, but now on the way out: what is being heard is
  // kept until the drawer is out of sight.
  expect(await heard(true, false)).toBe(1);
  expect(await heard(false, false)).toBe(0);
  expect(await heard(true, true)).toBe(1);
  // The drawer still lies open here, so the app's state alone ends the listening and brings it
  // back.
  expect(await heardWhenApp('background')).toBe(0);
  expect(await heardWhenApp('active')).toBe(1);
  await unmount();
  expect(live.size).toBe(0);
});
