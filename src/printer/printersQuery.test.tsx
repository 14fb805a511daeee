/*
 * Runs the printers list query against a mocked REST client and reads it through
 * useVisiblePrinters, as a screen would. load() gives each test its own query client, but the
 * online state, the hidden printers and the request mock outlive a test and have to be put back.
 */
import { notifyManager, onlineManager, QueryClientProvider } from '@tanstack/react-query';
import { act, renderHook } from '@testing-library/react-native';
import type { ReactNode } from 'react';

import { customInstance } from '../session/restClient';
import { createTestQueryClient } from '../ui/testing';
import { initHiddenPrintersStore, resetHiddenPrintersStore, setHiddenPrinters } from './hiddenPrinters';
import { makePrinter, makeRestPrinter } from './makers';
import { PRINTERS_KEY, shownPrinters, useVisiblePrinters } from './printersQuery';

jest.mock('../session/restClient', () => ({ customInstance: jest.fn() }));
const request = jest.mocked(customInstance);

async function load() {
  const client = createTestQueryClient();
  const wrapper = ({ children }: { children: ReactNode }) => (
    <QueryClientProvider client={client}>{children}</QueryClientProvider>
  );
  const useShown = () => {
    const { data, isLoading, error } = useVisiblePrinters();
    return { data, isLoading, error };
  };
  const { result } = await renderHook(useShown, { wrapper });
  // The empty act lets the first answer settle and reach the hook before a test looks at the
  // result.
  await act(async () => {});
  return { result, reload: () => act(() => client.refetchQueries({ queryKey: PRINTERS_KEY })) };
}

// React Query schedules its notifications with a timer by default; as microtasks they arrive
// within act, even while timers are fake.
beforeAll(() => notifyManager.setScheduler(queueMicrotask));
afterEach(() => onlineManager.setOnline(true));

test('lists supported printers by the names that the user knows', () => {
  const printers = [
    makePrinter({ serial: 'S1', alias: 'zebra' }),
    makePrinter({ serial: 'S2', alias: 'Yak', user_facing_name: 'Bench' }),
    makePrinter({ serial: 'S3', alias: 'Alto', machine_type_id: 'ALTO-1-0' }),
    makePrinter({ serial: 'S4', alias: 'bench' }),
    makePrinter({ serial: 'S5', alias: 'Zoo' }),
  ];
  // S3 drops out for its type. S2 sorts by its user_facing_name, and S5 by the name in the second
  // argument, which puts it first although its alias is Zoo.
  expect(shownPrinters(printers, { S5: 'Attic' }).map(({ serial }) => serial)).toEqual(['S5', 'S2', 'S4', 'S1']);
});

test('is loading, not empty, as long as the phone is offline', async () => {
  onlineManager.setOnline(false);
  const { result } = await load();
  expect(result.current).toMatchObject({ data: undefined, isLoading: true, error: null });
});

test('keeps the list when it cannot be loaded anew', async () => {
  request.mockResolvedValueOnce([makePrinter()]);
  const { result, reload } = await load();
  expect(result.current.data).toHaveLength(1);
  // The request succeeds, but with a page instead of a list. The content has to be judged, or the
  // page would replace the good list without an error.
  request.mockResolvedValueOnce('<html>Welcome to the hotel</html>');
  await reload();
  expect(result.current.data).toHaveLength(1);
  expect(result.current.error).not.toBeNull();
});

test('leaves out what the user has hidden', async () => {
  request.mockResolvedValueOnce([makePrinter({ serial: 'A' }), makePrinter({ serial: 'B' })]);
  const { result } = await load();
  await act(() => initHiddenPrintersStore());
  await act(() => setHiddenPrinters(['A'], true));
  expect(result.current.data?.map(({ serial }) => serial)).toEqual(['B']);
  await act(resetHiddenPrintersStore);
});

test.each([
  ['every half minute while one is known by its record alone', [makePrinter(), makeRestPrinter()], 2],
  ['not again for an hour otherwise', [makePrinter()], 1],
])('loads the list %s', async (_case, printers, requests) => {
  // Fake timers have to be in place before load() starts the query, or its interval would run on
  // real time.
  jest.useFakeTimers();
  // The reset clears the calls of earlier tests, since this one counts them.
  request.mockReset().mockResolvedValue(printers);
  await load();
  await act(() => jest.advanceTimersByTimeAsync(30_000));
  expect(request).toHaveBeenCalledTimes(requests);
  jest.useRealTimers();
});
