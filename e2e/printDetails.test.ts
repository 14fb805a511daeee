import assert from 'node:assert/strict';
import { after, before, test } from 'node:test';
import type { Page } from 'playwright-core';
import { SERIALS } from '../localcloud/demoData';
import { startApp, type AppUnderTest } from './harness';
import { choosePrinter, seePrinter, signIn } from './steps';
import { type Point, swipe } from './touch';

const { cielo, cieloMax, brio } = SERIALS;
const FILM_SECONDS = 60;

let app: AppUnderTest;
before(async () => {
  app = await startApp({ pace: { tickMs: 100, speed: 0 } });
});
after(() => app.stop());

/** The prints of the demo printers are numbered as they began. */
const run = (serial: string, number: number) => `print-${serial}-${number}`;
const address = (params: Record<string, string>) => `/print?${new URLSearchParams(params).toString()}`;
const titled = (page: Page, title: string) => page.getByRole('heading', { name: title, exact: true }).waitFor();

test('opens by a cold link, and takes no command for the printer that happens to be current', async () => {
  const ring = { source: 'nats', serial: cielo, jobGuid: 'rings', printRunGuid: run(cielo, 2) };
  const { page, errors } = await app.openPage(address(ring));
  await signIn(page);
  await titled(page, 'Print Succeeded');
  await page.getByTestId('print-delete-job').waitFor();

  await page.getByTestId('print-detail-back').click();
  await choosePrinter(page, cieloMax);
  await seePrinter(page, 'Otter');
  await page.goto(app.url + address(ring));
  await titled(page, 'Print Succeeded');
  await page.getByTestId('print-info-card').getByText('Interlocking rings').first().waitFor();
  assert.equal(await page.getByTestId('print-delete-job').count(), 0);

  await page.goto(app.url + address({ source: 'nats', serial: cielo, jobGuid: 'rook' }));
  await page.getByText('This print can only be viewed while connected to the printer.').waitFor();
  assert.deepEqual(errors, []);
});

test('of a job that stands in the queue twice, the entry that was opened is deleted', async () => {
  const { page, errors } = await app.openPage(`/printer?serial=${cieloMax}`);
  await signIn(page);
  await seePrinter(page, 'Otter');
  await page.getByTestId('main-tab-0').click();
  const shades = page.getByTestId('queue-job-item').filter({ hasText: 'Lamp shade' });
  await shades.getByTestId('queue-job-item-header').click();
  await shades.getByTestId('print-action-duplicate').click();
  await page.getByTestId('confirmation-confirm').click();
  await shades.nth(1).getByTestId('queue-job-item-header').click();
  await shades.nth(1).getByTestId('print-job-details').click();
  await page.getByTestId('print-delete-job').waitFor();
  const opened = new URL(page.url()).searchParams.get('queueItemGuid');

  await page.reload();
  await page.getByTestId('print-delete-job').click();
  await page.getByTestId('confirmation-confirm').click();
  await page.getByTestId('print-detail-screen').waitFor({ state: 'detached' });
  const removals = app.cloud.control
    .printerRequests({ serial: cieloMax })
    .filter(({ request }) => request === 'print_queue.request.remove_job');
  assert.deepEqual(
    removals.map(({ message }) => (message as { queueItemGuid: string }).queueItemGuid),
    [opened],
  );
  assert.deepEqual(errors, []);
});

test('the keyboard leads through the film and its viewer', async () => {
  const { page, errors } = await app.openPage(address({ source: 'skyhub', printRunGuid: run(brio, 3) }));
  await signIn(page);
  await page.getByTestId('print-detail-hero-tabs-timelapse').press('Enter');
  const bar = page.getByTestId('hero-seek');
  const shownAt = (seconds: number) =>
    page.waitForFunction((target) => {
      const film = document.querySelector('video');
      return film && !film.seeking && Math.abs(film.currentTime - target) < 0.2;
    }, seconds);
  await page.waitForFunction(() => document.querySelector('video')?.readyState === 4);
  await bar.press('End');
  await shownAt(FILM_SECONDS);
  await bar.press('Home');
  await shownAt(0);
  await bar.press('ArrowRight');
  await shownAt(FILM_SECONDS / 20);
  assert.equal(await bar.getAttribute('aria-valuenow'), '3');

  const isPlaying = () => page.locator('video').evaluate((film: HTMLVideoElement) => !film.paused);
  await page.getByTestId('hero-playback-toggle').press('Enter');
  await page.getByRole('button', { name: 'Pause timelapse' }).waitFor();
  assert.ok(await isPlaying());
  await page.getByTestId('print-detail-hero-tabs-build').press('Enter');
  assert.equal(await isPlaying(), false);
  await page.getByTestId('print-detail-hero-tabs-timelapse').press('Enter');
  await page.getByTestId('print-hero').getByTestId('hero-expand').press('Enter');
  await page.getByTestId('fullscreen-film').waitFor();
  await page.keyboard.press('Escape');
  await page.getByTestId('fullscreen-film').waitFor({ state: 'detached' });
  assert.deepEqual(errors, []);
});

test('a finger that only scrolls the page leaves the film where it is, and playing', async () => {
  const { page, errors } = await app.openPage(address({ source: 'skyhub', printRunGuid: run(brio, 3) }), {
    viewport: { width: 390, height: 560 },
  });
  await signIn(page);
  await page.getByTestId('print-detail-hero-tabs-timelapse').click();
  await page.waitForFunction(() => document.querySelector('video')?.readyState === 4);
  const film = () =>
    page.locator('video').evaluate(({ currentTime, paused }: HTMLVideoElement) => ({ currentTime, paused }));
  const { x, y, width, height } = (await page.getByTestId('hero-seek').boundingBox())!;
  const touched: Point = [x + width * 0.7, y + height / 2];

  await page.getByTestId('hero-playback-toggle').click();
  await page.getByRole('button', { name: 'Pause timelapse' }).waitFor();
  await swipe(page, touched, [touched[0], touched[1] - 200]);
  await page.waitForFunction(
    (top) => document.querySelector('[data-testid="hero-seek"]')!.getBoundingClientRect().y < top,
    y,
  );
  await page.waitForFunction(() => !document.querySelector('video')!.paused);
  const { currentTime } = await film();
  assert.ok(currentTime < FILM_SECONDS / 2, `${currentTime}`);

  await page.getByTestId('hero-seek').tap({ position: { x: width * 0.7, y: height / 2 } });
  await page.waitForFunction((seconds) => document.querySelector('video')!.currentTime > seconds, FILM_SECONDS / 2);
  assert.equal((await film()).paused, true);
  assert.deepEqual(errors, []);
});

test('a picture that does not come is said, and comes when it is asked for again', async () => {
  const { page } = await app.openPage();
  await signIn(page);
  await seePrinter(page, 'Heron');
  app.cloud.control.failCalls({ match: '/pictures/rook.png', status: 500, count: 2 });
  await page.goto(app.url + address({ source: 'skyhub', printRunGuid: run(brio, 3) }));
  await page.getByTestId('hero-media-retry').click();
  await page.getByTestId('hero-build-view').locator('img').waitFor();
  assert.equal(await page.getByTestId('hero-media-failed').count(), 0);
});

test('a film of which nothing comes is given up, and so is the file to save, and it comes when it is asked for again', async () => {
  const { page } = await app.openPage();
  await signIn(page);
  await seePrinter(page, 'Heron');
  app.cloud.control.failCalls({ match: '/videos/timelapse.mp4', delayMs: 3_600_000, count: Infinity });
  await page.clock.install();
  await page.goto(app.url + address({ source: 'skyhub', printRunGuid: run(brio, 3) }));
  await page.getByTestId('print-detail-hero-tabs-timelapse').click();
  await page.getByTestId('hero-media-loading').waitFor();
  await page.getByTestId('hero-save-media').click();
  await page.clock.runFor(29_000);
  assert.equal(await page.getByTestId('hero-media-failed').count(), 0);
  await page.clock.runFor(2000);
  await page.getByTestId('hero-media-failed').waitFor();
  await page.clock.runFor(30_000);
  await page.getByText("Couldn't save").waitFor();

  // the viewer gives up, too, and leaves its user where he can ask again
  await page.getByTestId('print-hero').getByTestId('hero-expand').click();
  await page.getByTestId('fullscreen-close').waitFor();
  await page.clock.runFor(31_000);
  await page.getByTestId('fullscreen-close').waitFor({ state: 'detached' });

  app.cloud.control.clearFaults();
  await page.clock.resume();
  await page.getByTestId('hero-media-retry').click();
  await page.waitForFunction(() => document.querySelector('video')?.readyState === 4);
});

test('a photo that cannot be had without a link is not said to be missing, and comes with the link', async () => {
  const { page } = await app.openPage(`/printer?serial=${cieloMax}`);
  await signIn(page);
  await seePrinter(page, 'Otter');
  await page.getByTestId('main-tab-0').click();
  await page.getByTestId('queue-job-item').first().waitFor();
  await app.cloud.control.broker({ state: 'down' });
  await page.getByTestId('prints-segment-history').click();
  await page.getByTestId('print-history-card-header').first().click();
  await page.getByTestId('print-job-details').click();
  await page.getByTestId('print-detail-hero-tabs-snapshot').click();
  await page.getByTestId(/^hero-media-(loading|failed)$/).waitFor();
  await app.cloud.control.broker({ state: 'up' });
  await page.getByTestId('hero-snapshot').locator('img').waitFor();
  await page.context().close();
});

test('over a slow link a film comes piece by piece, so that replies need not wait for it', async () => {
  app.cloud.control.slowBroker({ bytesPerSecond: 100_000 });
  const asked: string[] = [];
  const note = ({ payload }: { payload: string | Buffer }) => {
    for (const [, pieces] of String(payload).matchAll(/\.MSG\.NEXT\..*\r\n\{"batch":(\d+)/g)) asked.push(pieces!);
  };
  const { page } = await app.openPage(
    address({ source: 'nats', serial: cielo, jobGuid: 'rings', printRunGuid: run(cielo, 2) }),
    { prepare: async (opened) => opened.on('websocket', (link) => link.on('framesent', note)) },
  );
  await signIn(page);
  await page.getByTestId('print-detail-hero-tabs-timelapse').click();
  await page.waitForFunction(() => document.querySelector('video')?.readyState === 4);
  app.cloud.control.slowBroker({});
  assert.ok(asked.length > 7, `${asked.length} requests`);
  assert.deepEqual([...new Set(asked)], ['1']);
});

test('the photo and the film can be kept', async () => {
  const { page, errors } = await app.openPage(address({ source: 'skyhub', printRunGuid: run(brio, 3) }));
  await signIn(page);
  for (const [tab, name] of [
    ['snapshot', /\.png$/],
    ['timelapse', /\.mp4$/],
  ] as const) {
    await page.getByTestId(`print-detail-hero-tabs-${tab}`).click();
    const download = page.waitForEvent('download');
    await page.getByTestId('hero-save-media').click();
    assert.match((await download).suggestedFilename(), name);
  }
  assert.deepEqual(errors, []);
});
