import { act, renderHook } from '@testing-library/react-native';

import type { NatsBrokerConnection } from '../broker/brokerConnection';
import { useManualRefresh } from './useManualRefresh';

beforeEach(() => jest.useFakeTimers());
afterEach(() => jest.useRealTimers());

const broker = { forceReconnect: async () => {} } as NatsBrokerConnection;

async function renderRefresh(isConnected: boolean) {
  const props = { serial: 'ab_12', isConnected };
  const hook = await renderHook(
    (current: typeof props) => useManualRefresh(broker, current.serial, current.isConnected),
    {
      initialProps: props,
    },
  );
  return {
    refresh: () => act(() => hook.result.current.refresh()),
    see: (change: Partial<typeof props>) => hook.rerender(Object.assign(props, change)),
    bridges: () => hook.result.current.bridgesConnection,
  };
}

it('keeps a connected printer connected until it is back, also when the user refreshes twice', async () => {
  const { refresh, see, bridges } = await renderRefresh(true);
  await refresh();
  await see({ isConnected: false });
  await refresh();
  expect(bridges()).toBe(true);
  await see({ isConnected: true });
  await see({ isConnected: false });
  expect(bridges()).toBe(false);
});

it('gives up after eight seconds, and vouches for no other printer', async () => {
  const { refresh, see, bridges } = await renderRefresh(true);
  await refresh();
  await see({ isConnected: false });
  await act(() => jest.advanceTimersByTimeAsync(7999));
  expect(bridges()).toBe(true);
  await see({ serial: 'cd_34' });
  expect(bridges()).toBe(false);
  await see({ serial: 'ab_12' });
  await act(() => jest.advanceTimersByTimeAsync(8000));
  expect(bridges()).toBe(false);
});

it('does not show a printer as connected that was not', async () => {
  const { refresh, bridges } = await renderRefresh(false);
  await refresh();
  expect(bridges()).toBe(false);
});
