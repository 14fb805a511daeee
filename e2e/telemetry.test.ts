import assert from 'node:assert/strict';
import { after, before, test } from 'node:test';
import type { Page } from 'playwright-core';
import { DEMO_SIGN_IN, SERIALS } from '../localcloud/demoData';
import { startApp, type AppUnderTest } from './harness';
import { choosePrinter, commandPrint, GUEST, signIn, signOut, until } from './steps';

const serial = SERIALS.cielo;

let app: AppUnderTest;
before(async () => {
  app = await startApp({ pace: { tickMs: 100, speed: 0 } });
});
after(() => app.stop());

type Event = { event_type: string; insert_id: string; user_id?: string; event_properties?: Record<string, unknown> };
type CrashReport = { exception: { values: { value: string }[] }; user: { id?: string } };

const events = () => app.cloud.control.analyticsEvents() as Event[];
const count = (type: string) => events().filter(({ event_type }) => event_type === type).length;
const crashReports = () =>
  app.cloud.control.crashReports().flatMap(({ type, item }) => (type === 'event' ? [item as CrashReport] : []));

/** The tokens and keys that the cloud gives to the page from now on. */
function collectSecrets(page: Page): Set<string> {
  const secrets = new Set<string>();
  page.on('response', async (response) => {
    if (!/\/token\/|-creds\//.test(response.url())) return;
    for (const [secret] of (await response.text()).matchAll(/[\w-]{20,}/g)) secrets.add(secret);
  });
  return secrets;
}

/** All that has arrived, but for the record of the user, which names him on purpose. */
function sentBesideUserRecord(): string {
  const isUserRecord = (key: string) => ['user', 'user_profile', 'user_properties'].includes(key);
  const sent = [app.cloud.control.crashReports(), events()];
  return JSON.stringify(sent, (key, value: unknown) => (isUserRecord(key) ? undefined : value));
}

test('what is done and what fails is told once, and no secret or name with it', async () => {
  const { control } = app.cloud;
  control.printerScene({ serial, scene: 'printing' });
  control.failRequests({ serial, request: 'print.request.pause', refuse: 'INVALID_STATE_FOR_REQUEST' });
  const { page } = await app.openPage();
  const secrets = collectSecrets(page);

  await signIn(page, { username: 'zora.quill@example.org', password: 'mistyped-secret' });
  await page.getByTestId('login-error').waitFor();
  await signIn(page, GUEST);
  await until(() => count('login_completed') === 1);
  await choosePrinter(page, SERIALS.nook);
  await until(() => count('screen_loaded') === 2);
  await page.evaluate(() => {
    setTimeout(() => {
      throw new Error('GET https://media.test/a.jpg?X-Amz-Signature=signed-by-key failed for zora.quill@example.org');
    });
  });
  await signOut(page);

  await signIn(page);
  await until(() => count('login_completed') === 2);
  await commandPrint(page, 'pause');
  await until(() => count('printer_command_failed') === 1 && crashReports().length === 2);

  const told = events()
    // the choice can be quicker than the list that it is made from
    .filter(({ event_properties }) => event_properties?.screen !== 'printer_drawer')
    .filter(({ event_type }) => !/^(session_start|\$identify|printer_reachability_checked)$/.test(event_type))
    .map(({ event_type, user_id, event_properties: { screen, landing, tab, trigger, command, cause } = {} }) =>
      [user_id ?? '-', event_type, screen ?? landing ?? tab ?? command, trigger ?? cause].filter(Boolean).join(' '),
    );
  assert.deepEqual(told, [
    '- app_started login',
    '2 Login',
    '2 Screen View Home',
    '2 main_tab_viewed printer',
    '2 screen_loaded printer login',
    '2 login_completed printer',
    '2 printer_switched',
    '2 main_tab_viewed printer',
    '2 screen_loaded printer printer_switch',
    '2 Screen View Profile',
    '2 Logout',
    '1 Login',
    '1 Screen View Home',
    '1 main_tab_viewed printer',
    '1 screen_loaded printer login',
    '1 login_completed printer',
    '1 printer_command_failed pause rejected',
  ]);
  assert.deepEqual(
    crashReports().map(({ exception, user }) => [user.id, exception.values[0]!.value]),
    [
      ['2', 'GET https://media.test/a.jpg?[redacted] failed for [mail address]'],
      ['1', 'A refusal on request (INVALID_STATE_FOR_REQUEST)'],
    ],
  );

  const sent = sentBesideUserRecord();
  assert.ok(secrets.size > 4);
  const passwords = [DEMO_SIGN_IN.password, GUEST.password, 'mistyped-secret'];
  const words = [...secrets, ...passwords, 'signed-by-key', 'zora', 'Dana', '@example'];
  assert.deepEqual(
    words.filter((word) => sent.includes(word)),
    [],
  );
});

test('the first screen of a returning user is counted, and once', async () => {
  // what was on its way when a page was left is sent again, under the same id
  const sent = (type: string) =>
    new Set(events().flatMap(({ event_type, insert_id }) => (event_type === type ? [insert_id] : []))).size;
  const { page } = await app.openPage();
  await signIn(page);
  for (let start = 0; start < 3; start += 1) {
    const before = { views: sent('Screen View'), loads: sent('screen_loaded') };
    if (start > 0) await page.reload();
    await until(() => sent('screen_loaded') > before.loads);
    assert.equal(sent('Screen View'), before.views + 1);
  }
});
