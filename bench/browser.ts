import { writeFileSync } from 'node:fs';
import { join } from 'node:path';
import { chromium, type Page } from 'playwright-core';

import { chromiumPath, serveApp } from '../e2e/harness';
import { FOLDERS } from './builds';
import type { Measures } from './page/measures';

/** Opens the measuring page for the work, and closes it whatever happens. */
export async function withMeasuringPage<Result>(work: (page: Page) => Promise<Result>): Promise<Result> {
  writeFileSync(join(FOLDERS.page, 'index.html'), '<!doctype html><script src="/app.js"></script>');
  const server = await serveApp(FOLDERS.page);
  const browser = await chromium.launch({ executablePath: chromiumPath(), args: ['--no-sandbox'] });
  try {
    const page = await browser.newPage();
    page.on('pageerror', (error) => console.error(error));
    await page.goto(server.url);
    return await work(page);
  } finally {
    await browser.close();
    server.close();
  }
}

/** Runs one of the page's functions there. */
export function measure<Name extends keyof Measures>(
  page: Page,
  name: Name,
  ...args: Parameters<Measures[Name]>
): Promise<Awaited<ReturnType<Measures[Name]>>> {
  type Result = Awaited<ReturnType<Measures[Name]>>;
  return page.evaluate(
    ([key, values]) => (globalThis.measures[key] as (...values: unknown[]) => unknown)(...values) as Result,
    [name, args] as const,
  );
}
