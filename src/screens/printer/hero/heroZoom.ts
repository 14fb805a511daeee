const MAX_SCALE = 1.7;
/** Room left free around the picture of an expanded card: above and below together, and at both sides together. */
const ROOM_Y = 120;
const ROOM_X = 48;

export interface Size {
  width: number;
  height: number;
}

interface HeroZoom {
  scale: number;
  shiftY: number;
}

/**
 * Brings the picture into the middle of the expanded card, as large as the card allows. `aspect` is the picture's width
 * by its height; it fills its box without being cut.
 */
export function heroZoom(box: Size & { y: number }, card: Size, aspect: number): HeroZoom {
  if (card.width <= 0 || box.height <= 0 || box.width <= 0) return { scale: 1, shiftY: 0 };
  const width = Math.min(box.width, box.height * aspect);
  const fitting = Math.min(MAX_SCALE, (card.width - ROOM_X) / width, (card.height - ROOM_Y) / (width / aspect));
  return { scale: Math.max(1, fitting), shiftY: card.height / 2 - (box.y + box.height / 2) };
}
