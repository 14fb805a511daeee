import type { Page } from 'playwright-core';

import { startApp } from '../e2e/harness';
import { signIn } from '../e2e/steps';
import { FARM_SIGN_IN } from '../localcloud/demoData';
import { FOLDERS } from './builds';
import type { Figure } from './figures';
import { heapSize, workPerFrame } from './processorTime';
import { quantile } from './ratio';

const PRINTERS = 300;
const SLOWER_PROCESSOR = 4;
/** Until the logs, which keep the newest entries, are full. */
const WARM_UP_OPENINGS = 50;
const OPENINGS = 50;
const MEGABYTE = 1_000_000;

/** Each time, the printers on the screen have the time to say what they do. */
async function openAndClose(page: Page, times: number) {
  for (let time = 0; time < times; time += 1) {
    await page.getByTestId('printer-name').click();
    await page.getByTestId('drawer-close').waitFor();
    await page.waitForTimeout(600);
    // its middle lies beyond the edge of the screen
    await page.getByTestId('drawer-close').click({ position: { x: 30, y: 400 } });
    await page.getByTestId('drawer-close').waitFor({ state: 'detached' });
    await page.waitForTimeout(400);
  }
}

/** The drawer of somebody who has a farm. */
export async function measurePrintersDrawer(): Promise<Figure[]> {
  const app = await startApp({ folder: FOLDERS.app, pace: { tickMs: 5000, speed: 1 } });
  try {
    await app.cloud.control.farm({ count: PRINTERS });
    const { page } = await app.openPage();
    await signIn(page, FARM_SIGN_IN);
    await page.getByTestId('printer-page').waitFor();
    await page.waitForTimeout(2000);
    const first = await workPerFrame(page, () => openAndClose(page, 1));
    await openAndClose(page, WARM_UP_OPENINGS);
    const heapBefore = await heapSize(page);
    const work = await workPerFrame(page, () => openAndClose(page, OPENINGS));
    const growth = (await heapSize(page)) - heapBefore;
    const what = `drawer of ${PRINTERS} printers`;
    const slower = `processor ${SLOWER_PROCESSOR} times slower`;
    return [
      {
        what: `${what}, ${slower}: 95 % of frames`,
        value: quantile(work, 0.95) * SLOWER_PROCESSOR,
        limit: 33,
        unit: 'ms',
        note: `the longest took ${(Math.max(...work) * SLOWER_PROCESSOR).toFixed(0)} ms`,
      },
      {
        what: `${what}, ${slower}: 95 % of frames of the first opening`,
        value: quantile(first, 0.95) * SLOWER_PROCESSOR,
        limit: 33,
        unit: 'ms',
        note: `the longest took ${(Math.max(...first) * SLOWER_PROCESSOR).toFixed(0)} ms`,
      },
      { what: `${what}: growth of memory over ${OPENINGS} openings`, value: growth / MEGABYTE, limit: 1, unit: 'MB' },
    ];
  } finally {
    await app.stop();
  }
}
