/*
 * Checks the two ways to report a fault from the profile screen: the form that a shake opens, and
 * the debug log saved as a file. The shakes are made up of motion events sent to the page's
 * window.
 */
import assert from 'node:assert/strict';
import { readFile } from 'node:fs/promises';
import { after, before, test } from 'node:test';
import type { Page } from 'playwright-core';
import { startApp, type AppUnderTest } from './harness';
import { signIn } from './steps';

let app: AppUnderTest;
before(async () => {
  app = await startApp();
});
after(() => app.stop());

/** Four jolts of twice the force of gravity, with the phone at rest in between. */
function shake(page: Page, atMs: number) {
  return page.evaluate((start) => {
    // Readings come 100 ms apart, alternating between one and two g. With a start of 10 000 the
    // jolts lie at 10 100, 10 300, 10 500 and 10 700.
    [1, 2, 1, 2, 1, 2, 1, 2].forEach((force, index) => {
      const accelerationIncludingGravity = { x: 0, y: force * 9.81, z: 0 };
      const reading = new DeviceMotionEvent('devicemotion', { accelerationIncludingGravity });
      // An event's timeStamp can't be assigned, so a property of its own covers the inherited one.
      window.dispatchEvent(Object.defineProperty(reading, 'timeStamp', { value: start + 100 * index }));
    });
  }, atMs);
}

test('who shakes the phone gets the form for faults, filled in, but not over an open question', async () => {
  const { page } = await app.openPage('/profile');
  await signIn(page);
  await page.getByTestId('logout-button').click();
  await page.getByTestId('confirmation-cancel').waitFor();
  await shake(page, 10_000);
  assert.equal(await page.getByTestId('internal-browser').count(), 0);

  await page.getByTestId('confirmation-cancel').click();
  // A question that is still closing could count as open and swallow the next shake.
  await page.getByRole('dialog').waitFor({ state: 'detached' });
  await shake(page, 20_000);
  const form = page.frameLocator('[data-testid=web-page]');
  assert.deepEqual(JSON.parse(await form.locator('pre').innerText()), { QID2: '2', QID3: '1.0.0' });
  assert(!page.url().includes('demo'), 'who the user is stands in no address');

  await shake(page, 30_000);
  await page.getByTestId('internal-browser-close').click();
  await page.getByTestId('logout-button').waitFor();
  assert.equal(await page.getByTestId('internal-browser').count(), 0, 'a shake in the browser opens no second one');
});

test('the debug log is saved as a file that names nobody, and the app goes on', async () => {
  const { page } = await app.openPage('/profile');
  // A refused login comes first, so that the log has had a wrong password to leak.
  await signIn(page, { username: 'demo', password: 'mistyped-secret' });
  await page.getByTestId('login-error').waitFor();
  await signIn(page);
  // The wait starts before the click, or a quick download could be missed.
  const download = page.waitForEvent('download');
  await page.getByTestId('profile-export-debug-logs-row').click();
  const report = await readFile(await (await download).path(), 'utf8');
  assert.match(report, /GET \/skyhub\/v1\/my\/user\/ → 200/);
  assert.doesNotMatch(report, /demo|Dana|Moore|mistyped|eyJ/i);
  await page.getByTestId('profile-appearance-row').click();
  await page.getByTestId('appearance-screen').waitFor();
});
