import assert from 'node:assert/strict';
import { after, before, beforeEach, test } from 'node:test';
import type { Page } from 'playwright-core';
import { SERIALS } from '../localcloud/demoData';
import type { SceneName } from '../localcloud/printers/scenes';
import { startApp, type AppUnderTest } from './harness';
import { choosePrinter, commandPrint, seeStatus, signIn, until } from './steps';

const { cielo, nook, brio } = SERIALS;

let app: AppUnderTest;
/** A page for several tests. */
let page: Page;
let errors: string[];

before(async () => {
  app = await startApp({ pace: { tickMs: 100, speed: 0 } });
  ({ page, errors } = await app.openPage(`/printer?serial=${cielo}`));
  await signIn(page);
});
beforeEach(() => choosePrinter(page, cielo));
after(async () => {
  await app.stop();
  assert.deepEqual(errors, []);
});

async function setScene(serial: string, scene: SceneName, status: string) {
  app.cloud.control.printerScene({ serial, scene, isRunning: true });
  await seeStatus(page, status);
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
    await choosePrinter(page, serial);
    await setScene(serial, 'readyWithQueue', 'Ready to Print');
    const sent = wire();
    await commandPrint(page, 'start');
    await seeStatus(page, 'Printing');
    await commandPrint(page, 'pause');
    await seeStatus(page, 'Paused');
    await commandPrint(page, 'resume');
    await seeStatus(page, 'Printing');
    await commandPrint(page, 'abort');
    await seeStatus(page, 'Aborted');
    assert.deepEqual(
      sent(),
      ['start_job', 'pause', 'resume', 'abort'].map((request) => `${serial} ${request} done`),
    );
  });
}

test('a pause goes on while the user looks at another printer, and its failure names the one that is meant', async () => {
  const { control } = app.cloud;
  await choosePrinter(page, nook);
  await setScene(nook, 'printing', 'Printing');
  const sent = wire();
  control.failRequests({ serial: nook, request: 'pause', refuse: 'INVALID_STATE_FOR_REQUEST', count: 3 });
  await control.broker({ state: 'frozen' });
  await commandPrint(page, 'pause');
  await choosePrinter(page, cielo);
  await control.broker({ state: 'up' });
  await page.getByTestId('toast').filter({ hasText: 'Robin' }).getByText('Failed to pause print').waitFor();
  // on a busy machine the link is given up meanwhile, and the pause sent again over the next one
  assert.deepEqual([...new Set(sent())], [`${nook} pause INVALID_STATE_FOR_REQUEST`]);
});

test('nobody who has gone on to another printer hears of a failure when the first one pauses as told', async () => {
  const { control } = app.cloud;
  const { page: onClock } = await app.openPage(`/printer?serial=${cielo}`);
  await onClock.clock.install();
  await signIn(onClock);
  control.printerScene({ serial: cielo, scene: 'printing' });
  await seeStatus(onClock, 'Printing');
  const sent = wire();
  await control.broker({ state: 'frozen' });
  await commandPrint(onClock, 'pause');
  await choosePrinter(onClock, nook);
  // the drawer, which also listens to printers, has closed by then
  await onClock.clock.runFor(2000);
  await control.broker({ state: 'up' });
  await until(() => sent().includes(`${cielo} pause done`));
  for (let second = 0; second < 35; second += 1) {
    await onClock.clock.runFor(1000);
    assert.equal(await onClock.getByText('Failed to pause print').count(), 0);
  }
  await onClock.close();
});

test('a printer that has lost its power is offline as soon as a command finds nobody there', async () => {
  const { control } = app.cloud;
  await setScene(cielo, 'printing', 'Printing');
  await control.printerPower({ serial: cielo, isOn: false });
  await commandPrint(page, 'pause');
  const toast = page.getByTestId('toast').filter({ hasText: 'Failed to pause print' });
  await toast.getByText('Printer offline').waitFor();
  // long before a silent printer would be asked
  await page.getByTestId('printer-status').getByText('Offline', { exact: true }).waitFor({ timeout: 3000 });
  await control.printerPower({ serial: cielo, isOn: true });
  await seeStatus(page, 'Printing');
});

test('shows the print of a printer without live data, and offers no command', async () => {
  await choosePrinter(page, brio);
  await seeStatus(page, 'Printing');
  await page.getByTestId('print-info-card').getByText('Dental model 14').first().waitFor();
  assert.equal(await page.getByTestId(/^printer-controls-/).count(), 0);
});

test('starts a print once when the link is cut before the reply', async () => {
  const { control } = app.cloud;
  const starts = () =>
    control.printerRequests({ serial: cielo }).filter(({ request }) => request.endsWith('start_job'));
  const earlier = starts().length;
  const { page: onClock } = await app.openPage(`/printer?serial=${cielo}`);
  await onClock.clock.install();
  await signIn(onClock);
  control.printerScene({ serial: cielo, scene: 'readyWithQueue' });
  control.failRequests({ serial: cielo, request: 'start_job', loseReply: true });
  await commandPrint(onClock, 'start');
  await until(() => starts().length > earlier);
  control.cutBroker();
  await onClock.clock.runFor(30_000);
  await onClock.getByTestId('printer-controls-abort').waitFor();
  assert.deepEqual(
    starts()
      .slice(earlier)
      .map(({ outcome }) => outcome),
    ['done'],
  );
  assert.equal(await onClock.getByTestId('toast').count(), 0);
});

const seeVote = (shown: Page, verdict: string) => shown.getByRole('button', { name: verdict, pressed: true }).waitFor();

test('a vote counts until another phone says otherwise', async () => {
  const { control } = app.cloud;
  await choosePrinter(page, nook);
  await setScene(nook, 'finished', 'Finished');
  await page.getByTestId('print-vote-row-success').click();
  await seeVote(page, 'Successful print');
  const votes = () => control.printerRequests({ serial: nook }).filter(({ request }) => request.endsWith('vote'));
  await until(() => votes().length > 0);
  const { printGuid } = votes()[0]!.message as { printGuid: string };
  control.otherPhone({ serial: nook, request: 'requestResolvePrintVote', printGuid, voteSuccess: false });
  await seeVote(page, 'Failed print');
});

test('who wants no motion is asked for a verdict, too, when a print ends before his eyes', async () => {
  await setScene(cielo, 'printing', 'Printing');
  const { page: still } = await app.openPage(`/printer?serial=${cielo}`, { reducedMotion: 'reduce' });
  await signIn(still);
  await seeStatus(still, 'Printing');
  await setScene(cielo, 'finished', 'Finished');
  await still.getByTestId('print-vote-row-success').click();
  await seeVote(still, 'Successful print');
});

test('a vote on a printer without live data is taken back when the service refuses it', async () => {
  const { control } = app.cloud;
  control.printerScene({ serial: brio, scene: 'finished' });
  const { page: phone } = await app.openPage(`/printer?serial=${brio}`);
  await signIn(phone);
  await phone.getByTestId('print-vote-row-success').click();
  await until(() => control.calls().some(({ path }) => path.includes('printsuccess')));
  await seeVote(phone, 'Successful print');
  control.failCalls({ match: 'printsuccess', status: 503 });
  await phone.getByTestId('print-vote-row-failure').click();
  await phone.getByText("Couldn't save your vote to the printer").waitFor();
  await seeVote(phone, 'Successful print');
});
