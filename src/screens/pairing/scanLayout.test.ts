/*
 * Checks the scan layout on roomy and cramped screens: exact positions where the frame can be
 * centred, and only the order and the limits where it has to move up.
 */
import { scanLayout } from './scanLayout';

const FOOT = 95;

test.each([
  [
    'the usual phone',
    { width: 390, height: 844, head: 64, textHeight: 97 },
    { size: 240, left: 75, top: 302, textTop: 574 },
  ],
  [
    'a narrow one',
    { width: 241, height: 844, head: 64, textHeight: 97 },
    { size: 240, left: 1, top: 302, textTop: 574 },
  ],
])('%s has the frame in the middle', (_what, room, expected) => {
  expect(scanLayout({ ...room, foot: FOOT })).toEqual(expected);
});

// All three texts end at 461, which is 12 above the bar at 473. With long words the gap shrinks to
// 12 and the frame to 234.
test.each([
  ['a small phone', { width: 320, height: 568, head: 64, textHeight: 97 }],
  ['with long words', { width: 320, height: 568, head: 64, textHeight: 151 }],
  ['with a notch', { width: 320, height: 568, head: 108, textHeight: 133 }],
])('on %s the words below it stand above the bar', (_what, room) => {
  const { size, top, textTop } = scanLayout({ ...room, foot: FOOT });
  expect(top).toBeGreaterThanOrEqual(room.head);
  expect(textTop).toBeGreaterThan(top + size);
  expect(textTop + room.textHeight).toBeLessThan(room.height - FOOT);
});
