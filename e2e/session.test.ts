import assert from 'node:assert/strict';
import { after, before, test } from 'node:test';
import type { Page } from 'playwright-core';
import { SERIALS } from '../localcloud/demoData';
import { signIn, signOut, startApp, type AppUnderTest } from './harness';

const GUEST = { username: 'guest', password: 'guest-guest' };

let app: AppUnderTest;
before(async () => {
  app = await startApp({ pace: { tickMs: 100, speed: 0 } });
});
after(() => app.stop());

const printerName = (page: Page, name: string) => page.getByTestId('printer-name').getByText(name);

async function openDemo() {
  const { page } = await app.openPage(`/printer?serial=${SERIALS.cielo}`);
  await signIn(page);
  await printerName(page, 'Heron').waitFor();
  return page;
}

function whatIsStored() {
  // Under its own keys the analytics client keeps what it has not sent yet.
  const items = Object.entries({ ...localStorage, ...sessionStorage }).filter(([key]) => !key.startsWith('AMP_'));
  return JSON.stringify(items);
}

/** Without the record of the user the app has to ask for it, six times, before it offers a way out. */
async function startWithoutService(page: Page) {
  await page.evaluate(() => localStorage.removeItem('userCache'));
  app.cloud.control.failCalls({ match: '/my/user/', status: 503, count: 6 });
  await page.clock.install();
  await page.reload();
  const way = page.getByTestId('session-unavailable-logout');
  while (!(await way.isVisible())) await page.clock.runFor(1000);
  await page.clock.resume();
  await way.click();
}

const ENDS: Record<string, (page: Page) => Promise<void>> = {
  'a sign-out': signOut,
  'a refused refresh token': async (page) => {
    app.cloud.control.revokeTokens();
    await page.reload();
  },
  'a sign-out while the service is away': startWithoutService,
};

for (const [end, endSession] of Object.entries(ENDS)) {
  test(`${end} leaves nothing of one user to the next`, async () => {
    const page = await openDemo();
    await endSession(page);
    await page.getByTestId('sign-in-button').waitFor();
    assert.doesNotMatch(await page.evaluate(whatIsStored), /demo|Dana|Heron|CIEL/i);
    assert.equal(page.url(), `${app.url}/`);

    await signIn(page, GUEST);
    await printerName(page, 'Otter').click();
    const rows = page.getByTestId(/^printer-row-/);
    await rows.first().waitFor();
    assert.equal(await rows.count(), 2);
    await page.context().close();
  });
}

test('shows a returning user his printer before any service has answered', async () => {
  const page = await openDemo();
  await page.waitForFunction((serial) => localStorage.getItem('queryCache')?.includes(serial), SERIALS.cielo);
  app.cloud.control.failCalls({ delayMs: 60_000, count: 100 });
  await page.reload();
  await printerName(page, 'Heron').waitFor();
  app.cloud.control.clearFaults();
  await page.context().close();
});

test('renews a token once for all calls that it fails, also for one that hears of it late', async () => {
  const page = await openDemo();
  await page.evaluate(() => localStorage.removeItem('queryCache'));
  const { control } = app.cloud;
  const isRefresh = ({ path }: { path: string }) => path.includes('/token/refresh/');
  const before = control.calls().filter(isRefresh).length;
  control.revokeTokens({ kind: 'access' });
  control.failCalls({ match: '/my/printers/', delayMs: 500 });
  await page.reload();
  await printerName(page, 'Heron').waitFor();
  assert.equal(control.calls().filter(isRefresh).length, before + 1);
  await page.context().close();
});
