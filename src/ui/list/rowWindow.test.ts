import { nextRows, type PlacedRows, placeRows, rowsBetween, type Span } from './rowWindow';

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

describe('the places of rows', () => {
  const NOTHING: PlacedRows<string> = { placed: [], spare: [] };
  const place = (names: string[], before = NOTHING, reusesPlaces = true, focused: number | null = null) =>
    placeRows(names, before, { keyOf: (name) => name, kindOf: (name) => name[0]!, reusesPlaces, focused });
  const placesOf = ({ placed, spare }: PlacedRows<string>) =>
    [placed, spare].map((rows) => rows.map(({ key, place }) => `${key}:${place}`).join(' '));
  const first = place(['h1', 'r1', 'r2']);

  it.each([
    ['are taken over by rows of the same kind', place(['r2', 'r3', 'r4'], first), ['r2:2 r3:1 r4:3', '']],
    ['are new above rows that stay', place(['r0', 'h1', 'r1'], first), ['r0:3 h1:0 r1:1', '']],
    ['are kept while there are fewer rows', place(['r7'], first), ['r7:1', 'h1:0 r2:2']],
    ['are used again after that', place(['r7', 'r8'], place(['r7'], first)), ['r7:1 r8:2', 'h1:0']],
    ['are not taken over in a list that moves', place(['r2', 'r5'], first, false), ['r2:2 r5:3', '']],
    ['are not taken over while the user is in them', place(['r2', 'r3'], first, true, 1), ['r2:2 r3:3', 'h1:0']],
  ])('%s', (_, rows, places) => expect(placesOf(rows)).toEqual(places));
});
