/*
 * Checks the share of a layer that is done and the least width of a bar, edge values included.
 */
import { clampFraction, layerProgressRatio } from './layerProgress';

it.each([
  [300, 600, 0.5],
  [null, 600, 0],
  [-5, 600, 0],
  [900, 600, 1],
  [300, 0, null],
  [300, -5, null],
  [300, null, null],
  [300, NaN, null],
])('a layer that took %p of %p ms so far is at %p', (elapsedMs, estimatedMs, ratio) => {
  expect(layerProgressRatio(elapsedMs, estimatedMs)).toBe(ratio);
});

// 8 of 200 points give at least 0.04. A track of 4 is filled whole, and an unmeasured one sets no
// minimum.
it.each([
  [0, 8, 200, 0.04],
  [0.5, 8, 200, 0.5],
  [1.2, 8, 200, 1],
  [0, 8, 4, 1],
  [0, 8, 0, 0],
])('a part of %p that is at least %p points of %p shows as %p', (fraction, minWidth, trackWidth, shown) => {
  expect(clampFraction(fraction, minWidth, trackWidth)).toBe(shown);
});
