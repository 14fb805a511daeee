/*
 * Gives one printer two thousand prints and measures two things on its screen: scrolling through
 * the history, and searching the timelapses. Both run in the same page, scrolling first, and both
 * count the script thread's work multiplied by four. Scrolling is traced frame by frame, whereas a
 * search is one sum of work from shortly before the list reacts until the new list has been
 * painted.
 */
import type { Page } from 'playwright-core';

import { startApp } from '../e2e/harness';
import { signIn } from '../e2e/steps';
import { SERIALS } from '../localcloud/demoData';
import { FOLDERS } from './builds';
import type { Figure } from './figures';
import { scrollWithoutPause } from './longList';
import { watchLoad, workPerFrame } from './processorTime';
import { median, quantile } from './ratio';

const PRINTS = 2000;
const SLOWER_PROCESSOR = 4;
/**
 * Each word is pasted between single quotes into the script of whenListShows and compared with
 * text in lower case. It must therefore be in lower case, contain no quote, and match a timelapse,
 * or the wait fails after ten seconds.
 */
const WORDS = ['owl', 'chess', 'lamp', 'gear', 'dental', 'rings', 'heat'];
/** The list waits so long for the next letter. */
const TYPING_PAUSE_MS = 300;

const slower = `processor ${SLOWER_PROCESSOR} times slower`;

async function measureScrolling(page: Page): Promise<Figure[]> {
  await page.getByTestId('main-tab-0').click();
  await page.getByTestId('prints-segment-history').click();
  // Waits for the first card and leaves the pointer over the list before the scrolling starts.
  await page.getByTestId('print-history-card').first().hover();
  const work = await workPerFrame(page, () => scrollWithoutPause(page));
  const times = work.map((ms) => ms * SLOWER_PROCESSOR);
  const what = `history of ${PRINTS} prints, ${slower}`;
  return [
    { what: `${what}: 95 % of frames`, value: quantile(times, 0.95), limit: 33, unit: 'ms' },
    { what: `${what}: longest frame`, value: Math.max(...times), limit: 100, unit: 'ms' },
  ];
}

/** The page itself looks: each look from here would cost it time, and come late. */
const whenListShows = (word: string) => `new Promise((resolve, reject) => {
  setTimeout(() => reject(new Error('The list does not answer')), 10_000);
  const hasWord = () => document.querySelector('[data-testid="timelapse-card"]')?.textContent.toLowerCase().includes('${word}');
  const observer = new MutationObserver(() => {
    if (!hasWord()) return;
    observer.disconnect();
    // the message arrives after the frame was painted
    const { port1, port2 } = new MessageChannel();
    port1.onmessage = resolve;
    requestAnimationFrame(() => port2.postMessage(null));
  });
  observer.observe(document.body, { childList: true, subtree: true, characterData: true });
}).then(() => undefined)`;

/** What it costs to answer a word, from the end of the pause for typing to the new list. */
async function measureSearch(page: Page): Promise<Figure> {
  await page.getByTestId('timelapses-button').click();
  await page.getByTestId('timelapse-card').first().waitFor();
  const costs: number[] = [];
  for (const word of WORDS) {
    await page.getByTestId('timelapses-search-input').fill(word);
    // Counting starts 150 ms into a pause of 300: late enough to leave out the work of typing,
    // early enough to catch the start of the search.
    await page.waitForTimeout(TYPING_PAUSE_MS / 2);
    const load = await watchLoad(page);
    await page.evaluate(whenListShows(word));
    // The list has been painted by now, so the difference holds the whole answer: 20 ms of thread
    // work is recorded as 80.
    costs.push((await load()).busyMs * SLOWER_PROCESSOR);
  }
  const what = `search in the timelapses of ${PRINTS} prints, ${slower}`;
  return {
    what,
    value: median(costs),
    limit: 100,
    unit: 'ms',
    note: `the slowest took ${Math.max(...costs).toFixed(0)} ms`,
  };
}

/** The lists of a printer that has printed for years. */
export async function measurePrintLists(): Promise<Figure[]> {
  const app = await startApp({ folder: FOLDERS.app });
  try {
    // The prints have to be there before the page opens, so that its first load already meets the
    // long lists.
    app.cloud.control.printerLists({ serial: SERIALS.cieloMax, prints: PRINTS });
    const { page } = await app.openPage(`/printer?serial=${SERIALS.cieloMax}`);
    await signIn(page);
    // The elements are evaluated in order, so the search begins only when the scrolling is over
    // and its trace has been closed.
    return [...(await measureScrolling(page)), await measureSearch(page)];
  } finally {
    await app.stop();
  }
}
