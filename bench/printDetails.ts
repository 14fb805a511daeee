/*
 * Measures two waits of somebody who looks at a print: until its screen has opened with the
 * picture, and until the film shows the place that was dragged to. Opening is timed inside the
 * page and given as a ratio to an almost empty screen, which takes out much of the machine's own
 * speed. Seeking is given in milliseconds, from the pointer event to the frame after the seek.
 * Both use one running app, one after the other, each in a page of its own.
 */
import type { Page } from 'playwright-core';

import { startApp, type AppUnderTest } from '../e2e/harness';
import { seePrinter, signIn } from '../e2e/steps';
import { SERIALS } from '../localcloud/demoData';
import { FOLDERS } from './builds';
import type { Figure } from './figures';
import { median, quantile } from './ratio';

const WARM_UP_VISITS = 3;
const VISITS = 25;
const SEEKS = 40;

const byId = (testID: string) => `[data-testid="${testID}"]`;

/**
 * From the moment in which the app is told to open a print over its home screen to the frame that shows it; a picture counts
 * once it is drawn.
 */
const timeToOpen = (page: Page, params: object, seen: string) =>
  page.evaluate(
    async ([print, target]) => {
      interface Fiber {
        return: Fiber | null;
        memoizedProps: { navigation?: { navigate: (name: string, params: object) => void } } | null;
      }
      const pane = document.querySelector('[data-testid="jobs-pane"]')!;
      // React stores its fiber on the DOM node under a key with a random ending, so the key is
      // found by its beginning.
      const key = Object.keys(pane).find((name) => name.startsWith('__reactFiber'))!;
      let fiber: Fiber | null = (pane as unknown as Record<string, Fiber>)[key]!;
      // Goes up through the parents to the nearest component that was given a navigation prop.
      // Calling that directly leaves the press and its handling out of the time.
      while (fiber && !fiber.memoizedProps?.navigation) fiber = fiber.return;
      const nextFrame = () => new Promise(requestAnimationFrame);
      const startedAt = performance.now();
      fiber!.memoizedProps!.navigation!.navigate('PrintDetail', print);
      for (;;) {
        await nextFrame();
        const element = document.querySelector(target);
        // An image element can be in the document before its data has loaded, so being present is
        // not enough for it.
        if (element && (!(element instanceof HTMLImageElement) || element.complete)) break;
      }
      return performance.now() - startedAt;
    },
    [params, seen] as const,
  );

/** A print whose picture the phone has, against a screen with one line of text. */
async function measureOpening(app: AppUnderTest): Promise<Figure> {
  const { page } = await app.openPage();
  await signIn(page);
  await seePrinter(page, 'Heron');
  await page.getByTestId('main-tab-0').click();
  const visit = async (params: object, seen: string) => {
    const time = await timeToOpen(page, params, seen);
    await page.getByTestId('print-detail-back').click();
    // The old screen has to be gone, or a later visit could find its element at once and end too
    // soon.
    await page.locator(seen).waitFor({ state: 'detached' });
    return time;
  };
  const print = { source: 'nats', serial: SERIALS.cielo, jobGuid: 'rook' };
  const ratios: number[] = [];
  // Rounds -3 to -1 warm up and are not recorded; rounds 0 to 24 give the 25 ratios.
  for (let round = -WARM_UP_VISITS; round < VISITS; round += 1) {
    const empty = await visit({ ...print, serial: 'none' }, byId('print-detail-offline'));
    const full = await visit(print, `${byId('hero-build-view')} img`);
    if (round >= 0) ratios.push(full / empty);
  }
  return {
    what: 'a print opens with its picture, against an empty screen',
    value: median(ratios),
    limit: 2,
    unit: '×',
  };
}

/** Moves the film to and fro, and waits for the frame each time. */
async function measureSeeking(app: AppUnderTest): Promise<Figure> {
  const { page } = await app.openPage(`/print?source=skyhub&printRunGuid=print-${SERIALS.brio}-3`);
  await signIn(page);
  await page.getByTestId('print-detail-hero-tabs-timelapse').click();
  // State 4 means that enough data is there to play on, and a blob address that the film comes
  // from an object in the page. Seeks then do not wait for the network.
  await page.waitForFunction(() => {
    const film = document.querySelector('video');
    return film?.readyState === 4 && film.src.startsWith('blob:');
  });
  const bar = (await page.getByTestId('hero-seek').boundingBox())!;
  const y = bar.y + bar.height / 2;
  await page.mouse.move(bar.x + 10, y);
  // The button stays down until all seeks are done, so each move below is part of one long drag.
  await page.mouse.down();
  const times: number[] = [];
  for (let seek = 0; seek < SEEKS; seek += 1) {
    // Not awaited here, because the move that it waits for comes afterwards. Awaiting it at once
    // would never end.
    const shown = page.evaluate(
      () =>
        new Promise<number>((resolve) => {
          const film = document.querySelector('video')!;
          let movedAt = 0;
          // Listening in the capture phase on the document starts the clock before handlers
          // further down in the page get the event.
          document.addEventListener('pointermove', () => (movedAt = performance.now()), { once: true, capture: true });
          film.addEventListener('seeked', () => requestAnimationFrame(() => resolve(performance.now() - movedAt)), {
            once: true,
          });
        }),
    );
    // Jumps about while staying 20 pixels from both ends. On a bar 340 wide the offsets are 20,
    // 117, 214, 311 and then 108, as 4 * 97 = 388 leaves 88 after 300.
    await page.mouse.move(bar.x + 20 + ((seek * 97) % (bar.width - 40)), y);
    times.push(await shown);
  }
  await page.mouse.up();
  return {
    what: 'the film shows the frame under the finger: 95 %',
    value: quantile(times, 0.95),
    limit: 150,
    unit: 'ms',
  };
}

export async function measurePrintDetails(): Promise<Figure[]> {
  const app = await startApp({ folder: FOLDERS.app, pace: { tickMs: 100, speed: 0 } });
  try {
    return [await measureOpening(app), await measureSeeking(app)];
  } finally {
    await app.stop();
  }
}
