/*
 * Signs in one user after another in the same browser and checks that nothing of the first reaches
 * the second. `ENDS` holds the ways in which a session can end, and the loop makes one test of
 * each: it looks at storage, address and broker connection after the end, then at the printers of
 * the guest. The last test keeps an answer on its way across the change of user.
 */
import assert from 'node:assert/strict';
import { after, before, test } from 'node:test';
import type { Page, Response } from 'playwright-core';
import { SERIALS } from '../localcloud/demoData';
import { startApp, type AppUnderTest } from './harness';
import { GUEST, holdCalls, seePrinter, signIn, signOut, until } from './steps';

let app: AppUnderTest;
before(async () => {
  app = await startApp({ pace: { tickMs: 100, speed: 0 } });
});
after(() => app.stop());

/**
 * This runs inside the page through `evaluate`, so it can use nothing from this module.
 */
function whatIsStored() {
  // Under its own keys the analytics client keeps what it has not sent yet.
  const items = Object.entries({ ...localStorage, ...sessionStorage }).filter(([key]) => !key.startsWith('AMP_'));
  return JSON.stringify(items);
}

/** Without the record of the user the app has to ask for it, six times, before it offers a way out. */
async function startWithoutService(page: Page) {
  // With the cached record in place the app could start without asking the service.
  await page.evaluate(() => localStorage.removeItem('userCache'));
  app.cloud.control.failCalls({ match: '/my/user/', status: 503, count: 6 });
  // The clock is replaced before the reload, so that the timers which the app sets at its start
  // are already under control.
  await page.clock.install();
  await page.reload();
  const way = page.getByTestId('session-unavailable-logout');
  // The pauses between the tries pass one second at a time on the page's clock, without being
  // waited for in real time, until the button shows.
  while (!(await way.isVisible())) await page.clock.runFor(1000);
  // Time has to run again before the click, as the sign-out may need timers of its own.
  await page.clock.resume();
  await way.click();
}

const ENDS: Record<string, (page: Page) => Promise<void>> = {
  'a sign-out': signOut,
  'a refused refresh token': async (page) => {
    // Revoking alone changes nothing on the screen; the reload makes the app meet the refusal.
    app.cloud.control.revokeTokens();
    await page.reload();
  },
  'a sign-out while the service is away': startWithoutService,
};

const isPut = (response: Response) => response.request().method() === 'PUT';

for (const [end, endSession] of Object.entries(ENDS)) {
  test(`${end} leaves nothing of one user to the next, who gets a link of his own`, async () => {
    const { page } = await app.openPage(`/printer?serial=${SERIALS.cielo}`);
    await signIn(page);
    await seePrinter(page, 'Heron');
    await endSession(page);
    await page.getByTestId('sign-in-button').waitFor();
    // The pattern ignores case and looks for traces of the first user and his printer in both
    // storages.
    assert.doesNotMatch(await page.evaluate(whatIsStored), /demo|Dana|Heron|CIEL/i);
    // The bare address matters: had the link to the first user's printer remained, the next
    // sign-in would follow it.
    assert.equal(page.url(), `${app.url}/`);
    await until(() => app.cloud.control.brokerConnections() === 0);

    await signIn(page, GUEST);
    await seePrinter(page, 'Otter');
    // Exactly one connection: the guest has his own, and none of the first user's has come back.
    await until(() => app.cloud.control.brokerConnections() === 1);
    await page.getByTestId('printer-name').click();
    const rows = page.getByTestId(/^printer-list-item-[A-Z]/);
    await rows.first().waitFor();
    // The guest has three printers; a row left over from the first user would make it more.
    assert.equal(await rows.count(), 3);
    await page.context().close();
    // The cloud is shared by the tests, so the next one must not start while this connection still
    // counts.
    await until(() => app.cloud.control.brokerConnections() === 0);
  });
}

test('an answer that comes after the sign-out says nothing to the next user', async () => {
  const { page } = await app.openPage();
  await signIn(page, GUEST);
  await page
    .getByTestId(/^main-tab-\d$/)
    .last()
    .click();
  const letAnswerCome = await holdCalls(page, 'PUT /my/invites/');
  // The app also reads from this address, so the method has to be checked to catch the answer to
  // the acceptance.
  const answer = page.waitForResponse((response) => response.url().includes('/my/invites/') && isPut(response));
  await page.getByTestId('group-invitation-accept').click();
  await page.getByTestId('main-tab-0').click();
  // The acceptance is still unanswered here; it is let through only after the next user has his
  // printer on the screen.
  await signOut(page);
  await signIn(page);
  await seePrinter(page, 'Heron');
  letAnswerCome();
  await (await answer).finished();
  // Two frames give the app time to draw what the answer brings. Counted at once, the toasts could
  // be none merely because it was too early.
  await page.evaluate(() => new Promise((resolve) => requestAnimationFrame(() => requestAnimationFrame(resolve))));
  assert.equal(await page.getByTestId('toast').count(), 0);
  await page.context().close();
});
