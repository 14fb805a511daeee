import type { Page } from 'playwright-core';

import { E2E_CLOUD_URLS } from '../e2e/addresses';
import { LOOPBACK_VIDEO, startApp, type AppUnderTest } from '../e2e/harness';
import { seeStatus, signIn, until } from '../e2e/steps';
import { SERIALS } from '../localcloud/demoData';
import { FOLDERS } from './builds';
import type { Figure } from './figures';
import { heapSize } from './processorTime';
import { median } from './ratio';

const serial = SERIALS.cielo;
const RUNS = 9;
const SETTLE_MS = 20_000;
const WATCH_MS = 60_000;

const choose = (page: Page, tab: 'livecam' | 'timeline') => page.getByTestId(`hero-tabs-${tab}`).click();

/** From the press on the tab to the first live picture. */
async function timeOfApp(page: Page): Promise<number> {
  const time = page.evaluate(
    () =>
      new Promise<number>((resolve) => {
        let pressedAt = 0;
        document.addEventListener('click', () => (pressedAt = performance.now()), { capture: true, once: true });
        const observer = new MutationObserver(() => {
          if (!document.querySelector('[data-testid="live-video"]')) return;
          observer.disconnect();
          resolve(performance.now() - pressedAt);
        });
        observer.observe(document.body, { subtree: true, childList: true, attributes: true });
      }),
  );
  await choose(page, 'livecam');
  const ms = await time;
  await choose(page, 'timeline');
  return ms;
}

/** The same calls in the same rhythm, and nothing else. */
async function timeOfBarePage(page: Page, authorization: string): Promise<number> {
  return page.evaluate(
    async ({ origin, printer, header }) => {
      const startedAt = performance.now();
      const call = async (path: string, data?: object) => {
        const reply = await fetch(`${origin}/live_stream/v1/${path}`, {
          method: data ? 'POST' : 'GET',
          headers: { Authorization: header, ...(data && { 'Content-Type': 'application/json' }) },
          body: data && JSON.stringify(data),
        });
        return reply.ok ? ((await reply.json()) as never) : null;
      };
      const { stream_id: id } = (await call(`request/${printer}`, {}))! as { stream_id: string };
      const stream = `stream/${id}`;
      await call(`${stream}/viewer/turn-server`);
      const peer = new RTCPeerConnection();
      const video = document.body.appendChild(document.createElement('video'));
      Object.assign(video, { muted: true, autoplay: true });
      const firstPicture = new Promise((resolve) => video.addEventListener('loadeddata', resolve));
      peer.ontrack = ({ streams }) => (video.srcObject = streams[0]!);
      peer.onicecandidate = ({ candidate }) => candidate && void call(`${stream}/viewer/ice-candidate`, { candidate });
      peer.addTransceiver('video', { direction: 'recvonly' });
      const offer = await peer.createOffer();
      await peer.setLocalDescription(offer);
      await call(`${stream}/viewer/offer`, { type: offer.type, sdp: offer.sdp });
      const poll = async () => {
        if (!peer.remoteDescription) {
          const answer = await call(`${stream}/printer/answer`);
          if (answer) await peer.setRemoteDescription(answer);
        }
        if (!peer.remoteDescription) return;
        const found = (await call(`${stream}/printer/ice-candidate`)) as { candidates: object[] } | null;
        for (const candidate of found?.candidates ?? []) await peer.addIceCandidate(candidate);
      };
      void poll();
      const polling = setInterval(() => void poll(), 500);
      await firstPicture;
      const ms = performance.now() - startedAt;
      clearInterval(polling);
      peer.close();
      video.remove();
      await call(`${stream}/viewer/stop`, {});
      return ms;
    },
    { origin: E2E_CLOUD_URLS.api, printer: serial, header: authorization },
  );
}

async function measureFirstPicture({ cloud, openPage }: AppUnderTest, page: Page): Promise<Figure> {
  const isResting = () => until(() => cloud.control.liveStreams().every(({ status }) => status === 'ENDED'));
  const calls = page.waitForRequest((request) => request.url().includes('live_stream') && request.method() === 'POST');
  await timeOfApp(page);
  const authorization = (await calls).headers().authorization!;
  // a file without scripts: an empty page may not speak to this machine
  const { page: bare } = await openPage('/metadata.json');
  const times = { app: [] as number[], bare: [] as number[] };
  for (let run = -1; run < RUNS; run += 1) {
    await isResting();
    const bareMs = await timeOfBarePage(bare, authorization);
    await isResting();
    const appMs = await timeOfApp(page);
    if (run < 0) continue;
    times.app.push(appMs);
    times.bare.push(bareMs);
  }
  await isResting();
  const [app, comparison] = [median(times.app), median(times.bare)];
  return {
    what: 'from the camera tab to the first live picture, beside a bare page',
    value: app / comparison,
    limit: 1.5,
    unit: '×',
    note: `medians of ${RUNS}: ${app.toFixed(0)} ms and ${comparison.toFixed(0)} ms`,
  };
}

/** What an open camera adds to the memory while nothing else happens. */
async function measureMemory(page: Page): Promise<Figure> {
  const usedMb = async () => (await heapSize(page)) / 2 ** 20;
  await choose(page, 'livecam');
  await page.getByTestId('live-video').waitFor();
  await page.waitForTimeout(SETTLE_MS);
  const before = await usedMb();
  await page.waitForTimeout(WATCH_MS);
  const after = await usedMb();
  await choose(page, 'timeline');
  return {
    what: `memory that an open camera adds in ${WATCH_MS / 1000} s`,
    value: after - before,
    // what the app loads and notes in its first minutes stays below
    limit: 2,
    unit: 'MB',
    note: `from ${before.toFixed(1)} to ${after.toFixed(1)} MB`,
  };
}

export async function measureLiveCamera(): Promise<Figure[]> {
  const app = await startApp({ folder: FOLDERS.app, browserArgs: LOOPBACK_VIDEO });
  try {
    const { page } = await app.openPage(`/printer?serial=${serial}`);
    await signIn(page);
    await seeStatus(page, 'Printing');
    return [await measureFirstPicture(app, page), await measureMemory(page)];
  } finally {
    await app.stop();
  }
}
