/*
 * Drives the hook with remembered printer editions and reads the outcome from the real theme
 * store. The chosen accent and the one put on are checked apart, since the first may change while
 * the second still waits for loading to end. The icon switch is a mock, so its calls can be
 * examined.
 */
import { act, renderHook } from '@testing-library/react-native';

import { initPrinterEditionsStore, rememberPrinterEdition } from '../printer/choice/printerEditions';
import type { SkyhubPrinter } from '../skyhub/printers';
import { initThemeStore, resetThemeOfUser, setEdgeLight, setThemePreference, themeStore } from '../ui/theme/themeStore';
import { syncAppIcon } from './syncAppIcon';
import { useAppearanceSync } from './useAppearanceSync';

jest.mock('./syncAppIcon', () => ({ syncAppIcon: jest.fn() }));
// The query knows no printers, so what the user owns comes from the remembered editions alone.
jest.mock('../printer/choice/printersQuery', () => ({ usePrinters: () => ({ data: undefined }) }));

const settings = () => themeStore.getState().value.settings;
const READY = { currentPrinter: undefined, isLoading: false, storageLoading: false, error: null };
const remember = (serial: string, edition: string | null) => act(async () => rememberPrinterEdition(serial, edition));

beforeEach(async () => {
  resetThemeOfUser();
  await Promise.all([initThemeStore(), initPrinterEditionsStore()]);
});

it('puts on the colours of a printer that joins, not those of one that was there', async () => {
  await remember('A', 'vanguard-teal');
  const { rerender } = await renderHook(useAppearanceSync, { initialProps: { ...READY, isLoading: true } });
  // A was there before the hook, so its teal is not chosen. Owning it still turns on the edge
  // light, which nobody has set yet.
  expect(settings()).toMatchObject({ accentChoice: 'velmarin', edgeLight: true });

  await act(() => setEdgeLight(false));
  await remember('B', 'vanguard-violet');
  // B joins during loading: its violet is chosen at once but not yet put on. The edge light stays
  // off, as the user has now decided.
  expect(settings()).toMatchObject({ accentChoice: 'vanguard-violet', accent: 'velmarin', edgeLight: false });
  expect(syncAppIcon).not.toHaveBeenCalled();

  await rerender(READY);
  expect(settings().accent).toBe('vanguard-violet');
  expect(syncAppIcon).toHaveBeenLastCalledWith('vanguard-violet');

  await remember('B', null);
  // Without B the violet is no longer owned. The choice is kept, while accent and icon fall back.
  expect(settings()).toMatchObject({ accentChoice: 'vanguard-violet', accent: 'velmarin' });
  expect(syncAppIcon).toHaveBeenLastCalledWith('velmarin');
});

it('leaves nothing of the colours to the next user, and light or dark as it was', async () => {
  await act(() => setThemePreference('light'));
  await remember('A', 'vanguard-aqua');
  await renderHook(useAppearanceSync, {
    initialProps: { ...READY, currentPrinter: { serial: 'A' } as SkyhubPrinter },
  });
  await remember('B', 'vanguard-violet');
  expect(settings().accent).toBe('vanguard-violet');
  await act(async () => resetThemeOfUser());
  expect(settings()).toMatchObject({ accent: 'velmarin', accentChoice: 'velmarin', preference: 'light' });
});
