import type { LanguageCode } from '../../i18n/languages';
import { errorCodes } from './errorCodes';
import type { PrinterErrorTexts } from './errorTexts';

/** Null stands for the printer's own text. */
interface PrinterErrorTranslation {
  title: string | null;
  message: string | null;
  /** Shown before the user ignores the error. */
  confirmationMessage: string | null;
}

/** The printers speak English themselves. */
const LANGUAGES = {
  de: () => (require('./de') as typeof import('./de')).de,
  es: () => (require('./es') as typeof import('./es')).es,
  fr: () => (require('./fr') as typeof import('./fr')).fr,
  it: () => (require('./it') as typeof import('./it')).it,
  ja: () => (require('./ja') as typeof import('./ja')).ja,
  zh: () => (require('./zh') as typeof import('./zh')).zh,
} satisfies Record<Exclude<LanguageCode, 'en'>, () => PrinterErrorTexts>;

/** What the app says about an error in a language such as "de" or "de-AT". Null where it knows no better than the printer. */
export function getPrinterErrorTranslation(errorCode: number | null, language = 'en'): PrinterErrorTranslation | null {
  const key = language.split(/[-_]/)[0]!.toLowerCase();
  if (errorCode === null || !Object.hasOwn(LANGUAGES, key)) return null;
  const { subjects, ignorable, withOwnMessage, withOwnTitle } = errorCodes();
  const subject = subjects.get(errorCode);
  if (!subject) return null;
  const texts: Partial<PrinterErrorTexts['resinLevel']> = LANGUAGES[key as keyof typeof LANGUAGES]()[subject];
  return {
    title: withOwnTitle.has(errorCode) ? null : (texts.title ?? null),
    message: withOwnMessage.has(errorCode) ? null : (texts.message ?? null),
    confirmationMessage: ignorable.has(errorCode) ? (texts.ifIgnored ?? null) : null,
  };
}
