import assert from 'node:assert/strict';
import { after, before, test } from 'node:test';
import { SERIALS } from '../localcloud/demoData';
import { startApp, type AppUnderTest } from './harness';
import { seePrinter, signIn } from './steps';

let app: AppUnderTest;
before(async () => {
  app = await startApp({ pace: { tickMs: 100, speed: 0 } });
});
after(() => app.stop());

async function openDemo() {
  const { page } = await app.openPage(`/printer?serial=${SERIALS.cielo}`);
  await signIn(page);
  await seePrinter(page, 'Heron');
  return page;
}

test('shows a returning user his printer before any service has answered', async () => {
  const page = await openDemo();
  await page.waitForFunction((serial) => localStorage.getItem('queryCache')?.includes(serial), SERIALS.cielo);
  app.cloud.control.failCalls({ delayMs: 60_000, count: 100 });
  await page.reload();
  await seePrinter(page, 'Heron');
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
  await seePrinter(page, 'Heron');
  assert.equal(control.calls().filter(isRefresh).length, before + 1);
  await page.context().close();
});
