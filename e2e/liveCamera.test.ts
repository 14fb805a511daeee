import assert from 'node:assert/strict';
import { after, before, test } from 'node:test';
import type { Page } from 'playwright-core';
import { SERIALS } from '../localcloud/demoData';
import { startApp, type AppUnderTest } from './harness';
import { seeStatus, signIn, signOut, until } from './steps';

const serial = SERIALS.cielo;
let app: AppUnderTest;

before(async () => {
  app = await startApp({
    // a machine without a network has only itself to talk to
    browserArgs: ['--allow-loopback-in-peer-connection', '--disable-features=WebRtcHideLocalIpsWithMdns'],
  });
});
after(() => app.stop());

const running = () => app.cloud.control.liveStreams().filter(({ status }) => status !== 'ENDED').length;

async function openCamera(): Promise<Page> {
  const { page } = await app.openPage(`/printer?serial=${serial}`);
  await signIn(page);
  await seeStatus(page, 'Printing');
  await page.getByTestId('hero-tabs-livecam').click();
  await page.getByTestId('live-video').waitFor();
  return page;
}

test('shows the moving picture of the print, and the camera rests as soon as nobody watches', async () => {
  const page = await openCamera();
  const time = () => page.locator('video').evaluate((video: HTMLVideoElement) => video.currentTime);
  const seenAt = await time();
  await page.waitForFunction((before) => document.querySelector('video')!.currentTime > before, seenAt);
  assert.equal(running(), 1);
  await page.getByTestId('hero-tabs-timeline').click();
  await until(() => running() === 0);
  await page.getByTestId('hero-tabs-livecam').click();
  await page.getByTestId('live-video').waitFor();
  await signOut(page);
  await until(() => running() === 0);
});

test('a picture that stands still is not shown as live', async () => {
  const page = await openCamera();
  app.cloud.control.freezeCamera({ serial });
  await page.getByText('Live stream ended').waitFor();
  await page.getByTestId('live-play').click();
  await page.getByTestId('live-video').waitFor();
  await page.getByTestId('hero-tabs-timeline').click();
  await until(() => running() === 0);
});

test('leaving in the middle of the handshake leaves no camera on', async () => {
  const { page } = await app.openPage(`/printer?serial=${serial}`);
  await signIn(page);
  await seeStatus(page, 'Printing');
  const before = app.cloud.control.liveStreams().length;
  await page.getByTestId('hero-tabs-livecam').click();
  await until(() => app.cloud.control.liveStreams().length > before);
  await page.getByTestId('hero-tabs-timeline').click();
  await until(() => running() === 0);
});
