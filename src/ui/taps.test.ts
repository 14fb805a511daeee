import { createTaps } from './taps';

const there = { x: 100, y: 500 };
const beside = { x: 110, y: 492 };
const elsewhere = { x: 100, y: 560 };

/** Each step is a tap: when, where, and on what. Gives the names of what was meant. */
function tapAll(steps: [atMs: number, place: typeof there, control: string][]) {
  const taps = createTaps();
  return steps.flatMap(([atMs, place, name]) => {
    taps.begin({ ...place, atMs });
    taps.reach(name);
    taps.end({ ...place, atMs: atMs + 20 });
    return taps.mean(name) ? [name] : [];
  });
}

test.each<[string, Parameters<typeof tapAll>[0], string[]]>([
  [
    'quick taps on one control all count',
    [
      [0, there, 'first'],
      [80, beside, 'first'],
      [160, there, 'first'],
    ],
    ['first', 'first', 'first'],
  ],
  [
    'what has come under the finger does not answer',
    [
      [0, there, 'first'],
      [300, beside, 'next'],
    ],
    ['first'],
  ],
  [
    'nor while the finger goes on tapping',
    [
      [0, there, 'first'],
      [300, there, 'next'],
      [600, there, 'next'],
    ],
    ['first'],
  ],
  [
    'it answers after a rest',
    [
      [0, there, 'first'],
      [420, there, 'next'],
    ],
    ['first', 'next'],
  ],
  [
    'another place answers at once',
    [
      [0, there, 'first'],
      [60, elsewhere, 'next'],
    ],
    ['first', 'next'],
  ],
])('%s', (_rule, steps, meant) => expect(tapAll(steps)).toEqual(meant));

test.each([
  ['began', there],
  ['ended', elsewhere],
])('a finger that has scrolled may press at once where it %s', (_where, place) => {
  const taps = createTaps();
  taps.begin({ ...there, atMs: 0 });
  taps.end({ ...elsewhere, atMs: 90 });
  taps.begin({ ...place, atMs: 200 });
  taps.reach('row');
  expect(taps.mean('row')).toBe(true);
});

test('what is done once answers the first of several quick taps, and again after a rest', () => {
  const taps = createTaps();
  const answered = [0, 150, 300, 720].filter((atMs) => {
    taps.begin({ ...there, atMs });
    taps.reach('send');
    taps.end({ ...there, atMs: atMs + 20 });
    const isMeant = taps.mean('send');
    if (isMeant) taps.finish('send');
    return isMeant;
  });
  expect(answered).toEqual([0, 720]);
});
