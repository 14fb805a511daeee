import { createTaps, doesMoreThanLead, type PressEffect } from './taps';

const there = { x: 100, y: 500 };
const beside = { x: 110, y: 492 };
/** Of a wide button. */
const otherEnd = { x: 170, y: 500 };
const elsewhere = { x: 100, y: 560 };

const boxAround = ({ x, y }: typeof there) => ({ left: x - 90, top: y - 24, right: x + 90, bottom: y + 24 });

/** A tap: when, where, and on what. Everything that does more than lead says where it has lain until then. */
type Step = [atMs: number, place: typeof there, control: string, layAt?: typeof there];

/** Gives the names of what was meant. A phone tells of a press before the touch ends, and a browser after that. */
function tapAll(effect: PressEffect, steps: Step[], isPhone: boolean) {
  const taps = createTaps();
  const places = new Map<string, typeof there>();
  const lie = (name: string, place: typeof there) => {
    if (doesMoreThanLead(effect) && !places.has(name)) taps.watch(name, () => boxAround(places.get(name)!));
    places.set(name, place);
  };
  for (const [, , name, layAt] of steps) if (layAt) lie(name, layAt);
  return steps.flatMap(([atMs, place, name]) => {
    lie(name, place);
    taps.begin({ ...place, atMs });
    taps.reach(name, effect);
    const end = () => taps.end({ ...place, atMs: atMs + 20 });
    if (!isPhone) end();
    const isMeant = taps.mean(name);
    if (isMeant && effect === 'acts') taps.finish(name);
    if (isPhone) end();
    return isMeant ? [name] : [];
  });
}

test.each<[string, PressEffect, Step[], string[]]>([
  [
    'quick taps on a switch all count',
    'switches',
    [
      [0, there, 'first'],
      [80, beside, 'first'],
      [160, there, 'first'],
    ],
    ['first', 'first', 'first'],
  ],
  [
    'quick taps on switches side by side all count, however near they are',
    'switches',
    [
      [0, there, 'first', { x: 100, y: 490 }],
      [200, { x: 100, y: 522 }, 'second', { x: 100, y: 542 }],
    ],
    ['first', 'second'],
  ],
  [
    'what is sent is sent once, and again after a rest',
    'acts',
    [
      [0, there, 'send'],
      [150, there, 'send'],
      [220, otherEnd, 'send'],
      [300, elsewhere, 'send'],
      [720, elsewhere, 'send'],
    ],
    ['send', 'send'],
  ],
  [
    'what has come under the finger does not answer while it goes on tapping, and does after a rest',
    'acts',
    [
      [0, there, 'first'],
      [330, beside, 'next'],
      [660, there, 'next'],
      [1080, there, 'next'],
    ],
    ['first', 'next'],
  ],
  [
    'nor does it in another place',
    'acts',
    [
      [0, there, 'first'],
      [150, elsewhere, 'next'],
    ],
    ['first'],
  ],
  [
    'what has come there from elsewhere does not answer either, also when another tap lies between',
    'switches',
    [
      [0, there, 'first'],
      [150, { x: 300, y: 100 }, 'second', { x: 300, y: 100 }],
      [300, elsewhere, 'next', { x: 100, y: 700 }],
    ],
    ['first', 'second'],
  ],
  [
    'what already lay there answers at once, also when it has moved a little',
    'acts',
    [
      [0, there, 'first'],
      [60, elsewhere, 'next', { x: 100, y: 550 }],
    ],
    ['first', 'next'],
  ],
  [
    'a way answers at once in another place',
    'leads',
    [
      [0, there, 'first'],
      [60, elsewhere, 'next'],
    ],
    ['first', 'next'],
  ],
  [
    'a way back answers in the same place as soon as the last answer can have been seen',
    'steps',
    [
      [0, there, 'back'],
      [330, there, 'back of the page before'],
      [660, there, 'back of the page before'],
      [990, there, 'back of the first page'],
      [1320, there, 'back of the first page'],
    ],
    ['back', 'back of the page before', 'back of the first page'],
  ],
  [
    'another way, which has come there, waits for a rest',
    'leads',
    [
      [0, there, 'back'],
      [330, there, 'row'],
      [660, there, 'row'],
    ],
    ['back'],
  ],
])('%s', (_rule, effect, steps, meant) => {
  expect(tapAll(effect, steps, false)).toEqual(meant);
  expect(tapAll(effect, steps, true)).toEqual(meant);
});

test.each<[PressEffect, isMeant: boolean]>([
  ['leads', true],
  ['steps', true],
  ['switches', true],
  // who goes on tapping has read nothing
  ['acts', false],
])('what %s answers a finger that has gone on tapping, as soon as a cover has gone: %s', (effect, isMeant) => {
  const taps = createTaps();
  if (doesMoreThanLead(effect)) taps.watch('below', () => boxAround(there));
  const tap = (atMs: number, fall: () => void) => {
    taps.begin({ ...there, atMs });
    fall();
    taps.end({ ...there, atMs: atMs + 20 });
  };
  for (const atMs of [0, 300]) tap(atMs, taps.ignore);
  tap(600, () => taps.reach('below', effect));
  expect(taps.mean('below')).toBe(isMeant);
  tap(850, () => taps.reach('what has come there', 'leads'));
  expect(taps.mean('what has come there')).toBe(false);
});

test.each([
  ['began', there],
  ['ended', elsewhere],
])('a finger that has scrolled may press at once where it %s', (_where, place) => {
  const taps = createTaps();
  taps.begin({ ...there, atMs: 0 });
  taps.end({ ...elsewhere, atMs: 90 });
  taps.watch('row', () => boxAround(place));
  taps.begin({ ...place, atMs: 200 });
  taps.reach('row', 'acts');
  expect(taps.mean('row')).toBe(true);
});

test('a button that leads on takes every tap, and none of them once it does something else', () => {
  const taps = createTaps();
  const tap = (atMs: number, effect: PressEffect) => {
    taps.begin({ ...there, atMs });
    taps.reach('next', effect);
    taps.end({ ...there, atMs: atMs + 20 });
    return taps.mean('next');
  };
  expect([0, 330, 660].map((atMs) => tap(atMs, 'steps'))).toEqual([true, true, true]);
  taps.watch('next', () => boxAround(there));
  expect([990, 1320, 1740].map((atMs) => tap(atMs, 'acts'))).toEqual([false, false, true]);
});

test.each([true, false])(
  'what lay behind another screen was not seen there, gone before the touch ended: %s',
  (isFirst) => {
    const taps = createTaps();
    taps.watch('send', () => boxAround(elsewhere));
    taps.begin({ ...there, atMs: 0 });
    if (isFirst) taps.uncover();
    taps.end({ ...there, atMs: 20 });
    if (!isFirst) taps.uncover();
    taps.begin({ ...elsewhere, atMs: 300 });
    taps.reach('send', 'acts');
    expect(taps.mean('send')).toBe(false);
  },
);

test.each<[string, (taps: ReturnType<typeof createTaps>) => void]>([
  ['on a row', (taps) => taps.reach('row that glides by', 'leads')],
  ['between two rows', (taps) => taps.graze()],
])('a touch %s that has only stopped a list is no tap: the next one opens the row under it', (_where, fall) => {
  const taps = createTaps();
  taps.begin({ ...there, atMs: 0 });
  fall(taps);
  taps.end({ ...there, atMs: 20 });
  taps.begin({ ...beside, atMs: 250 });
  taps.reach('row', 'leads');
  expect(taps.mean('row')).toBe(true);
});
