import type { SetDocumentLanguage } from './documentLanguageTypes';

/** Only a page has a language of its own. */
export const setDocumentLanguage: SetDocumentLanguage = () => {};
