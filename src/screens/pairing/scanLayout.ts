const HOLE = 240;
const SMALLEST_HOLE = 150;
const GAP = 32;
const SMALLEST_GAP = 12;

interface Room {
  width: number;
  height: number;
  /** Taken by the back button, from above. */
  head: number;
  /** Taken by the bar, from below. */
  foot: number;
  textHeight: number;
}

/** Where the frame for the code stands, in whole points: in the middle, unless its instructions need the room below. */
export function scanLayout({ width, height, head, foot, textHeight }: Room) {
  const end = height - foot - SMALLEST_GAP;
  const room = end - textHeight - head;
  const gap = Math.min(GAP, Math.max(SMALLEST_GAP, room - HOLE));
  const size = Math.round(Math.min(HOLE, Math.max(SMALLEST_HOLE, room - gap)));
  const highest = Math.max(head, end - textHeight - gap - size);
  const top = Math.round(Math.min((height - size) / 2, highest));
  return { size, left: Math.round((width - size) / 2), top, textTop: top + size + gap };
}
