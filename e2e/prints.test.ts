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
