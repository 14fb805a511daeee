import type { Page } from 'playwright-core';

import type { SkyhubPrinter } from '../src/skyhub/printers';
import { startApp } from '../e2e/harness';
import { FOLDERS } from './builds';
import type { Figure } from './figures';
import { workPerFrame } from './processorTime';
import { quantile } from './ratio';
import { signIn } from '../e2e/steps';

const ROWS = 1000;
const SLOWER_PROCESSOR = 4;
/** Five screens a second: a long list thrown with the thumb, again and again. */
const PX_PER_SECOND = 4000;
const SCROLL_MS = 15_000;

const printers = Array.from({ length: ROWS }, (_, index): SkyhubPrinter => ({
  serial: `BRIO-${index}`,
  alias: `Printer ${String(index).padStart(4, '0')}`,
  machine_type_id: 'BRIO-1-0',
  printer_status: { status: 'IDLE' },
}));

/** Throws the list under the pointer, again and again. */
export async function scrollWithoutPause(page: Page) {
  const startedAt = performance.now();
  let scrolledPx = 0;
  while (performance.now() - startedAt < SCROLL_MS) {
    const duePx = ((performance.now() - startedAt) / 1000) * PX_PER_SECOND;
    await page.mouse.wheel(0, duePx - scrolledPx);
    scrolledPx = duePx;
    await page.waitForTimeout(10);
  }
}

/** The list of printers of somebody who has a thousand, scrolled without a pause. */
export async function measureLongList(): Promise<Figure[]> {
  const app = await startApp({ folder: FOLDERS.app });
  try {
    app.cloud.control.failCalls({ match: '/my/printers/', status: 200, json: printers, count: Infinity });
    const { page } = await app.openPage();
    await signIn(page);
    await page.getByTestId('printer-name').click();
    const rows = page.locator('[data-testid^="printer-list-item-BRIO"]');
    await rows.first().hover();
    const work = await workPerFrame(page, () => scrollWithoutPause(page));
    const shown = await rows.evaluateAll((elements) =>
      elements.map(({ dataset }) => Number(dataset.testid?.split('-').pop())),
    );
    if (Math.max(...shown) < ROWS / 2) throw new Error('The list did not scroll');
    const times = work.map((ms) => ms * SLOWER_PROCESSOR);
    const what = `list of ${ROWS} printers, processor ${SLOWER_PROCESSOR} times slower`;
    return [
      { what: `${what}: 95 % of frames`, value: quantile(times, 0.95), limit: 33, unit: 'ms' },
      { what: `${what}: longest frame`, value: Math.max(...times), limit: 100, unit: 'ms' },
    ];
  } finally {
    await app.stop();
  }
}
