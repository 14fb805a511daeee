import assert from 'node:assert/strict';
import { after, before, test } from 'node:test';
import type { Page } from 'playwright-core';
import { SERIALS } from '../localcloud/demoData';
import { startApp, type AppUnderTest } from './harness';
import { choosePrinter, GUEST, signIn, signOut, until } from './steps';

const { cieloMax, nook } = SERIALS;

let app: AppUnderTest;
let page: Page;
let errors: string[];

before(async () => {
  app = await startApp({ pace: { tickMs: 100, speed: 0 } });
  ({ page, errors } = await app.openPage(`/printer?serial=${cieloMax}`));
  await signIn(page);
});
after(async () => {
  await app.stop();
  assert.deepEqual(errors, []);
});

const openPrints = () => page.getByTestId('main-tab-0').click();
const job = (name: string) => page.getByTestId('queue-job-item-header').filter({ hasText: name });

/** The items that the printer was asked to drop from its queue. A request whose reply was lost comes again. */
const droppedItems = () => {
  const requests = app.cloud.control.printerRequests({ serial: cieloMax });
  assert.ok(requests.every(({ request }) => request === 'print_queue.request.remove_job'));
  return new Set(requests.map(({ message }) => (message as { queueItemGuid: string }).queueItemGuid));
};

test('the chosen jobs leave the queue one by one, while the link breaks and the user looks at another printer', async () => {
  await openPrints();
  await page.getByTestId('prints-edit').click();
  await job('Lamp shade').click();
  await job('Bracket left').click();
  await job('Interlocking rings').click();
  await app.cloud.control.slowBroker({ delayMs: 300 });
  await page.getByTestId('queue-edit-delete').click();
  await job('Lamp shade').waitFor({ state: 'detached' });
  await until(() => droppedItems().size === 1);
  app.cloud.control.cutBroker();
  await choosePrinter(page, nook);
  await until(() => droppedItems().size === 3);
  app.cloud.control.slowBroker({ delayMs: 0 });

  await choosePrinter(page, cieloMax);
  await openPrints();
  await job('Heat exchanger').waitFor();
  assert.equal(await page.getByTestId('queue-job-item').count(), 1);
});

for (const locale of ['de-DE', 'ja-JP']) {
  test(`on a small phone the buttons for chosen jobs keep their places, whatever they say: ${locale}`, async () => {
    const small = await app.openPage(`/printer?serial=${cieloMax}`, { locale, viewport: { width: 320, height: 568 } });
    await signIn(small.page);
    await small.page.getByTestId('main-tab-0').click();
    await small.page.getByTestId('prints-edit').click();
    const buttons = small.page.getByTestId(/^queue-edit-(select-all|delete)$/);
    // the trial waits until they stand still
    await buttons.first().click({ trial: true });
    const name = small.page.getByTestId('queue-job-item-header').getByText('Heat exchanger core');
    const isCut = await name.evaluate(({ scrollHeight, clientHeight }) => scrollHeight > clientHeight);
    assert.equal(isCut, false, 'whoever deletes reads whole names');
    const places = () => Promise.all([0, 1].map((index) => buttons.nth(index).boundingBox()));
    const before = await places();
    await buttons.first().click();
    await small.page.getByTestId('queue-edit-delete').and(small.page.locator(':enabled')).waitFor();
    assert.deepEqual(await places(), before);
    await small.page.context().close();
  });
}

test('another user sees the lists as they are, and not as the last one has narrowed them', async () => {
  await page.getByTestId('prints-filter-tag').click();
  await page.getByTestId('prints-filter-tray-mine').click();
  await page.getByTestId('prints-filter-tag').getByText('Only mine').waitFor();
  await signOut(page);
  await signIn(page, GUEST);
  await choosePrinter(page, cieloMax);
  await openPrints();
  await page.getByTestId('prints-filter-tag').getByText('All', { exact: true }).waitFor();
  await job('Heat exchanger').waitFor();
});

const list = (tab: string) => page.getByTestId(`prints-list-${tab}`);

test('the keyboard stays in a long list when the row that it was in has left', async () => {
  app.cloud.control.printerLists({ serial: cieloMax, prints: 500, queued: 60 });
  await page.getByTestId('prints-segment-history').click();
  const card = page.getByTestId('print-history-card-header');
  const scroller = await list('history').elementHandle();
  await page.waitForFunction((element) => element!.scrollHeight > 40_000, scroller);
  await card.nth(3).focus();
  await page.keyboard.press('End');
  await page.waitForFunction(
    (element) => element!.scrollTop + element!.clientHeight > element!.scrollHeight - 2,
    scroller,
  );
  await page.keyboard.press('Enter');
  assert.equal(await list('history').locator('[aria-expanded=true]').count(), 0, 'no other card was meant');
  await page.keyboard.press('Tab');
  await card.and(page.locator(':focus')).waitFor();
});

test('after a job has left the queue, the rows that scroll into view do not glide there', async () => {
  await page.getByTestId('prints-segment-queue').click();
  await job('Gearbox').first().click();
  await page.getByTestId('print-action-remove').click();
  await page.getByTestId('confirmation-confirm').click();
  await page.getByTestId('print-action-remove').waitFor({ state: 'detached' });
  const gliding = await list('queue').evaluate(async (element) => {
    const frame = () => new Promise(requestAnimationFrame);
    const glides = () =>
      element
        .getAnimations({ subtree: true })
        .filter(({ playState, animationName }: Animation & { animationName?: string }) =>
          Boolean(playState === 'running' && animationName?.startsWith('REA')),
        ).length;
    while (!element.querySelector('[style*="REA-"]') || glides() > 0) await frame();
    let most = 0;
    while (element.scrollTop < 3000) {
      element.scrollBy(0, 50);
      await frame();
      most = Math.max(most, glides());
    }
    return most;
  });
  assert.equal(gliding, 0);
});
