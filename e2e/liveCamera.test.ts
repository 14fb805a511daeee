/*
 * Watches live video from both ends: the cloud lists the streams it has given out, and the page
 * counts its own peer connections. One signed-in page goes through the tests in turn, so each has
 * to leave it where the next can begin, mostly on the timeline tab. The usual course is `choose`,
 * `seeLive`, then some way of leaving, then `seeCameraRest`.
 */
import assert from 'node:assert/strict';
import { after, before, test } from 'node:test';
import type { Page } from 'playwright-core';
import { SERIALS } from '../localcloud/demoData';
import { LOOPBACK_VIDEO, startApp, type AppUnderTest } from './harness';
import { choosePrinter, seePrinter, seeStatus, signIn, signOut, until } from './steps';

const serial = SERIALS.cielo;
let app: AppUnderTest;
/** One user looks on through all tests. */
let page: Page;

before(async () => {
  app = await startApp({ browserArgs: LOOPBACK_VIDEO });
  // `prepare` gets the page before it loads the app, which must find the counting class in place
  // when it makes its first connection.
  ({ page } = await app.openPage(`/printer?serial=${serial}`, { prepare: countConnections }));
  await signIn(page);
  await seeStatus(page, 'Printing');
});
after(() => app.stop());

/** `openConnections` tells in the page how many video connections it has open, or tracks that still run. */
const countConnections = (to: Page) =>
  to.addInitScript(() => {
    // Connections are added here and not taken out again; whether one still counts is decided by
    // its state when somebody asks.
    const made: RTCPeerConnection[] = [];
    // The base class is read before the assignment takes effect, so this extends the browser's own
    // class and not itself.
    window.RTCPeerConnection = class extends RTCPeerConnection {
      constructor(settings?: RTCConfiguration) {
        super(settings);
        made.push(this);
      }
    };
    // A connection that is closed still counts as open while one of its received tracks is live.
    const isOpen = (peer: RTCPeerConnection) =>
      peer.connectionState !== 'closed' || peer.getReceivers().some(({ track }) => track.readyState === 'live');
    Object.assign(window, { openConnections: () => made.filter(isOpen).length });
  });
/**
 * The expression is given as a string because the function exists only on the page's window, where
 * TypeScript knows nothing of it.
 */
const openConnections = () => page.evaluate('openConnections()');

const streams = () => app.cloud.control.liveStreams();
/**
 * Any status other than 'ENDED' counts as running, so a stream that has not got as far as a
 * picture is included.
 */
const running = () => streams().filter(({ status }) => status !== 'ENDED').length;

const choose = (tab: 'livecam' | 'timeline') => page.getByTestId(`hero-tabs-${tab}`).click();
const seeLive = () => page.getByTestId('live-video').waitFor();

async function seeCameraRest() {
  await until(() => running() === 0);
  // That the newest stream has ended is not enough: the viewer must have ended it. If there was no
  // stream at all, the value is undefined and the check fails.
  assert.equal(streams().at(-1)?.endedBy, 'viewer');
}

test('shows the moving picture of the print, and the camera rests as soon as nobody watches', async () => {
  await choose('livecam');
  await seeLive();
  const time = () => page.locator('video').evaluate((video: HTMLVideoElement) => video.currentTime);
  const seenAt = await time();
  // A video element can be visible and stand still, so the test waits until its time has moved on
  // from the first reading.
  await page.waitForFunction((before) => document.querySelector('video')!.currentTime > before, seenAt);
  // One stream in the cloud and one connection in the page: a second of either would mean that the
  // app had started twice.
  assert.deepEqual([running(), await openConnections()], [1, 1]);
  await choose('timeline');
  await seeCameraRest();
  assert.equal(await openConnections(), 0);

  await choose('livecam');
  await seeLive();
  // This leaves the picture by another way, the choice of another printer while the live tab is
  // open. Afterwards the first printer is chosen again, as the later tests count on it.
  await choosePrinter(page, SERIALS.cieloMax);
  await seePrinter(page, 'Otter');
  await seeCameraRest();
  await choosePrinter(page, serial);
  await seePrinter(page, 'Heron');
  await seeStatus(page, 'Printing');
});

test('the expanded card has the height of its picture, and folds when the page is scrolled', async () => {
  await choose('livecam');
  await seeLive();
  const height = async () => (await page.getByTestId('printer-hero').boundingBox())!.height;
  const folded = await height();
  await page.getByLabel('Expand camera').last().click();
  const panel = page.getByTestId('camera-panel');
  await page.getByTestId('hero-minimize').waitFor();
  // Both conditions must hold at the same moment, which passes over the steps of the unfolding.
  // With a folded height of 300, a card of 420 over a picture of 419 is accepted, and a card of
  // 340 is not.
  await page.waitForFunction((before) => {
    const card = document.querySelector('[data-testid=printer-hero]')!.getBoundingClientRect();
    const picture = document.querySelector('[data-testid=camera-panel]')!.getBoundingClientRect();
    return card.height > before + 50 && Math.abs(card.height - picture.height) <= 2;
  }, folded);
  // The wheel acts on whatever lies under the pointer, so the pointer has to be over the picture
  // first.
  await panel.hover();
  await page.mouse.wheel(0, 60);
  await page.getByTestId('hero-minimize').waitFor({ state: 'detached' });
  // Scrolls back by the same amount, so that the next test finds the page as it was.
  await page.mouse.wheel(0, -60);
  await choose('timeline');
});

test('tells over the live picture, too, how old the figures are when they no longer come', async () => {
  await choose('livecam');
  await seeLive();
  await app.cloud.control.broker({ state: 'down' });
  // The search is limited to the camera panel, so an age shown elsewhere on the page does not
  // count.
  const age = page.getByTestId('camera-panel').getByTestId('hero-age');
  await age.waitFor();
  await app.cloud.control.broker({ state: 'up' });
  await age.waitFor({ state: 'detached' });
  await choose('timeline');
});

test('leaving at any step of the handshake leaves no camera on', async () => {
  for (const step of ['request', 'turn-server', 'viewer/offer', 'printer/answer', 'ice-candidate']) {
    const before = streams().length;
    // The delay keeps the chosen call open for 300 ms, time enough to leave in the middle of it.
    app.cloud.control.failCalls({ match: step, delayMs: 300 });
    // The wait is set up before the tab is chosen, or a quick request could be over before anyone
    // listens.
    const isUnderWay = page.waitForRequest((call) => call.url().includes('live_stream') && call.url().includes(step));
    await choose('livecam');
    await isUnderWay;
    await choose('timeline');
    // Without this wait `seeCameraRest` could look before the new stream is listed, find nothing
    // running and judge the stream before it.
    await until(() => streams().length > before);
    await seeCameraRest();
    // The delay for this step must be gone before the next one sets its own.
    app.cloud.control.clearFaults();
  }
});

test('says why there is no live picture, and begins again', async () => {
  app.cloud.control.failCalls({ match: 'live_stream/v1/request', status: 409 });
  await choose('livecam');
  await page.getByText('Failed to start stream').waitFor();
  // The attempts after this run with different numbers of TURN servers, first one and then two.
  app.cloud.control.turnServers({ count: 1 });
  await page.getByTestId('live-play').click();
  await seeLive();

  // Nobody touches the page here: the app itself has to notice that the picture stands still.
  app.cloud.control.freezeCamera({ serial });
  await page.getByText('Live stream ended').waitFor();
  app.cloud.control.turnServers({ count: 2 });
  await page.getByTestId('live-play').click();
  await seeLive();

  app.cloud.control.printerCamera({ serial, isOn: false });
  await page.getByTestId('live-video').waitFor({ state: 'detached' });
  // Only the end of the stream is checked, not who ended it, since here the camera went away and
  // not the viewer.
  await until(() => running() === 0);
  app.cloud.control.printerCamera({ serial, isOn: true });
  // The picture comes back without a click on the play button, unlike after the two failures
  // above.
  await seeLive();
});

test('the camera rests after a sign-out, and when the page closes', async () => {
  // The test before ends with the live picture on, so the sign-out happens in the middle of a
  // stream.
  await signOut(page);
  await seeCameraRest();
  await signIn(page);
  await seeStatus(page, 'Printing');
  await choose('livecam');
  await seeLive();
  await page.goto('about:blank');
  // The app is no longer loaded at this point, so the cloud alone can tell whether the stream was
  // ended.
  await seeCameraRest();
});

test('a camera that gives only photos gives a fresh one to whoever looks', async () => {
  // The page comes back from 'about:blank' without another sign-in, as the session is kept in the
  // browser.
  await page.goto(`${app.url}/printer?serial=${SERIALS.brio}`);
  await page.getByText('Photo taken just now').waitFor();
  await page.getByTestId('main-tab-2').click();
  // The wait begins while another tab is open, so the request that satisfies it belongs to the
  // return and not to the first look.
  const isAsked = page.waitForRequest((call) => call.url().includes('photoondemand') && call.method() === 'POST');
  await page.getByTestId('main-tab-1').click();
  await isAsked;
  await page.getByText('Photo taken just now').waitFor();
});
