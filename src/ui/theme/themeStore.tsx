import { createContext, type ReactNode, use } from 'react';
import { useColorScheme } from 'react-native';

import { createPersistedStore, useHydrated, usePersistedValue } from '../../platform/persistedStore';
import { storage } from '../../platform/storage';
import { type AccentVariant, getThemeColors, isAccentVariant, type ThemeColors, type ThemeScheme } from './colors';

export type ThemePreference = 'system' | 'light' | 'dark';

interface ThemeSettings {
  preference: ThemePreference;
  /** The effective accent, which follows from the choice, the editions that the user owns and the chosen printer. */
  accent: AccentVariant;
  /** What the user picked among the swatches. */
  accentChoice: AccentVariant;
  appIconChoice: AccentVariant;
  matchPrinterColourway: boolean;
  /** `null`: the user never chose. */
  edgeLight: boolean | null;
}

type Setting = keyof ThemeSettings;

const DEFAULTS: ThemeSettings = {
  preference: 'system',
  accent: 'velmarin',
  accentChoice: 'velmarin',
  appIconChoice: 'velmarin',
  matchPrinterColourway: false,
  edgeLight: null,
};

const STORAGE_KEYS: Record<Setting, string> = {
  preference: 'themePreference',
  accent: 'accentVariant',
  accentChoice: 'accentChoice',
  appIconChoice: 'appIconChoice',
  matchPrinterColourway: 'accentVanguardOnly',
  edgeLight: 'edgeLight',
};

const accentFrom = (text: string | null) => (isAccentVariant(text) ? text : 'velmarin');

const isPreference = (text: string | null): text is ThemePreference =>
  text === 'system' || text === 'light' || text === 'dark';

async function loadSettings(): Promise<ThemeSettings> {
  const read = (setting: Setting) => storage.getItemAsync(STORAGE_KEYS[setting]);
  const [preference, accent, accentChoice, appIconChoice, matchPrinterColourway, edgeLight] = await Promise.all([
    read('preference'),
    read('accent'),
    read('accentChoice'),
    read('appIconChoice'),
    read('matchPrinterColourway'),
    read('edgeLight'),
  ]);
  return {
    preference: isPreference(preference) ? preference : themeStore.getState().value.settings.preference,
    accent: accentFrom(accent),
    accentChoice: accentFrom(accentChoice),
    appIconChoice: accentFrom(appIconChoice),
    matchPrinterColourway: matchPrinterColourway === 'true',
    edgeLight: edgeLight === 'true' ? true : edgeLight === 'false' ? false : null,
  };
}

interface Stored {
  settings: ThemeSettings;
  /** The setting that the latest change was about: the only one to write, also when its value stayed the same. */
  changed?: Setting;
}

export const themeStore = createPersistedStore<Stored>({
  whose: 'user',
  initial: { settings: DEFAULTS },
  load: async () => ({ settings: await loadSettings() }),
  async save({ settings, changed }) {
    if (!changed) {
      return;
    }
    const value = settings[changed];
    const isOff = value === null || (changed === 'matchPrinterColourway' && !value);
    await (isOff
      ? storage.deleteItemAsync(STORAGE_KEYS[changed])
      : storage.setItemAsync(STORAGE_KEYS[changed], String(value)));
  },
});

/** Reads the stored settings. A setting that is changed before they arrive wins, and they wait for the next start. */
export function initThemeStore(): Promise<void> {
  return themeStore.init();
}

/** Accent, icon and light are the user's; light or dark stays as it is on the screen. */
export function resetThemeOfUser(): void {
  const { preference } = themeStore.getState().value.settings;
  themeStore.reset({ settings: { ...DEFAULTS, preference } });
}

function change<S extends Setting>(setting: S, value: ThemeSettings[S]): Promise<void> {
  const { settings } = themeStore.getState().value;
  return themeStore.set({ settings: { ...settings, [setting]: value }, changed: setting });
}

async function changeIfOther<S extends Setting>(setting: S, value: ThemeSettings[S]): Promise<void> {
  if (themeStore.getState().value.settings[setting] !== value) {
    await change(setting, value);
  }
}

export const setThemePreference = (preference: ThemePreference) => change('preference', preference);
export const setAccentVariant = (accent: AccentVariant) => changeIfOther('accent', accent);
export const setAccentChoice = (choice: AccentVariant) => changeIfOther('accentChoice', choice);
export const setAppIconChoice = (choice: AccentVariant) => changeIfOther('appIconChoice', choice);
export const setMatchPrinterColourway = (isOn: boolean) => change('matchPrinterColourway', isOn);
export const setEdgeLight = (isOn: boolean) => change('edgeLight', isOn);

function useSetting<S extends Setting>(setting: S): ThemeSettings[S] {
  return usePersistedValue(themeStore, ({ settings }) => settings[setting]);
}

export const useThemePreference = () => useSetting('preference');
export const useAccentVariant = () => useSetting('accent');
export const useAccentChoice = () => useSetting('accentChoice');
export const useAppIconChoice = () => useSetting('appIconChoice');
export const useMatchPrinterColourway = () => useSetting('matchPrinterColourway');
export const useEdgeLightSetting = () => useSetting('edgeLight');
export const useThemeStoreHydrated = () => useHydrated(themeStore);

function useScheme(): ThemeScheme {
  const preference = useThemePreference();
  const deviceScheme = useColorScheme();
  if (preference !== 'system') {
    return preference;
  }
  return deviceScheme === 'light' ? 'light' : 'dark';
}

export function useIsDark(): boolean {
  return useScheme() === 'dark';
}

const ShownColors = createContext(getThemeColors('dark'));

/**
 * Shows its children in the user's theme, with another accent where there is a variant. One stands around the whole app,
 * and listens for the hundreds of components that ask for colours.
 */
export function AccentScope({ variant, children }: { variant?: AccentVariant | null; children: ReactNode }) {
  const colors = getThemeColors(useScheme(), useAccentVariant(), variant ?? undefined);
  return <ShownColors value={colors}>{children}</ShownColors>;
}

export function useThemeColors(): ThemeColors {
  return use(ShownColors);
}

type StyleFactory<Styles> = (colors: ThemeColors) => Styles;

// Shared by all instances of a component, so a long list builds the styles of its rows once.
const builtStyles = new WeakMap<StyleFactory<unknown>, WeakMap<ThemeColors, unknown>>();

/** Define the factory outside the component: its styles are built once for each theme. */
export function useThemedStyles<Styles>(factory: StyleFactory<Styles>): Styles {
  const colors = useThemeColors();
  let byColors = builtStyles.get(factory);
  if (!byColors) {
    byColors = new WeakMap();
    builtStyles.set(factory, byColors);
  }
  if (!byColors.has(colors)) {
    byColors.set(colors, factory(colors));
  }
  return byColors.get(colors) as Styles;
}
