/*
 * Checks in a browser where the keyboard focus goes while a button is busy, when a drawer closes,
 * when buttons are replaced or vanish, and from screen to screen, besides the page's title and
 * language. One app serves all the tests and is stopped after the last, while each test opens a
 * page of its own. The looks at the focus are mostly waits, so a focus that arrives late passes
 * and one that never comes fails by running out of time.
 */
import assert from 'node:assert/strict';
import { after, before, test } from 'node:test';
import type { Page } from 'playwright-core';
import { DEMO_SIGN_IN, SERIALS } from '../localcloud/demoData';
import { startApp, type AppUnderTest } from './harness';
import { seeStatus, signIn } from './steps';

let app: AppUnderTest;
before(async () => {
  app = await startApp();
});
after(() => app.stop());

test('a button keeps the focus while it is busy with the press', async () => {
  const { page } = await app.openPage();
  // The answer to the sign-in is held back for a minute, so the button is still busy when the
  // focus is looked at.
  app.cloud.control.failCalls({ match: 'POST /authentication/', delayMs: 60_000 });
  await page.getByTestId('username-input').fill(DEMO_SIGN_IN.username);
  await page.getByTestId('password-input').fill(DEMO_SIGN_IN.password);
  const button = page.getByTestId('sign-in-button');
  await button.press('Enter');
  await page.locator('[data-testid=sign-in-button][aria-busy=true]').waitFor();
  assert(await button.evaluate((element) => element === document.activeElement));
});

test('the drawer takes the keyboard with it, and gives it back', async () => {
  const { page } = await app.openPage();
  await signIn(page);
  await page.getByTestId('printer-name').press('Enter');
  await page.locator('[role=dialog][aria-label="My Printers"]:focus').waitFor();
  await page.getByTestId('drawer-close').press('Enter');
  await page.locator('[data-testid=printer-name]:focus').waitFor();
});

/**
 * With :focus in the selector this waits until the focus has arrived at the element; being visible
 * is not enough.
 */
const seeFocus = (page: Page, testId: string) => page.locator(`[data-testid=${testId}]:focus`).waitFor();
const seeHeading = (page: Page, title: string) => page.locator('h1:focus', { hasText: title }).waitFor();

test('after a refused password the next one can be typed at once', async () => {
  const { page } = await app.openPage();
  await signIn(page, { username: DEMO_SIGN_IN.username, password: 'wrong' });
  await page.getByRole('alert').getByText('Login failed').waitFor();
  await seeFocus(page, 'password-input');
});

test('who commands a print by keyboard keeps his place', async () => {
  const { page } = await app.openPage(`/printer?serial=${SERIALS.cielo}`);
  await signIn(page);
  await page.getByTestId('printer-controls-pause').press('Enter');
  await page.getByTestId('confirmation-confirm').press('Enter');
  await seeFocus(page, 'printer-controls-resume');
  // This key goes to whatever has the focus, with no element named, so the print resumes only if
  // the focus really moved to the new button.
  await page.keyboard.press('Enter');
  await seeFocus(page, 'printer-controls-pause');
  await page.getByTestId('printer-controls-abort').press('Enter');
  await page.getByTestId('confirmation-confirm').press('Enter');
  // the buttons go with the print; what stands there now has the next key
  await seeStatus(page, 'Aborted');
  // The card must be gone before the focus is looked for, or a button that is about to vanish
  // could still satisfy the last wait.
  await page.getByTestId('print-info-card').waitFor({ state: 'detached' });
  await page.locator('[data-testid=printer-page] :focus').waitFor();
});

test('who edits the queue by keyboard comes from row to row, and past a row that goes to the next one', async () => {
  const { page } = await app.openPage(`/printer?serial=${SERIALS.cieloMax}`);
  app.cloud.control.printerLists({ serial: SERIALS.cieloMax, prints: 0, queued: 12 });
  await signIn(page);
  await page.getByTestId('main-tab-0').press('Enter');
  // The \D after the number keeps row 1 from matching rows 10 and 11 too. The locator is resolved
  // anew at each use, so after a removal row(1) finds the job that has moved up.
  const row = (place: number) =>
    page.getByTestId('queue-job-item-header').filter({ hasText: new RegExp(`^${place}\\D`) });
  await row(1).press('Enter');
  await page.getByTestId('print-action-remove').press('Enter');
  await page.getByTestId('confirmation-confirm').press('Enter');
  // Here the focus is on an element around a row's header; while the queue is edited, below, it is
  // on the header itself.
  await page.locator(':focus [data-testid=queue-job-item-header]').waitFor();

  await page.getByTestId('prints-edit').press('Enter');
  await page.getByTestId('queue-edit').waitFor();
  await row(1).focus();
  // Measured once the tray is there, as the limit that the rows are held against.
  const tray = (await page.getByTestId('queue-edit').boundingBox())!;
  // Of 12 queued jobs one has been removed, so Tab leads from row 1 through rows 2 to 11.
  for (let place = 2; place <= 11; place++) {
    await page.keyboard.press('Tab');
    await row(place).and(page.locator(':focus')).waitFor();
    const { y, height } = (await row(place).boundingBox())!;
    // The focused row has to end above the tray: with y 500 and height 80 it ends at 580, which
    // passes if the tray starts at 580 or lower.
    assert(y + height <= tray.y, `row ${place} is hidden`);
  }
  await page.keyboard.press(' ');
  // with nothing chosen any more, the button is switched off
  await page.getByTestId('queue-edit-delete').press('Enter');
  // The button that was pressed can't keep the focus once it is switched off, so the focus must be
  // on something else within the tray.
  await page.locator('[data-testid=queue-edit] :focus:not(button)').waitFor();
});

test('a new screen is read from its heading, which names the page, and the way back leads to the row', async () => {
  const { page } = await app.openPage();
  // The comparison runs in the page, which can't see the test's variables, so the title is handed
  // over as an argument.
  const seeTitle = (title: string) => page.waitForFunction((expected) => document.title === expected, title);
  // the focus waits for the printer's name
  app.cloud.control.failCalls({ match: '/my/printers/', delayMs: 500 });
  await page.getByTestId('username-input').fill(DEMO_SIGN_IN.username);
  await page.getByTestId('password-input').fill(DEMO_SIGN_IN.password);
  await page.getByTestId('password-input').press('Enter');
  await seeFocus(page, 'printer-name');
  await page.getByTestId('account-button').press('Enter');
  await seeHeading(page, 'Account');
  await page.getByTestId('profile-appearance-row').press('Enter');
  await seeHeading(page, 'Appearance');
  await seeTitle('Appearance');
  await page.goBack();
  await seeFocus(page, 'profile-appearance-row');

  await page.getByTestId('profile-language-row').click();
  await page.getByText('Deutsch', { exact: true }).click();
  // The title changes with the language while the same screen stays open, without a reload by the
  // test.
  await seeTitle('Konto');
});

test('the enter key chooses a radio, as it presses a button', async () => {
  const { page, errors } = await app.openPage('/appearance');
  await signIn(page);
  await page.getByTestId('appearance-theme-dark').press('Enter');
  await page.locator('[data-testid=appearance-theme-dark][aria-checked=true]').waitFor();
  assert.deepEqual(errors, []);
});

test('the page says in which language it is written', async () => {
  const { page } = await app.openPage('/', { locale: 'de-DE' });
  await page.locator('html[lang=de]').waitFor();
});
