import assert from 'node:assert/strict';
import { after, before, test } from 'node:test';
import { startApp, type AppUnderTest } from './harness';

let app: AppUnderTest;
before(async () => {
  app = await startApp();
});
after(() => app.stop());

test('opens without an error', async () => {
  const { page, errors } = await app.openPage();
  await page.locator('#root > *').first().waitFor();
  assert.deepEqual(errors, []);
});
