import assert from 'node:assert/strict';
import { after, before, test } from 'node:test';
import { SERIALS } from '../localcloud/demoData';
import { signIn, startApp, type AppUnderTest } from './harness';

let app: AppUnderTest;
before(async () => {
  app = await startApp({ pace: { tickMs: 100, speed: 0 } });
});
after(() => app.stop());

test('pauses a print with one request, and shows it paused once the printer says so', async () => {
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
  assert.deepEqual(errors, []);
});
