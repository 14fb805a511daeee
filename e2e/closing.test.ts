/*
 * Checks presses that arrive while something is closing or opening: a question, a tray and a
 * notice. Taps go to points on the screen and keys to the focus, mostly without waiting, since a
 * wait would let the movement end before the second press.
 */
import assert from 'node:assert/strict';
import { after, before, test } from 'node:test';
import type { Page } from 'playwright-core';
import { startApp, type AppUnderTest } from './harness';
import { settle, signIn } from './steps';
import { placeOf } from './touch';

let app: AppUnderTest;
before(async () => {
  app = await startApp();
});
after(() => app.stop());

async function askToLogOut() {
  const { page } = await app.openPage();
  await signIn(page);
  await page.getByTestId('account-button').click();
  await page.getByTestId('logout-button').click();
  await page.getByRole('dialog', { name: 'Log Out' }).waitFor();
  return page;
}

/** The question has gone, and neither it nor the button below it took another press. */
async function expectOnlyClosed(page: Page) {
  await page.getByRole('dialog').waitFor({ state: 'detached' });
  assert(await page.getByTestId('logout-button').isVisible());
}

test('a second touch beside "Cancel" does not answer the question that is closing', async () => {
  const page = await askToLogOut();
  // Measured before "Cancel" is tapped, so that nothing delays the second tap while the question
  // closes.
  const yes = await placeOf(page.getByTestId('confirmation-confirm'));
  await page.touchscreen.tap(...(await placeOf(page.getByTestId('confirmation-cancel'))));
  await page.touchscreen.tap(...yes);
  await expectOnlyClosed(page);
});

test('Enter right after Escape does not answer the question either', async () => {
  const page = await askToLogOut();
  // With the focus on the confirming button, an Enter that still got through would log the user
  // out.
  await page.getByTestId('confirmation-confirm').focus();
  await page.keyboard.press('Escape');
  await page.keyboard.press('Enter');
  await expectOnlyClosed(page);
});

test('a tray that is closed while it opens, or asked for while it closes, opens', async () => {
  const { page } = await app.openPage();
  await signIn(page);
  await page.getByTestId('timelapses-button').click();
  const sort = page.getByTestId('timelapses-sort-tag');
  const close = page.getByTestId('timelapse-sort-tray-close');
  // Each round lets the tray open for one frame more, from 1 to 10, so Escape meets it at ten
  // different stages.
  for (let frames = 1; frames <= 10; frames += 1) {
    await sort.press('Enter');
    await page.evaluate(async (count) => {
      for (let frame = 0; frame < count; frame += 1) await new Promise(requestAnimationFrame);
    }, frames);
    await page.keyboard.press('Escape');
    await settle(page, 200);
    await close.waitFor({ state: 'detached' });
    await sort.press('Enter');
    // Waits until the tray is open and at rest, so that the next Escape starts a closing from the
    // full height.
    await close.click({ trial: true });
    await page.keyboard.press('Escape');
    // Asks for the tray at once, while it is still closing; the click on its close button below
    // succeeds only if it came back.
    await sort.press('Enter');
    await settle(page);
    await close.click();
    await close.waitFor({ state: 'detached' });
  }
});

test('a touch that closes a notice, and one that comes too late for it, press nothing below', async () => {
  const { page } = await app.openPage();
  await signIn(page);
  // The place is taken before the notice covers the button, and both taps then aim at it.
  const account = await placeOf(page.getByTestId('account-button'));
  await page.context().setOffline(true);
  // The notice must lie still and take presses before the first tap, or that tap would reach the
  // button below.
  await page.getByTestId('toast').click({ trial: true });
  await page.touchscreen.tap(...account);
  await page.touchscreen.tap(...account);
  await page.getByTestId('toast').waitFor({ state: 'detached' });
  assert.equal(await page.getByTestId('logout-button').count(), 0);
});
