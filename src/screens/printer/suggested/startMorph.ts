/** The pressed card becomes the started print, and the row behind it gives way, in one movement. */
export const START_MORPH_SPRING = { duration: 1000, dampingRatio: 0.88 };

export interface Box {
  x: number;
  y: number;
  width: number;
  height: number;
}
