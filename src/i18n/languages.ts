export const LANGUAGE_CODES = ['en', 'de', 'es', 'fr', 'it', 'ja', 'zh'] as const;

export type LanguageCode = (typeof LANGUAGE_CODES)[number];

const NATIVE_NAMES: Record<LanguageCode, string> = {
  en: 'English',
  de: 'Deutsch',
  es: 'Español',
  fr: 'Français',
  it: 'Italiano',
  ja: '日本語',
  zh: '简体中文',
};

export function isLanguageCode(value: unknown): value is LanguageCode {
  return LANGUAGE_CODES.some((code) => code === value);
}

export function getLanguageNativeName(code: string): string {
  return isLanguageCode(code) ? NATIVE_NAMES[code] : code;
}
