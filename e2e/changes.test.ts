/*
 * Checks that a press does nothing when the control under the finger is replaced by another, and
 * that a list keeps its place when a print ends. The tests share one page and one printer, so each
 * sets the scene or the lists it needs and must leave no question open for the next. The printer's
 * changes are made through the local cloud, and the page's clock is stopped where the press has to
 * fall right after a change.
 */
import assert from 'node:assert/strict';
import { after, before, test } from 'node:test';
import type { Locator, Page } from 'playwright-core';
import { SERIALS } from '../localcloud/demoData';
import type { SceneName } from '../localcloud/printers/scenes';
import { startApp, type AppUnderTest } from './harness';
import { signIn, stopClock } from './steps';

const serial = SERIALS.cielo;

let app: AppUnderTest;
let page: Page;

before(async () => {
  app = await startApp({ pace: { tickMs: 100, speed: 0 } });
  ({ page } = await app.openPage(`/printer?serial=${serial}`, { viewport: { width: 360, height: 640 } }));
  await page.clock.install();
  await signIn(page);
});
after(() => app.stop());

const setScene = (scene: SceneName) => app.cloud.control.printerScene({ serial, scene });
/**
 * A count of the requests to the printer; if it is the same before and after a press, the press
 * commanded nothing.
 */
const asked = () => app.cloud.control.printerRequests({ serial }).length;

/** Stops the app's clock in the moment when a change is seen, however slow this machine is. */
async function stopAt(change: () => void, isSeen: () => Promise<boolean>) {
  // The clock is stopped before the change and then moves on by 20 ms between looks, so the page
  // stands at the first step that shows the change. It is still stopped on return, and the caller
  // has to resume it after the tap.
  await stopClock(page);
  change();
  while (!(await isSeen())) await page.clock.runFor(20);
}

/** Where a finger is on its way to. */
async function aimAt(control: Locator) {
  // the trial waits until it could be pressed
  await control.click({ trial: true });
  const { x, y, width, height } = (await control.boundingBox())!;
  const middle = [x + width / 2, y + height / 2] as const;
  // The tap goes to the point measured here, not to the control, and so hits whatever lies there
  // by then. A control at x 20, y 500 that is 100 wide and 40 high gives 70, 520.
  return { middle, tap: () => page.touchscreen.tap(...middle) };
}

const CHANGES: [from: SceneName, aim: string, to: SceneName, seen: string][] = [
  ['paused', 'printer-controls-resume', 'printing', 'printer-controls-pause'],
  ['printing', 'printer-controls-pause', 'paused', 'printer-controls-resume'],
];

for (const [from, aim, to, seen] of CHANGES) {
  test(`a finger on its way to ${aim} presses nothing when the printer goes from ${from} to ${to}`, async () => {
    setScene(from);
    const { tap } = await aimAt(page.getByTestId(aim));
    const before = [asked(), page.url()];
    await stopAt(
      () => setScene(to),
      () => page.getByTestId(seen).isVisible(),
    );
    await tap();
    await page.clock.resume();
    // by now a question would have opened
    await page.getByTestId(seen).click({ trial: true });
    assert.equal(await page.getByTestId('confirmation-confirm').count(), 0);
    assert.deepEqual([asked(), page.url()], before);
  });
}

test('who holds a button while the printer changes presses nothing by letting go', async () => {
  setScene('printing');
  const { middle } = await aimAt(page.getByTestId('printer-controls-pause'));
  const before = asked();
  // a browser takes a finger that lies so long for a long press
  await page.mouse.move(...middle);
  // Pressing and letting go are separate steps, so that the buttons can change in between.
  await page.mouse.down();
  setScene('paused');
  // the other button has rested
  await page.waitForFunction(
    ([x, y]) => document.elementFromPoint(x, y)?.closest('[data-testid=printer-controls-resume]'),
    middle,
  );
  await page.mouse.up();
  // That another question can be opened and cancelled shows that no question from the held button
  // lies over the page.
  await page.getByTestId('printer-controls-abort').click();
  await page.getByTestId('confirmation-cancel').click();
  assert.equal(asked(), before);
});

test('in the queue a job that takes the place of another is not opened', async () => {
  setScene('readyWithQueue');
  await page.getByTestId('main-tab-0').click();
  const cards = page.getByTestId('queue-job-item-header');
  const { middle, tap } = await aimAt(cards.first());
  // Read before the removal, since the text of the first card is what tells that another job has
  // taken its place.
  const leaving = await cards.first().innerText();
  await stopAt(removeFirstJob, async () => (await cards.first().innerText()) !== leaving);
  // the next one glides under the finger
  await page.waitForFunction(
    (y) => document.querySelector('[data-testid=queue-job-item-header]')!.getBoundingClientRect().top < y,
    middle[1],
    { polling: 20 },
  );
  await tap();
  await page.clock.resume();
  await cards.first().click({ trial: true });
  assert.equal(await page.locator('[data-testid=queue-job-item-header][aria-expanded=true]').count(), 0);
});

test('a list that is read stays where it is when a print ends', async () => {
  app.cloud.control.printerLists({ serial, prints: 40 });
  await page.getByTestId('main-tab-0').click();
  await page.getByTestId('prints-segment-history').click();
  const list = page.getByTestId('prints-list-history');
  // The list must be long enough to be scrolled to 700 with more to come below.
  await page.waitForFunction((element) => element!.scrollHeight > 3000, await list.elementHandle());
  await list.evaluate((element) => {
    element.scrollTop = 700;
  });
  // the row in the middle of what is read
  const read = await page.waitForFunction(() => {
    const middle = document.elementFromPoint(innerWidth / 2, 400);
    return middle?.closest('[data-testid=print-history-card]');
  });
  const topOf = () => read.evaluate((element) => element!.getBoundingClientRect().top);
  const before = await topOf();
  const height = await list.evaluate((element) => element.scrollHeight);
  setScene('finished');
  // Growing beyond the old height shows that the ended print has entered the list; measuring
  // earlier would prove nothing.
  await page.waitForFunction(([element, last]) => (element as HTMLElement).scrollHeight > (last as number), [
    await list.elementHandle(),
    height,
  ] as const);
  await list.evaluate(async (element) => {
    // Two frames give the animations time to begin, as getAnimations finds only those that exist
    // already.
    await new Promise((drawn) => requestAnimationFrame(() => requestAnimationFrame(drawn)));
    const glides = element
      .getAnimations({ subtree: true })
      .filter((animation) => (animation as CSSAnimation).animationName?.startsWith('REA'));
    // An animation that is cancelled rejects its promise, and this must not fail the test.
    await Promise.allSettled(glides.map(({ finished }) => finished));
  });
  // Less than two pixels either way is let pass: 380 may become 381.5, but not 382.
  assert.ok(Math.abs((await topOf()) - before) < 2, `${before} became ${await topOf()}`);
});

/** Somebody else was quicker. */
function removeFirstJob() {
  // Tries the numbers from 0 upwards and returns at the first that the call accepts; if 0 and 1
  // are refused, job 2 is removed.
  for (let count = 0; count < 1000; count += 1) {
    try {
      const queueItemGuid = `queued-${serial}-${count}`;
      return app.cloud.control.otherPhone({ serial, request: 'requestRemoveJobFromQueue', queueItemGuid });
    } catch {
      // no such item
    }
  }
  throw new Error('The queue is empty');
}
