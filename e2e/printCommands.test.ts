import assert from 'node:assert/strict';
import { after, before, beforeEach, test } from 'node:test';
import type { Page } from 'playwright-core';
import { SERIALS } from '../localcloud/demoData';
import type { SceneName } from '../localcloud/printers/scenes';
import { signIn, startApp, type AppUnderTest } from './harness';

const { cielo, nook, brio } = SERIALS;

let app: AppUnderTest;
/** One page for all tests. */
let page: Page;
let errors: string[];

before(async () => {
  app = await startApp({ pace: { tickMs: 100, speed: 0 } });
  ({ page, errors } = await app.openPage(`/printer?serial=${cielo}`));
  await signIn(page);
});
beforeEach(() => look(cielo));
after(async () => {
  await app.stop();
  assert.deepEqual(errors, []);
});

const press = (testId: string) => page.getByTestId(testId).click();
const seeStatus = (status: string) => page.getByTestId('printer-status').getByText(status, { exact: true }).waitFor();

async function look(serial: string) {
  await press('printer-name');
  await press(`printer-row-${serial}`);
}

async function setScene(serial: string, scene: SceneName, status: string) {
  app.cloud.control.printerScene({ serial, scene, isRunning: true });
  await seeStatus(status);
}

/** What reached the printers from now on, each with what became of it. */
function wire() {
  const requests = (serial: string) => app.cloud.control.printerRequests({ serial });
  const from = new Map([cielo, nook].map((serial) => [serial, requests(serial).length]));
  return () =>
    [...from].flatMap(([serial, count]) =>
      requests(serial)
        .slice(count)
        .map(({ request, outcome }) => `${serial} ${request.split('.').at(-1)} ${outcome}`),
    );
}

for (const serial of [cielo, nook]) {
  test(`each press is one request to its printer, and the printer's word is shown: ${serial}`, async () => {
    await look(serial);
    await setScene(serial, 'readyWithQueue', 'Ready to Print');
    const sent = wire();
    await press('printer-controls-start');
    await seeStatus('Printing');
    await press('printer-controls-pause');
    await press('confirmation-confirm');
    await seeStatus('Paused');
    await press('printer-controls-resume');
    await seeStatus('Printing');
    await press('printer-controls-abort');
    await press('confirmation-confirm');
    await seeStatus('Aborted');
    assert.deepEqual(
      sent(),
      ['start_job', 'pause', 'resume', 'abort'].map((request) => `${serial} ${request} done`),
    );
  });
}

test('a pause goes on while the user looks at another printer, and its failure names the one that is meant', async () => {
  const { control } = app.cloud;
  await setScene(cielo, 'printing', 'Printing');
  const sent = wire();
  control.failRequests({ serial: cielo, refuse: 'INVALID_STATE_FOR_REQUEST' });
  await control.broker({ state: 'frozen' });
  await press('printer-controls-pause');
  await press('confirmation-confirm');
  await look(nook);
  await control.broker({ state: 'up' });
  await page.getByTestId('toast').getByText('Heron').waitFor();
  await page.getByTestId('toast').getByText('Failed to pause print').waitFor();
  assert.deepEqual(sent(), [`${cielo} pause INVALID_STATE_FOR_REQUEST`]);
});

test('shows the print of a printer without live data, and offers no command', async () => {
  await look(brio);
  await seeStatus('Printing');
  await page.getByTestId('print-info-card').getByText('Dental model 14').first().waitFor();
  assert.equal(await page.getByTestId(/^printer-controls-/).count(), 0);
});
