/*
 * Mounts `usePrinter` over a real data store behind a fake link, and checks what the hook adds
 * with time and effects: ageing, loading limits, list requests, remembered names and finished
 * transitions. `show` renders it with a prefilled printer list, `hear` writes into the store as a
 * broadcast would, and fake timers move the clock. Calls of the mocked `sendRest` stand for
 * requests for the list.
 */
import { create } from '@bufbuild/protobuf';
import { notifyManager, QueryClientProvider } from '@tanstack/react-query';
import { act, renderHook } from '@testing-library/react-native';
import type { ReactNode } from 'react';

import { storage } from '../../platform/storage';
import { DeviceInfoSchema } from '../../protocol/velmarin/devlane/shared/v1/device_info_pb';
import { createNatsDataStore, type NatsDataState } from '../../realtime/broadcasts/dataStore';
import { sendRest } from '../../session/restClient';
import { createTestQueryClient } from '../../ui/testing';
import { makePrinter, makePrintingStatus, makeStatus } from './makers';
import { resetPrinterAliasesStore } from '../choice/printerAliases';
import { PRINTERS_KEY } from '../../skyhub/printers';
import { beginPrintTransition, usePrintTransition } from '../commands/printTransitions';
import { usePrinter } from './usePrinter';

/**
 * The serial is in normalized form because the hook compares it with `normalizeSerial(serial)` and
 * drops the link on a mismatch. Jest lets a mock factory use an outer variable only when its name
 * starts with mock.
 */
const mockLink = { natsSerial: 'cloudyotter', isConnected: true, dataStore: createNatsDataStore() };

jest.mock('../../session/restClient');
// Both functions read `mockLink` when called, so the store that is replaced before each test is
// the one the hook gets.
jest.mock('../../realtime/PrinterNatsProvider', () => ({
  usePrinterRealtime: () => mockLink,
  useNatsDataStore: () => mockLink.dataStore,
}));

/**
 * Merges into the store, so an earlier status stays. The time is stamped even when no status is
 * passed, and comes from the faked clock.
 */
const hear = (data: Partial<NatsDataState>) =>
  act(() => mockLink.dataStore.setState({ ...data, statusUpdatedAt: new Date() }));

async function show(serial = 'CloudyOtter') {
  const client = createTestQueryClient();
  client.setQueryData(PRINTERS_KEY, [makePrinter()]);
  const wrapper = ({ children }: { children: ReactNode }) => (
    <QueryClientProvider client={client}>{children}</QueryClientProvider>
  );
  const { result } = await renderHook(() => ({ model: usePrinter(serial), transition: usePrintTransition(serial) }), {
    wrapper,
  });
  return result;
}

// The default scheduler uses a timeout, which fake timers would hold back. This runs before they
// are installed, so it gets the real `queueMicrotask`.
beforeAll(() => notifyManager.setScheduler(queueMicrotask));
beforeEach(() => {
  jest.useFakeTimers();
  mockLink.dataStore = createNatsDataStore();
});
afterEach(() => jest.useRealTimers());

test('says by itself that a printer fell silent in the middle of a print', async () => {
  const shown = await show();
  await hear({ status: makePrintingStatus() });
  expect(shown.current.model).toMatchObject({ status: { state: 'printing' }, liveness: 'live' });
  await act(() => jest.advanceTimersByTime(30_000));
  expect(shown.current.model.liveness).toBe('cached');
  // With the 30_000 before it this makes 120_000 ms of silence, the first age that is stale. No
  // message arrives in between, so the hook has to render again by its clock.
  await act(() => jest.advanceTimersByTime(90_000));
  expect(shown.current.model.liveness).toBe('stale');
  await hear({ status: makePrintingStatus() });
  expect(shown.current.model.liveness).toBe('live');
});

test('stops loading when the first status does not come', async () => {
  const shown = await show();
  // One millisecond short of the 15_000 limit; the next step reaches it.
  await act(() => jest.advanceTimersByTime(14_999));
  expect(shown.current.model.isInitialLoading).toBe(true);
  await act(() => jest.advanceTimersByTime(1));
  expect(shown.current.model.isInitialLoading).toBe(false);
});

test('asks whose the printer is when the broker refuses it, and blames neither its power nor its network', async () => {
  // The request never settles, so no answer can replace the prefilled list during the test.
  const ask = jest.mocked(sendRest).mockImplementation(() => new Promise(() => {}));
  const shown = await show();
  await hear({ status: makeStatus() });
  expect(ask).not.toHaveBeenCalled();
  // A refusal rules out that the cloud was reached, whatever the broker's health says, so the
  // cause cannot become printer.
  await hear({ accessDenied: true, subscriptionError: true });
  expect(ask).toHaveBeenCalledTimes(1);
  expect(shown.current.model).toMatchObject({ status: { state: 'offline' }, offlineCause: 'connection' });
});

test('never shows what another printer said', async () => {
  const shown = await show('BraveHeron');
  // The link belongs to CloudyOtter, so the hook for BraveHeron reads the empty data instead, and
  // its connection does not count either.
  await hear({ status: makePrintingStatus() });
  expect(shown.current.model).toMatchObject({ source: 'none', activePrint: null, isRealtimeConnected: false });
});

test('remembers the name that the printer gives itself, until it has none', async () => {
  await show();
  await hear({ status: makeStatus(), deviceInfo: create(DeviceInfoSchema, { deviceAlias: 'Left one' }) });
  // Gives the pending write to storage a turn to finish before it is read.
  await act(async () => {});
  expect(await storage.getItemAsync('printerAliases')).toBe('{"CloudyOtter":"Left one"}');
  await hear({ deviceInfo: create(DeviceInfoSchema) });
  await act(async () => {});
  expect(await storage.getItemAsync('printerAliases')).toBe('{}');
  // The names outlive a test. The next one tells the same name again and needs it to be news.
  await act(resetPrinterAliasesStore);
});

test('asks for the list when the printer has another name than there, since two may have swapped theirs', async () => {
  const ask = jest.mocked(sendRest).mockImplementation(() => new Promise(() => {}));
  // Drops the calls counted in an earlier test, which would spoil the check for none below.
  ask.mockClear();
  const told = (deviceAlias: string) => hear({ deviceInfo: create(DeviceInfoSchema, { deviceAlias }) });
  await show();
  await told(makePrinter().alias!);
  expect(ask).not.toHaveBeenCalled();
  await told('Left one');
  expect(ask).toHaveBeenCalledTimes(1);
  await act(resetPrinterAliasesStore);
});

test('lets a pause go when the printer has paused', async () => {
  const shown = await show();
  await hear({ status: makePrintingStatus() });
  await act(() => void beginPrintTransition('CloudyOtter', 'pausing'));
  expect(shown.current.model.status.labelKey).toBe('PAUSING');
  // The transition is cleared in an effect after the model reports it done, so the label and the
  // null are both read once `act` has flushed it.
  await hear({ status: makePrintingStatus({}, 7) });
  expect(shown.current).toMatchObject({ model: { status: { labelKey: 'PAUSED' } }, transition: null });
});
