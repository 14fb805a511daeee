/*
 * Checks on which page a swipe ends, by distance, by speed and at both ends.
 */
import { pageAfterSwipe } from './pageAfterSwipe';

it.each([
  ['a long drag to the left', 1, { travel: -71, velocity: 0 }, 2],
  ['a long drag to the right', 1, { travel: 71, velocity: 0 }, 0],
  ['a short drag', 1, { travel: -69, velocity: 0 }, 1],
  ['a short flick', 1, { travel: -16, velocity: -601 }, 2],
  ['a long drag to the left that ends with a flick back', 1, { travel: -71, velocity: 900 }, 2],
  ['a drag beyond the last page', 2, { travel: -300, velocity: 0 }, 2],
  ['a drag beyond the first page', 0, { travel: 300, velocity: 0 }, 0],
])('after %s from page %d', (_, page, swipe, expected) => {
  // At a width of 350 a drag must exceed 0.2 * 350 = 70 points, hence 71 and 69.
  expect(pageAfterSwipe(swipe, page, 2, 350)).toBe(expected);
});
