import assert from 'node:assert/strict';
import { after, before, test } from 'node:test';
import type { Page } from 'playwright-core';
import { FARM_SIGN_IN, SERIALS } from '../localcloud/demoData';
import { startApp, type AppUnderTest } from './harness';
import { choosePrinter, seePrinter, signIn, until } from './steps';
import { swipe } from './touch';

/** The current printer, and five for the drawer. */
const MOST_WATCHED = 6;

let app: AppUnderTest;
before(async () => {
  app = await startApp({ pace: { tickMs: 0, speed: 0 } });
});
after(() => app.stop());

async function open(page: Page, account?: typeof FARM_SIGN_IN) {
  await signIn(page, account);
  await page.getByTestId('printer-page').waitFor();
  await page.getByTestId('printer-name').click();
  await page.getByTestId('drawer-close').waitFor();
}

const row = (page: Page, serial: string) => page.getByTestId(`printer-list-item-${serial}`);
const statusOf = (page: Page, serial: string) => row(page, serial).getByTestId('printer-list-item-status');
const seeStatus = (page: Page, serial: string, status: string) =>
  statusOf(page, serial).getByText(status, { exact: true }).waitFor();

test('tells what each printer does, and follows it', async () => {
  const { page, errors } = await app.openPage(`/printer?serial=${SERIALS.cielo}`);
  const set = (scene: 'paused' | 'printing') => app.cloud.control.printerScene({ serial: SERIALS.cieloMax, scene });
  set('paused');
  await open(page);
  await seeStatus(page, SERIALS.cieloMax, 'Paused');
  await seeStatus(page, SERIALS.brio, 'Printing');
  await seeStatus(page, SERIALS.offline, 'Offline');
  set('printing');
  await seeStatus(page, SERIALS.cieloMax, 'Printing');

  await row(page, SERIALS.cieloMax).click();
  await seePrinter(page, 'Otter');
  await page.getByTestId('drawer-close').waitFor({ state: 'hidden' });
  await choosePrinter(page, SERIALS.cielo);
  await seePrinter(page, 'Heron');
  assert.deepEqual(errors, []);
  await page.context().close();
});

test('says of each printer what its own page says, and hears one that is switched on again', async () => {
  const { printerScene, printerPower } = app.cloud.control;
  printerScene({ serial: SERIALS.cieloMax, scene: 'failed' });
  printerScene({ serial: SERIALS.nook, scene: 'needsConfirmation' });
  const { page, errors } = await app.openPage(`/printer?serial=${SERIALS.cielo}`);
  await open(page);
  await seeStatus(page, SERIALS.cieloMax, 'Failed');
  await seeStatus(page, SERIALS.nook, 'Confirm Build Platform');
  printerScene({ serial: SERIALS.cieloMax, scene: 'aborted' });
  await seeStatus(page, SERIALS.cieloMax, 'Aborted');
  await seeStatus(page, SERIALS.offline, 'Offline');
  await printerPower({ serial: SERIALS.offline, isOn: true });
  await seeStatus(page, SERIALS.offline, 'Ready to Print');
  await printerPower({ serial: SERIALS.offline, isOn: false });
  printerScene({ serial: SERIALS.nook, scene: 'finished' });
  assert.deepEqual(errors, []);
  await page.context().close();
});

test('knows two printers by their new names when these have been swapped, at once and after a restart', async () => {
  const { printerName } = app.cloud.control;
  const { page } = await app.openPage(`/printer?serial=${SERIALS.cieloMax}`);
  await signIn(page);
  await seePrinter(page, 'Otter');
  await choosePrinter(page, SERIALS.nook);
  await seePrinter(page, 'Robin');
  printerName({ serial: SERIALS.cieloMax, name: 'Robin' });
  printerName({ serial: SERIALS.nook, name: 'Otter' });
  await seePrinter(page, 'Otter');
  await page.getByTestId('printer-name').click();
  await row(page, SERIALS.nook).getByText('Otter').waitFor();
  await row(page, SERIALS.cieloMax).getByText('Robin').click();
  await page.getByTestId('printer-name').getByText('Cielo Max').last().waitFor();
  // lists are stored every two seconds: the page would find the names from before, and take the next ones for no change
  await page.waitForFunction(
    (serial) => new RegExp(`"${serial}"[^{}]*"Robin"`).test(localStorage.getItem('queryCache') ?? ''),
    SERIALS.cieloMax,
  );

  await choosePrinter(page, SERIALS.cielo);
  await seePrinter(page, 'Heron');
  printerName({ serial: SERIALS.cieloMax, name: 'Otter' });
  printerName({ serial: SERIALS.nook, name: 'Robin' });
  await page.reload();
  await seePrinter(page, 'Heron');
  await page.getByTestId('printer-name').click();
  await row(page, SERIALS.cieloMax).getByText('Otter').waitFor();
  await row(page, SERIALS.nook).getByText('Robin').waitFor();
  await page.context().close();
});

test('says nothing of the printers while the cloud is away, and knows them again afterwards', async () => {
  const { page } = await app.openPage(`/printer?serial=${SERIALS.cielo}`);
  await page.clock.install();
  await open(page);
  await seeStatus(page, SERIALS.nook, 'Finished');
  await page.clock.runFor(10_000);
  await seeStatus(page, SERIALS.offline, 'Offline');

  await app.cloud.control.broker({ state: 'down' });
  await page.clock.runFor(75_000);
  await seeStatus(page, SERIALS.offline, 'No connection');
  await row(page, SERIALS.nook).getByText('1m ago').waitFor();
  await app.cloud.control.broker({ state: 'up' });
  // in small steps: an attempt to connect takes real time
  while (await page.getByTestId('printer-list-item-age').count()) await page.clock.runFor(1000);
  await page.clock.runFor(10_000);
  await seeStatus(page, SERIALS.offline, 'Offline');
  await page.context().close();
});

test('finds one printer of many, and never listens to more than a few', async () => {
  await app.cloud.control.farm({ count: 60 });
  const { page, errors } = await app.openPage();
  let most = 0;
  const count = setInterval(() => {
    most = Math.max(most, app.cloud.control.watchedPrinters().length);
  }, 5);
  await open(page, FARM_SIGN_IN);
  for (let times = 0; times < 6; times += 1) await swipe(page, [150, 700], [150, 200]);
  await page.getByTestId('printers-filter-tag').click();
  await page.getByTestId('printer-filter-status-error').click();
  await page.getByTestId('printer-filter-tray-apply').click();
  const found = page.getByTestId(/^printer-list-item-[A-Z]/).filter({ visible: true });
  await page.getByTestId('printers-drawer-searching').waitFor({ state: 'hidden' });
  for (const text of await found.allInnerTexts()) assert.match(text, /CHECK PRINTER/);

  await page.getByTestId('printer-search-input').fill('heron 3');
  await page.getByTestId('printers-filter-tag').click();
  await page.getByTestId('printer-filter-tray-reset').click();
  await page.getByTestId('printer-filter-tray-apply').click();
  await found.getByText('Heron 3').click();
  await seePrinter(page, 'Heron 3');
  clearInterval(count);
  assert.ok(most > 1 && most <= MOST_WATCHED, `listened to ${most}`);
  assert.deepEqual(errors, []);
  await page.context().close();
  await until(() => app.cloud.control.watchedPrinters().length === 0);
});

test('tells soon which printers of a farm have failed, in sight or hidden by a filter, whatever they say first', async () => {
  const { farm, printerScene, printerHabits } = app.cloud.control;
  await farm({ count: 12 });
  const { page, errors } = await app.openPage();
  await page.clock.install();
  const fail = async (serial: string) => {
    await printerHabits({ serial, latenessMs: { statusUpdated: 300 } });
    printerScene({ serial, scene: 'error' });
  };
  /** Within a minute of the app's time. */
  const seeFailed = async (serial: string) => {
    const failed = statusOf(page, serial).getByText('Check Printer', { exact: true });
    for (let second = 0; second < 60 && !(await failed.isVisible()); second += 1) await page.clock.runFor(1000);
    await failed.waitFor({ timeout: 1000 });
  };
  await open(page, FARM_SIGN_IN);
  const inSight = ['CIMX-Adler-1', 'CIEL-Biber-1', 'WREN-Crane-1', 'CIEL-Egret-1', 'CIMX-Finch-1', 'CIEL-Gecko-1'];
  for (const serial of inSight) await row(page, serial).getByTestId('printer-list-item-status').waitFor();
  await Promise.all(inSight.map(fail));
  for (const serial of inSight) await seeFailed(serial);

  for (const serial of inSight) printerScene({ serial, scene: 'printing' });
  await page.getByTestId('printers-filter-tag').click();
  await page.getByTestId('printer-filter-status-error').click();
  await page.getByTestId('printer-filter-tray-apply').click();
  await row(page, 'CIMX-Adler-1').waitFor({ state: 'hidden' });
  await fail('CIMX-Koala-1');
  await seeFailed('CIMX-Koala-1');
  await page.getByTestId('drawer-close').click();
  await page.getByTestId('drawer-close').waitFor({ state: 'detached' });
  await fail('CIEL-Jackal-1');
  await page.getByTestId('printer-name').click();
  await seeFailed('CIEL-Jackal-1');
  assert.deepEqual(errors, []);
  await page.context().close();
});

test('brings a new printer into sight', async () => {
  await app.cloud.control.farm({ count: 60 });
  const { page } = await app.openPage('/printer?pairPrinterSerial=CIEL-Osprey-3');
  await signIn(page, FARM_SIGN_IN);
  // it is in sight for two seconds, which a busy machine can miss
  await page.getByTestId('new-printer-row').waitFor({ state: 'attached' });
  await page.getByTestId('new-printer-row').waitFor({ state: 'detached' });
  const { bottom } = await row(page, 'CIEL-Osprey-3').evaluate((element) => element.getBoundingClientRect().toJSON());
  assert.ok(bottom < page.viewportSize()!.height);
  await page.context().close();
});

test('takes a printer out of one of its groups, and hides and shows what the user wants', async () => {
  const { page } = await app.openPage('/printers');
  await signIn(page);
  for (const group of [1, 3]) await page.getByTestId(`manage-group-${group}`).click();
  const removeButtons = page.getByTestId(`manage-remove-${SERIALS.nook}`);
  assert.equal(await removeButtons.count(), 1, 'only where the user administers the group');
  await removeButtons.click();
  // the browser then sends it again, and hears that there is no such printer
  app.cloud.control.failCalls({ match: 'DELETE', loseReply: true });
  await page.getByTestId('confirmation-confirm').click();
  await page.getByText('Robin removed from Workshop').waitFor();
  await removeButtons.waitFor({ state: 'detached' });

  await page.getByTestId('manage-group-check-2').click();
  await page.getByTestId(`manage-printer-${SERIALS.cielo}`).click();
  await page.getByTestId('manage-printers-back').click();
  await page.getByTestId('printer-name').click();
  const rows = page.getByTestId(/^printer-list-item-[A-Z]/).filter({ visible: true });
  await rows.first().waitFor();
  assert.deepEqual(
    await rows.evaluateAll((all) => all.map(({ dataset }) => dataset.testid?.replace('printer-list-item-', ''))),
    [SERIALS.cieloMax, SERIALS.nook],
  );
  await page.context().close();
});

test('a printer that has left the account leaves the notification settings, too', async () => {
  const { page } = await app.openPage('/profile');
  await signIn(page);
  const setting = page.getByTestId(`notif-printer-${SERIALS.cieloMax}`);
  await page.getByTestId('profile-notification-settings-row').click();
  await page.getByTestId('notif-group-1').click();
  await setting.waitFor();
  await page.getByTestId('notification-settings-back').click();

  await page.getByTestId('profile-manage-printers-button').click();
  await page.getByTestId('manage-group-1').click();
  await page.getByTestId(`manage-remove-${SERIALS.cieloMax}`).click();
  await page.getByTestId('confirmation-confirm').click();
  await page.getByTestId(`manage-remove-${SERIALS.cieloMax}`).waitFor({ state: 'detached' });
  await page.getByTestId('manage-printers-back').click();

  await page.getByTestId('profile-notification-settings-row').click();
  await page.getByTestId(`notif-printer-${SERIALS.cielo}`).waitFor();
  assert.equal(await setting.count(), 0);
});
