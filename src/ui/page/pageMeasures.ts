import { TABLET_CONTENT_MAX_WIDTH } from '../useFormFactor';

/** From the screen's edge to what a page shows. */
export const PAGE_SIDE_PADDING = 20;

/** Widest a page's column becomes, with its padding: longer lines are tiring to read. */
export const PAGE_MAX_WIDTH = TABLET_CONTENT_MAX_WIDTH + 2 * PAGE_SIDE_PADDING;

/** A page's column, in the middle of a wide screen. */
export const PAGE_COLUMN = { width: '100%', maxWidth: PAGE_MAX_WIDTH, alignSelf: 'center' } as const;

const MIN_TOP_GAP = 8;

/** Room above the bar at a page's top, also where no status bar stands, as in a browser. */
export function topGap(topInset: number): number {
  return Math.max(MIN_TOP_GAP, topInset);
}
