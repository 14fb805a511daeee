/*
 * Prepares events, invitations and faults in the cloud and checks what the notifications screen,
 * the toasts and the printer page make of them. `openNotifications` signs a user in and goes to
 * the last tab, and `control.calls()` tells how often the app has asked or written. The tests
 * share one cloud, whose events and invitations last beyond a test, so a change in their order can
 * change what a list shows. Where faults are set for many calls, they are cleared before the
 * retry.
 */
import assert from 'node:assert/strict';
import { after, before, test } from 'node:test';
import type { Page } from 'playwright-core';
import { SERIALS } from '../localcloud/demoData';
import { startApp, type AppUnderTest } from './harness';
import { GUEST, signIn, signInForPushes, stopClock, until } from './steps';

let app: AppUnderTest;
before(async () => {
  app = await startApp({ pace: { tickMs: 0, speed: 0 } });
});
after(() => app.stop());

/**
 * The tab is taken as the last one and not by a fixed number.
 */
const toNotifications = (page: Page) =>
  page
    .getByTestId(/^main-tab-\d$/)
    .last()
    .click();

/**
 * Without a user, `signIn` takes the account that it uses by default.
 */
const openNotifications = async (user?: typeof GUEST) => {
  const { page } = await app.openPage();
  await signIn(page, user);
  await toNotifications(page);
  return page;
};

// It comes first: after the events of others, older ones could be of a later day, and stand above.
test('what is read stays where it is when new events come', async () => {
  const { control } = app.cloud;
  // The date puts this event below the twelve that follow, so its card lies down in the list and
  // there is something to scroll past.
  const threeHoursAgo = new Date(Date.now() - 3 * 3_600_000).toISOString();
  control.addEvents({ type: 'PRINT_ABORTED', serial: SERIALS.cielo, created_at: threeHoursAgo });
  control.addEvents({ type: 'PRINT_ERROR', serial: SERIALS.cielo, count: 12 });
  const page = await openNotifications();
  const list = page.getByTestId('notifications-list');
  const scrolled = () => list.evaluate((element) => element.scrollTop);
  const card = page.getByTestId('notification-card').filter({ hasText: 'has been aborted', visible: true }).first();
  await page.getByTestId('notification-card').first().waitFor();
  await list.evaluate((element) => (element.scrollTop = 1000));
  // The place of the card on the screen is what the reader notices, so this is compared and not
  // the scroll position.
  const top = (await card.boundingBox())!.y;
  const before = await scrolled();
  for (let added = 0; added < 3; added++) control.addEvents({ type: 'PRINT_PAUSED', serial: SERIALS.cielo });
  // Makes the app look for news now, as when the user comes back to it.
  await page.evaluate(() => window.dispatchEvent(new Event('visibilitychange')));
  // New cards above push the others down unless the list scrolls by the same amount. The change of
  // the scroll position is therefore the sign that they have arrived.
  while ((await scrolled()) === before) await page.evaluate(() => new Promise(requestAnimationFrame));
  // If three new cards of 80 pixels come in, the list has to scroll by 240 for this to hold.
  assert.equal((await card.boundingBox())!.y, top);
  await page.context().close();
});

test('who accepts an invitation sees the printers of the group', async () => {
  const page = await openNotifications(GUEST);
  await page.getByTestId('group-invitation-accept').click();
  await page.getByText('Joined Lab').waitFor();
  await page.getByTestId('group-invitation-banner').waitFor({ state: 'detached' });
  await page.getByTestId('notifications-segment-all').click();
  await page.getByTestId('notifications-filter').click();
  // The filter offers this printer only once the app knows the printers of the group, so its
  // choice is the sign that they were loaded.
  await page.getByTestId(`notif-filter-printer-${SERIALS.brio}`).waitFor();
  await page.context().close();
});

test('an invitation that another phone has answered goes, and a lost reply is no failure', async () => {
  const { control } = app.cloud;
  control.invite({ group: '3' });
  // Both pages show the open invitation before either answers, so the first one holds a state that
  // is out of date when it accepts.
  const [page, otherPhone] = [await openNotifications(GUEST), await openNotifications(GUEST)];
  await page.getByTestId('group-invitation-banner').waitFor();
  await otherPhone.getByTestId('group-invitation-decline').click();
  await otherPhone.getByText('Invitation declined').waitFor();
  await page.getByTestId('group-invitation-accept').click();
  await page.getByText(/^This invitation is no longer open/).waitFor();
  // The message alone is not enough: the banner must be gone with it, or the user could try again
  // in vain.
  assert.equal(await page.getByTestId('group-invitation-banner').count(), 0);

  control.invite({ group: '3' });
  // The service carries the acceptance out, but the app does not hear of it. What follows must not
  // look like a failure to the user.
  control.failCalls({ match: 'PUT /skyhub/v1/my/invites/', loseReply: true });
  // The page gets the second invitation by starting again, which leads away from the
  // notifications, so the tab is chosen once more.
  await page.reload();
  await toNotifications(page);
  await page.getByTestId('group-invitation-accept').click();
  // the browser itself may repeat the request, and hear that it is too late
  await page.getByText(/^Joined Night shift|you are a member of Night shift/).waitFor();
  await page.getByTestId('group-invitation-banner').waitFor({ state: 'detached' });
  await page.context().close();
  await otherPhone.context().close();
});

test('a filter finds what lies many pages back, and a card leads to its print', async () => {
  const { control } = app.cloud;
  control.addEvents({ type: 'PRINT_FINISHED', serial: SERIALS.cieloMax });
  // The finished print was added before these hundred errors and therefore lies behind all of
  // them.
  control.addEvents({ type: 'PRINT_ERROR', serial: SERIALS.cielo, count: 100 });
  const page = await openNotifications();
  await page.getByTestId('notifications-segment-all').click();
  await page.getByTestId('notifications-filter').click();
  // the service knows no filter for two printers
  await page.getByTestId(`notif-filter-printer-${SERIALS.cieloMax}`).click();
  // With the second printer chosen, the app itself has to go through page after page to find what
  // fits.
  await page.getByTestId(`notif-filter-printer-${SERIALS.offline}`).click();
  // The count is high enough that repeated tries of the app fail as well.
  control.failCalls({ match: 'GET /skyhub/v1/my/events/', status: 503, count: 100 });
  await page.getByTestId('notif-filter-tray-apply').click();
  const retry = page.getByTestId('notifications-more-failed-retry');
  await retry.waitFor();
  // The search broke off, so the app does not know whether there is anything and must not say that
  // there is nothing.
  assert.equal(await page.getByTestId('notifications-empty').count(), 0);
  control.clearFaults();
  await retry.click();
  const card = page.getByTestId('notification-card').filter({ hasText: 'has successfully completed' }).first();
  await card.getByTestId('notification-card-header').click();
  await card.getByTestId('print-job-details').click();
  await page.getByTestId('print-detail-screen').waitFor();
  const marks = () => control.calls().filter(({ method, path }) => method === 'PUT' && path.endsWith('/events/'));
  // Waits for the first such call and then counts: opening the card and its print must not lead to
  // two.
  await until(() => marks().length > 0);
  assert.equal(marks().length, 1);
  await page.context().close();
});

test('who opens the notifications before his printers are known is not told that he has none', async () => {
  const { control } = app.cloud;
  // The answer is an error and not an empty list, and the two must not look alike on the screen.
  control.failCalls({ match: 'GET /skyhub/v1/my/printers/', status: 404, count: 100 });
  const { page } = await app.openPage('/notifications');
  await signIn(page, GUEST);
  await page.getByTestId('notifications-failed').waitFor();
  assert.equal(await page.getByTestId('notifications-empty').count(), 0);
  await page.getByTestId('notifications-segment-all').click();
  await page.getByTestId('notifications-filter').click();
  // the home below says so, too
  await page.getByText('Something went wrong').nth(1).waitFor();
  await page.getByTestId('notif-filter-tray-apply').click();
  // Comes back from the other segment to see that the failure still stands and has not turned into
  // an empty list.
  await page.getByTestId('notifications-segment-current').click();
  await page.getByTestId('notifications-failed').waitFor();
  // The faults go first, so that the retry is the first request to succeed.
  control.clearFaults();
  await page.getByTestId('notifications-retry').click();
  await page.getByTestId('notification-card').first().waitFor();
  await page.context().close();
});

test('pushes come to whoever is signed in, and lead to their print', async () => {
  const { control } = app.cloud;
  const { page } = await app.openPage('/', {
    // the headless browser would refuse whatever the user allows
    prepare: (opened) => opened.addInitScript('Notification = { permission: "granted" }'),
  });
  // The count runs on through the whole test: one for the first user, two once the next has
  // registered.
  const registrations = () => control.calls().filter(({ path }) => path.endsWith('/push-tokens/')).length;
  await signInForPushes(page);
  // A push can reach the page only after it has registered, so the event must not be added
  // earlier.
  await until(() => registrations() === 1);
  const toast = page.getByTestId('toast');
  await page.getByTestId('account-button').click();
  control.addEvents({ type: 'PRINT_ERROR', serial: SERIALS.cielo });
  await toast.getByText('has stopped with an error').waitFor();
  await page.getByTestId('logout-button').click();
  await page.getByTestId('confirmation-confirm').click();
  await page.getByTestId('sign-in-button').waitFor();
  assert.equal(await toast.count(), 0, 'what was told to one user is not for the next');
  await signInForPushes(page, GUEST);
  await until(() => registrations() === 2);
  // This event concerns a printer that the guest does not have, and it is sent before the one that
  // is his. When his toast is there, a wrong one would have had its chance, too.
  control.addEvents({ type: 'PRINT_ERROR', serial: SERIALS.cielo });
  control.addEvents({ type: 'PRINT_FINISHED', serial: SERIALS.cieloMax });
  await toast.getByText('has successfully completed').waitFor();
  // One toast, not two: the error on the other user's printer was not shown.
  assert.equal(await toast.count(), 1);
  await toast.click();
  await page.getByTestId('print-detail-screen').waitFor();
  await page.context().close();
});

test('what happens without a push comes by itself, and nobody asks for it twice', async () => {
  const { control } = app.cloud;
  // The clock is installed before the app loads, so that all its timers can be moved on by the
  // test.
  const { page } = await app.openPage('/', { prepare: (opened) => opened.clock.install() });
  const asked = (path: string) => control.calls().filter((call) => call.method === 'GET' && call.path.includes(path));
  await signIn(page, { username: 'newcomer', password: 'newcomer' });
  await page.getByTestId('empty-add-printer-button').waitFor();
  // The first question for invitations has to be over before there is one, or it would find it and
  // prove nothing about later asking.
  await until(() => asked('/my/invites/').length > 0);
  await stopClock(page);
  control.invite({ username: 'newcomer', group: '3' });
  // Half a minute passes at once on the page's clock. The app must ask again within it, as no push
  // tells of the invitation.
  await page.clock.runFor(30_000);
  await page.clock.resume();
  await page.getByTestId('group-invitation-accept').click();
  // The printer of the group shows up without a reload.
  await page.getByTestId('printer-name').getByText('Robin').waitFor();

  await toNotifications(page);
  await page.getByTestId('notification-card').first().waitFor();
  await page.getByTestId('main-tab-1').click();
  control.addEvents({ type: 'PRINT_ABORTED', serial: SERIALS.nook });
  await stopClock(page);
  // Read while the clock stands, so no timer can add a request between this count and the minute
  // that follows.
  const before = asked('/my/events/').length;
  await page.clock.runFor(60_000);
  // The timers have fired by now, but a request takes real time to reach the cloud.
  await until(() => asked('/my/events/').length > before);
  // One more and no more: from 4 requests it may go to 5, although a whole minute has passed and
  // more than one part of the app could want the events.
  assert.equal(asked('/my/events/').length, before + 1);
  // With the clock still standing, the app could not go on as usual for the last steps.
  await page.clock.resume();
  await toNotifications(page);
  await page.getByTestId('notification-card').getByText('has been aborted').first().waitFor();
  await page.context().close();
});
