/*
 * Checks the theme store from storage to screen: which stored texts are accepted, what each setter
 * writes, and which colours and styles the hooks hand out. Stored values reach the store only
 * through `initThemeStore`, so tests about loading fill AsyncStorage first, while the others call
 * the setters directly. The store lives at module level and is shared by the tests, which is why
 * each one begins with a reset and an empty storage.
 */
import AsyncStorage from '@react-native-async-storage/async-storage';
import { act, renderHook, waitFor } from '@testing-library/react-native';
import type { ReactNode } from 'react';
import * as ReactNative from 'react-native';

import { getThemeColors, type ThemeColors } from './colors';
import {
  AccentScope,
  initThemeStore,
  setAccentVariant,
  setEdgeLight,
  setMatchPrinterColourway,
  setThemePreference,
  themeStore,
  useIsDark,
  useThemeColors,
  useThemedStyles,
} from './themeStore';

const settings = () => themeStore.getState().value.settings;

/**
 * Storage is filled before the store starts to load, and the wait is needed because loading goes
 * on after `initThemeStore` returns.
 */
async function start(stored: Record<string, string>) {
  await AsyncStorage.multiSet(Object.entries(stored));
  initThemeStore();
  await waitFor(() => expect(themeStore.getState().hydrated).toBe(true));
}

beforeEach(async () => {
  themeStore.reset();
  await AsyncStorage.clear();
  jest.restoreAllMocks();
});

it('reads the stored settings and puts defaults in place of what it does not know', async () => {
  // Matching is exact: 'Dark' and 'purple' fall back to the defaults, '1' is not 'true' and so
  // means off, and 'TRUE' is neither 'true' nor 'false' and so becomes null. Only the teal choice
  // survives.
  await start({
    themePreference: 'Dark',
    accentVariant: 'purple',
    accentChoice: 'vanguard-teal',
    accentVanguardOnly: '1',
    edgeLight: 'TRUE',
  });
  expect(settings()).toEqual({
    preference: 'system',
    accent: 'velmarin',
    accentChoice: 'vanguard-teal',
    appIconChoice: 'velmarin',
    matchPrinterColourway: false,
    edgeLight: null,
  });
});

it('opens with the defaults when the storage cannot be read', async () => {
  // One failed read is enough: `loadSettings` awaits its six reads together, so a single rejection
  // discards them all.
  jest.spyOn(AsyncStorage, 'getItem').mockRejectedValueOnce(new Error('disk'));
  await start({ themePreference: 'dark' });
  expect(settings().preference).toBe('system');
});

it('drops what arrives from the storage after the user has chosen, and leaves it stored', async () => {
  await AsyncStorage.multiSet([
    ['themePreference', 'dark'],
    ['accentVariant', 'vanguard-aqua'],
  ]);
  initThemeStore();
  // The value equals the default, yet it must still count as a choice and be written. The stored
  // accent is neither shown nor overwritten, because a save touches only the changed key.
  await setThemePreference('system');
  expect(settings()).toMatchObject({ preference: 'system', accent: 'velmarin' });
  expect(await AsyncStorage.getItem('themePreference')).toBe('system');
  expect(await AsyncStorage.getItem('accentVariant')).toBe('vanguard-aqua');
});

it('stores each setting in its own form', async () => {
  // The accent already has this value, so the setter returns before it reaches the store, which
  // therefore stays unhydrated.
  await setAccentVariant('velmarin');
  expect(themeStore.getState().hydrated).toBe(false);
  await Promise.all([setAccentVariant('vanguard-violet'), setMatchPrinterColourway(true), setEdgeLight(false)]);
  expect(Object.fromEntries(await AsyncStorage.multiGet(await AsyncStorage.getAllKeys()))).toEqual({
    accentVariant: 'vanguard-violet',
    accentVanguardOnly: 'true',
    edgeLight: 'false',
  });
  // Off is stored as a missing key, unlike `edgeLight`, where false is written because a missing
  // key means never chosen.
  await setMatchPrinterColourway(false);
  expect(await AsyncStorage.getAllKeys()).not.toContain('accentVanguardOnly');
});

// The first row holds the fallback: a device that reports nothing gets dark, since only 'light'
// leads to light.
it.each([
  ['system', null, true],
  ['system', 'light', false],
  ['dark', 'light', true],
  ['light', 'dark', false],
] as const)('with the preference %s on a device that reports %s, dark is %s', async (preference, device, isDark) => {
  jest.spyOn(ReactNative, 'useColorScheme').mockReturnValue(device as 'light');
  await setThemePreference(preference);
  const { result } = await renderHook(useIsDark);
  expect(result.current).toBe(isDark);
});

it('takes the accent of the nearest scope, and none from a scope without a variant', async () => {
  await setThemePreference('dark');
  // Folding from the right puts the first variant outermost, so for aqua and teal the teal scope
  // is the nearest.
  const inScopes =
    (...variants: Parameters<typeof AccentScope>[0]['variant'][]) =>
    ({ children }: { children: ReactNode }) =>
      variants.reduceRight<ReactNode>(
        (inner, variant) => <AccentScope variant={variant}>{inner}</AccentScope>,
        children,
      );
  const colorsIn = async (...variants: Parameters<typeof inScopes>) =>
    (await renderHook(useThemeColors, { wrapper: inScopes(...variants) })).result.current;

  expect((await colorsIn('vanguard-aqua', 'vanguard-teal')).accentVariant).toBe('vanguard-teal');
  // `toBe` compares identity: the inner scope must give the very object of the plain dark theme,
  // without inheriting aqua from the outer one.
  expect(await colorsIn('vanguard-aqua', undefined)).toBe(getThemeColors('dark'));
  expect(await colorsIn('velmarin')).toBe(getThemeColors('dark'));
});

it('builds styles once for each theme, whatever the number of components', async () => {
  await setThemePreference('dark');
  const makeStyles = jest.fn((colors: ThemeColors) => ({ title: { color: colors.text } }));
  // The two hooks are rendered in separate trees, so an identical result can only come from the
  // cache at module level.
  const first = await renderHook(() => useThemedStyles(makeStyles), { wrapper: AccentScope });
  const second = await renderHook(() => useThemedStyles(makeStyles), { wrapper: AccentScope });
  expect(first.result.current).toBe(second.result.current);
  await act(() => setThemePreference('light'));
  expect(first.result.current.title.color).toBe(getThemeColors('light').text);
  // One call for dark and one for light, although two components used each theme.
  expect(makeStyles).toHaveBeenCalledTimes(2);
});
