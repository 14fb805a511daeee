/*
 * Checks with fixed examples whom computeDesiredStatusSet gives a place and how
 * orderVisibleForCoverage sorts the rows. The lists are compared in order, since the order shows
 * which claim came first: rows, background, unreachable, then those that had a place.
 */
import { computeDesiredStatusSet, orderVisibleForCoverage } from './statusCoverage';

const rows = ['a', 'b', 'c', 'd', 'e', 'f'];

it.each<[string, Parameters<typeof computeDesiredStatusSet>[0], string[]]>([
  ['nobody without a place', { cap: 0, visible: rows, previous: [] }, []],
  ['the row alone with one place', { cap: 1, visible: rows, background: ['x'], previous: [] }, ['a']],
  ['one of the background', { cap: 5, visible: rows, background: ['x', 'y'], previous: [] }, ['a', 'b', 'c', 'd', 'x']],
  [
    'rows in the place of who cannot be reached, while any of them is waiting',
    { cap: 5, visible: rows, background: ['x'], previous: [], unreachable: new Set(['x', 'b']), isAnyWaiting: true },
    ['a', 'c', 'd', 'e', 'f'],
  ],
  [
    'one that could not be reached, when nobody is waiting',
    { cap: 5, visible: rows, background: ['x'], previous: [], unreachable: new Set(['x', 'b']) },
    ['a', 'c', 'd', 'e', 'x'],
  ],
  [
    'those that have left the screen while there is room',
    { cap: 5, visible: ['c', 'd'], previous: ['a', 'b', 'c', 'gone'], unreachable: new Set(['gone']) },
    ['c', 'd', 'a', 'b'],
  ],
])('listens to %s', (_case, wish, chosen) => {
  expect(computeDesiredStatusSet(wish)).toEqual(chosen);
});

it('lets those wait who have been served', () => {
  const isServed = (serial: string) => ['a', 'c', 'e'].includes(serial);
  // b, d and f are still wanted and keep their order, so f gains nothing from its place; e is
  // served but has one, and a and c come last.
  expect(orderVisibleForCoverage(rows, isServed, ['e', 'f'])).toEqual(['b', 'd', 'f', 'e', 'a', 'c']);
});
