import assert from 'node:assert/strict';
import { after, before, beforeEach, test } from 'node:test';
import { SERIALS } from '../localcloud/demoData';
import { startApp, type AppUnderTest } from './harness';
import { LATEST_MS, settle, signIn, until } from './steps';

const serial = SERIALS.cielo;
let app: AppUnderTest;

before(async () => {
  app = await startApp({ pace: { tickMs: 100, speed: 0 } });
});
after(() => app.stop());
beforeEach(() => app.cloud.control.printerScene({ serial, scene: 'ready' }));

const starts = () => app.cloud.control.printerRequests({ serial }).filter(({ request }) => request.includes('start'));

async function openPrinter() {
  const { page, errors } = await app.openPage(`/printer?serial=${serial}`);
  await signIn(page);
  await page.getByTestId('suggested-jobs').waitFor();
  return { page, errors };
}

test('starts the suggested job in view with one request, and shows it as the print', async () => {
  const { page, errors } = await openPrinter();
  const sent = starts().length;
  await page.getByTestId('suggested-job-start').first().click();
  await page.getByTestId('confirmation-confirm').click();
  await until(() => starts().length > sent);
  await page.getByTestId('suggested-jobs').waitFor({ state: 'detached' });
  await page.getByTestId('printer-controls-abort').waitFor();
  assert.equal(starts().length, sent + 1);
  assert.deepEqual(errors, []);
});

test('the room that a started job leaves at the end of the page goes with the next scroll', async () => {
  const { page } = await openPrinter();
  const content = page.getByTestId('printer-page');
  const heightOf = () => content.evaluate(({ scrollHeight }) => scrollHeight);
  await settle(page); // what the printer tells late makes the page higher
  const height = await heightOf();
  await page.getByTestId('suggested-job-start').first().click();
  await page.getByTestId('confirmation-confirm').click();
  await page.getByTestId('suggested-jobs').waitFor({ state: 'detached' });
  await content.hover();
  // The page takes no scroll while a card is still moving. It may stand at either end.
  for (const end = Date.now() + LATEST_MS; (await heightOf()) >= height;) {
    assert.ok(Date.now() < end);
    await page.mouse.wheel(0, 5);
    await page.mouse.wheel(0, -5);
  }
});

test('a refused start leaves the suggestions where they are, and says so', async () => {
  const { page } = await openPrinter();
  app.cloud.control.failRequests({ serial, refuse: 'REQUEST_FAILURE' });
  await page.getByTestId('suggested-job-start').first().click();
  await page.getByTestId('confirmation-confirm').click();
  await page.getByText('Failed to start job').waitFor();
  await page.getByTestId('suggested-job-start').first().waitFor();
});

test('the question before a start keeps its job, and goes for good when the printer has something else to do', async () => {
  const { control } = app.cloud;
  const { page } = await openPrinter();
  const name = await page.getByTestId('print-info-header').first().innerText();
  const ask = () => page.getByTestId('suggested-job-start').first().click();
  const question = page.getByTestId('confirmation-confirm');
  await ask();
  control.otherPhone({ serial, request: 'requestAddJobToQueue', jobGuid: 'gear', atTheEnd: {} });
  await question.waitFor({ state: 'detached' });
  control.printerScene({ serial, scene: 'ready' });
  await page.getByTestId('suggested-jobs').waitFor();
  assert.equal(await question.count(), 0);

  await ask();
  control.otherPhone({ serial, request: 'requestFavoriteJob', jobGuid: 'owl' });
  await question.click();
  // a second one fades away while the print begins
  await page.locator('[data-testid=printer-controls-abort]:enabled').waitFor();
  assert.equal(await page.getByTestId('print-info-header').first().innerText(), name);
});
