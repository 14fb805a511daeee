import { mkdirSync, rmSync, writeFileSync } from 'node:fs';
import { join } from 'node:path';
import type { BrowserContextOptions, Page } from 'playwright-core';
import type { LanguageCode } from '../src/i18n/languages';
import { findCutTexts } from './cutTexts';
import { startApp, type AppUnderTest } from './harness';
import { SCREENS, type Screen } from './screens';

const FOLDER = 'e2e/pictures';
/** Long enough for pictures to load and animations to end. */
const SETTLE_MS = 1200;
/** A narrow phone, where words are cut first. */
const NARROW = { width: 320, height: 844 };

/** Each state of a screen is taken in all looks, which stand beside each other. */
type Look = { name: string; options: BrowserContextOptions };

const SCHEMES: Look[] = (['light', 'dark'] as const).map((colorScheme) => ({
  name: colorScheme,
  options: { colorScheme },
}));

const inLanguage = (language: LanguageCode): Look => ({
  name: language,
  options: { locale: language, viewport: NARROW },
});

async function photograph(pages: Page[], looks: Look[], name: string) {
  await pages[0]!.waitForTimeout(SETTLE_MS);
  await Promise.all(
    pages.map(async (page, index) => {
      const picture = `${name}-${looks[index]!.name}`;
      await page.screenshot({ path: join(FOLDER, `${picture}.png`) });
      for (const text of await findCutTexts(page)) console.log(`${picture} cuts: ${text}`);
    }),
  );
  return name;
}

async function takeScreen(
  app: AppUnderTest,
  looks: Look[],
  { name, path, device, open, states }: Screen,
): Promise<string[]> {
  const pages = await Promise.all(
    looks.map(async ({ options }) => (await app.openPage(path, { ...options, ...device })).page),
  );
  try {
    await Promise.all(pages.map(open));
  } catch (error) {
    // the picture shows what came instead
    console.log(`✗ ${name}: ${String(error).split('\n')[0]}`);
    process.exitCode = 1;
  }
  const taken: string[] = [];
  if (!states) taken.push(await photograph(pages, looks, name));
  for (const [state, set] of Object.entries(states ?? {})) {
    await set(app);
    taken.push(await photograph(pages, looks, `${name}-${state}`));
  }
  await Promise.all(pages.map((page) => page.context().close()));
  return taken;
}

/**
 * Takes each screen in light and dark, or on a narrow phone in the given languages, and makes a page that shows all
 * pictures beside each other.
 */
export async function takePictures(words: string[], languages: LanguageCode[]) {
  const looks = languages.length > 0 ? languages.map(inLanguage) : SCHEMES;
  const wanted = SCREENS.filter(({ name }) => words.length === 0 || words.some((word) => name.includes(word)));
  // whose states change the printer comes last: the others show its running print
  const screens = [...wanted.filter(({ states }) => !states), ...wanted.filter(({ states }) => states)];
  rmSync(FOLDER, { recursive: true, force: true });
  mkdirSync(FOLDER, { recursive: true });
  const app = await startApp({ pace: { tickMs: 0, speed: 0 } });
  const taken: string[] = [];
  try {
    for (const screen of screens) taken.push(...(await takeScreen(app, looks, screen)));
  } finally {
    await app.stop();
  }
  const figures = taken.map((name) => {
    const pictures = looks.map((look) => `<img src="${name}-${look.name}.png" width="300">`).join('');
    return `<figure><figcaption>${name}</figcaption>${pictures}</figure>`;
  });
  const style = 'body { font: 14px sans-serif; display: flex; flex-wrap: wrap } figure { margin: 8px }';
  writeFileSync(join(FOLDER, 'index.html'), `<!doctype html><style>${style}</style>${figures.join('\n')}`);
  console.log(`${taken.length} states in ${looks.map(({ name }) => name).join(' and ')}: ${FOLDER}/index.html`);
}
