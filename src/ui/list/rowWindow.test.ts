import { nextRows, placeRows, rowsBetween, type Span } from './rowWindow';

const span = (first: number, end: number): Span => ({ first, end });

it.each([
  ['the rows that are touched', [0, 10, 30, 60], 15, 30, span(1, 3)],
  ['the first rows above the list', [0, 10, 30, 60], -50, 5, span(0, 1)],
  ['the last row below the list', [0, 10, 30, 60], 80, 90, span(2, 3)],
  ['nothing of an empty list', [0], 0, 500, span(0, 0)],
])('finds %s', (_, tops, from, to, found) => expect(rowsBetween(tops, from, to)).toEqual(found));

it.each([
  ['keeps what is wanted', span(2, 12), span(4, 8), span(2, 12), span(2, 12)],
  ['adds one row below, and gives up one above', span(0, 10), span(4, 8), span(2, 12), span(1, 11)],
  ['adds one row above, and gives up one below', span(4, 14), span(4, 8), span(2, 12), span(3, 13)],
  ['draws at once whatever is seen', span(0, 10), span(9, 13), span(7, 15), span(3, 13)],
  ['starts anew far away', span(0, 10), span(50, 54), span(48, 56), span(49, 55)],
  ['follows a list that became shorter', span(40, 50), span(0, 2), span(0, 2), span(0, 2), 2],
  ['ends with the list', span(0, 10), span(0, 2), span(0, 2), span(0, 2), 2],
  ['draws nothing of an empty list', span(0, 10), span(0, 0), span(0, 0), span(0, 0), 0],
])('%s', (_, drawn, seen, wanted, next, count = 100) => {
  expect(nextRows(drawn, seen, wanted, count)).toEqual(next);
});

it('lets new rows take over the places of those that have left, each of its own kind', () => {
  const place = (names: string[], before: ReturnType<typeof placeRows<string>>, reusesPlaces = true) =>
    placeRows(names, before, { keyOf: (name) => name, kindOf: (name) => name[0]!, reusesPlaces });
  const placesOf = (placed: ReturnType<typeof placeRows<string>>) => placed.map(({ key, place }) => `${key}:${place}`);

  const first = place(['heading 1', 'row 1', 'row 2'], []);
  expect(placesOf(first)).toEqual(['heading 1:0', 'row 1:1', 'row 2:2']);
  const second = place(['row 2', 'row 3', 'row 4'], first);
  expect(placesOf(second)).toEqual(['row 2:2', 'row 3:1', 'row 4:3']);
  expect(placesOf(place(['row 2', 'row 5'], second, false))).toEqual(['row 2:2', 'row 5:4']);
});
