/*
 * Breaks the browser's IndexedDB in two ways, or clears the site's data, and checks that the user
 * can log in again each time. The tests share one app, but each closes its browser context at the
 * end.
 */
import assert from 'node:assert/strict';
import { after, before, test } from 'node:test';
import { startApp, type AppUnderTest } from './harness';
import { signIn } from './steps';

let app: AppUnderTest;
before(async () => {
  app = await startApp({ pace: { tickMs: 100, speed: 0 } });
});
after(() => app.stop());

/**
 * These functions are run inside the page, so they can use nothing from this module.
 */
const BROKEN = {
  'fails at once': () => {
    IDBFactory.prototype.open = () => {
      throw new Error('The disk is broken');
    };
  },
  'never answers': () => {
    // The request is an empty object that fires neither success nor error, so whoever waits for it
    // waits forever.
    IDBFactory.prototype.open = () => ({}) as IDBOpenDBRequest;
  },
};

for (const [how, breakStorage] of Object.entries(BROKEN)) {
  test(`a device whose secure storage ${how} says so, and lets its user log in anew all the same`, async () => {
    const { page } = await app.openPage();
    await signIn(page);
    const printer = page.getByTestId('printer-name');
    await printer.waitFor();
    // Takes effect from the next load on, so the first login still meets a working database.
    await page.addInitScript(breakStorage);
    await page.reload();
    await page.getByText("Can't restore your login").waitFor({ timeout: 8000 });

    await page.clock.install();
    await page.getByTestId('session-unavailable-logout').click();
    // Runs the page's timers ahead in half seconds, so the test need not sit through the app's
    // waits.
    while (!(await page.getByTestId('sign-in-button').isVisible())) await page.clock.runFor(500);
    await signIn(page);
    while (!(await printer.isVisible())) await page.clock.runFor(500);
    const calls = app.cloud.control.calls().filter(({ path }) => path.startsWith('/skyhub/'));
    assert.ok(calls.length > 0 && calls.every(({ status }) => status < 400));
    await page.context().close();
  });
}

test("who clears the site's data while the app is open can log in again, and stays so", async () => {
  const { page } = await app.openPage();
  await signIn(page);
  await page.getByTestId('printer-name').waitFor();
  const devTools = await page.context().newCDPSession(page);
  await devTools.send('Storage.clearDataForOrigin', { origin: new URL(app.url).origin, storageTypes: 'all' });
  await signIn(page);
  await page.getByTestId('printer-name').waitFor();
  await page.reload();
  await page.getByTestId('printer-name').waitFor();
  await page.context().close();
});
