/*
 * Pins down the wording of event titles and ages, with emphasis on input the app has no text for.
 */
import { i18n } from '../i18n/i18n';
import { ageInMinutes } from '../platform/clock';
import type { SkyhubEvent } from '../skyhub/events';
import { eventTime, eventTypeTitle } from './eventTexts';

const title = (event: Partial<SkyhubEvent>) => eventTypeTitle({ id: 1, ...event }, i18n.t);
const request = (event: Partial<SkyhubEvent>) => title({ type: 'PRINT_RESOLUTION_REQUEST', ...event });

it('says what happened in words, never in codes', () => {
  expect(title({ type: 'PRINT_RESOLUTION', resolution_type: 'TANK_TOO_EMPTY' })).toBe('Resolved: Resin tank low');
  // Two codes joined by "with" still count as a message for programs, so the general title
  // replaces them.
  expect(request({ message: 'LEVELSENSE_SENSOR_ERROR with HEATER_TEMPERATURE_TIMEOUT' })).toBe(
    'Printer needs attention',
  );
  expect(request({ message: '  ' })).toBe('Printer needs attention');
  expect(request({ resolution_type: 'NEW_KIND', message: 'Close the lid' })).toBe('Close the lid');
  expect(title({ type: 'SOMETHING_NEW', message: 'A door is open' })).toBe('A door is open');
  // Every object inherits a toString, so this fails if the title lookup stops checking for own
  // keys.
  expect(title({ type: 'toString' })).toBe('toString');
});

// Ages are cut, not rounded: 23 h 59 min 59 s gives 23h, and one second more reaches 1440 minutes,
// where the date takes over.
it.each([
  ['2026-05-02T12:00:30Z', 'Just now'],
  ['2026-05-02T11:00:01Z', '59m ago'],
  ['2026-05-01T12:00:01Z', '23h ago'],
  ['2026-05-01T12:00:00Z', 'May 1, 2026'],
])('tells the age of %s', (createdAt, expected) => {
  const time = Date.parse(createdAt);
  expect(eventTime(time, ageInMinutes(time, Date.parse('2026-05-02T12:00:00Z')), i18n.t)).toBe(expected);
});
