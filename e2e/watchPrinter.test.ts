import assert from 'node:assert/strict';
import { after, before, test } from 'node:test';
import type { Page } from 'playwright-core';
import { SERIALS } from '../localcloud/demoData';
import type { SceneName } from '../localcloud/printers/scenes';
import { startApp, type AppUnderTest } from './harness';
import { seeStatus, settle, signIn, until } from './steps';

const MINUTE_MS = 60_000;

let app: AppUnderTest;
/** A page for several tests, on a clock that they can move on. */
let page: Page;

before(async () => {
  app = await startApp({ pace: { tickMs: 100, speed: 0 } });
  ({ page } = await app.openPage(`/printer?serial=${SERIALS.cielo}`));
  await page.clock.install();
  await signIn(page);
});
after(() => app.stop());

const setScene = (scene: SceneName) => app.cloud.control.printerScene({ serial: SERIALS.cielo, scene });
/** Beside a state that is not live stands its age. */
const ageOn = (at: Page) => at.getByTestId('hero-age').getByText('Last updated');

const OUTAGES = {
  'the broker is down': {
    begin: () => app.cloud.control.broker({ state: 'down' }),
    end: () => app.cloud.control.broker({ state: 'up' }),
    notice: 'Live printer data is unavailable',
  },
  'the phone is offline': {
    begin: () => page.context().setOffline(true),
    end: () => page.context().setOffline(false),
    notice: 'No internet connection',
  },
};

for (const [outage, { begin, end, notice }] of Object.entries(OUTAGES)) {
  test(`calls a state old while ${outage}, and takes the newest one afterwards`, async () => {
    setScene('printing');
    await seeStatus(page, 'Printing');
    await begin();
    await page.clock.runFor(5000);
    await ageOn(page).waitFor();
    assert.ok(await page.getByTestId('printer-controls-pause').isDisabled());
    await page.clock.runFor(10_000);
    await page.getByText(notice).waitFor();

    setScene('paused');
    await end();
    await page.clock.runFor(30_000);
    await seeStatus(page, 'Paused');
    await ageOn(page).waitFor({ state: 'hidden' });
    await page.getByText(notice).waitFor({ state: 'hidden' });
  });
}

test('on a narrow phone, too, an old state has its age beside or below it', async () => {
  setScene('printing');
  const { page: narrow } = await app.openPage(`/printer?serial=${SERIALS.cielo}`, {
    locale: 'de-DE',
    viewport: { width: 320, height: 700 },
    prepare: (opened) => opened.clock.install(),
  });
  await signIn(narrow);
  await seeStatus(narrow, 'Druckt');
  await narrow.context().setOffline(true);
  await narrow.clock.runFor(5 * MINUTE_MS);
  const age = (await narrow.getByTestId('printer-status-age').boundingBox())!;
  const bar = (await narrow.getByTestId('printer-name').boundingBox())!;
  assert.ok(age.y + age.height <= bar.y + bar.height);
  await narrow.context().close();
});

test('holds no link in the pocket, and is live at once when the user returns', async () => {
  const show = (visibility: 'visible' | 'hidden') =>
    page.evaluate((state) => {
      Object.defineProperty(document, 'visibilityState', { configurable: true, value: state });
      document.dispatchEvent(new Event('visibilitychange'));
    }, visibility);

  setScene('printing');
  await seeStatus(page, 'Printing');
  await show('hidden');
  await page.clock.runFor(15_000);
  await until(() => app.cloud.control.brokerConnections() === 0);
  setScene('paused');
  await show('visible');
  await seeStatus(page, 'Paused');
});

test('on a phone that is minutes early, a printer without live data is offline only when it is switched off', async () => {
  const { control } = app.cloud;
  const serial = SERIALS.brio;
  control.printerScene({ serial, scene: 'printing' });
  const { page: early } = await app.openPage('about:blank');
  await early.clock.install({ time: Date.now() + 6 * MINUTE_MS });
  await early.goto(`${app.url}/printer?serial=${serial}`);
  await signIn(early);
  await seeStatus(early, 'Printing');
  await ageOn(early).waitFor({ state: 'hidden' });

  await early.context().setOffline(true);
  await early.clock.fastForward(6 * MINUTE_MS);
  await ageOn(early).waitFor();
  await seeStatus(early, 'Printing');
  await early.context().setOffline(false);
  await ageOn(early).waitFor({ state: 'hidden' });

  await control.printerPower({ serial, isOn: false });
  await early.clock.fastForward(MINUTE_MS);
  await seeStatus(early, 'Offline');
});

test('the photo of the platform is there soon, though its reply got lost and another phone asked in vain', async () => {
  const { control } = app.cloud;
  control.printerScene({ serial: SERIALS.nook, scene: 'finished' });
  control.failRequests({ serial: SERIALS.nook, request: 'take_photo', loseReply: true });
  const { page } = await app.openPage(`/printer?serial=${SERIALS.nook}`);
  await signIn(page);
  await page.getByTestId('confirm-build-platform').click();
  await until(() => control.printerRequests({ serial: SERIALS.nook }).length > 0);
  control.failOtherPhoto({ serial: SERIALS.nook });
  await page.getByTestId('platform-check-photo').waitFor();
  assert.equal(control.printerRequests({ serial: SERIALS.nook }).length, 1, 'one photo is enough');
});

test('the picture of a print keeps its figures after a visit to another screen', async () => {
  setScene('printing');
  const { page: visitor } = await app.openPage(`/printer?serial=${SERIALS.cielo}`);
  await signIn(visitor);
  await seeStatus(visitor, 'Printing');
  await visitor.getByTestId('account-button').click();
  await visitor.getByTestId('logout-button').waitFor();
  await visitor.goBack();
  await visitor.getByTestId('hero-layers').waitFor();
  await settle(visitor);
  const bottomOf = async (testID: string) => {
    const { y, height } = (await visitor.getByTestId(testID).boundingBox())!;
    return y + height;
  };
  assert.ok((await bottomOf('hero-layers')) < (await bottomOf('printer-hero')));
});
