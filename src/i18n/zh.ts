import type { TranslationTable } from './translationTable';

export const zh: TranslationTable = {
  units: {
    ml: 'mL',
    celsius: '°C',
    valueWithMl: '{{value}} mL',
    valueWithMm: '{{value}} mm',
    valueWithMb: '{{value}} MB',
  },
  time: {
    justNow: '刚刚',
    minsAgo: '{{count}} 分钟前',
    hoursAgo: '{{count}} 小时前',
    hoursMinutes: '{{hours}} 小时 {{minutes}} 分钟',
    minutesOnly: '{{minutes}} 分钟',
    secondsOnly: '{{seconds}} 秒',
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
