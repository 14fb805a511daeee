import assert from 'node:assert/strict';
import { after, before, test } from 'node:test';
import type { Page } from 'playwright-core';
import { startApp, type AppUnderTest } from './harness';
import { signIn, signOut } from './steps';
import { swipe } from './touch';

let app: AppUnderTest;
before(async () => {
  app = await startApp({ pace: { tickMs: 100, speed: 0 } });
});
after(() => app.stop());

const heading = (page: Page, text: string) => page.getByRole('heading', { name: text });

/** A finger goes to the left, from the middle of an element. */
async function swipeLeft(page: Page, testId: string) {
  const { x, y, width, height } = (await page.getByTestId(testId).boundingBox())!;
  const from = [x + width / 2, y + height / 2] as const;
  await swipe(page, from, [from[0] - 150, from[1]]);
}

/** The controls that the Tab key reaches, once around. */
async function reachable(page: Page) {
  const seen = new Set<string>();
  for (;;) {
    await page.keyboard.press('Tab');
    const id = await page.evaluate(() => document.activeElement?.getAttribute('data-testid') ?? 'page');
    if (seen.has(id)) return [...seen].filter((name) => name !== 'page').toSorted();
    seen.add(id);
  }
}

test('welcome, sign-in and guide come once, in this order, and the account brings the guide back', async () => {
  app.cloud.control.failCalls({ match: '/videos/', status: 503, count: 3 });
  const { page } = await app.openPage('/', { isFirstStart: true });
  await heading(page, 'Monitor from').waitFor();
  assert.deepEqual(await reachable(page), ['get-started-button', 'welcome-skip-chip']);
  await swipeLeft(page, 'get-started-button');
  await heading(page, 'Stay in').waitFor();
  await swipeLeft(page, 'next-button');
  await heading(page, 'Print on your').waitFor();
  await page.getByTestId('next-button').click();
  await page.getByTestId('login-back-button').click();
  await heading(page, 'Monitor from').waitFor();
  await page.keyboard.press('Escape');

  await signIn(page);
  await heading(page, 'Bottom Tabs').waitFor();
  await page.getByTestId('printer-page').waitFor();
  assert.deepEqual(await reachable(page), ['guide-next-button', 'guide-skip-chip']);
  await page.keyboard.press('Escape');
  await swipeLeft(page, 'app-onboarding-screen');
  await heading(page, 'Header Bar').waitFor();
  await page.getByRole('button', { name: 'Skip' }).click();
  await heading(page, 'Need guidance later?').waitFor();
  await page.keyboard.press('Escape');
  await heading(page, 'Prints Page').waitFor();
  await page.getByTestId('guide-next-button').click();
  await page.getByTestId('guide-next-button').getByText('Close').click();

  await page.getByTestId('account-button').click();
  await page.getByTestId('profile-app-onboarding-row').click();
  await heading(page, 'Bottom Tabs').waitFor();
  await page.keyboard.press('Escape');
  await page.getByTestId('logout-button').waitFor();

  await page.goto(app.url);
  await page.getByTestId('printer-page').waitFor();
  assert.equal(await page.getByTestId('guide-tray').count(), 0);
  await signOut(page);
  await signIn(page, { username: 'guest', password: 'guest-guest' });
  await page.getByTestId('printer-page').waitFor();
  assert.equal(await page.getByTestId('guide-tray').count(), 0);
});
