/*
 * Checks how ticks for printers and events are derived from the service's settings and turned back
 * into changes. The first two tests run on ROWS, the later ones on short texts that service()
 * expands into settings and ticks() into switches. Presses go through addPress, and its result is
 * fed to shownDraft, so both are tested as the pair they form.
 */
import {
  addPress,
  buildDraft,
  expandDraft,
  type NotificationDraft,
  setPrinters,
  shownDraft,
} from './notificationDraft';

const row = (printer: string | null, type: string, level?: number) => ({
  id: `${printer}-${type}`,
  printer,
  type,
  push_notification_level: level,
});

/**
 * The last two rows must leave no trace: one has no printer, the other a type that is not among
 * the offered pushes. The missing level counts as 0.
 */
const ROWS = [
  row('A', 'PRINT_START', 1),
  row('A', 'PRINT_FINISHED'),
  row('B', 'PRINT_START', 0),
  row('B', 'PRINT_FINISHED', 2),
  row(null, 'PRINT_ERROR', 1),
  row('C', 'RESIN_LOW', 1),
];

it('shows a printer and an event as on when any of their settings is', () => {
  const { printers, events } = buildDraft(ROWS);
  expect(printers).toEqual({ A: true, B: true });
  expect(Object.entries(events).flatMap(([type, isOn]) => (isOn ? [type] : []))).toEqual([
    'PRINT_START',
    'PRINT_FINISHED',
  ]);
});

it('changes only the settings that differ from what the user sees', () => {
  const draft = buildDraft(ROWS);
  const changes = (next: typeof draft) =>
    expandDraft(next, ROWS).map(({ id, push_notification_level: level }) => `${id} ${level}`);
  // An untouched draft still yields changes: A and B each have only one of the two events on, but
  // the ticks promise both. Level 2 is lowered to 1, as a switch knows only 0 and 1.
  expect(changes(draft)).toEqual(['A-PRINT_FINISHED 1', 'B-PRINT_START 1', 'B-PRINT_FINISHED 1']);
  // B's PRINT_START is at 0 already and is left out.
  expect(changes(setPrinters(draft, ['B', 'unknown'], false))).toEqual(['A-PRINT_FINISHED 1', 'B-PRINT_FINISHED 0']);
  expect(changes(setPrinters(draft, ['A', 'B'], false))).toEqual(['A-PRINT_START 0', 'B-PRINT_FINISHED 0']);
  expect(setPrinters(draft, ['unknown'], true).printers).toEqual(draft.printers);
});

/** "A B | START ERROR" are ticks; "A:START B:ERROR" are the pairs that the service has on. */
const TYPES = { START: 'PRINT_START', ERROR: 'PRINT_ERROR' } as const;
const SERIALS = ['A', 'B'];

/**
 * Builds all four pairs even for an empty text, so both printers stay known while everything is
 * off.
 */
const service = (pairs: string) =>
  SERIALS.flatMap((serial) =>
    Object.entries(TYPES).map(([name, type]) => row(serial, type, pairs.includes(`${serial}:${name}`) ? 1 : 0)),
  );

/**
 * The halves are searched separately, because the word START itself contains an A.
 */
function ticks(text: string, serials = SERIALS): NotificationDraft {
  const [printers = '', events = ''] = text.split('|');
  // Supplies the events that TYPES does not name as off, since toEqual tells false from missing.
  const off = buildDraft([]).events;
  const typesOn = Object.entries(TYPES).map(([name, type]) => [type, events.includes(name)]);
  return {
    printers: Object.fromEntries(serials.map((serial) => [serial, printers.includes(serial)])),
    events: { ...off, ...Object.fromEntries(typesOn) },
  };
}

test.each<[string, { pairs: string; left?: string; press?: [before: string, after: string]; shown: string }]>([
  ['the service alone counts while it has any pair on', { pairs: 'A:START', left: 'B | ERROR', shown: 'A | START' }],
  ['his printers are off, the events as he left them', { pairs: '', left: ' | START ERROR', shown: ' | START ERROR' }],
  ['his events are off, the printers as he left them', { pairs: '', left: 'A |', shown: 'A |' }],
  ['a second phone knows of nothing', { pairs: '', shown: ' |' }],
  ['another phone has switched off what this one had on', { pairs: '', left: 'A | ERROR', shown: ' | ERROR' }],
  ['a press is on its way, or has failed', { pairs: 'A:START', press: ['A | START', 'A |'], shown: 'A |' }],
  [
    'another phone has switched on more',
    { pairs: 'A:START A:ERROR', press: ['A |', 'A B |'], shown: 'A B | START ERROR' },
  ],
  ['another phone has switched off the rest', { pairs: '', press: ['A | START', 'A B | START'], shown: 'A B | START' }],
])('%s', (_case, { pairs, left, press, shown }) => {
  // Stays undefined without a press, which lets shownDraft fall back on what was left on the
  // phone.
  const edit = press && addPress(undefined, ticks(press[0]), ticks(press[1]));
  expect(shownDraft(service(pairs), { edit, left: left === undefined ? null : ticks(left) })).toEqual(ticks(shown));
});

it('keeps a press that takes back an earlier one, which has arrived', () => {
  const [on, off] = [ticks('A B | START'), ticks('B | START')];
  // A remains in the pressed set although its switch is back where it began. The service has only
  // B on by now, so without that mark A would be shown as off.
  const edit = addPress(addPress(undefined, on, off), off, on);
  expect(shownDraft(service('B:START'), { edit })).toEqual(on);
});

test.each([
  ['the first printer brings all events', ' |', 'A |', 'A', 6],
  ['the first event brings all printers', ' |', ' | ERROR', 'A B', 1],
  ['a second one brings nothing', ' | ERROR', 'A | ERROR', 'A', 1],
])('%s', (_case, before, pressed, printers, events) => {
  const { ticks: next } = addPress(undefined, ticks(before), ticks(pressed));
  const on = (switches: object) => Object.entries(switches).flatMap(([name, isOn]) => (isOn ? [name] : []));
  // Six is the whole of PUSH_EVENT_TYPES, more than ticks() can name.
  expect([on(next.printers).join(' '), on(next.events).length]).toEqual([printers, events]);
});
