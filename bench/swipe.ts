/*
 * Swipes to and fro through the panes with a simulated finger and reports two figures for the work
 * per frame, each with its limit. The app runs for this measurement alone and is stopped even when
 * a step throws.
 */
import type { Page } from 'playwright-core';

import { startApp } from '../e2e/harness';
import { line, putFinger } from '../e2e/touch';
import { FOLDERS } from './builds';
import type { Figure } from './figures';
import { workPerFrame } from './processorTime';
import { quantile } from './ratio';

const SWIPES = 24;
const SLOWER_PROCESSOR = 4;

/** Turns through the panes, to and fro. Each swipe ends when its pane lies still. */
async function swipeToAndFro(page: Page, swipes: number) {
  for (let swipe = 0; swipe < swipes; swipe += 1) {
    // Two swipes go left, then two right: 0 and 1 left, 2 and 3 right. After 24, a multiple of
    // four, the left list is back at the edge.
    const isToTheLeft = swipe % 4 < 2;
    const [from, to] = isToTheLeft ? ([340, 40] as const) : ([40, 340] as const);
    const finger = await putFinger(page, [from, 500]);
    await finger.move(...line([from, 500], [to, 500], 12));
    await finger.lift();
    await page.waitForTimeout(300);
  }
}

/** Swipes between panes that hold long lists. */
export async function measureSwipe(): Promise<Figure[]> {
  const app = await startApp({ folder: FOLDERS.app });
  try {
    const { page } = await app.openPage('/?gallery=pager');
    await page.getByTestId('main-tab-0').click();
    // all that the lists draw beforehand is there
    await page.getByTestId('right-59').waitFor({ state: 'attached' });
    const work = await workPerFrame(page, () => swipeToAndFro(page, SWIPES));
    const left = await page.getByTestId('left-list').evaluate((list) => list.getBoundingClientRect().left);
    if (left !== 0) throw new Error('The panes did not follow');
    // The measured work is multiplied, so a frame of 8 ms counts as 32 ms and just keeps the limit
    // of 33.
    const times = work.map((ms) => ms * SLOWER_PROCESSOR);
    const what = `swipes between panes, processor ${SLOWER_PROCESSOR} times slower`;
    return [
      { what: `${what}: 95 % of frames`, value: quantile(times, 0.95), limit: 33, unit: 'ms' },
      { what: `${what}: longest frame`, value: Math.max(...times), limit: 100, unit: 'ms' },
    ];
  } finally {
    await app.stop();
  }
}
