import assert from 'node:assert/strict';
import { after, before, test } from 'node:test';
import { DEMO_SIGN_IN } from '../localcloud/demoData';
import { startApp, type AppUnderTest } from './harness';
import { signIn } from './steps';

let app: AppUnderTest;
before(async () => {
  app = await startApp();
});
after(() => app.stop());

test('a button keeps the focus while it is busy with the press', async () => {
  const { page } = await app.openPage();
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
  await page.locator(':focus [data-testid=printers-drawer]').waitFor();
  await page.getByTestId('drawer-close').press('Enter');
  await page.locator('[data-testid=printer-name]:focus').waitFor();
});

test('the page says in which language it is written', async () => {
  const { page } = await app.openPage('/', { locale: 'de-DE' });
  await page.locator('html[lang=de]').waitFor();
});
