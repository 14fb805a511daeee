/*
 * Checks direction and thresholds of a release, given as travel x, travel y, speed x, speed y.
 */
import { toastFling } from './toastFling';

// Upwards needs only 30 points against 60 sideways, so -50 is enough in the second row.
it.each([
  ['a fast short flick', [40, 0, 800, 0], 'right'],
  ['a slow drag too short sideways but long enough upwards', [40, -50, 0, 0], 'up'],
  ['a drag that went further up than sideways', [70, -80, 0, 0], 'up'],
  ['a long drag to the left', [-70, 0, 0, 0], 'left'],
  ['a flick without travel', [0, 0, -700, 0], 'left'],
  ['a fast flick upwards', [0, -5, 0, -700], 'up'],
  ['a short slow drag', [20, 20, 0, 0], null],
] as const)('%s leaves: %s %s', (_name, [translationX, translationY, velocityX, velocityY], expected) => {
  expect(toastFling({ translationX, translationY, velocityX, velocityY })).toBe(expected);
});
