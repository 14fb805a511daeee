import type { Page } from 'playwright-core';

import { startApp, type AppUnderTest } from '../e2e/harness';
import { seePrinter, signIn } from '../e2e/steps';
import { SERIALS } from '../localcloud/demoData';
import { FOLDERS } from './builds';
import type { Figure } from './figures';
import { median, quantile } from './ratio';

const VISITS = 25;
const SEEKS = 40;

/** From a press to the frame that shows what it leads to; a picture counts once it is drawn. */
const timeTo = (page: Page, pressed: string, seen: string) =>
  page.evaluate(
    async ([button, target]) => {
      const nextFrame = () => new Promise(requestAnimationFrame);
      const startedAt = performance.now();
      document.querySelector<HTMLElement>(button)!.click();
      for (;;) {
        await nextFrame();
        const element = document.querySelector(target);
        if (element && (!(element instanceof HTMLImageElement) || element.complete)) break;
      }
      await nextFrame();
      return performance.now() - startedAt;
    },
    [pressed, seen] as const,
  );

const byId = (testID: string) => `[data-testid="${testID}"]`;

async function openAndLeave(page: Page, [open, seen, leave]: readonly [string, string, string]): Promise<number> {
  await page.locator(open).waitFor();
  const time = await timeTo(page, open, seen);
  await page.locator(leave).click();
  await page.locator(seen).waitFor({ state: 'detached' });
  return time;
}

/** From the history to a print whose picture the phone has, against the way to a screen with nothing on it. */
async function measureOpening(app: AppUnderTest): Promise<Figure> {
  const { page: empty } = await app.openPage('/?gallery=stack');
  const { page } = await app.openPage();
  await signIn(page);
  await seePrinter(page, 'Heron');
  await page.getByTestId('main-tab-0').click();
  await page.getByTestId('prints-segment-history').click();
  await page.getByTestId('print-history-card').first().click();
  const details = [byId('print-job-details'), `${byId('hero-build-view')} img`, byId('print-detail-back')] as const;
  const nothing = [byId('open-empty'), byId('empty-screen'), byId('leave-empty')] as const;
  const ratios: number[] = [];
  for (let visit = 0; visit < VISITS; visit += 1) {
    const comparison = await openAndLeave(empty, nothing);
    ratios.push((await openAndLeave(page, details)) / comparison);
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
  await page.waitForFunction(() => {
    const film = document.querySelector('video');
    return film?.readyState === 4 && film.src.startsWith('blob:');
  });
  const bar = (await page.getByTestId('hero-seek').boundingBox())!;
  const y = bar.y + bar.height / 2;
  await page.mouse.move(bar.x + 10, y);
  await page.mouse.down();
  const times: number[] = [];
  for (let seek = 0; seek < SEEKS; seek += 1) {
    const shown = page.evaluate(
      () =>
        new Promise<number>((resolve) => {
          const film = document.querySelector('video')!;
          let movedAt = 0;
          document.addEventListener('pointermove', () => (movedAt = performance.now()), { once: true, capture: true });
          film.addEventListener('seeked', () => requestAnimationFrame(() => resolve(performance.now() - movedAt)), {
            once: true,
          });
        }),
    );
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
