import type { SetDocumentLanguage } from './documentLanguageTypes';

export const setDocumentLanguage: SetDocumentLanguage = (code) => {
  document.documentElement.lang = code;
  // no Japanese line begins with a small letter or with the sign that lengthens a vowel
  document.documentElement.style.setProperty('line-break', 'strict');
};
