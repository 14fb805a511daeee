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

/** What the printer itself says, in English. */
interface PrinterWords {
  title?: string;
  message?: string;
  /** What may follow when the user ignores the error. */
  confirmationMessage?: string | null;
}

/** What the app says about an error in a language such as "de" or "de-AT". Null where it knows no better than the printer. */
export function getPrinterErrorTranslation(
  errorCode: number | null,
  language = 'en',
  said: PrinterWords = {},
): PrinterErrorTranslation | null {
  const key = language.split(/[-_]/)[0]!.toLowerCase();
  if (errorCode === null || !Object.hasOwn(LANGUAGES, key)) return null;
  const { subjects, ignorable, withOwnMessage, withOwnTitle } = errorCodes();
  const subject = subjects.get(errorCode);
  if (!subject) return null;
  const { quote, ...all } = LANGUAGES[key as keyof typeof LANGUAGES]();
  const texts: Partial<Record<'title' | 'message' | 'ifIgnored', string>> = all[subject];
  const title = withOwnTitle.has(errorCode) ? null : (texts.title ?? null);
  const cause = said.message && quote(title && said.title ? sentences(said.title, said.message) : said.message);
  const risk = said.confirmationMessage ? `${quote(said.confirmationMessage)}\n\n` : '';
  return {
    title,
    message: withOwnMessage.has(errorCode) || !texts.message ? null : withCause(texts.message, cause),
    confirmationMessage: ignorable.has(errorCode) && texts.ifIgnored ? risk + texts.ifIgnored : null,
  };
}

/** The brackets hold the sentence that leads to the printer's screen for the cause. */
function withCause(message: string, cause: string | undefined): string {
  if (!cause) return message.replace(/[[\]]/g, '');
  return message.replace(/\s*\[.+\]\s*/, () => `\n\n${cause}\n\n`).trim();
}

const sentences = (title: string, message: string) => `${title}${/[.!?]$/.test(title) ? '' : '.'} ${message}`;
