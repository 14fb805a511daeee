import assert from 'node:assert/strict';
import { after, before, test } from 'node:test';
import { SERIALS } from '../localcloud/demoData';
import { signIn, startApp, type AppUnderTest } from './harness';

let app: AppUnderTest;
before(async () => {
  app = await startApp({ pace: { tickMs: 100, speed: 0 } });
});
after(() => app.stop());

test('signs in, follows a printer, pauses its print once, stays signed in over a reload and signs out', async () => {
  const { control } = app.cloud;
  control.printerScene({ serial: SERIALS.cielo, scene: 'printing' });
  const { page, errors } = await app.openPage(`/printer?serial=${SERIALS.cielo}`);
  await signIn(page);
  const status = page.getByTestId('printer-status');
  await status.getByText('PRINTING').waitFor();

  await page.getByTestId('printer-controls-pause').click();
  await page.getByTestId('confirmation-confirm').click();
  await status.getByText('PAUSED').waitFor();
  const pauses = control.printerRequests({ serial: SERIALS.cielo }).filter(({ request }) => request === 'print.request.pause');
  assert.deepEqual(pauses.map(({ outcome }) => outcome), ['done']);

  await page.reload();
  await status.getByText('PAUSED').waitFor();

  await page.getByTestId('printer-name').click();
  await page.getByTestId(`printer-row-${SERIALS.brio}`).click();
  await page.getByTestId('printer-name').getByText('Yak').waitFor();

  await page.getByTestId('account-button').click();
  await page.getByTestId('log-out').click();
  await page.getByTestId('confirmation-confirm').click();
  await page.getByTestId('sign-in-button').waitFor();
  assert.deepEqual(errors, []);
});

test('follows the printer again after the broker was away', async () => {
  const { control } = app.cloud;
  control.printerScene({ serial: SERIALS.cielo, scene: 'printing' });
  const { page } = await app.openPage(`/printer?serial=${SERIALS.cielo}`);
  await signIn(page);
  const status = page.getByTestId('printer-status');
  await status.getByText('PRINTING').waitFor();
  await control.broker({ state: 'down' });
  control.printerScene({ serial: SERIALS.cielo, scene: 'paused' });
  await control.broker({ state: 'up' });
  await status.getByText('PAUSED').waitFor();
});
