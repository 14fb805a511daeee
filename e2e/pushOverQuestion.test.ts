import assert from 'node:assert/strict';
import { after, before, test } from 'node:test';
import type { Page } from 'playwright-core';
import { SERIALS } from '../localcloud/demoData';
import { startApp, type AppUnderTest } from './harness';
import { seePrinter, signInForPushes, until } from './steps';

let app: AppUnderTest;
before(async () => {
  app = await startApp({ pace: { tickMs: 100, speed: 0 } });
});
after(() => app.stop());

/** Runs in the page: the system shows what is pushed while the app is in the background, and the user taps it. */
function showPushesOutside() {
  let isAway = false;
  class Shown {
    static permission = 'granted';
    onclick = () => {};
    constructor() {
      setTimeout(() => {
        isAway = false;
        this.onclick();
      });
    }
    close() {}
  }
  Object.defineProperty(document, 'visibilityState', { get: () => (isAway ? 'hidden' : 'visible') });
  Object.assign(globalThis, { Notification: Shown, goAway: () => (isAway = true) });
}

async function openApp() {
  const { control } = app.cloud;
  const registrations = () => control.calls().filter(({ path }) => path.endsWith('/push-tokens/')).length;
  const before = registrations();
  const opened = await app.openPage('/', { prepare: (page) => page.addInitScript(showPushesOutside) });
  await signInForPushes(opened.page);
  await until(() => registrations() > before);
  return opened;
}

async function tapPush(page: Page) {
  await page.evaluate('goAway()');
  app.cloud.control.addEvents({ type: 'PRINT_FINISHED', serial: SERIALS.cieloMax });
}

test('a tapped push closes the question or the tray that is open, and then leads to its print', async () => {
  app.cloud.control.printerScene({ serial: SERIALS.cielo, scene: 'printing' });
  const { page, errors } = await openApp();
  const details = page.getByTestId('print-detail-screen');
  await seePrinter(page, 'Heron');
  await page.getByTestId('printer-controls-abort').click();
  await page.getByTestId('confirmation-confirm').waitFor();
  await tapPush(page);
  await details.waitFor();
  assert.equal(await page.getByRole('dialog').count(), 0);

  await page.goBack();
  await details.waitFor({ state: 'detached' });
  await page.getByTestId('main-tab-0').click();
  await page.getByTestId('prints-filter-tag').click();
  await page.getByTestId('prints-filter-tray-mine').click({ trial: true });
  await tapPush(page);
  await details.waitFor();
  await page.getByTestId('prints-filter-tray-mine').waitFor({ state: 'detached' });

  await page.goBack();
  await page.getByTestId('main-tab-1').click();
  await page.getByTestId('printer-controls-abort').click();
  await page.getByTestId('confirmation-confirm').waitFor();
  await page.goForward();
  await details.waitFor();
  await page.getByRole('dialog').waitFor({ state: 'detached' });
  assert.deepEqual(app.cloud.control.printerRequests({ serial: SERIALS.cielo }), []);
  assert.deepEqual(errors, []);
});
