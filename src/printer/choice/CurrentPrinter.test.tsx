import { notifyManager, QueryClientProvider } from '@tanstack/react-query';
import { act, renderHook } from '@testing-library/react-native';
import type { ReactNode } from 'react';

import { createTestQueryClient } from '../../ui/testing';
import { useNatsReconnectOnNewPrinter } from './CurrentPrinter';
import { makePrinter } from '../model/makers';
import { PRINTERS_KEY } from '../../skyhub/printers';

const mockConnection = { forceReconnect: jest.fn() };
jest.mock('../../realtime/broker/NatsBrokerProvider', () => ({ useNatsBrokerConnection: () => mockConnection }));

beforeAll(() => notifyManager.setScheduler(queueMicrotask));

test('asks the broker anew for each printer that has come, and for none that was there or has gone', async () => {
  const client = createTestQueryClient();
  client.setQueryDefaults(PRINTERS_KEY, { enabled: false });
  const load = (...serials: string[]) =>
    act(
      () =>
        void client.setQueryData(
          PRINTERS_KEY,
          serials.map((serial) => makePrinter({ serial })),
        ),
    );
  const wrapper = ({ children }: { children: ReactNode }) => (
    <QueryClientProvider client={client}>{children}</QueryClientProvider>
  );
  await renderHook(useNatsReconnectOnNewPrinter, { wrapper });
  const reconnects: number[] = [];
  for (const serials of [['A', 'B'], ['A'], ['A', 'B', 'C'], ['C', 'B', 'A']]) {
    await load(...serials);
    reconnects.push(mockConnection.forceReconnect.mock.calls.length);
  }
  expect(reconnects).toEqual([0, 0, 1, 1]);
});
