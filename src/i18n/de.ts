/*
 * German texts for units, times, names and the edition's wordmark. The names in double braces are
 * filled in by the caller, so they must stay as they are when a text is reworded.
 */
import type { TranslationTable } from './translationTable';

export const de: TranslationTable = {
  units: {
    ml: 'mL',
    celsius: '°C',
    valueWithMl: '{{value}} mL',
    valueWithMm: '{{value}} mm',
    valueWithMb: '{{value}} MB',
  },
  time: {
    justNow: 'Gerade eben',
    minsAgo: 'vor {{count}} min',
    hoursAgo: 'vor {{count}} h',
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
