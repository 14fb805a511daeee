import { TABLET_CONTENT_MAX_WIDTH } from '../useFormFactor';

/** From the screen's edge to what a page shows. */
export const PAGE_SIDE_PADDING = 20;

/** Widest a page's column becomes, with its padding: longer lines are tiring to read. */
export const PAGE_MAX_WIDTH = TABLET_CONTENT_MAX_WIDTH + 2 * PAGE_SIDE_PADDING;
