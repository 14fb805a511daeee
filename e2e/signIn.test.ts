import assert from 'node:assert/strict';
import { after, before, test } from 'node:test';
import { SERIALS } from '../localcloud/demoData';
import { startApp, type AppUnderTest } from './harness';
import { seeStatus, signIn, signOut } from './steps';

let app: AppUnderTest;
before(async () => {
  app = await startApp({ pace: { tickMs: 100, speed: 0 } });
});
after(() => app.stop());

test('from the first start to the sign-out, with the printer live in between', async () => {
  const { control } = app.cloud;
  const setScene = (scene: 'printing' | 'paused') => control.printerScene({ serial: SERIALS.cielo, scene });
  setScene('printing');

  const { page, errors } = await app.openPage();
  await signIn(page);
  await seeStatus(page, 'Printing');

  const delays: number[] = [];
  for (const [scene, status] of [
    ['paused', 'Paused'],
    ['printing', 'Printing'],
    ['paused', 'Paused'],
  ] as const) {
    const saidAt = performance.now();
    setScene(scene);
    await seeStatus(page, status);
    delays.push(performance.now() - saidAt);
  }
  assert.ok(Math.min(...delays) < 1000, `the screen follows the printer after ${delays.map(Math.round).join(', ')} ms`);

  await page.reload();
  await seeStatus(page, 'Paused');
  assert.deepEqual(errors, []);

  await control.broker({ state: 'down' });
  const resume = page.getByTestId('printer-controls-resume');
  await resume.and(page.locator('[aria-disabled=true]')).waitFor();
  setScene('printing');
  await control.broker({ state: 'up' });
  await seeStatus(page, 'Printing');

  await signOut(page);
  await page.reload();
  await page.getByTestId('sign-in-button').waitFor();
});
