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
const OPENINGS = 50;
const MEGABYTE = 1_000_000;

type OpenAndClose = (times: number) => Promise<void>;

/**
 * Opens the app of somebody who has a farm. The presses go to places, as a finger's do: a locator looks around on the page,
 * which takes longer than many a frame of the app.
 */
async function withFarm<Result>(
  browserArgs: string[],
  measure: (page: Page, openAndClose: OpenAndClose) => Promise<Result>,
): Promise<Result> {
  const app = await startApp({ folder: FOLDERS.app, pace: { tickMs: 5000, speed: 1 }, browserArgs });
  try {
    await app.cloud.control.farm({ count: PRINTERS });
    const { page } = await app.openPage();
    await signIn(page, FARM_SIGN_IN);
    await page.getByTestId('printer-page').waitFor();
    const name = (await page.getByTestId('printer-name').boundingBox())!;
    const { width, height } = page.viewportSize()!;
    await page.waitForTimeout(2000);

    const open = () => page.mouse.click(name.x + name.width / 2, name.y + name.height / 2);
    const result = await measure(page, async (times) => {
      for (let time = 0; time < times; time += 1) {
        await open();
        // the printers on the screen have the time to say what they do
        await page.waitForTimeout(700);
        await page.mouse.click(width - 20, height / 2);
        await page.waitForTimeout(400);
      }
    });
    await page.getByTestId('drawer-close').waitFor({ state: 'detached' });
    await open();
    await page.getByTestId('drawer-close').waitFor();
    return result;
  } finally {
    await app.stop();
  }
}

const measureFrames = () =>
  withFarm([], async (page, openAndClose) => {
    const first = await workPerFrame(page, () => openAndClose(1));
    await openAndClose(10);
    return { first, later: await workPerFrame(page, () => openAndClose(OPENINGS)) };
  });

/**
 * What the app itself keeps. The engine does not compile here: machine code is two thirds of what a page grows by in its
 * first hundred openings, and comes to an end after that.
 */
const measureGrowth = () =>
  withFarm(['--js-flags=--jitless'], async (page, openAndClose) => {
    /** The least of three moments: for half a minute, the latest answer about all printers can be held once more. */
    const leastHeap = async () => {
      const sizes: number[] = [];
      for (const openings of [0, 15, 15]) {
        await openAndClose(openings);
        sizes.push(await heapSize(page));
      }
      return Math.min(...sizes);
    };
    // the printers have been loaded a few times
    await openAndClose(30);
    const before = await leastHeap();
    await openAndClose(OPENINGS - 30);
    return (await leastHeap()) - before;
  });

export async function measurePrintersDrawer(): Promise<Figure[]> {
  const { first, later } = await measureFrames();
  const what = `drawer of ${PRINTERS} printers`;
  const frames = (name: string, work: readonly number[]): Figure => ({
    what: `${what}, processor ${SLOWER_PROCESSOR} times slower: 95 % of frames${name}`,
    value: quantile(work, 0.95) * SLOWER_PROCESSOR,
    limit: 33,
    unit: 'ms',
    note: `the longest took ${(Math.max(...work) * SLOWER_PROCESSOR).toFixed(0)} ms`,
  });
  return [
    frames('', later),
    frames(' of the first opening', first),
    {
      what: `${what}: growth of memory over ${OPENINGS} openings`,
      value: (await measureGrowth()) / MEGABYTE,
      limit: 1,
      unit: 'MB',
    },
  ];
}
