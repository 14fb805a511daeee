import { notifyManager, QueryClientProvider } from '@tanstack/react-query';
import { act, renderHook } from '@testing-library/react-native';
import type { ReactNode } from 'react';

import { storage } from '../../platform/storage';
import { createTestQueryClient } from '../../ui/testing';
import { initHiddenPrintersStore, resetHiddenPrintersStore, setHiddenPrinters } from './hiddenPrinters';
import { lastActivePrinter } from './lastActivePrinter';
import { makePrinter } from '../model/makers';
import { PRINTERS_KEY } from '../../skyhub/printers';
import { useCurrentPrinterValue } from './useCurrentPrinterValue';

const REMEMBERED = 'lastActivePrinterSerial';
const LAST_RUN = Date.now() - 60_000;

async function start(serials: string[] | undefined, { remembered = '', loadedAt = LAST_RUN } = {}) {
  if (remembered) await storage.setItemAsync(REMEMBERED, remembered);
  const client = createTestQueryClient();
  client.setQueryDefaults(PRINTERS_KEY, { enabled: false });
  const load = (listed: string[], updatedAt = Date.now()) =>
    client.setQueryData(
      PRINTERS_KEY,
      listed.map((serial) => makePrinter({ serial, alias: serial })),
      { updatedAt },
    );
  if (serials) load(serials, loadedAt);

  const wrapper = ({ children }: { children: ReactNode }) => (
    <QueryClientProvider client={client}>{children}</QueryClientProvider>
  );
  const { result } = await renderHook(useCurrentPrinterValue, { wrapper });
  await act(() => Promise.all([initHiddenPrintersStore(), lastActivePrinter.init()]));
  return {
    current: () => result.current.value.currentPrinter?.serial,
    value: () => result.current.value,
    load: (listed: string[]) => act(() => void load(listed)),
    /** The list of the moment after now, so that it is younger than everything asked for before. */
    loadLater: async (listed: string[]) => act(() => void load(listed, Date.now() + 1000)),
  };
}

beforeAll(() => notifyManager.setScheduler(queueMicrotask));
beforeEach(() => initHiddenPrintersStore());
afterEach(async () => {
  await act(() => {
    resetHiddenPrintersStore();
    lastActivePrinter.reset();
  });
  await storage.deleteItemAsync('hiddenPrinterSerials');
  await storage.deleteItemAsync(REMEMBERED);
});

test('shows the printer that was chosen last', async () => {
  const app = await start(['A', 'B'], { remembered: 'B' });
  expect(app.value()).toMatchObject({ storageLoading: false, isLoading: false });
  expect(app.current()).toBe('B');
});

test('falls back to the first printer, and remembers it only by a list of this run', async () => {
  const app = await start(['A'], { remembered: 'B' });
  expect(app.current()).toBe('A');
  expect(await storage.getItemAsync(REMEMBERED)).toBe('B');
  await app.load(['A', 'C']);
  expect(await storage.getItemAsync(REMEMBERED)).toBe('A');
});

test('does not go back to a printer whose loss is known to its user, also when the clock was set back', async () => {
  const app = await start(['A', 'B'], { remembered: 'B' });
  const clock = jest.spyOn(Date, 'now').mockReturnValue(Date.now() - 3_600_000);
  await app.load(['A']);
  await app.load(['A', 'B']);
  expect(app.current()).toBe('A');
  clock.mockRestore();
});

test('a printer that is hidden while it is shown gives way to the first one', async () => {
  const app = await start(['A', 'B'], { remembered: 'B', loadedAt: Date.now() });
  await act(() => setHiddenPrinters(['B'], true));
  expect(app.current()).toBe('A');
});

test('a link to a printer that the user does not have changes nothing', async () => {
  const app = await start(['A', 'B'], { remembered: 'B', loadedAt: Date.now() + 1 });
  await act(() => app.value().selectPrinter('made up'));
  expect(app.current()).toBe('B');
  await app.loadLater(['A', 'B', 'made up']);
  expect(app.current()).toBe('B');
});

test('a link that came before the list waits for it', async () => {
  const app = await start(undefined);
  await act(() => app.value().selectPrinter('C'));
  await app.load(['A', 'C']);
  expect(app.current()).toBe('C');
  expect(await storage.getItemAsync(REMEMBERED)).toBe('C');
});

test('a paired printer is chosen as soon as the list holds it', async () => {
  const app = await start(['A', 'B'], { loadedAt: Date.now() });
  await act(() => app.value().setPairPrinterSerial('C'));
  expect(app.current()).toBe('A');
  expect(app.value().pairedReveal).toEqual({ serial: 'C', nonce: 1 });
  await app.loadLater(['A', 'B', 'C']);
  expect(app.current()).toBe('C');
});

test('a paired printer that the next list does not hold is given up', async () => {
  const app = await start(['A', 'B'], { loadedAt: Date.now() });
  await act(() => app.value().setPairPrinterSerial('C'));
  await app.loadLater(['A', 'B']);
  expect(app.value().pairedReveal).toBeUndefined();
  await app.loadLater(['A', 'B', 'C']);
  expect(app.current()).toBe('A');
});

test('each pairing of a row is revealed', async () => {
  const app = await start(['A', 'B'], { loadedAt: Date.now() });
  await act(() => app.value().setPairPrinterSerial('A'));
  await act(() => app.value().clearPairedReveal());
  await act(() => app.value().setPairPrinterSerial('B'));
  expect(app.value().pairedReveal).toEqual({ serial: 'B', nonce: 2 });
});

test('has no printer to show for an empty list, and writes nothing', async () => {
  const app = await start([], { loadedAt: Date.now() });
  expect(app.current()).toBeUndefined();
  expect(await storage.getItemAsync(REMEMBERED)).toBeNull();
});
