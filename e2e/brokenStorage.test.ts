import assert from 'node:assert/strict';
import { after, before, test } from 'node:test';
import { startApp, type AppUnderTest } from './harness';
import { signIn } from './steps';

let app: AppUnderTest;
before(async () => {
  app = await startApp({ pace: { tickMs: 100, speed: 0 } });
});
after(() => app.stop());

test('says that the device does not give the session, and lets its user log in anew all the same', async () => {
  const { page } = await app.openPage();
  await signIn(page);
  await page.getByTestId('printer-name').waitFor();
  await page.addInitScript(() => {
    IDBFactory.prototype.open = () => {
      throw new Error('The disk is broken');
    };
  });
  await page.reload();
  await page.getByText("Can't restore your login").waitFor({ timeout: 5000 });

  await page.getByTestId('session-unavailable-logout').click();
  await signIn(page);
  await page.getByTestId('printer-name').waitFor();
  const calls = app.cloud.control.calls().filter(({ path }) => path.startsWith('/skyhub/'));
  assert.ok(calls.length > 0 && calls.every(({ status }) => status < 400));
  await page.context().close();
});
