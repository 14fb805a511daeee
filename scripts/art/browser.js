import { execFileSync } from 'node:child_process';

import { chromium } from 'playwright-core';

/** Opens a browser for the work and closes it again, whatever happens. */
export async function withBrowser(work) {
  const executablePath = process.env.CHROMIUM_PATH ?? execFileSync('which', ['chromium'], { encoding: 'utf8' }).trim();
  const browser = await chromium.launch({ executablePath });
  try {
    await work(browser);
  } finally {
    await browser.close();
  }
}

/** Photographs a piece of HTML. What it does not paint stays transparent. */
export async function photograph(browser, { html, width, height, path }) {
  const page = await browser.newPage({ viewport: { width, height } });
  await page.setContent(html);
  await page.screenshot({ path, omitBackground: true });
  await page.close();
}
