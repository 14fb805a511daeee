import { getLocales } from 'expo-localization';
import { createInstance } from 'i18next';
import { AppState } from 'react-native';

import { setDocumentLanguage } from '../platform/documentLanguage';
import { storage } from '../platform/storage';
import { isLanguageCode, type LanguageCode } from './languages';
import { textLookup } from './textLookup';

const LANGUAGE_KEY = 'user_language';

/** Each table runs when its first text is looked up: most users only ever need one of them. */
const tables = {
  get en() {
    return { translation: (require('./en') as typeof import('./en')).en };
  },
  get de() {
    return { translation: (require('./de') as typeof import('./de')).de };
  },
  get es() {
    return { translation: (require('./es') as typeof import('./es')).es };
  },
  get fr() {
    return { translation: (require('./fr') as typeof import('./fr')).fr };
  },
  get it() {
    return { translation: (require('./it') as typeof import('./it')).it };
  },
  get ja() {
    return { translation: (require('./ja') as typeof import('./ja')).ja };
  },
  get zh() {
    return { translation: (require('./zh') as typeof import('./zh')).zh };
  },
} satisfies Record<LanguageCode, unknown>;

export const i18n = createInstance();

function getDeviceLanguage(): LanguageCode {
  try {
    const code = getLocales()[0]?.languageCode;
    return isLanguageCode(code) ? code : 'en';
  } catch {
    return 'en'; // a device that names no language is served like one whose language we lack
  }
}

async function getSavedLanguage(): Promise<LanguageCode | null> {
  const saved = await storage.getItemAsync(LANGUAGE_KEY);
  return isLanguageCode(saved) ? saved : null;
}

export async function setLanguage(code: LanguageCode): Promise<void> {
  await storage.setItemAsync(LANGUAGE_KEY, code);
  await i18n.changeLanguage(code);
}

async function applySavedLanguage(): Promise<void> {
  try {
    const saved = await getSavedLanguage();
    if (saved && saved !== i18n.language) await i18n.changeLanguage(saved);
  } catch (error) {
    console.warn('Failed to change language: ', error);
  }
}

async function followDeviceLanguage(): Promise<void> {
  try {
    if (await getSavedLanguage()) return;
    const device = getDeviceLanguage();
    if (device === i18n.language) return;
    // The user may have picked a language since the first read.
    if (await getSavedLanguage()) return;
    await i18n.changeLanguage(device);
  } catch (error) {
    console.warn('Failed to re-detect language: ', error);
  }
}

i18n.on('languageChanged', setDocumentLanguage);
void i18n.use(textLookup).init({
  resources: tables,
  lng: getDeviceLanguage(),
  fallbackLng: 'en',
  initAsync: false,
  nsSeparator: false,
  interpolation: { escapeValue: false },
});

/** The first picture waits for this, so that nobody sees another language than his own flash by. */
export const savedLanguageIsApplied = applySavedLanguage();
AppState.addEventListener('change', (state) => {
  if (state === 'active') void followDeviceLanguage();
});
