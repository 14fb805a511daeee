import { after, before, test } from 'node:test';
import { startApp, type AppUnderTest } from './harness';
import { seePrinter, signIn, signOut, until } from './steps';

let app: AppUnderTest;
before(async () => {
  app = await startApp({ pace: { tickMs: 100, speed: 0 } });
});
after(() => app.stop());

test('what was known of the printers outlasts one start after another while the service fails', async () => {
  const { control } = app.cloud;
  const { page } = await app.openPage();
  await signIn(page);
  await seePrinter(page, 'Heron');
  await page.waitForFunction(() => localStorage.getItem('queryCache')?.includes('Heron'));
  control.failCalls({ match: '/skyhub/', status: 503, count: Infinity });
  for (let start = 0; start < 2; start += 1) {
    const before = await page.evaluate(() => localStorage.getItem('queryCache'));
    await page.reload();
    await seePrinter(page, 'Heron');
    // The failed refresh has reached the stored cache.
    await page.waitForFunction((old) => localStorage.getItem('queryCache') !== old, before);
  }
  control.clearFaults();
  await page.context().close();
});

test('the sign-out is told to analytics later when nobody there answers', async () => {
  const { control } = app.cloud;
  const { page } = await app.openPage();
  await signIn(page);
  await seePrinter(page, 'Heron');
  control.failCalls({ match: '/analytics/', status: 503, count: Infinity });
  await signOut(page);
  await page.waitForFunction(() => localStorage.getItem('AMP_waiting')?.includes('Logout'));
  await page.reload();
  control.clearFaults();
  await until(() => control.analyticsEvents().some(({ event_type: type }) => type === 'Logout'));
  await page.context().close();
});
