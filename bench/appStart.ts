import type { Page } from 'playwright-core';

import { serveApp, signIn, startApp, type AppUnderTest } from '../e2e/harness';
import { FOLDERS } from './builds';
import type { Figure } from './figures';
import { runFirst } from './pageScript';
import { watchLoad } from './processorTime';
import { median } from './ratio';

const ROUNDS = 25;
const SETTLE_MS = 500;
const CACHE_WRITTEN_MS = 3000;

/** Test ids by which a picture is known. */
const PICTURES = { empty: 'empty-app', overlay: 'loading-overlay', printer: 'printer-name' };

type Picture = keyof typeof PICTURES;

interface Start {
  /** When each picture was first on the screen, in milliseconds since the visit began. */
  shownAt: Partial<Record<Picture, number>>;
  scriptLoadedAt: number;
  /** What the script thread had done by then. */
  workMs: number;
}

declare global {
  var shownAt: Start['shownAt'];
}

/** Notes when each picture was first painted. */
const watchPictures = (pictures: typeof PICTURES) => {
  const shownAt: Record<string, number> = {};
  Object.assign(globalThis, { shownAt });
  const missing = new Map(Object.entries(pictures));
  const look = () => {
    for (const [picture, testId] of missing) {
      if (!document.querySelector(`[data-testid="${testId}"]`)) continue;
      missing.delete(picture);
      requestAnimationFrame(() => setTimeout(() => (shownAt[picture] = performance.now())));
    }
  };
  new MutationObserver(look).observe(document, { childList: true, subtree: true });
};

async function visit(page: Page, url: string, last: Picture): Promise<Start> {
  await page.goto('about:blank');
  const load = await watchLoad(page);
  await page.goto(url, { waitUntil: 'commit' });
  await page.waitForFunction((picture) => globalThis.shownAt?.[picture] !== undefined, last);
  const { busyMs: workMs } = await load();
  const seen = await page.evaluate(() => ({
    shownAt: globalThis.shownAt,
    // the first one; the others come later, for telemetry
    scriptLoadedAt: Math.min(
      ...performance.getEntriesByType('resource').flatMap((entry) =>
        entry instanceof PerformanceResourceTiming && entry.initiatorType === 'script' ? entry.responseEnd : []),
    ),
  }));
  await page.waitForTimeout(SETTLE_MS);
  return { ...seen, workMs };
}

/** Opens a browser of its own for one build, which remembers its user. Gives the function that starts the build anew. */
async function returningUser(app: AppUnderTest, url: string, picture: Picture) {
  const { page } = await app.openPage(url);
  if (picture === 'printer') {
    await signIn(page);
    await page.getByTestId(PICTURES.printer).waitFor();
    await page.waitForTimeout(CACHE_WRITTEN_MS);
  }
  await runFirst(page, watchPictures, PICTURES);
  return () => visit(page, url, picture);
}

/** The app opened by somebody who is signed in, in turn with the builds that it is compared with. */
export async function measureAppStart(): Promise<Figure[]> {
  const app = await startApp({ folder: FOLDERS.app });
  const [quiet, empty] = await Promise.all([serveApp(FOLDERS.withoutTelemetry), serveApp(FOLDERS.emptyApp)]);
  try {
    const startApps = await returningUser(app, app.url, 'printer');
    const startQuiet = await returningUser(app, quiet.url, 'printer');
    const startEmpty = await returningUser(app, empty.url, 'empty');
    // The cloud is out of reach now: what is shown comes from the cache.
    app.cloud.control.failCalls({ match: '/skyhub/', drop: true, count: Infinity });

    const rounds: { app: Start; quiet: Start; empty: Start }[] = [];
    for (let round = 0; round < ROUNDS; round += 1) {
      rounds.push({ app: await startApps(), quiet: await startQuiet(), empty: await startEmpty() });
    }
    const middle = (value: (starts: (typeof rounds)[number]) => number) => median(rounds.map(value));
    const scriptAt = middle(({ app: start }) => start.scriptLoadedAt);
    const overlayAt = middle(({ app: start }) => start.shownAt.overlay!);
    const printerAt = middle(({ app: start }) => start.shownAt.printer!);
    const emptyAt = middle((starts) => starts.empty.shownAt.empty!);
    const whole = (ms: number) => `${ms.toFixed(0)} ms`;
    return [
      {
        what: 'start to the printer from the cache, against the loading overlay',
        value: printerAt / overlayAt,
        limit: 1.5,
        unit: '×',
      },
      {
        what: 'start to the printer from the cache, against an empty app',
        value: printerAt / emptyAt,
        limit: 3,
        unit: '×',
        note:
          `${whole(printerAt)}: ${whole(scriptAt)} until the script is there, ${whole(overlayAt - scriptAt)} until its ` +
          `modules have run and the overlay is drawn, ${whole(printerAt - overlayAt)} for storage, fonts and the printer ` +
          `screen; the empty app takes ${whole(emptyAt)}`,
      },
      {
        what: 'work until then with telemetry, against the same without',
        value: middle((starts) => starts.app.workMs) / middle((starts) => starts.quiet.workMs),
        limit: 1.1,
        unit: '×',
      },
    ];
  } finally {
    await app.stop();
    quiet.close();
    empty.close();
  }
}
