import { getLocales } from 'expo-localization';
import { createInstance } from 'i18next';
import { initReactI18next } from 'react-i18next';
import { AppState } from 'react-native';

import { storage } from '../platform/storage';
import { de } from './de';
import { en } from './en';
import { es } from './es';
import { fr } from './fr';
import { it } from './it';
import { ja } from './ja';
import { isLanguageCode, type LanguageCode } from './languages';
import { textLookup } from './textLookup';
import { zh } from './zh';

const LANGUAGE_KEY = 'user_language';

export const i18n = createInstance();

export function getDeviceLanguage(): LanguageCode {
  try {
    const code = getLocales()[0]?.languageCode;
    return isLanguageCode(code) ? code : 'en';
  } catch {
    return 'en'; // a device that names no language is served like one whose language we lack
  }
}

export async function getSavedLanguage(): Promise<LanguageCode | null> {
  const saved = await storage.getItemAsync(LANGUAGE_KEY);
  return isLanguageCode(saved) ? saved : null;
}

export async function setLanguage(code: LanguageCode): Promise<void> {
  await storage.setItemAsync(LANGUAGE_KEY, code);
  await i18n.changeLanguage(code);
}

export async function clearLanguage(): Promise<void> {
  await storage.deleteItemAsync(LANGUAGE_KEY);
  await i18n.changeLanguage(getDeviceLanguage());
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

void i18n
  .use(initReactI18next)
  .use(textLookup)
  .init({
    resources: {
      en: { translation: en },
      de: { translation: de },
      es: { translation: es },
      fr: { translation: fr },
      it: { translation: it },
      ja: { translation: ja },
      zh: { translation: zh },
    },
    lng: getDeviceLanguage(),
    fallbackLng: 'en',
    initAsync: false,
    nsSeparator: false,
    interpolation: { escapeValue: false },
  });

void applySavedLanguage();
AppState.addEventListener('change', (state) => {
  if (state === 'active') void followDeviceLanguage();
});
