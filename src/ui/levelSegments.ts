export const LEVEL_SEGMENT_COUNT = 5;

interface LevelSegments {
  lit: number;
  tone: 'danger' | 'warning' | 'positive';
}

/** How many segments a fill level (1 is full) lights, and in which tone. */
export function levelSegments(fillFraction: number): LevelSegments {
  const lit = fillFraction > 0 ? Math.min(LEVEL_SEGMENT_COUNT, Math.ceil(fillFraction * LEVEL_SEGMENT_COUNT)) : 0;
  return { lit, tone: lit <= 1 ? 'danger' : lit === 2 ? 'warning' : 'positive' };
}
