import type { SetDocumentLanguage } from './documentLanguageTypes';

export const setDocumentLanguage: SetDocumentLanguage = (code) => {
  document.documentElement.lang = code;
};
