/*
 * Pins down how a shell colour maps to a colourway, which colourways an account owns, and which
 * look the app finally shows. The cases follow that order, so a wrong look can be traced back to
 * the colour maths, the ownership or the final choice.
 */
import {
  colourwayForShell,
  hueAndSaturation,
  newlyOwned,
  ownedChoice,
  ownedColourways,
  resolveAccentVariant,
  vanguardEditionFor,
} from './colourways';

// The first four are grey or nearly so and go to graphite by low saturation; #A8A49A has about
// 0.07. The others go by nearest hue. Red, at hue 0, lands on violet because the distance is
// measured the short way round the circle.
test.each([
  ['#808080', 'vanguard-graphite'],
  ['#FFFFFF', 'vanguard-graphite'],
  ['#000000', 'vanguard-graphite'],
  ['#A8A49A', 'vanguard-graphite'],
  ['#B588FF', 'vanguard-violet'],
  ['#63A5FF', 'vanguard-aqua'],
  ['#30B9C0', 'vanguard-teal'],
  ['#0000FF', 'vanguard-violet'],
  ['#FF0000', 'vanguard-violet'],
  ['#FFFF00', 'vanguard-teal'],
  ['#00FF00', 'vanguard-teal'],
  ['#00FFFF', 'vanguard-teal'],
  ['#FF00FF', 'vanguard-violet'],
])('a shell of %s belongs to %s', (shell, colourway) => {
  expect(colourwayForShell(shell)).toBe(colourway);
});

test('measures hue and saturation', () => {
  expect(hueAndSaturation('#B588FF').hue).toBeCloseTo(262.69, 2);
  // The raw hue is about -30.12 degrees, which has to wrap to 329.88.
  expect(hueAndSaturation('#FF0080')).toEqual({ hue: expect.closeTo(329.88, 2), saturation: 1 });
});

test.each([
  [{ vanguardEdition: false, shellColorHex: '#B588FF' }, null],
  [{ vanguardEdition: true, shellColorHex: null }, 'vanguard-graphite'],
  [{ vanguardEdition: true, shellColorHex: '#30B9C0' }, 'vanguard-teal'],
])('a printer that looks like %p is of the edition %p', (appearance, edition) => {
  expect(vanguardEditionFor(appearance)).toBe(edition);
});

const VIOLET = new Set(['vanguard-violet'] as const);
const TEAL = new Set(['vanguard-teal'] as const);

// An empty list owns nothing, while null counts the remembered printers. C and D hold values that
// are no edition and must drop out.
test.each([
  [['A'], ['vanguard-violet']],
  [[], []],
  [null, ['vanguard-violet', 'vanguard-teal']],
])('owns by the printers %p: %p', (serials, owned) => {
  const editions = { A: 'vanguard-violet', B: 'vanguard-teal', C: '', D: 'velmarin' };
  expect([...ownedColourways(editions, serials)]).toEqual(owned);
});

test('notices only a colourway that is new', () => {
  expect(newlyOwned(TEAL, new Set(['vanguard-teal', 'vanguard-violet']))).toBe('vanguard-violet');
  expect(newlyOwned(TEAL, TEAL)).toBeNull();
  // Losing a colourway is not news.
  expect(newlyOwned(TEAL, new Set())).toBeNull();
});

test('a colourway that is not owned reads as the default look', () => {
  expect(ownedChoice('vanguard-teal', VIOLET)).toBe('velmarin');
  expect(ownedChoice('vanguard-teal', TEAL)).toBe('vanguard-teal');
  expect(ownedChoice('velmarin', TEAL)).toBe('velmarin');
});

// Without an owned selected edition, matching falls back to the default look and not to the
// choice. With matching off, the selected printer is ignored. In the last row nothing is owned, so
// even the choice is refused.
test.each([
  [true, TEAL, null, 'velmarin'],
  [true, TEAL, 'vanguard-teal', 'vanguard-teal'],
  [true, TEAL, 'vanguard-violet', 'velmarin'],
  [false, TEAL, 'vanguard-violet', 'vanguard-teal'],
  [true, new Set<never>(), 'vanguard-teal', 'velmarin'],
] as const)('matching %p with %p owned and %p selected shows %s', (matchPrinter, owned, selected, shown) => {
  const input = { choice: 'vanguard-teal', owned, matchPrinter, selectedEdition: selected } as const;
  expect(resolveAccentVariant(input)).toBe(shown);
});
