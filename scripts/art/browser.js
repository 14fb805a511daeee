import { execFileSync } from 'node:child_process';

import { chromium } from 'playwright-core';

/** Opens a browser, hands over a function that photographs a piece of HTML, and closes the browser again. */
export async function withBrowser(work) {
  const executablePath = process.env.CHROMIUM_PATH ?? execFileSync('which', ['chromium'], { encoding: 'utf8' }).trim();
  const browser = await chromium.launch({ executablePath });
  try {
    await work(async ({ html, width, height, scale = 1, path }) => {
      const page = await browser.newPage({ viewport: { width, height }, deviceScaleFactor: scale });
      await page.setContent(html);
      await page.evaluate(() => document.fonts.ready);
      await page.screenshot({ path, omitBackground: true, fullPage: height === undefined });
      await page.close();
    });
  } finally {
    await browser.close();
  }
}
