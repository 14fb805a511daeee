/*
 * Checks the digit moves by which a counter reaches a value from the one below it. A 9 that wraps
 * to 0 is expected as 10, further down the doubled strip.
 */
import { digitRolls } from './digitRoll';

it.each([
  [0, [[0, 0, true]]],
  [1, [[0, 1, true]]],
  [8, [[7, 8, false]]],
  [
    10,
    [
      [0, 1, true],
      [9, 10, false],
    ],
  ],
  [
    20,
    [
      [1, 2, false],
      [9, 10, false],
    ],
  ],
  [
    1000,
    [
      [0, 1, true],
      [9, 10, false],
      [9, 10, false],
      [9, 10, false],
    ],
  ],
])('gets to %p', (value, places) => {
  expect(digitRolls(value).map(({ from, to, isNew }) => [from, to, isNew])).toEqual(places);
});
