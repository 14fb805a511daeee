/*
 * Checks the opacities of whole rows of dots, computed by dotWindow and dotOpacity together.
 */
import { dotOpacity, dotWindow } from './dotWindow';

const row = (count: number, index: number) => {
  const seen = dotWindow(count, index);
  return Array.from({ length: count }, (_, dot) => dotOpacity(dot, count, seen));
};

// Ten dots at index 4 give the window 2 to 6, faint at both edges.
test.each([
  ['one card', row(1, 0), [1]],
  ['as many as fit', row(5, 3), [1, 1, 1, 1, 1]],
  ['more to the right', row(6, 0), [1, 1, 1, 1, 0.35, 0]],
  ['more to the left', row(6, 3), [0, 0.35, 1, 1, 1, 1]],
  ['in the middle', row(10, 4), [0, 0, 0.35, 1, 1, 1, 0.35, 0, 0, 0]],
])('dots of %s', (_what, opacities, expected) => {
  expect(opacities).toEqual(expected);
});
