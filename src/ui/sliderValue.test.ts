import { sliderFraction, snap, valueAfterTravel } from './sliderValue';

const score = { min: 0, max: 10, step: 1 };

it.each([
  ['rounds a half up', 6.5, score, 7],
  ['clamps', 11.7, score, 10],
  ['counts steps from zero', 1, { min: 1, max: 9, step: 2 }, 2],
  ['never leaves its range', 9, { min: 1, max: 9, step: 2 }, 9],
  ['stays on the only value there is', 3, { min: 3, max: 3, step: 2 }, 3],
])('%s', (_name, value, range, expected) => {
  expect(snap(value, range)).toBe(expected);
});

it.each([
  [0, 0],
  [150, 5],
  [299, 10],
])('a tap at %d of 300 points gives %d', (x, expected) => {
  expect(valueAfterTravel(score.min, x, 300, score)).toBe(expected);
});

it('draws a value outside the range at the nearer end', () => {
  expect(sliderFraction(12, score)).toBe(1);
  expect(sliderFraction(3, { min: 3, max: 3, step: 1 })).toBe(0);
});
