import type { CDPSession, Page } from 'playwright-core';

import { serveApp, startApp, type AppUnderTest } from '../e2e/harness';
import { FOLDERS } from './builds';
import type { Figure } from './figures';
import { runFirst } from './pageScript';
import { watchLoad } from './processorTime';
import { median } from './ratio';
import { signIn } from '../e2e/steps';

const ROUNDS = 25;
const SETTLE_MS = 500;
const CACHE_WRITTEN_MS = 3000;

/** Test ids by which a picture is known. */
const PICTURES = { empty: 'empty-app', overlay: 'loading-overlay', printer: 'printer-name' };

type Picture = keyof typeof PICTURES;

interface Start {
  /** When the picture was first on the screen, in milliseconds since the visit began. */
  shownAt: number;
  scriptLoadedAt: number;
  /** What the script thread had done by then. */
  workMs: number;
}

declare global {
  var tellShown: (at: string) => void;
}

/** Tells when a picture is painted. */
const watchPicture = (testId: string) => {
  const tell = () => globalThis.tellShown(String(performance.now()));
  new MutationObserver((_, observer) => {
    if (!document.querySelector(`[data-testid="${testId}"]`)) return;
    observer.disconnect();
    // Comes right after the frame, before what the page has still to do.
    requestAnimationFrame(() => scheduler.postTask(tell, { priority: 'user-blocking' }));
  }).observe(document, { childList: true, subtree: true });
};

/** The session reads as unanswered for ever. */
const blockSecureStorage = () => {
  IDBFactory.prototype.open = () => ({}) as IDBOpenDBRequest;
};

async function visit(page: Page, session: CDPSession, url: string): Promise<Start> {
  await page.goto('about:blank');
  const load = await watchLoad(page);
  // The page tells by itself: a question would run a large script in it, in the midst of its start.
  const shown = new Promise<number>((resolve) =>
    session.once('Runtime.bindingCalled', ({ payload }) => resolve(Number(payload))),
  );
  await page.goto(url, { waitUntil: 'commit' });
  const shownAt = await shown;
  const { busyMs: workMs } = await load();
  const scriptLoadedAt = await page.evaluate(() =>
    // the first one; the others come later, for telemetry
    Math.min(
      ...performance
        .getEntriesByType('resource')
        .flatMap((entry) =>
          entry instanceof PerformanceResourceTiming && entry.initiatorType === 'script' ? entry.responseEnd : [],
        ),
    ),
  );
  await page.waitForTimeout(SETTLE_MS);
  return { shownAt, scriptLoadedAt, workMs };
}

/** Opens a browser of its own for one build, which remembers its user. Gives the function that starts the build anew. */
async function returningUser(app: AppUnderTest, url: string, picture: Picture) {
  const { page } = await app.openPage(url);
  if (picture !== 'empty') {
    await signIn(page);
    await page.getByTestId(PICTURES.printer).waitFor();
    await page.waitForTimeout(CACHE_WRITTEN_MS);
  }
  if (picture === 'overlay') await page.addInitScript(blockSecureStorage);
  await runFirst(page, watchPicture, PICTURES[picture]);
  const session = await page.context().newCDPSession(page);
  await session.send('Runtime.enable');
  await session.send('Runtime.addBinding', { name: 'tellShown' });
  return () => visit(page, session, url);
}

/** The app opened by somebody who is signed in, in turn with the builds that it is compared with. */
export async function measureAppStart(): Promise<Figure[]> {
  const app = await startApp({ folder: FOLDERS.app });
  const [quiet, empty] = await Promise.all([serveApp(FOLDERS.withoutTelemetry), serveApp(FOLDERS.emptyApp)]);
  try {
    const startApps = await returningUser(app, app.url, 'printer');
    const startOverlay = await returningUser(app, app.url, 'overlay');
    const startQuiet = await returningUser(app, quiet.url, 'printer');
    const startEmpty = await returningUser(app, empty.url, 'empty');
    // The cloud is out of reach now: what is shown comes from the cache.
    app.cloud.control.failCalls({ match: '/skyhub/', drop: true, count: Infinity });

    const rounds: Record<'app' | 'overlay' | 'quiet' | 'empty', Start>[] = [];
    for (let round = 0; round < ROUNDS; round += 1) {
      rounds.push({
        app: await startApps(),
        overlay: await startOverlay(),
        quiet: await startQuiet(),
        empty: await startEmpty(),
      });
    }
    const middle = (value: (starts: (typeof rounds)[number]) => number) => median(rounds.map(value));
    const scriptAt = middle(({ app: start }) => start.scriptLoadedAt);
    const printerAt = middle(({ app: start }) => start.shownAt);
    const overlayAt = middle(({ overlay }) => overlay.shownAt);
    const emptyAt = middle(({ empty: start }) => start.shownAt);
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
          `${whole(printerAt)}: ${whole(scriptAt)} until the script is there, ${whole(printerAt - scriptAt)} for its ` +
          `modules, storage and the printer screen; the overlay of a storage that does not answer takes ` +
          `${whole(overlayAt)}, the empty app ${whole(emptyAt)}`,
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
