import { act, screen } from '@testing-library/react-native';
import { useEffect } from 'react';
import { Text } from 'react-native';

import { createNatsDataStore } from '../../../realtime/broadcasts/dataStore';
import type { NatsPrinterSubscriptions } from '../../../realtime/broadcasts/printerSubscriptions';
import { PrinterSubscriptionRegistry } from '../../../realtime/broadcasts/subscriptionRegistry';
import { createDrawer } from '../../../ui/pager/drawer';
import { renderInApp } from '../../../ui/testing';
import { DrawerStatusProvider, useDrawerStatusEntry, useDrawerStatusManager } from './DrawerStatusProvider';

const mockConnection = { getConnectionState: () => 'connected', onStateChange: () => () => {} };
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
  const heard = async (isVisible: boolean, isFullyOpen: boolean) => {
    await act(async () => {
      drawer.setState({ isOpen: isFullyOpen, isVisible, isFullyOpen });
      await new Promise(requestAnimationFrame);
    });
    return live.size;
  };
  expect(await heard(true, false)).toBe(0);
  expect(await heard(true, true)).toBe(1);
  expect(screen.getByText('loading')).toBeOnTheScreen();
  expect(await heard(true, false)).toBe(1);
  expect(await heard(false, false)).toBe(0);
  expect(await heard(true, true)).toBe(1);
  await unmount();
  expect(live.size).toBe(0);
});
