/*
 * Looks for texts that do not fit on a screen 320 pixels wide. `speakLongWords` is put into the
 * page before the app starts and lengthens its texts with a mark; `cutWords` then keeps those cut
 * texts that carry the mark. `expectNoCutWord` does this for one screen in each of its states.
 * Screens without states run side by side, while those that change the shared printer come at the
 * end, one after another.
 */
import assert from 'node:assert/strict';
import { after, before, describe, test } from 'node:test';
import type { Page } from 'playwright-core';
import { SERIALS } from '../localcloud/demoData';
import { findCutTexts } from './cutTexts';
import { startApp, type AppUnderTest } from './harness';
import { SCREENS, type Screen } from './screens';
import { seeStatus, settle, signIn } from './steps';

/** Marks the texts of the made-up language; no name and no number has it. */
const MARK = 'ō';
const NARROW = { width: 320, height: 700 };

let app: AppUnderTest;
before(async () => {
  app = await startApp({ pace: { tickMs: 0, speed: 0 } });
});
after(() => app.stop());

/**
 * Makes the app's own texts longer as German and French do: short ones by a half, others by a third. Every text passes
 * one function that fills in its placeholders, which here receives a longer text.
 */
function speakLongWords(mark: string) {
  // The browser's own function is kept from before the exchange; the new one needs it for its work
  // and would otherwise call itself without end.
  const replace = String.prototype.replace as (this: string, pattern: unknown, by: unknown) => string;
  String.prototype.replace = function (this: string, pattern: unknown, by: unknown) {
    // A pattern that begins with two escaped braces is taken for the filling of a placeholder.
    // Every other use of `replace` in the page goes on as usual.
    const isTranslation = pattern instanceof RegExp && pattern.source.startsWith('\\{\\{');
    if (!isTranslation) return replace.call(this, pattern, by);
    // The length of the whole text decides, not that of the word. 'Cancel' alone has 6 letters and
    // gets half of them, 'Cancelōōō'; 'Printer' in a text of more than 15 characters gets a third
    // of 7, rounded up, 'Printerōōō'.
    const share = this.length > 15 ? 3 : 2;
    const lengthen = (word: string) => word + mark.repeat(Math.ceil(word.length / share));
    // Words are lengthened first and the placeholders filled afterwards, so that the values put in
    // stay without the mark. The pattern takes words of three letters or more and leaves those
    // that touch a brace, or '{{count}}' would lose its name and not be filled.
    return replace.call(replace.call(this, /(?<![{\p{L}])\p{L}{3,}(?![}\p{L}])/gu, lengthen), pattern, by);
  } as typeof String.prototype.replace;
}

/**
 * The function runs inside the page and cannot see the constants of this module, so the mark is
 * handed over as an argument.
 */
const prepare = (page: Page) => page.addInitScript(speakLongWords, MARK);

async function cutWords(page: Page) {
  await settle(page);
  // If the lengthening had not worked, no cut text would have the mark and the test would pass
  // without having checked anything.
  assert((await page.innerText('body')).toLowerCase().includes(MARK), 'the page speaks the made-up language');
  // Lower case is needed because styles may show a text in capitals, where the mark reads 'Ō'.
  const find = async () => (await findCutTexts(page)).filter((text) => text.toLowerCase().includes(MARK));
  if ((await find()).length === 0) return [];
  // a text may just have been growing into its place
  await settle(page);
  return find();
}

/**
 * A screen without states gets a single nameless one that changes nothing, so the loop below runs
 * once for it. The narrow viewport stands after the device and replaces the one that the device
 * may bring.
 */
async function expectNoCutWord({ path, device, open, states = { '': () => {} } }: Screen) {
  const { page } = await app.openPage(path, { ...device, viewport: NARROW, prepare });
  await open(page);
  // The words are gathered over all states before the check, so one failure names each state that
  // has cut texts.
  const cut: Record<string, string[]> = {};
  for (const [state, set] of Object.entries(states)) {
    await set(app);
    const words = await cutWords(page);
    if (words.length > 0) cut[state] = words;
  }
  await page.context().close();
  assert.deepEqual(cut, {});
}

describe('no word is cut in a language of long words on a narrow phone', { concurrency: 4 }, () => {
  for (const screen of SCREENS.filter(({ states }) => !states)) test(screen.name, () => expectNoCutWord(screen));
});

test('the side of a cartridge stands clear of its light', async () => {
  const { page } = await app.openPage(`/printer?serial=${SERIALS.cieloMax}`, { locale: 'fr', viewport: NARROW });
  await signIn(page);
  await page.getByTestId('firmware-card').waitFor();
  await settle(page);
  // This page speaks real French without the mark, so here any cut text counts, names and numbers
  // included.
  assert.deepEqual(await findCutTexts(page), []);
  await page.context().close();
});

test('a text that became smaller grows when there is room again', async () => {
  app.cloud.control.printerScene({ serial: SERIALS.cielo, scene: 'failed' });
  const { page } = await app.openPage(`/printer?serial=${SERIALS.cielo}`, { locale: 'de', viewport: NARROW });
  await signIn(page);
  await seeStatus(page, 'Fehlgeschlagen');
  const status = page.getByTestId('printer-status');
  const size = () => status.evaluate((text) => parseFloat(getComputedStyle(text).fontSize));
  const narrowSize = await size();

  await page.setViewportSize({ ...NARROW, width: 500 });
  // The text is fitted to its new room some time after the resize, so the size is waited for and
  // not read at once.
  await page.waitForFunction(
    ([text, before]) => parseFloat(getComputedStyle(text as Element).fontSize) > (before as number),
    [await status.elementHandle(), narrowSize] as const,
  );

  // The first value shows that the text had really been made smaller; without it the test would
  // prove nothing. A growth from 10 to 12 gives [true, 12].
  assert.deepEqual([narrowSize < 12, await size()], [true, 12]);
  await page.context().close();
});

// these change the printer that the other screens show
describe('nor is one in any state of the printer', () => {
  for (const screen of SCREENS.filter(({ states }) => states)) test(screen.name, () => expectNoCutWord(screen));
});
