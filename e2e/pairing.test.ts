import assert from 'node:assert/strict';
import { mkdtempSync, rmSync } from 'node:fs';
import { tmpdir } from 'node:os';
import { join } from 'node:path';
import { after, before, test } from 'node:test';
import type { Page } from 'playwright-core';
import { filmCode } from './filmedCode';
import { startApp, type AppUnderTest } from './harness';
import { seePrinter, signIn, stopClock, until } from './steps';
import { FARM_SIGN_IN } from '../localcloud/demoData';

const NEWCOMER = { username: 'newcomer', password: 'newcomer' };

const folder = mkdtempSync(join(tmpdir(), 'pairing-'));
let app: AppUnderTest;

before(async () => {
  const camera = await filmCode('https://example.com/setup?code=H4WK', join(folder, 'code.y4m'));
  app = await startApp({ browserArgs: camera });
});
after(async () => {
  await app.stop();
  rmSync(folder, { recursive: true, force: true });
});

const redeemed = () => app.cloud.control.calls().filter(({ path }) => path.includes('registration-code')).length;

test('a new owner scans the code on his printer and sees it live', async () => {
  const { page, errors } = await app.openPage('/', { permissions: ['camera'] });
  await signIn(page, NEWCOMER);
  const before = redeemed();
  await page.getByTestId('empty-add-printer-button').click();
  await page.getByTestId('pairing-success-tray').waitFor();
  assert.equal(redeemed(), before + 1, 'the camera reports a code many times; it is redeemed once');
  await page.getByTestId('pairing-commit').click();
  await seePrinter(page, 'Hawk');
  await page.getByTestId('printer-status').getByText('Ready to Print', { exact: false }).waitFor();
  assert.deepEqual(errors, []);
});

test('a scanned code that fails leaves both ways open: to scan again, and to type', async () => {
  const { page } = await app.openPage('/', { permissions: ['camera'] });
  await signIn(page);
  await page.getByTestId('printer-name').click();
  await page.getByTestId('drawer-add-printer').click();
  const failure = page.getByText('This code has already been used or expired.');
  await failure.waitFor();
  await page.getByTestId('pairing-enter-code').click();
  await page.getByTestId('code-entry-input').waitFor();
  assert.equal(await failure.count(), 0, 'it spoke of the scanned code');
  await page.getByTestId('code-entry-scan').click();
  await failure.waitFor();
  const before = redeemed();
  await page.getByTestId('pairing-commit').click();
  await until(() => redeemed() > before);
});

const undecided = () => {
  const permission = { state: 'prompt', addEventListener: () => {}, removeEventListener: () => {} };
  navigator.permissions.query = () => Promise.resolve(permission as unknown as PermissionStatus);
};
const askForCamera = { prepare: (page: Page) => page.addInitScript(undecided) };

test('types a code: a wrong one says so, the right one whose answer is lost adds the printer all the same', async () => {
  await app.cloud.control.farm({ count: 60 });
  const { page } = await app.openPage('/', askForCamera);
  await signIn(page, FARM_SIGN_IN);
  await page.getByTestId('printer-name').click();
  await page.getByTestId('drawer-add-printer').click();
  await page.getByTestId('camera-permission-enter-code').click();
  const input = page.getByTestId('code-entry-input');
  await input.fill('old1');
  await page.getByTestId('code-entry-submit').click();
  await page.getByText('This code has already been used or expired.').waitFor();
  app.cloud.control.failCalls({ match: 'registration-code', loseReply: true });
  await input.fill('br-10');
  await input.press('Enter');
  await page.getByTestId('pairing-success-tray').waitFor();
  await page.getByTestId('pairing-success-tray').getByLabel('Tavo Brio').waitFor();
  await page.getByTestId('pairing-success-close').click();
  await page.getByTestId('new-printer-row').waitFor();
  await page.getByTestId('new-printer-row').waitFor({ state: 'detached' });
  const boxOf = async (testId: string) => (await page.getByTestId(testId).boundingBox())!;
  const list = await boxOf('printers-drawer-list');
  const revealed = await boxOf('printer-list-item-BRIO-Ibex');
  const fromMiddle = revealed.y + revealed.height / 2 - (list.y + list.height / 2);
  assert.ok(Math.abs(fromMiddle) < revealed.height, `revealed ${fromMiddle} below the middle of the list`);
});

test('a link with a code adds the printer at once, in the colours of its edition', async () => {
  const { page } = await app.openPage(`/setup?code=wren`);
  await page.clock.install();
  await signIn(page);
  await page.getByText('Your Vanguard Edition printer').waitFor();
  await stopClock(page);
  await page.getByTestId('pairing-commit').dispatchEvent('click');
  // The drawer opens to show it. A second press on the way to "Continue" finds another button there.
  const add = page.getByTestId('drawer-add-printer');
  const left = () => add.evaluate((button) => button.getBoundingClientRect().left);
  while ((await left()) <= 0) await page.clock.runFor(20);
  const { x, y } = (await add.boundingBox())!;
  await page.touchscreen.tap(x + 20, y + 20);
  await page.clock.resume();
  await add.click({ trial: true });
  assert.equal(new URL(page.url()).pathname, '/printer');
  await seePrinter(page, 'Wren');
});

test('whoever has not answered the question for the camera can type the code, change his mind, and leave at once', async () => {
  const { page } = await app.openPage('/', askForCamera);
  await signIn(page);
  await page.getByTestId('printer-name').click();
  await page.getByTestId('drawer-add-printer').click();
  for (let round = 0; round < 2; round++) {
    await page.getByTestId('camera-permission-enter-code').click();
    await page.getByTestId('code-entry-scan').click();
  }
  await page.getByTestId('camera-permission-enter-code').click();
  await page.goBack();
  await page.getByTestId('camera-permission-enter-code').click();
  await page.getByTestId('code-entry-close').click();
  await seePrinter(page, 'Heron');
  assert.equal(await page.getByTestId('camera-permission').count(), 0);
});
