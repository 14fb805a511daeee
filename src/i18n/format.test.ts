/*
 * Pins down how numbers, dates, durations and names are written, first across seven languages and
 * then, in English, at the limits where rounding or missing values change the text. The language
 * is state shared through `i18n`, so each test starts from English and the tables switch it
 * themselves.
 */
import {
  formatClockTime,
  formatDateShort,
  formatDateTime,
  formatDayTime,
  formatDecimal,
  formatDuration,
  formatDurationHm,
  formatFullName,
  formatInt,
  formatLayerThicknessMm,
  formatMegabytes,
  formatMegabytesProgress,
  formatPercent,
  formatShortDuration,
  formatUpTo,
  formatVolumeMl,
} from './format';
import { i18n } from './i18n';

const SECOND = 1000;
const MINUTE = 60 * SECOND;
const MIB = 1024 * 1024;

beforeEach(() => i18n.changeLanguage('en'));

// A time without a zone is read in the device's own, so that these hold wherever the tests run.
const AFTERNOON = '2026-03-05T14:07:00';

// The columns follow the order of the calls below. 12345.5 rounds up to 12,346 and 45.6 to 46%;
// Spanish and Italian leave a number of four digits ungrouped.
test.each([
  ['en', '12,346', '1,234.50', '46%', 'Mar 5, 2026', 'Mar 5, 02:07 PM', '02:07 PM', '1.0 MB', '1 h 5 min'],
  ['de', '12.346', '1.234,50', '46 %', '5. März 2026', '5. März, 14:07', '14:07', '1,0 MB', '1 h 5 min'],
  ['es', '12.346', '1234,50', '46 %', '5 mar 2026', '5 mar, 14:07', '14:07', '1,0 MB', '1 h 5 min'],
  ['fr', '12 346', '1 234,50', '46 %', '5 mars 2026', '5 mars, 14:07', '14:07', '1,0 Mo', '1 h 5 min'],
  ['it', '12.346', '1234,50', '46%', '5 mar 2026', '5 mar, 14:07', '14:07', '1,0 MB', '1 h 5 min'],
  ['ja', '12,346', '1,234.50', '46%', '2026年3月5日', '3月5日 14:07', '14:07', '1.0 MB', '1 時間 5 分'],
  ['zh', '12,346', '1,234.50', '46%', '2026年3月5日', '3月5日 14:07', '14:07', '1.0 MB', '1 小时 5 分'],
])('follows the conventions of %s', async (language, ...expected) => {
  await i18n.changeLanguage(language);
  const formatted = [
    formatInt(12345.5),
    formatDecimal(1234.5, 2),
    formatPercent(45.6),
    formatDateShort(AFTERNOON),
    formatDateTime(AFTERNOON),
    formatClockTime(new Date(AFTERNOON)),
    formatMegabytes(MIB),
    formatDuration(65 * MINUTE),
  ];
  // Which kind of blank a language puts between number and sign changes with the platform's data.
  expect(formatted.map((text) => text.replace(/\s/g, ' '))).toEqual(expected);
});

// March 5, 2026 is a Thursday, and the number is the day taken as today. Up to six days either way
// the weekday is enough: 11 is six days later, and -1 is February 27, six days before. At seven
// days, with 12 or -2, the date takes over.
test.each([
  ['en', 5, '02:07 PM'],
  ['en', 7, 'Thu 02:07 PM'],
  ['de', 4, 'Do., 14:07'],
  ['es', 11, 'jue, 14:07'],
  ['fr', -1, 'jeu. 14:07'],
  ['it', 6, 'gio 14:07'],
  ['ja', 6, '14:07 (木)'],
  ['zh', 6, '周四14:07'],
  ['en', 12, 'Mar 5, 2026'],
  ['en', -2, 'Mar 5, 2026'],
])('in %s on March %p, a time of March 5 names its day unless that is today', async (language, day, expected) => {
  await i18n.changeLanguage(language);
  const text = formatDayTime(AFTERNOON, new Date(2026, 2, day).getTime());
  expect(text.replace(/\s/g, ' ')).toBe(expected);
});

test('a time that is not known has no day', () => {
  expect(formatDayTime('soon')).toBe('--');
});

// Zero, negative and unknown times all become dashes. Others round to whole minutes, so 30 seconds
// make 1 min, and the hours do not turn into days.
test.each([
  [null, '--'],
  [undefined, '--'],
  [Number.NaN, '--'],
  [0, '--'],
  [-MINUTE, '--'],
  [20 * SECOND, '0 min'],
  [30 * SECOND, '1 min'],
  [60 * MINUTE, '1 h 0 min'],
  [90.5 * MINUTE, '1 h 31 min'],
  [72_000 * MINUTE, '1,200 h 0 min'],
])('shows a print time of %s ms as %s', (ms, expected) => {
  expect(formatDuration(ms)).toBe(expected);
});

// Seconds are rounded before the unit is chosen: 59.5 s become 60 and so 1 min. Minutes come from
// the rounded seconds: 89.5 s become 90, which is 1.5 and rounds to 2, while 89.4 s stay at 89 and
// give 1.
test.each([
  [-5 * SECOND, '0 s'],
  [59.4 * SECOND, '59 s'],
  [59.5 * SECOND, '1 min'],
  [89.4 * SECOND, '1 min'],
  [89.5 * SECOND, '2 min'],
  [59.5 * MINUTE, '1 h 0 min'],
])('shows a remaining download time of %s ms as %s', (ms, expected) => {
  expect(formatShortDuration(ms)).toBe(expected);
});

// The digits given are an upper limit, so 150 stays without a decimal and 2.04 becomes 2. The
// blank before the unit is one that does not break.
test('rounds amounts to the digits that matter and names the unit once', () => {
  expect([formatVolumeMl(150.6), formatVolumeMl(150.64, 1), formatVolumeMl(150, 1)]).toEqual([
    '151\u00a0mL',
    '150.6\u00a0mL',
    '150\u00a0mL',
  ]);
  expect([formatLayerThicknessMm(0.05), formatLayerThicknessMm(0.1), formatUpTo(2.04, 1)]).toEqual([
    '0.05\u00a0mm',
    '0.1\u00a0mm',
    '2',
  ]);
  expect(formatMegabytesProgress(1.5 * MIB, 10 * MIB)).toBe('1.5 / 10.0\u00a0MB');
  // Hours below zero drop out, and 75 minutes are not carried over into an hour.
  expect(formatDurationHm(-1, 75)).toBe('75 min');
});

// A missing or blank part leaves no stray space behind; with neither name the result is empty.
test.each([
  [' Ada ', ' Lovelace', 'Ada Lovelace'],
  [' Ada ', '  ', 'Ada'],
  [null, 'Lovelace', 'Lovelace'],
  [undefined, null, ''],
])('joins the names %j and %j to %j', (first, last, expected) => {
  expect(formatFullName(first, last)).toBe(expected);
});
