/*
 * Pins the letters and the colour of a name's badge at their edge cases, with the long name
 * checked against a BigInt sum that cannot overflow.
 */
import { initials, nameColor } from './nameBadge';

it.each([
  ['AmberInlet', 'AI'],
  ['Lab printer', 'LA'],
  ['Printer 2', 'PR'],
  ['Z', 'Z'],
  ['lab', 'LA'],
  ['Élan', 'ÉL'],
  ['a🦊', 'A'],
])('shortens %s to %s', (name, short) => {
  expect(initials(name)).toBe(short);
});

// 'ab' sums to 97 * 31 + 98 = 3105, and 3105 % 10 picks colour 5.
it.each([
  ['ab', '#FFE9D8', '#463127'],
  ['Z', '#EED9FF', '#3A2948'],
])('gives %s the same colour everywhere', (name, light, dark) => {
  expect([nameColor(name, 'light'), nameColor(name, 'dark')]).toEqual([light, dark]);
});

it('keeps within the palette for names whose sum outgrows 32 bits', () => {
  const name = 'Workshop printer at the far end of the hall';
  const expected = [...name].reduce((hash, letter) => (hash * 31n + BigInt(letter.charCodeAt(0))) % 2n ** 32n, 0n);
  // The codes 90 to 99 hash to themselves, so these one-letter names give colours 0 to 9 in order.
  const palette = Array.from({ length: 10 }, (_, index) => nameColor(String.fromCharCode(90 + index), 'light'));
  expect(nameColor(name, 'light')).toBe(palette[Number(expected % 10n)]);
});
