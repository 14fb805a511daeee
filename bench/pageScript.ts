import type { Page } from 'playwright-core';

/** Runs a function in every page that is opened from now on, before the page's own scripts. */
export async function runFirst<Value>(page: Page, script: (value: Value) => void, value: Value) {
  // The TypeScript loader wraps named functions in a helper of its own, which the page does not have.
  await page.addInitScript('globalThis.__name = (named) => named');
  await page.addInitScript(script as (value: unknown) => void, value);
}
