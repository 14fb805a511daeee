import type { TranslationTable } from './translationTable';

export const fr: TranslationTable = {
  units: {
    ml: 'mL',
    celsius: '°C',
    valueWithMl: '{{value}} mL',
    valueWithMm: '{{value}} mm',
    valueWithMb: '{{value}} Mo',
  },
  time: {
    justNow: "À l'instant",
    minsAgo: 'il y a {{count}} min',
    hoursAgo: 'il y a {{count}} h',
    hoursMinutes: '{{hours}} h {{minutes}} min',
    minutesOnly: '{{minutes}} min',
    secondsOnly: '{{seconds}} s',
  },
  profile: {
    megabytesValue: '{{value}} Mo',
  },
  format: {
    fullName: '{{first}} {{last}}',
  },
  vanguard: {
    wordmark: 'Vanguard Edition',
  },
};
