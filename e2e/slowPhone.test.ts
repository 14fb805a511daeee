import assert from 'node:assert/strict';
import { after, before, test } from 'node:test';
import type { CDPSession, Page } from 'playwright-core';
import { SERIALS } from '../localcloud/demoData';
import { startApp, type AppUnderTest } from './harness';
import { settle, signIn, until } from './steps';
import { placeOf, tapAt } from './touch';

const serial = SERIALS.cieloMax;
/** Times slower than this machine. */
const SLOWNESS = 5;

let app: AppUnderTest;
let page: Page;
let finger: CDPSession;

before(async () => {
  app = await startApp({ pace: { tickMs: 100, speed: 0 } });
  app.cloud.control.printerScene({ serial, scene: 'readyWithQueue' });
  ({ page } = await app.openPage(`/printer?serial=${serial}`));
  finger = await page.context().newCDPSession(page);
  await signIn(page);
  await page.getByTestId('printer-name').waitFor();
});
after(() => app.stop());

const starts = () => app.cloud.control.printerRequests({ serial }).filter(({ request }) => request.includes('start'));

/** Gives when it was. */
async function tap(testId: string): Promise<number> {
  const place = await placeOf(page.getByTestId(testId).first());
  const atMs = Date.now();
  await tapAt(finger, place, atMs);
  return atMs;
}

/** Resolves in the first frame in which a finger can reach the button. */
const seeFirst = (testId: string) =>
  page.evaluate(
    (id) =>
      new Promise<{ place: [x: number, y: number]; atMs: number }>((resolve) => {
        const look = () => {
          for (const button of document.querySelectorAll(`[data-testid=${id}]`)) {
            const { left, top, width, height } = button.getBoundingClientRect();
            const place: [number, number] = [left + width / 2, top + height / 2];
            if (button.contains(document.elementFromPoint(...place))) return resolve({ place, atMs: Date.now() });
          }
          requestAnimationFrame(look);
        };
        look();
      }),
    testId,
  );

test('on a slow phone, a tap on what has just come starts no print, and the next one starts one', async () => {
  await page.getByTestId('main-tab-0').click();
  await settle(page);
  for (const [opener, start] of [
    ['queue-job-item-header', 'print-action-start'],
    ['print-job-details', 'print-detail-start-job'],
  ] as const) {
    await finger.send('Emulation.setCPUThrottlingRate', { rate: SLOWNESS });
    const seen = seeFirst(start);
    const openedMs = await tap(opener);
    const { place, atMs } = await seen;
    // no quick tap after the one before
    const tapMs = Math.max(atMs, openedMs + 450);
    await page.waitForFunction((ms) => Date.now() > ms, tapMs);
    await tapAt(finger, place, tapMs);
    await finger.send('Emulation.setCPUThrottlingRate', { rate: 1 });
    await settle(page);
    assert.equal(starts().length, 0, start);
  }
  await tap('print-detail-start-job');
  await until(() => starts().length > 0);
  await settle(page);
  assert.equal(starts().length, 1);
});
