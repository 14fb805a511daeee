import { focusManager, notifyManager, onlineManager, QueryClientProvider } from '@tanstack/react-query';
import { act, renderHook } from '@testing-library/react-native';
import type { ReactNode } from 'react';

import { sendRest } from '../../session/restClient';
import { createTestQueryClient } from '../../ui/testing';
import { initHiddenPrintersStore, resetHiddenPrintersStore, setHiddenPrinters } from './hiddenPrinters';
import { rememberPrinterAlias, resetPrinterAliasesStore, usePrinterAliases } from './printerAliases';
import { PRINTERS_KEY } from '../../skyhub/printers';
import { clockLeadMs } from '../../skyhub/serviceClock';
import { makePrinter, makeRestPrinter } from '../model/makers';
import { shownPrinters, useVisiblePrinters } from './printersQuery';
import { printerUsesRestStatus } from '../catalogue/printerTypes';

jest.mock('../../session/restClient', () => ({ sendRest: jest.fn() }));
const request = jest.mocked(sendRest);

const reply = (data: unknown, servedAt = Date.now()) => ({
  status: 200,
  headers: new Headers({ date: new Date(servedAt).toUTCString() }),
  data,
});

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
  await act(async () => {});
  return { result, reload: () => act(() => client.refetchQueries({ queryKey: PRINTERS_KEY })) };
}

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
  expect(shownPrinters(printers, { S5: 'Attic' }).map(({ serial }) => serial)).toEqual(['S5', 'S2', 'S4', 'S1']);
});

test('is loading, not empty, as long as the phone is offline', async () => {
  onlineManager.setOnline(false);
  const { result } = await load();
  expect(result.current).toMatchObject({ data: undefined, isLoading: true, error: null });
});

test('keeps the list when it cannot be loaded anew', async () => {
  request.mockResolvedValueOnce(reply([makePrinter()]));
  const { result, reload } = await load();
  expect(result.current.data).toHaveLength(1);
  request.mockResolvedValueOnce(reply('<html>Welcome to the hotel</html>'));
  await reload();
  expect(result.current.data).toHaveLength(1);
  expect(result.current.error).not.toBeNull();
});

test('calls a renamed printer by its new name, whatever it called itself before', async () => {
  const list = (left: string, right: string) => [
    makePrinter({ serial: 'L', alias: left }),
    makePrinter({ serial: 'R', alias: right }),
    makePrinter({ serial: 'X', alias: 'Other' }),
  ];
  const aliases = await renderHook(usePrinterAliases);
  request.mockResolvedValueOnce(reply(list('Left', 'Right')));
  const { reload } = await load();
  await act(() => ['L', 'R', 'X'].forEach((serial) => void rememberPrinterAlias(serial, `Own ${serial}`)));
  request.mockResolvedValueOnce(reply(list('Right', 'Left')));
  await reload();
  expect(aliases.result.current).toEqual({ X: 'Own X' });
  // one that is off goes on saying what it said
  await act(() => void rememberPrinterAlias('L', 'Own L'));
  expect(aliases.result.current).toEqual({ X: 'Own X' });
  await act(() => void rememberPrinterAlias('L', 'Later'));
  expect(aliases.result.current).toEqual({ X: 'Own X', L: 'Later' });
  await act(resetPrinterAliasesStore);
});

test('leaves out what the user has hidden', async () => {
  request.mockResolvedValueOnce(reply([makePrinter({ serial: 'A' }), makePrinter({ serial: 'B' })]));
  const { result } = await load();
  await act(() => initHiddenPrintersStore());
  await act(() => setHiddenPrinters(['A'], true));
  expect(result.current.data?.map(({ serial }) => serial)).toEqual(['B']);
  await act(resetHiddenPrintersStore);
});

test.each([
  ['every half minute while one is known by its record alone', [makePrinter(), makeRestPrinter()], 2],
  ['every half minute while the firmware of one is too old', [makePrinter({ firmware_version: '1.2.0' })], 2],
  ['every half minute while there is none', [], 2],
  ['every half minute while none is supported', [makePrinter({ machine_type_id: 'ALTO-1-0' })], 2],
  ['not again for an hour otherwise', [makePrinter()], 1],
])('loads the list %s', async (_case, printers, requests) => {
  jest.useFakeTimers();
  request.mockReset().mockResolvedValue(reply(printers));
  await load();
  await act(() => jest.advanceTimersByTimeAsync(30_000));
  expect(request).toHaveBeenCalledTimes(requests);
  jest.useRealTimers();
});

test('loads a REST-status printer anew as soon as the user comes back to the app', async () => {
  jest.useFakeTimers();
  request.mockReset().mockResolvedValue(reply([makeRestPrinter()]));
  await load();
  focusManager.setFocused(false);
  await act(() => jest.advanceTimersByTimeAsync(600_000));
  expect(request).toHaveBeenCalledTimes(1);
  await act(async () => focusManager.setFocused(true));
  expect(request).toHaveBeenCalledTimes(2);
  focusManager.setFocused(undefined);
  jest.useRealTimers();
});

test.each([
  ['6 minutes ahead', 6],
  ['10 minutes behind', -10],
])('knows how long a printer has been silent on a phone that is %s', async (_case, minutes) => {
  const servedAt = Date.now() - minutes * 60_000;
  const last_pinged_at = new Date(servedAt - 20_000).toISOString();
  request.mockResolvedValueOnce(reply([makeRestPrinter({ last_pinged_at }), makePrinter()], servedAt));
  const { result } = await load();
  const lastContact = result.current.data?.find(printerUsesRestStatus)?.printer_status?.last_pinged_at;
  const silentForMs = Date.now() - Date.parse(lastContact ?? '');
  expect(silentForMs).toBeGreaterThan(18_000);
  expect(silentForMs).toBeLessThan(25_000);
});

test.each([
  [null, 0],
  ['2026-03-01T12:00:00Z', 0],
  ['2026-03-01T12:00:08Z', 0],
  ['2026-03-01T12:01:08Z', -60_000],
  ['2026-03-01T11:58:59Z', 60_000],
])('asked from 12:00:00 to 12:00:08, a service that says %p has the phone ahead by %p ms', (serviceDate, leadMs) => {
  const askedAt = Date.parse('2026-03-01T12:00:00Z');
  expect(clockLeadMs(serviceDate, askedAt, askedAt + 8000)).toBe(leadMs);
});
