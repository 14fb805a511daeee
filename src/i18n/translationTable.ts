import type { en } from './en';

type Texts<T> = { readonly [K in keyof T]: T[K] extends string ? string : Texts<T[K]> };

/** The texts of a language other than English. The debug log is read by developers, in English. */
export type TranslationTable = Texts<Omit<typeof en, 'debugLog'>>;
