import assert from 'node:assert/strict';
import { after, before, test } from 'node:test';
import type { Page } from 'playwright-core';
import { SERIALS } from '../localcloud/demoData';
import { startApp, type AppUnderTest } from './harness';
import { seeStatus, signIn, until } from './steps';

const { cielo: serial, cieloMax } = SERIALS;
const OLD_FIRMWARE = '1.16.9-0';

let app: AppUnderTest;
before(async () => {
  app = await startApp({ pace: { tickMs: 100, speed: 0 } });
});
after(() => app.stop());

async function open(printer: string = serial) {
  const opened = await app.openPage(`/printer?serial=${printer}`);
  await signIn(opened.page);
  await opened.page.getByTestId('printer-page').waitFor();
  return opened;
}

const drawerRow = (page: Page) => page.getByTestId(`printer-list-item-${serial}`);
const isShown = (page: Page, testID: string) => page.getByTestId(testID).isVisible();

const seeHoursLeft = (page: Page) =>
  page
    .getByTestId('printer-hero')
    .getByText(/[1-9]\s*h/)
    .first()
    .waitFor();

/** What each list of the printer says in place of rows. */
async function seeLists(page: Page, texts: Record<'queue' | 'history' | 'favorites', string>) {
  await page.getByTestId('main-tab-0').click();
  for (const [tab, text] of Object.entries(texts)) {
    await page.getByTestId(`prints-segment-${tab}`).click();
    await page.getByTestId(`prints-list-${tab}`).getByText(text, { exact: true }).waitFor();
  }
}

test('a printer that goes on naming its print is done with it once the history says so', async () => {
  const { control } = app.cloud;
  await control.printerHabits({ serial, keepsPrint: true, isHistoryLate: true });
  control.printerScene({ serial, scene: 'printing' });
  const { page, errors } = await open();
  await seeStatus(page, 'Printing');
  control.printerScene({ serial, scene: 'finished' });
  await seeStatus(page, 'Finished');
  assert.equal(await isShown(page, 'print-vote-row-success'), false);
  await control.printerHabits({ serial, keepsPrint: true });
  await page.getByTestId('print-vote-row-success').waitFor();

  control.printerScene({ serial, scene: 'aborted' });
  await page.getByTestId('unfinished-print-card').getByText('Chess set').waitFor();
  await page.getByTestId('printer-name').click();
  await drawerRow(page).getByText('Aborted', { exact: true }).waitFor();
  assert.doesNotMatch(await drawerRow(page).innerText(), /\d (h|min)\b/);

  await page.goto(`${app.url}/print?source=nats&serial=${serial}&jobGuid=rook`);
  await page.getByTestId('print-detail-start-job').waitFor();
  assert.deepEqual(errors, []);
  await control.printerHabits({ serial });
});

test('what a new printer has never sent is empty, and what cannot be had has failed', async () => {
  const { control } = app.cloud;
  control.printerScene({ serial, scene: 'ready' });
  control.printerLists({ serial, prints: 0 });
  await control.printerHabits({ serial, omitsEmptyLists: true });
  const { page, errors } = await open();
  await page.getByTestId('no-jobs-in-queue-card').waitFor();
  await seeLists(page, { queue: 'No jobs in the queue', history: 'No print history', favorites: 'No favorites yet' });
  await page.goto(`${app.url}/timelapses`);
  await page.getByText('No timelapses yet').waitFor();
  assert.deepEqual(errors, []);
  await control.printerHabits({ serial });

  await control.dropStream({ serial: cieloMax, broadcast: 'printHistoryUpdated' });
  await control.garbleBroadcast({ serial: cieloMax, broadcast: 'favoritesUpdated' });
  const { page: other } = await open(cieloMax);
  await seeLists(other, {
    queue: 'Lamp shade, twisted',
    history: 'Failed to load print history',
    favorites: "Couldn't load",
  });
});

for (const isLinked of [false, true]) {
  test(`a printer with old firmware is shown ${isLinked ? 'as it says' : 'by its record'}, and says what it needs`, async () => {
    const { control } = app.cloud;
    control.printerLists({ serial, prints: 2 });
    control.printerScene({ serial, scene: 'printing' });
    await control.printerFirmware({ serial, version: OLD_FIRMWARE, isLinked });
    const { page, errors } = await open();
    await seeStatus(page, 'Printing');
    await seeHoursLeft(page);
    await page.getByTestId('main-tab-0').click();
    await page
      .getByTestId('print-history-card')
      .first()
      .waitFor({ state: isLinked ? 'detached' : 'visible' });

    control.printerScene({ serial, scene: 'ready' });
    await control.printerFirmware({ serial, version: OLD_FIRMWARE, isLinked });
    await page.goto(`${app.url}/printer?serial=${serial}`);
    await seeStatus(page, 'Needs update');
    await page.getByTestId('firmware-card').getByText(OLD_FIRMWARE).waitFor();
    await page.getByTestId('firmware-card').getByText('This version is too old for the app.').waitFor();
    assert.deepEqual(errors, []);
    control.printerScene({ serial, scene: 'ready' });
    await control.printerFirmware({ serial, version: '1.19.0-0' });
  });
}

for (const readiness of ['none', 'unknown'] as const) {
  test(`an idle printer that calls itself ready takes a start, with its readiness ${readiness}`, async () => {
    const { control } = app.cloud;
    await control.printerHabits({ serial, readiness });
    control.printerScene({ serial, scene: 'readyWithQueue' });
    const { page } = await open();
    await seeStatus(page, 'Ready to Print');
    await page.getByTestId('next-in-queue-card').waitFor();
    assert.equal(await isShown(page, 'start-block'), false);
    const starts = () => control.printerRequests({ serial }).filter(({ request }) => request.includes('start'));
    const sent = starts().length;
    await page.getByTestId('printer-controls-start').click();
    await until(() => starts().length > sent);
    await control.printerHabits({ serial });
  });
}

test('a print that is prepared takes as long as its job, while nothing is counted', async () => {
  app.cloud.control.printerScene({ serial, scene: 'preparing' });
  const { page } = await open();
  await seeStatus(page, 'Preparing');
  await seeHoursLeft(page);
});
