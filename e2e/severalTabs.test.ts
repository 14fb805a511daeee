import assert from 'node:assert/strict';
import { after, before, test } from 'node:test';
import type { Page } from 'playwright-core';
import { SERIALS } from '../localcloud/demoData';
import { startApp, type AppUnderTest } from './harness';
import { GUEST, seePrinter, signIn, signOut, until } from './steps';

let app: AppUnderTest;
before(async () => {
  app = await startApp({ pace: { tickMs: 100, speed: 0 } });
});
after(() => app.stop());

/** All that is stored, but for what analytics has yet to hear: that stays with the user whom it is about. */
const storedTexts = () => JSON.stringify({ ...localStorage, AMP_waiting: null });

/** Two tabs of one browser, both of which show the demo user's printer. */
async function openTwoTabs() {
  const { page: first } = await app.openPage(`/printer?serial=${SERIALS.cielo}`);
  await signIn(first);
  await seePrinter(first, 'Heron');
  const second = await first.context().newPage();
  await second.goto(`${app.url}/printer?serial=${SERIALS.cielo}`);
  await seePrinter(second, 'Heron');
  return { first, second };
}

test('a sign-out ends the session of the other tab, too, and it writes nothing back', async () => {
  const { first, second } = await openTwoTabs();
  await signOut(first);
  await second.getByTestId('sign-in-button').waitFor();

  await signIn(first, GUEST);
  await seePrinter(first, 'Otter');
  await seePrinter(second, 'Otter');
  assert.doesNotMatch(await second.evaluate(storedTexts), /demo@example|Heron/);
  await first.context().close();
});

test('a sign-out ends the session of the other tab, also when its own one is closed at once', async () => {
  const { first, second } = await openTwoTabs();
  await first.getByTestId('account-button').click();
  await first.getByTestId('logout-button').click();
  const yes = first.getByTestId('confirmation-confirm');
  await yes.evaluate((button) => button.addEventListener('click', () => location.replace('about:blank')));
  await yes.click();
  await second.getByTestId('sign-in-button').waitFor();
  await first.context().close();
});

test('a tab that slept meanwhile wakes up as what the others are', async () => {
  const { first, second } = await openTwoTabs();
  const debuggerOfSecond = await second.context().newCDPSession(second);
  await debuggerOfSecond.send('Page.setWebLifecycleState', { state: 'frozen' });
  await signOut(first);
  await signIn(first, GUEST);
  await seePrinter(first, 'Otter');

  await debuggerOfSecond.send('Page.setWebLifecycleState', { state: 'active' });
  await seePrinter(second, 'Otter');
  assert.doesNotMatch(await second.evaluate(storedTexts), /demo@example|Heron/);
  await first.context().close();
});

test('two tabs keep what each of them hides, and neither follows the other by itself', async () => {
  const { first, second } = await openTwoTabs();
  const group = (tab: Page, id: number) => tab.getByTestId(`manage-group-check-${id}`);
  for (const tab of [first, second]) {
    await tab.getByTestId('account-button').click();
    await tab.getByTestId('profile-manage-printers-button').click();
  }
  await group(first, 1).uncheck();
  await group(second, 2).uncheck();
  assert(await group(second, 1).isChecked());
  await first.reload();
  for (const id of [1, 2])
    await group(first, id)
      .and(first.getByRole('checkbox', { checked: false }))
      .waitFor();
  await first.context().close();
});

test('two tabs that need a new token at once do not use one refresh token twice', async () => {
  const { control } = app.cloud;
  control.tokens({ accessLifetimeS: 100 * 86_400 }); // so long that no tab renews its token by itself
  const { first, second } = await openTwoTabs();
  const callsBefore = control.calls().length;
  const statuses = (path: string) =>
    control.calls().flatMap((call, index) => (index >= callsBefore && call.path.endsWith(path) ? [call.status] : []));
  control.revokeTokens({ kind: 'access' });
  control.failCalls({ match: '/token/refresh/', delayMs: 500 });
  await Promise.all([first.reload(), second.reload()]);
  await until(() => statuses('/my/user/').filter((status) => status === 200).length === 2);
  assert.deepEqual(statuses('/token/refresh/'), [200]);
  await first.context().close();
});

test('a tab whose storage is full keeps its session until another one is stored', async () => {
  const { page: first } = await app.openPage('/', {
    prepare: (opened) =>
      opened.addInitScript(() => {
        const setItem = Storage.prototype.setItem;
        Storage.prototype.setItem = function (key, value) {
          if (key === 'velmarin_session_id') throw new DOMException('full', 'QuotaExceededError');
          setItem.call(this, key, value);
        };
      }),
  });
  await signIn(first);
  await seePrinter(first, 'Heron');
  // the user comes back to the tab
  await first.evaluate(() => window.dispatchEvent(new Event('focus')));
  await first.getByTestId('account-button').click();
  await first.getByTestId('logout-button').waitFor();

  const second = await first.context().newPage();
  await second.route('**/*', (route) => route.fulfill({ body: 'another page of the site' }));
  await second.goto(app.url);
  await second.evaluate(() => localStorage.setItem('velmarin_session_id', 'another'));
  await first.getByTestId('logout-button').waitFor({ state: 'detached' });
  await first.context().close();
});
