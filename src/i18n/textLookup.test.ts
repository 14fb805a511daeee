import { createInstance } from 'i18next';

import { LANGUAGE_CODES } from './languages';
import { pluralCategory, textLookup } from './textLookup';

test.each(LANGUAGE_CODES)('chooses the plural form that the platform names for %s', (language) => {
  const platform = new Intl.PluralRules(language);
  for (const count of [0, 1, 2, 3, 5, 10, 11, 21, 100, 101, 1234, 1_000_000]) {
    const expected = platform.select(count) === 'one' ? 'one' : 'other';
    expect([count, pluralCategory(language, count)]).toEqual([count, expected]);
  }
});

describe('looking up a text', () => {
  const instance = createInstance();
  const t = instance.t as unknown as (key: string, values?: Record<string, unknown>) => string;

  beforeAll(() =>
    instance.use(textLookup).init({
      lng: 'fr',
      fallbackLng: 'en',
      initAsync: false,
      nsSeparator: false,
      resources: {
        en: {
          translation: {
            parts_one: '{{count}} part',
            parts_other: '{{count}} parts',
            jobs_one: '{{count}} job',
            jobs_other: '{{count}} jobs',
            reset: 'Reset ({{count}})',
            needs: 'Needs {{required}}, has {{loaded}}',
          },
        },
        fr: {
          translation: {
            parts_one: '{{count}} pièce',
            parts_other: '{{count}} pièces',
            jobs_other: 'tâches : {{count}}',
          },
        },
        ja: { translation: { parts_one: 'wrong', parts_other: '{{count}} 個' } },
      },
    }),
  );

  test.each<[string, string, Record<string, unknown> | undefined, string]>([
    ['fr', 'parts', { count: 0 }, '0 pièce'],
    ['fr', 'parts', { count: 1_000_000 }, '1000000 pièces'],
    ['ja', 'parts', { count: 1 }, '1 個'],
    ['en', 'parts', { count: 0 }, '0 parts'],
    ['fr', 'jobs', { count: 1 }, 'tâches : 1'],
    ['ja', 'jobs', { count: 1 }, '1 job'],
    ['ja', 'reset', { count: 1234 }, 'Reset (1234)'],
    [
      'en',
      'needs',
      { required: '{{loaded}} $t(reset) $&', loaded: '"A" & <b>' },
      'Needs {{loaded}} $t(reset) $&, has "A" & <b>',
    ],
    ['en', 'Printer: no such text', undefined, 'Printer: no such text'],
  ])('in %s, %s with %j reads "%s"', async (language, key, values, expected) => {
    await instance.changeLanguage(language);
    expect(t(key, values)).toBe(expected);
  });
});
