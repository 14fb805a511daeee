import assert from 'node:assert/strict';
import { after, before, test } from 'node:test';
import type { Page } from 'playwright-core';
import { SERIALS } from '../localcloud/demoData';
import type { SceneName } from '../localcloud/printers/scenes';
import { signIn, signOut, startApp, type AppUnderTest } from './harness';

const serial = SERIALS.cielo;

let app: AppUnderTest;
/** One page for all tests, on a clock that they can move on. */
let page: Page;

before(async () => {
  app = await startApp({ pace: { tickMs: 100, speed: 0 } });
  ({ page } = await app.openPage(`/printer?serial=${serial}`));
  await page.clock.install();
  await signIn(page);
});
after(() => app.stop());

const setScene = (scene: SceneName) => app.cloud.control.printerScene({ serial, scene });
const seeStatus = (status: string) => page.getByTestId('printer-status').getByText(status).waitFor();
/** Beside a state that is not live stands its age. */
const age = () => page.getByTestId('hero-age').getByText('Last updated');

async function until(holds: () => boolean) {
  while (!holds()) await new Promise((resolve) => setTimeout(resolve, 10));
}

const OUTAGES = {
  'the broker is down': {
    begin: () => app.cloud.control.broker({ state: 'down' }),
    end: () => app.cloud.control.broker({ state: 'up' }),
    notice: 'Live printer data is unavailable',
  },
  'the phone is offline': {
    begin: () => page.context().setOffline(true),
    end: () => page.context().setOffline(false),
    notice: 'No internet connection',
  },
};

for (const [outage, { begin, end, notice }] of Object.entries(OUTAGES)) {
  test(`calls a state old while ${outage}, and takes the newest one afterwards`, async () => {
    setScene('printing');
    await seeStatus('PRINTING');
    await begin();
    await page.clock.runFor(5000);
    await age().waitFor();
    assert.ok(await page.getByTestId('printer-controls-pause').isDisabled());
    await page.clock.runFor(10_000);
    await page.getByText(notice).waitFor();

    setScene('paused');
    await end();
    await page.clock.runFor(30_000);
    await seeStatus('PAUSED');
    await age().waitFor({ state: 'hidden' });
    await page.getByText(notice).waitFor({ state: 'hidden' });
  });
}

test('holds no link in the pocket, and is live at once when the user returns', async () => {
  const show = (visibility: 'visible' | 'hidden') =>
    page.evaluate((state) => {
      Object.defineProperty(document, 'visibilityState', { configurable: true, value: state });
      document.dispatchEvent(new Event('visibilitychange'));
    }, visibility);

  setScene('printing');
  await seeStatus('PRINTING');
  await show('hidden');
  await page.clock.runFor(15_000);
  await until(() => app.cloud.control.brokerConnections() === 0);
  setScene('paused');
  await show('visible');
  await seeStatus('PAUSED');
});

test('starts a print once when the link is cut before the reply', async () => {
  const { control } = app.cloud;
  const starts = () => control.printerRequests({ serial }).filter(({ request }) => request.endsWith('start_job'));
  setScene('readyWithQueue');
  control.failRequests({ serial, request: 'start_job', loseReply: true });
  await page.getByTestId('printer-controls-start').click();
  await until(() => starts().length > 0);
  control.cutBroker();
  await page.clock.runFor(30_000);
  await page.getByTestId('printer-controls-abort').waitFor();
  assert.deepEqual(
    starts().map(({ outcome }) => outcome),
    ['done'],
  );
  assert.equal(await page.getByTestId('toast').count(), 0);
});

test('gives the next user a link of his own', async () => {
  const { control } = app.cloud;
  await signOut(page);
  await until(() => control.brokerConnections() === 0);
  await signIn(page, { username: 'guest', password: 'guest-guest' });
  await seeStatus('READY TO PRINT');
  assert.equal(control.brokerConnections(), 1);
});
