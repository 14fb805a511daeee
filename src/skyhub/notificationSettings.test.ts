/*
 * Feeds unwantedSettings with settings spelled as short words and compares the ids it returns.
 * Each case gives what the phone knew, what is new, and the new ids expected to be unwanted.
 */
import { unwantedSettings } from './notificationSettings';

/** "A:START A:error" are two settings of printer A, the first one on. */
const settings = (text: string) =>
  text.split(' ').flatMap((word, index) => {
    const [printer, type] = word.split(':');
    // An empty text still splits into one empty word, which has no type and so yields no setting.
    if (!type) return [];
    // The case of the letters carries the level alone: id and type are put in upper case, so
    // "A:start" and "A:START" are the same setting.
    const isOn = type === type.toUpperCase();
    return [
      {
        id: `${printer}:${type.toUpperCase()}`,
        printer,
        type: type.toUpperCase(),
        push_notification_level: isOn ? 1 : 0,
        index,
      },
    ];
  });

// In the first case START is off for A while ERROR is on, so B:START is unwanted and B:ERROR
// stays.
test.each<[string, string, string, string, { isReplaced?: boolean }?]>([
  ['he wants errors only', 'A:start A:ERROR', 'B:START B:ERROR', 'B:START'],
  [
    'a printer is off for everything, and the service learns of another event',
    'A:start B:START',
    'A:ERROR B:ERROR',
    'A:ERROR',
  ],
  ['he hears of everything', 'A:START A:ERROR', 'B:START B:ERROR', ''],
  ['he hears of nothing', 'A:start A:error', 'B:START B:ERROR', ''],
  ['it is his first printer', '', 'A:START A:ERROR', ''],
  ['an event is new for all', 'A:ERROR', 'A:START B:START', ''],
  ['he has another printer now', 'A:start A:ERROR', 'B:START B:ERROR', 'B:START', { isReplaced: true }],
  ['another phone has seen to it', 'A:start A:ERROR', 'B:start B:ERROR', ''],
])('new settings are unwanted or not: %s', (_case, known, added, unwanted, { isReplaced = false } = {}) => {
  // A replaced printer is missing from the rows, so its wishes can be told only from the known
  // settings.
  const rows = settings(isReplaced ? added : `${known} ${added}`);
  expect(
    unwantedSettings(settings(known), rows)
      .map(({ id }) => id)
      .join(' '),
  ).toBe(unwanted);
});
