/*
 * Follows the user out to web pages and back: they open in a frame inside the app, a failed one
 * can be tried again, and a changed name is fetched on return. The last test works without the
 * app: it opens the support form directly and runs the script from `supportFormPrefillScript` in
 * it. Each test opens its own page on the shared app.
 */
import assert from 'node:assert/strict';
import { after, before, test } from 'node:test';
import { supportFormPrefillScript } from '../src/screens/browser/supportFormPrefillScript';
import { DEMO_SIGN_IN } from '../localcloud/demoData';
import { E2E_CLOUD_URLS } from './addresses';
import { startApp, type AppUnderTest } from './harness';
import { signIn } from './steps';

let app: AppUnderTest;
before(async () => {
  app = await startApp();
});
after(() => app.stop());

test("the maker's pages open inside the app; one that cannot be had says so, and comes with another try", async () => {
  const { page } = await app.openPage('/profile');
  await signIn(page);
  await page.getByTestId('profile-shortcut-materials').click();
  // The page lives in a frame, so its heading has to be sought there; the title below belongs to
  // the app's own bar around it.
  await page.frameLocator('[data-testid=web-page]').getByRole('heading', { name: 'Materials' }).waitFor();
  assert.equal(await page.getByTestId('internal-browser-title').innerText(), 'Materials');
  await page.getByTestId('internal-browser-close').click();

  // All addresses with '/s/' fail from here on, which stands for a page that cannot be reached.
  await page.route('**/s/**', (route) => route.abort());
  await page.getByTestId('profile-help-center-row').click();
  await page.getByTestId('browser-failed').waitFor();
  // The block must be lifted before the retry, or the second try would fail like the first.
  await page.unroute('**/s/**');
  await page.getByTestId('browser-retry').click();
  await page.frameLocator('[data-testid=web-page]').getByRole('heading', { name: 'Help center' }).waitFor();
});

test('a name that the user changes on his page is the new one when he comes back', async () => {
  const { page } = await app.openPage('/profile');
  await signIn(page);
  await page.getByTestId('profile-shortcut-settings').click();
  await page.getByTestId('web-page').waitFor();
  // The name is changed directly in the cloud, so the app can learn of it only by asking again.
  app.cloud.control.changeUser({ username: DEMO_SIGN_IN.username, firstName: 'Wilhelmina' });
  // The app's request for the user meets a 503, and the new name has to appear in spite of it.
  app.cloud.control.failCalls({ match: 'GET /skyhub/v1/my/user/', status: 503 });
  await page.getByTestId('internal-browser-close').click();
  await page.getByTestId('profile-name-tap').getByText('Wilhelmina').waitFor();
});

test('the support form, which builds itself late, is filled in as if the user had typed', async () => {
  const { page } = await app.openPage(`${E2E_CLOUD_URLS.makerSites}/support/`);
  // The listener writes the value of each input event into the title. `composedPath()[0]` gives
  // the field itself even inside a shadow root, where `event.target` would name only the host
  // element.
  await page.evaluate(() => {
    document.addEventListener('input', (event) => {
      document.title += ` ${(event.composedPath()[0] as HTMLInputElement).value}`;
    });
  });
  // the app's build knows the placeholder from its settings, this process does not
  const script = supportFormPrefillScript('Zoë "Z"</script>', "O'Neil", 'zoe@example.com');
  // Puts the placeholder in as the last argument of the script's call. If the end of the script
  // were written differently, `replace` would find nothing and leave it as it is.
  await page.evaluate(script.replace(', "");', ', "name@maker.example");'));
  // The address is filled in last, so a title that ends with it means that the other fields are
  // done.
  await page.waitForFunction(() => document.title.endsWith('zoe@example.com'));
  // The exact title also shows that each field told its full value once and in this order, and
  // that quotes and the closing tag arrived unchanged.
  assert.equal(await page.title(), `Support Zoë "Z"</script> O'Neil zoe@example.com`);
});
