import type { TranslationTable } from './translationTable';

export const it: TranslationTable = {
  units: {
    ml: 'mL',
    celsius: '°C',
    valueWithMl: '{{value}} mL',
    valueWithMm: '{{value}} mm',
    valueWithMb: '{{value}} MB',
  },
  time: {
    justNow: 'Adesso',
    minsAgo: '{{count}} min fa',
    hoursAgo: '{{count}} h fa',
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
