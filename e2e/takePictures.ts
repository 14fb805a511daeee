import { mkdirSync, rmSync, writeFileSync } from 'node:fs';
import { join } from 'node:path';
import type { Page } from 'playwright-core';
import { startApp, type AppUnderTest } from './harness';
import { SCREENS, type Screen } from './screens';

const FOLDER = 'e2e/pictures';
const SCHEMES = ['light', 'dark'] as const;
/** Long enough for pictures to load and animations to end. */
const SETTLE_MS = 1200;

async function photograph(pages: Page[], name: string) {
  await pages[0]!.waitForTimeout(SETTLE_MS);
  await Promise.all(
    SCHEMES.map((scheme, index) => pages[index]!.screenshot({ path: join(FOLDER, `${name}-${scheme}.png`) })),
  );
  return name;
}

async function takeScreen(app: AppUnderTest, { name, path, isFirstStart, open, states }: Screen): Promise<string[]> {
  const pages = await Promise.all(
    SCHEMES.map(async (colorScheme) => (await app.openPage(path, { colorScheme, isFirstStart })).page),
  );
  try {
    await Promise.all(pages.map(open));
  } catch (error) {
    // the picture shows what came instead
    console.log(`✗ ${name}: ${String(error).split('\n')[0]}`);
    process.exitCode = 1;
  }
  const taken: string[] = [];
  if (!states) taken.push(await photograph(pages, name));
  for (const [state, set] of Object.entries(states ?? {})) {
    await set(app);
    taken.push(await photograph(pages, `${name}-${state}`));
  }
  await Promise.all(pages.map((page) => page.context().close()));
  return taken;
}

/** Takes each screen in light and dark, and makes a page that shows all of them beside each other. */
export async function takePictures(words: string[]) {
  const screens = SCREENS.filter(({ name }) => words.length === 0 || words.some((word) => name.includes(word)));
  rmSync(FOLDER, { recursive: true, force: true });
  mkdirSync(FOLDER, { recursive: true });
  const app = await startApp({ pace: { tickMs: 0, speed: 0 } });
  const taken: string[] = [];
  try {
    for (const screen of screens) taken.push(...(await takeScreen(app, screen)));
  } finally {
    await app.stop();
  }
  const figures = taken.map((name) => {
    const pictures = SCHEMES.map((scheme) => `<img src="${name}-${scheme}.png" width="300">`).join('');
    return `<figure><figcaption>${name}</figcaption>${pictures}</figure>`;
  });
  const style = 'body { font: 14px sans-serif; display: flex; flex-wrap: wrap } figure { margin: 8px }';
  writeFileSync(join(FOLDER, 'index.html'), `<!doctype html><style>${style}</style>${figures.join('\n')}`);
  console.log(`${taken.length} pictures in light and dark: ${FOLDER}/index.html`);
}
