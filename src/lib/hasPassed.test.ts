import { hasPassed } from './hasPassed';

it.each([
  [999, false],
  [1000, true],
  [0, false],
  // the clock was set back
  [-1, true],
  [NaN, true],
])('takes a second for over after %s ms: %s', (passedMs, isOver) => {
  expect(hasPassed(1000, 5000, 5000 + passedMs)).toBe(isOver);
});
