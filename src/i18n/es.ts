/*
 * Spanish texts for units, times, names and the edition's wordmark. Words around a placeholder may
 * move, as in `hace {{count}} min`, but the name inside the braces must stay the same.
 */
import type { TranslationTable } from './translationTable';

export const es: TranslationTable = {
  units: {
    ml: 'mL',
    celsius: '°C',
    valueWithMl: '{{value}} mL',
    valueWithMm: '{{value}} mm',
    valueWithMb: '{{value}} MB',
  },
  time: {
    justNow: 'Ahora mismo',
    minsAgo: 'hace {{count}} min',
    hoursAgo: 'hace {{count}} h',
    hoursMinutes: '{{hours}} h {{minutes}} min',
    minutesOnly: '{{minutes}} min',
    secondsOnly: '{{seconds}} s',
  },
  profile: {
    megabytesValue: '{{value}} MB',
  },
  format: {
    fullName: '{{first}} {{last}}',
  },
  vanguard: {
    wordmark: 'Vanguard Edition',
  },
};
