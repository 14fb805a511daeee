/*
 * Opens the app at different addresses and checks which screen comes up, before and after the
 * sign-in and after a reload. The tests share one app, and each opens a page of its own and signs
 * in there. Where a test compares `errors` with an empty list, it does so at its end, so that the
 * whole walk counts.
 */
import assert from 'node:assert/strict';
import { after, before, test } from 'node:test';
import { SERIALS } from '../localcloud/demoData';
import { startApp, type AppUnderTest } from './harness';
import { ROUTE_SCREENS, seeScreen } from './screens';
import { choosePrinter, holdCalls, seePrinter, signIn } from './steps';

let app: AppUnderTest;
before(async () => {
  app = await startApp({ pace: { tickMs: 100, speed: 0 } });
  // A page that is left while it renews its tokens would lose the new ones.
  app.cloud.control.tokens({ rotateRefreshTokens: false });
});
after(() => app.stop());

test('a link that waited for the sign-in opens its screen, which stays while printers and broker load', async () => {
  const { page, errors } = await app.openPage('/profile');
  // The answer with the printers is held back until `letPrintersCome` is called, so the profile is
  // open before the app knows any printer.
  const letPrintersCome = await holdCalls(page, 'GET /my/printers/');
  await signIn(page);
  await page.getByTestId('logout-button').click();
  const question = page.getByTestId('confirmation-confirm');
  await question.waitFor();
  // The wait begins before the printers are let through, as the request for the broker may follow
  // at once.
  const brokerLoads = page.waitForResponse(/\/my\/broker-sentinel-creds\//);
  letPrintersCome();
  await brokerLoads;
  // The question can be cancelled only if it is still there: had the loading replaced the screen,
  // this click would find nothing.
  await page.getByTestId('confirmation-cancel').click();
  await question.waitFor({ state: 'hidden' });
  assert.equal(await page.getByTestId('profile-name-tap').innerText(), 'Dana Moore');

  await page.reload();
  await page.getByTestId('profile-name-tap').waitFor();
  await page.getByTestId('page-back').click();
  await seePrinter(page, 'Heron');
  assert.deepEqual(errors, []);
});

test('each screen has an address that leads back to it', async () => {
  const { page, errors } = await app.openPage();
  await signIn(page);
  await seePrinter(page, 'Heron');
  const tried = new Set<string>();
  for (const { address, seen } of ROUTE_SCREENS) {
    // The part before the question mark names the screen: '/printer?serial=A' and
    // '/printer?serial=B' both give '/printer', and the second is passed over. The page is still
    // opened with the full address.
    const path = address?.split('?')[0];
    // one address for each screen: further pictures of it can be of another printer
    if (!path || tried.has(path)) continue;
    tried.add(path);
    await page.goto(app.url + address);
    await seeScreen(page, seen);
    // The app may have rewritten the address by now, so the one that stands in the bar has to lead
    // to the screen as well.
    await page.reload();
    await seeScreen(page, seen);
    // Only the path is compared; the query may differ from the one in the link.
    assert.equal(new URL(page.url()).pathname, path);
  }
  assert.deepEqual(errors, []);
});

test('a link to a printer shows that one, and once: the next choice of the user stands', async () => {
  const { page } = await app.openPage(`/printer?serial=${SERIALS.nook}`);
  await signIn(page);
  await seePrinter(page, 'Robin');
  await choosePrinter(page, SERIALS.cieloMax);
  await seePrinter(page, 'Otter');
  // The link named Robin, and the user then chose Otter. If the link were obeyed again at the
  // reload, Robin would come back.
  await page.reload();
  await seePrinter(page, 'Otter');
});

test('a malformed or hostile link leads to the printer, as no link does', async () => {
  const { page, errors } = await app.openPage('/browser?url=javascript:alert(1)');
  await signIn(page);
  await seePrinter(page, 'Heron');
  // '%E0%A4%A' is no complete escape, so `decodeURIComponent` throws on it. 'constructor' is a
  // name that every ordinary object inherits, so a plain lookup in a table of screens would find
  // something under it.
  for (const link of ['/nowhere', '/%E0%A4%A', '/constructor', '/DebugLog']) {
    await page.goto(app.url + link);
    await seePrinter(page, 'Heron');
    // The link is given as the message, as otherwise a failure would not tell which turn of the
    // loop it came from.
    assert.equal(new URL(page.url()).pathname, '/printer', link);
  }
  // A printer that the user does not have: never another one, with its buttons.
  await page.goto(`${app.url}/printer?serial=../../my/user/`);
  // The serial in this link has the form of a path that climbs upwards. It matches no printer, and
  // the app has to move on to the notifications.
  await page.waitForURL('**/notifications');
  assert.deepEqual(errors, []);
});
