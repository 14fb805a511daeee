type PluralCategory = 'one' | 'other';

/**
 * The plural rules of our languages. The phone's script engine brings none. The platforms that do also tell a million
 * apart in French, Spanish and Italian, where our texts read as for any other plural.
 */
export function pluralCategory(language: string, count: number): PluralCategory {
  switch (language) {
    case 'ja':
    case 'zh':
      return 'other';
    case 'fr':
      return Math.abs(count) < 2 ? 'one' : 'other';
    default:
      return count === 1 ? 'one' : 'other';
  }
}

/** Values go in as they are: a printer named "{{name}}" or "$&" keeps its name. */
function fillPlaceholders(text: string, values: Record<string, unknown>): string {
  return text.replace(/\{\{(\w+)\}\}/g, (placeholder, name: string) => String(values[name] ?? placeholder));
}

/** Takes the place of the translation library's own plural choice and interpolation. */
export const textLookup = {
  type: 'i18nFormat' as const,
  handleAsObject: true,

  /** The library tries the last candidate first, and all of them before it turns to English. */
  addLookupKeys(candidates: string[], key: string, language: string, _namespace: string, values: { count?: unknown }) {
    if (typeof values.count !== 'number') return;
    candidates.push(`${key}_other`, `${key}_${pluralCategory(language, values.count)}`);
  },

  parse: fillPlaceholders,
};
