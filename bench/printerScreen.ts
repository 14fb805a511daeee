/*
 * Follows a printer's screen in two stages: thirty single changes of state, then a minute of
 * steady broadcasts. A script installed ahead of the app counts frames and socket messages in a
 * global object, which the later steps read and reset from outside. The first stage gives the
 * delay in frames between a message and the changed label. The second gives the work per frame,
 * the rate of messages and the growth of the heap.
 */
import type { Page } from 'playwright-core';

import { startApp, type AppUnderTest } from '../e2e/harness';
import { SERIALS } from '../localcloud/demoData';
import { FOLDERS } from './builds';
import type { Figure } from './figures';
import { runFirst } from './pageScript';
import { heapSize, workPerFrame } from './processorTime';
import { median, quantile } from './ratio';
import { signIn } from '../e2e/steps';

/**
 * Sets the tick of the simulated printer: 1000 / 60 is a broadcast about every 16.7 ms.
 */
const BROADCASTS_PER_SECOND = 60;
const CHANGES = 30;
const WARM_UP_MS = 10_000;
const HEAP_SAMPLES = 5;
const WATCH_MS = 60_000;
const MEGABYTE = 1024 * 1024;

interface SocketWatch {
  frame: number;
  messages: number;
  /** The frame that was on the screen when the first message since `null` arrived. */
  messageFrame: number | null;
}

declare global {
  var socketWatch: SocketWatch;
}

/** Counts the page's frames and what arrives at its sockets. */
const watchSockets = () => {
  const watch: SocketWatch = { frame: 0, messages: 0, messageFrame: null };
  const countFrame = () => {
    watch.frame += 1;
    requestAnimationFrame(countFrame);
  };
  countFrame();
  globalThis.socketWatch = watch;
  // The parent class is looked up before the assignment takes place, so this extends the browser's
  // own WebSocket and not itself.
  globalThis.WebSocket = class extends WebSocket {
    constructor(url: string | URL, protocols?: string | string[]) {
      super(url, protocols);
      // Added in the constructor, this listener runs before those the app adds later, so the frame
      // is noted before the app reacts.
      this.addEventListener('message', () => {
        watch.messages += 1;
        // Only the first message after a reset sets the frame; later ones find a number and leave
        // it.
        watch.messageFrame ??= watch.frame;
      });
    }
  };
};

/** How many frames later than the message its change is on the screen. */
async function framesToPicture(app: AppUnderTest, page: Page, scene: 'paused' | 'printing'): Promise<number> {
  // The promise is wrapped in an object because a bare one would be awaited here. This way the
  // call returns as soon as the observer is in place, and the scene can be changed after that.
  const frames = await page.evaluateHandle(() => {
    const watch = globalThis.socketWatch;
    const label = () => document.querySelector('[data-testid="printer-status"]')?.textContent;
    const before = label();
    watch.messageFrame = null;
    const changed = new Promise<number>((resolve) => {
      const observer = new MutationObserver(() => {
        // Other parts of the screen change too, and those mutations must not end the wait.
        if (label() === before) return;
        observer.disconnect();
        // what has changed now is painted by the next frame
        resolve(watch.frame + 1 - (watch.messageFrame ?? Number.NaN));
      });
      observer.observe(document.body, { subtree: true, childList: true, characterData: true });
    });
    return { changed };
  });
  // Comes after the reset and the observer, or a quick message could be missed.
  app.cloud.control.printerScene({ serial: SERIALS.cielo, scene });
  return frames.evaluate(({ changed }) => changed);
}

/** The heap breathes with what the screen does in the moment. */
async function usualHeap(page: Page): Promise<number> {
  const sizes: number[] = [];
  for (let sample = 0; sample < HEAP_SAMPLES; sample += 1) {
    sizes.push(await heapSize(page));
    await page.waitForTimeout(1000);
  }
  return median(sizes);
}

/** The screen of a printer at work: how soon it follows, and what it costs when the printer talks without a pause. */
export async function measurePrinterScreen(): Promise<Figure[]> {
  const app = await startApp({ folder: FOLDERS.app, pace: { tickMs: 1000 / BROADCASTS_PER_SECOND, speed: 10 } });
  try {
    const { control } = app.cloud;
    control.printerScene({ serial: SERIALS.cielo, scene: 'printing' });
    // An init script affects only documents that are loaded after it was added, so the page starts
    // blank and goes to the app once the script is registered.
    const { page } = await app.openPage('about:blank');
    await runFirst(page, watchSockets, undefined);
    await page.goto(`${app.url}/printer?serial=${SERIALS.cielo}`);
    await signIn(page);
    await page.getByTestId('printer-status').getByText('PRINTING').waitFor();
    await page.waitForTimeout(WARM_UP_MS);

    const delays: number[] = [];
    for (let change = 0; change < CHANGES; change += 1) {
      // The printer is printing at the start, so even changes pause it and odd ones resume it.
      // Asking for the state it already has would leave the label as it is, and the wait would not
      // end.
      delays.push(await framesToPicture(app, page, change % 2 === 0 ? 'paused' : 'printing'));
      await page.waitForTimeout(200);
    }

    control.printerScene({ serial: SERIALS.cielo, scene: 'printing', isRunning: true });
    await page.waitForTimeout(WARM_UP_MS);
    // Taken after the second warm-up, so that what the screen gathers in its first seconds of
    // steady broadcasts is not taken for growth.
    const heapBefore = await usualHeap(page);
    const messagesBefore = await page.evaluate(() => globalThis.socketWatch.messages);
    const startedAt = performance.now();
    const work = await workPerFrame(page, () => page.waitForTimeout(WATCH_MS));
    // Includes the starting and stopping of the trace besides the 60 seconds. The messages are
    // counted over almost the same span, so the rate stays right.
    const seconds = (performance.now() - startedAt) / 1000;
    const messages = (await page.evaluate(() => globalThis.socketWatch.messages)) - messagesBefore;
    // The median of five samples on each side keeps one odd moment from deciding the result. It
    // can be negative when the heap has shrunk.
    const growth = (await usualHeap(page)) - heapBefore;
    const what = 'a minute of broadcasts on the printer screen';
    return [
      {
        what: 'message at the socket to changed picture',
        value: median(delays),
        limit: 2,
        unit: 'frames',
        note: `of ${CHANGES} changes the slowest took ${Math.max(...delays)}`,
      },
      {
        what: `${what}: 99 % of frames`,
        value: quantile(work, 0.99),
        limit: 33,
        unit: 'ms',
        note: `${(messages / seconds).toFixed(0)} broadcasts a second arrived, ${(work.length / seconds).toFixed(0)} frames a second were drawn`,
      },
      { what: `${what}: longest frame`, value: Math.max(...work), limit: 100, unit: 'ms' },
      { what: `${what}: growth of memory`, value: growth / MEGABYTE, limit: 1, unit: 'MB' },
    ];
  } finally {
    await app.stop();
  }
}
