import type { TranslationTable } from './translationTable';

export const ja: TranslationTable = {
  units: {
    ml: 'mL',
    celsius: '°C',
    valueWithMl: '{{value}} mL',
    valueWithMm: '{{value}} mm',
    valueWithMb: '{{value}} MB',
  },
  time: {
    justNow: 'たった今',
    minsAgo: '{{count}} 分前',
    hoursAgo: '{{count}} 時間前',
    hoursMinutes: '{{hours}} 時間 {{minutes}} 分',
    minutesOnly: '{{minutes}} 分',
    secondsOnly: '{{seconds}}秒',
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
