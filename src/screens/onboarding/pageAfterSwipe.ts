/** Share of the page's width that a drag must exceed to change the page. */
const SWIPE_DISTANCE = 0.2;
/** Speed in points per second at which a release changes the page, however short the drag was. */
const SWIPE_VELOCITY = 600;

export interface Swipe {
  /** Horizontal way of the finger; to the left is negative. */
  travel: number;
  velocity: number;
}

/** The page on which the pager comes to rest. */
export function pageAfterSwipe({ travel, velocity }: Swipe, page: number, lastPage: number, pageWidth: number): number {
  'worklet';
  const distance = SWIPE_DISTANCE * pageWidth;
  if (travel < -distance || velocity < -SWIPE_VELOCITY) return Math.min(page + 1, lastPage);
  if (travel > distance || velocity > SWIPE_VELOCITY) return Math.max(page - 1, 0);
  return page;
}
