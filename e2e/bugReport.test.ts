import assert from 'node:assert/strict';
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
    [1, 2, 1, 2, 1, 2, 1, 2].forEach((force, index) => {
      const accelerationIncludingGravity = { x: 0, y: force * 9.81, z: 0 };
      const reading = new DeviceMotionEvent('devicemotion', { accelerationIncludingGravity });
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
  assert.equal(page.context().pages().length, 1);

  await page.getByTestId('confirmation-cancel').click();
  await page.getByRole('dialog').waitFor({ state: 'detached' });
  const opened = page.context().waitForEvent('page');
  await shake(page, 20_000);
  const form = new URL((await opened).url());
  assert.equal(form.pathname, '/surveys/app-bug');
  assert.deepEqual(JSON.parse(form.searchParams.get('Q_PopulateResponse') ?? ''), {
    QID4: 'demo@example.com',
    QID2: '2',
    QID3: '1.0.0',
  });
});
