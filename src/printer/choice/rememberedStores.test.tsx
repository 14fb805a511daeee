import { act, renderHook } from '@testing-library/react-native';

import { storage } from '../../platform/storage';
import {
  FIRMWARE_CHECK_COOLDOWN_MS,
  resetFirmwareCheckCooldownStore,
  useFirmwareCheckCooldown,
} from '../commands/firmwareCheckCooldown';
import {
  initHiddenPrintersStore,
  resetHiddenPrintersStore,
  setHiddenPrinters,
  toggleHiddenPrinter,
  useHiddenPrinters,
} from './hiddenPrinters';
import {
  initPrinterAliasesStore,
  rememberPrinterAlias,
  resetPrinterAliasesStore,
  usePrinterAlias,
  usePrinterAliases,
} from './printerAliases';
import { initPrinterEditionsStore, resetPrinterEditionsStore, useRememberedEditions } from './printerEditions';

const stored = async (key: string) => JSON.parse((await storage.getItemAsync(key)) ?? 'null') as unknown;
const settle = () => act(async () => {});

afterEach(async () => {
  await act(() => {
    resetHiddenPrintersStore();
    resetPrinterAliasesStore();
    resetPrinterEditionsStore();
    resetFirmwareCheckCooldownStore();
  });
});

test('hides one more printer before the hidden ones have been read, and loses none', async () => {
  await storage.setItemAsync('hiddenPrinterSerials', '["A", 5, null, "B"]');
  const { result } = await renderHook(useHiddenPrinters);
  await act(() => setHiddenPrinters(['C', 'A'], true));
  expect([...result.current]).toEqual(['A', 'B', 'C']);
  await act(() => toggleHiddenPrinter('A'));
  expect(await stored('hiddenPrinterSerials')).toEqual(['B', 'C']);
});

test('takes unreadable stored text for nothing hidden', async () => {
  await storage.setItemAsync('hiddenPrinterSerials', 'not JSON');
  const { result } = await renderHook(useHiddenPrinters);
  await act(() => initHiddenPrintersStore());
  expect(result.current.size).toBe(0);
});

test('a name that a printer has given up before the names were read is forgotten, the others stay', async () => {
  await storage.setItemAsync('printerAliases', '{"A":"Left","B":"Right","C":7}');
  const { result } = await renderHook(() => [usePrinterAlias('A'), usePrinterAlias('B'), usePrinterAlias('C')]);
  await act(() => void rememberPrinterAlias('A', ''));
  await settle();
  expect(result.current).toEqual([null, 'Right', null]);
  expect(await stored('printerAliases')).toEqual({ B: 'Right' });
});

test('a printer whose serial is the name of what every object has remembers nothing by itself', async () => {
  const { result } = await renderHook(() => [usePrinterAlias('constructor'), usePrinterAliases()['constructor']]);
  expect(result.current).toEqual([null, undefined]);
  await act(() => void rememberPrinterAlias('A', 'Left'));
  expect(result.current).toEqual([null, undefined]);
});

test('the names of one user never reach the next', async () => {
  await storage.setItemAsync('printerAliases', '{"A":"Left"}');
  const { result } = await renderHook(() => usePrinterAlias('A'));
  await act(async () => {
    const reading = initPrinterAliasesStore();
    resetPrinterAliasesStore();
    await reading;
  });
  expect(result.current).toBeNull();
});

test('knows only editions that exist', async () => {
  await storage.setItemAsync('printerEditions', '{"A":"vanguard-teal","B":"velmarin","C":"gold"}');
  const { result } = await renderHook(useRememberedEditions);
  await act(() => initPrinterEditionsStore());
  expect(result.current).toEqual({ A: 'vanguard-teal' });
});

describe('the firmware check', () => {
  beforeEach(() => jest.useFakeTimers());
  afterEach(() => jest.useRealTimers());

  test('is offered again a day after the last one, without any other event', async () => {
    const { result } = await renderHook(() => useFirmwareCheckCooldown('A'));
    await settle();
    expect(result.current.canCheck).toBe(true);
    await act(() => result.current.markChecked());
    expect(result.current.canCheck).toBe(false);
    await act(() => jest.advanceTimersByTime(FIRMWARE_CHECK_COOLDOWN_MS - 1));
    expect(result.current.canCheck).toBe(false);
    await act(() => jest.advanceTimersByTime(1));
    expect(result.current.canCheck).toBe(true);
  });

  test.each([
    ['an hour ago', 3_600_000, false],
    ['two days ago', 2 * FIRMWARE_CHECK_COOLDOWN_MS, true],
  ])('made %s in an earlier run allows another one: %p', async (_when, ageMs, canCheck) => {
    await storage.setItemAsync('firmwareCheckAt:B', String(Date.now() - ageMs));
    const { result } = await renderHook(() => useFirmwareCheckCooldown('B'));
    await settle();
    expect(result.current.canCheck).toBe(canCheck);
  });
});
