import type { en } from './en';

type PartialTexts<T> = { [K in keyof T]?: T[K] extends string ? string : PartialTexts<T[K]> };

/** The texts of a language other than English. What it leaves out is shown in English. */
export type TranslationTable = PartialTexts<typeof en>;
