import assert from 'node:assert/strict';
import { after, before, describe, test } from 'node:test';
import type { Page } from 'playwright-core';
import { SERIALS } from '../localcloud/demoData';
import { findBarriers } from './axe';
import { findCutTexts } from './cutTexts';
import { startApp, type AppUnderTest } from './harness';
import { SCREENS, type Screen } from './screens';
import { choosePrinter, seeStatus, settle, signIn } from './steps';

/** Marks the texts of the made-up language; no name and no number has it. */
const MARK = 'ō';
const NARROW = { width: 320, height: 700 };

let app: AppUnderTest;
/** For what changes the printer that the other screens show. */
let changing: AppUnderTest;
before(async () => {
  const start = () => startApp({ pace: { tickMs: 0, speed: 0 } });
  [app, changing] = await Promise.all([start(), start()]);
});
after(() => Promise.all([app.stop(), changing.stop()]));

/**
 * Makes the app's own texts longer as German and French do: short ones by a half, others by a third. Every text passes
 * one function that fills in its placeholders, which here receives a longer text.
 */
function speakLongWords(mark: string) {
  const replace = String.prototype.replace as (this: string, pattern: unknown, by: unknown) => string;
  String.prototype.replace = function (this: string, pattern: unknown, by: unknown) {
    const isTranslation = pattern instanceof RegExp && pattern.source.startsWith('\\{\\{');
    if (!isTranslation) return replace.call(this, pattern, by);
    const share = this.length > 15 ? 3 : 2;
    const lengthen = (word: string) => word + mark.repeat(Math.ceil(word.length / share));
    return replace.call(replace.call(this, /(?<![{\p{L}])\p{L}{3,}(?![}\p{L}])/gu, lengthen), pattern, by);
  } as typeof String.prototype.replace;
}

async function findCutWords(page: Page) {
  await settle(page);
  assert((await page.innerHTML('body')).toLowerCase().includes(MARK), 'the page speaks the made-up language');
  const find = async () => (await findCutTexts(page)).filter((text) => text.toLowerCase().includes(MARK));
  if ((await find()).length === 0) return [];
  // a text may just have been growing into its place
  await settle(page);
  return find();
}

async function expectReadable({ path, device, open, states }: Screen) {
  const shown = states ? changing : app;
  const { page } = await shown.openPage(path, {
    reducedMotion: 'reduce',
    ...device,
    viewport: NARROW,
    async prepare(opened) {
      await opened.addInitScript(speakLongWords, MARK);
      await device?.prepare?.(opened);
    },
  });
  await open(page);
  const found: Record<string, string[]> = {};
  for (const [state, set] of Object.entries(states ?? { '': () => {} })) {
    await set(shown);
    const cut = (await findCutWords(page)).map((text) => `cut: ${text}`);
    const faults = [...cut, ...(await findBarriers(page))];
    if (faults.length > 0) found[state] = faults;
  }
  await page.context().close();
  assert.deepEqual(found, {});
}

const never = (url: string) => ({ prepare: (page: Page) => page.route(url, () => {}) });
/** States in which a screen waits, or has something over it. */
const MOMENTS: Screen[] = [
  { name: 'signing in', device: never('**/authentication/**'), open: signIn },
  {
    name: 'printers on their way',
    device: never('**/my/printers/**'),
    async open(page) {
      await signIn(page);
      await page.getByTestId('printer-loading-view').waitFor();
    },
  },
  {
    name: 'a question',
    path: '/profile',
    async open(page) {
      await signIn(page);
      await page.getByTestId('logout-button').click();
      await page.getByTestId('confirmation-confirm').waitFor();
    },
  },
  {
    name: 'an invitation for somebody without a printer',
    async open(page) {
      app.cloud.control.invite({ username: 'newcomer', group: '3' });
      await signIn(page, { username: 'newcomer', password: 'newcomer' });
      await page.getByTestId('group-invitation-banner').waitFor();
    },
  },
];

describe(
  'nothing is hidden from ear, keyboard or weak eyes, and no long word is cut on a narrow phone',
  { concurrency: 4 },
  () => {
    const longestFirst = [...SCREENS, ...MOMENTS].toSorted(
      (one, other) => Number(Boolean(other.states)) - Number(Boolean(one.states)),
    );
    for (const screen of longestFirst) test(screen.name, () => expectReadable(screen));
  },
);

test('the side of a cartridge stands clear of its light', async () => {
  const { page } = await app.openPage(`/printer?serial=${SERIALS.cieloMax}`, { locale: 'fr', viewport: NARROW });
  await signIn(page);
  await page.getByTestId('firmware-card').waitFor();
  await settle(page);
  assert.deepEqual(await findCutTexts(page), []);
  await page.context().close();
});

test('beside a state stands the whole name of the model or none', async () => {
  const { page } = await changing.openPage(`/printer?serial=${SERIALS.cieloMax}`);
  await signIn(page);
  for (const [scene, status] of [
    ['coverOpen', 'Cover Open'],
    ['printing', 'Printing'],
  ] as const) {
    changing.cloud.control.printerScene({ serial: SERIALS.cieloMax, scene });
    await seeStatus(page, status);
    assert.deepEqual(await findCutTexts(page), []);
  }
  await page.context().close();
});

test('between the bars of a phone held sideways there is room for a whole row', async () => {
  const { page } = await app.openPage('/', { viewport: { width: 568, height: 320 }, reducedMotion: 'reduce' });
  await signIn(page);
  await choosePrinter(page, SERIALS.cieloMax);
  await page.getByTestId('main-tab-0').click();
  await page.getByTestId('prints-edit').click();
  await settle(page);
  const box = async (id: string) => (await page.getByTestId(id).first().boundingBox())!;
  const [row, tray] = [await box('queue-job-item-header'), await box('queue-edit')];
  assert(row.y + row.height <= tray.y, `the row ends at ${row.y + row.height}, the tray begins at ${tray.y}`);
  await page.context().close();
});

test('a text that became smaller grows when there is room again', async () => {
  changing.cloud.control.printerScene({ serial: SERIALS.cielo, scene: 'failed' });
  const { page } = await changing.openPage(`/printer?serial=${SERIALS.cielo}`, { locale: 'de', viewport: NARROW });
  await signIn(page);
  await seeStatus(page, 'Fehlgeschlagen');
  const status = page.getByTestId('printer-status');
  const size = () => status.evaluate((text) => parseFloat(getComputedStyle(text).fontSize));
  const narrowSize = await size();

  await page.setViewportSize({ ...NARROW, width: 500 });
  await page.waitForFunction(
    ([text, before]) => parseFloat(getComputedStyle(text as Element).fontSize) > (before as number),
    [await status.elementHandle(), narrowSize] as const,
  );

  assert.deepEqual([narrowSize < 12, await size()], [true, 12]);
  await page.context().close();
});
