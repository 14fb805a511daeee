/*
 * Checks how far the picture grows and that its centre lands on the card's.
 */
import { heroZoom } from './heroZoom';

const BOX = { y: 48, width: 318, height: 232 };
const CARD = { width: 350, height: 465 };

// The card leaves 350 - 48 = 302 points of width and 465 - 120 = 345 of height. At aspect 2 the
// picture is already 318 wide, so the scale stays 1.
it.each([
  ['as wide as the card allows', 1, 302 / 232],
  ['not beyond what is sharp', 0.4, 345 / 232],
  ['not smaller than it was', 2, 1],
])('grows a picture %s', (_case, aspect, scale) => {
  const zoom = heroZoom(BOX, CARD, aspect);
  expect(zoom.scale).toBeCloseTo(scale);
  expect(BOX.y + BOX.height / 2 + zoom.shiftY).toBe(CARD.height / 2);
});

it('leaves the picture alone until the card is measured', () => {
  expect(heroZoom(BOX, { width: 0, height: 0 }, 1)).toEqual({ scale: 1, shiftY: 0 });
});
