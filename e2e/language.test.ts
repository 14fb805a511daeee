/*
 * Opens the printer page in a browser and compares what it shows in one language with what it
 * should show. The tests share one started app, and `openPrint` brings a page to the point where
 * the print is drawn down to its last line. Two tests first set the scene of the printer through
 * `app.cloud.control`; the last sets none and finds the scene that the test before it left, so
 * their order matters.
 */
import assert from 'node:assert/strict';
import { after, before, test } from 'node:test';
import type { Page } from 'playwright-core';
import { SERIALS } from '../localcloud/demoData';
import { startApp, type AppUnderTest } from './harness';
import { seeStatus, signIn } from './steps';

let app: AppUnderTest;

before(async () => {
  app = await startApp({ pace: { tickMs: 0, speed: 0 } });
});
after(() => app.stop());

/**
 * The status is given in the words of the locale, so waiting for it also shows that the page came
 * up in that language.
 */
async function openPrint(locale: string, status: string): Promise<Page> {
  const { page } = await app.openPage(`/printer?serial=${SERIALS.cielo}`, { locale });
  await signIn(page);
  await seeStatus(page, status);
  // the last line of the page, which is drawn a moment after its head
  await page.getByTestId(/^status-last-updated/).waitFor();
  return page;
}

/** As when the user comes back from the phone's settings. */
const setPhoneLanguage = (page: Page, language: string) =>
  page.evaluate((code) => {
    // The browser's own `languages` cannot be assigned to, so a property on the object itself
    // hides it. `configurable` allows a second call to define it again.
    Object.defineProperty(navigator, 'languages', { configurable: true, value: [code] });
    for (const value of ['hidden', 'visible']) {
      Object.defineProperty(document, 'visibilityState', { configurable: true, value });
      document.dispatchEvent(new Event('visibilitychange'));
    }
  }, language);

/** The panes fill as their printers answer, on each page at its own pace: compares again after every change. */
async function seeSameTexts(...pages: [Page, Page]) {
  // The loop ends in one of two ways: the texts are equal, or neither page changes any more and
  // the assertion below throws.
  for (;;) {
    const [text, expected] = await Promise.all([textOf(pages[0]), textOf(pages[1])]);
    if (text === expected) return;
    // Each wait compares with the text that was read above, so a change that came between the
    // reading and the waiting counts at once and is not missed.
    const changes = [text, expected].map((shown, index) =>
      pages[index]!.waitForFunction((before) => document.body.innerText !== before, shown),
    );
    // `Promise.any` fails only if both waits have run out. One page that is already complete
    // therefore does not end the comparison while the other still fills.
    const hasChanged = await Promise.any(changes).then(
      () => true,
      () => false,
    );
    // The texts are known to differ here, so this throws; split into lines, the failure shows
    // which line is in the wrong language.
    if (!hasChanged) assert.deepEqual(text.split('\n'), expected.split('\n'));
  }
}

const textOf = (page: Page) => page.evaluate(() => document.body.innerText);

test('a change of language in the middle of a print reaches every text and number', async () => {
  app.cloud.control.printerScene({ serial: SERIALS.cielo, scene: 'resolutionRequest' });
  // The second page is German from its start and serves as the expected text for the one that
  // changes.
  const [page, german] = await Promise.all([openPrint('en', 'Paused'), openPrint('de', 'Pausiert')]);

  await setPhoneLanguage(page, 'de');

  await seeStatus(page, 'Pausiert');
  await seeSameTexts(page, german);
});

test('who has chosen a language sees no other one at the start', async () => {
  app.cloud.control.printerScene({ serial: SERIALS.cielo, scene: 'printing' });
  const page = await openPrint('en', 'Printing');
  // The choice differs from the phone's language, which stays English, so a start in the wrong one
  // would show. It can be stored only once a page of the app is open, as storage belongs to its
  // address.
  await page.evaluate(() => localStorage.setItem('user_language', 'fr'));
  // An init script runs before the scripts of the page, so the observer is there before the app
  // draws anything after the reload.
  await page.addInitScript(() => {
    const seen: (string | null)[] = [];
    Object.assign(window, { seen });
    new MutationObserver(() => {
      const status = document.querySelector('[data-testid="printer-status"]');
      if (status) seen.push(status.textContent);
    }).observe(document, { childList: true, subtree: true, characterData: true });
  });

  await page.reload();

  await seeStatus(page, 'Imprime');
  const seen = await page.evaluate(() => (window as unknown as { seen: string[] }).seen);
  // A status that stood there for a moment only, such as 'Printing', would remain in this list and
  // fail the test.
  assert.deepEqual(
    seen.filter((text) => text !== 'Chargement…' && text !== 'Imprime'),
    [],
  );
});

test('headings and bold texts are bold in letters that come from a face of the system, and not twice as bold in others', async () => {
  const page = await openPrint('ja', 'プリント中');

  const weights = await page.evaluate(() => {
    const texts = [...document.querySelectorAll('[dir=auto]')];
    // The set keeps different weights only: ['700'] means that there is at least one such text and
    // that all have this weight. No text at all would give an empty list and fail.
    const weightsOf = (some: Element[]) => [...new Set(some.map((text) => getComputedStyle(text).fontWeight))];
    return {
      headings: weightsOf(texts.filter((text) => text.closest('h1, h2, h3, [role=heading]'))),
      texts: weightsOf(texts.filter((text) => getComputedStyle(text).fontFamily.includes('Supreme-Bold'))),
      faces: [...document.fonts].filter(({ family }) => family.includes('Supreme-Bold')).map(({ weight }) => weight),
    };
  });

  // A face declared for the weights 1 to 1000 already covers 700, so the browser adds no boldness
  // of its own to its letters. Letters that the face lacks come from a system font, which takes
  // the 700 as a wish for bold.
  assert.deepEqual(weights, { headings: ['700'], texts: ['700'], faces: ['1 1000'] });
});
