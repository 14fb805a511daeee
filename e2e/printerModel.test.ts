import { after, before, test } from 'node:test';
import { SERIALS } from '../localcloud/demoData';
import { signIn, startApp, type AppUnderTest } from './harness';

const serial = SERIALS.brio;
const MINUTE_MS = 60_000;

let app: AppUnderTest;
before(async () => {
  app = await startApp({ pace: { tickMs: 0, speed: 0 } });
});
after(() => app.stop());

test('on a phone that is minutes early, a printer without live data is offline only when it is switched off', async () => {
  const { control } = app.cloud;
  control.printerScene({ serial, scene: 'printing' });
  const { page } = await app.openPage('about:blank');
  await page.clock.install({ time: Date.now() + 6 * MINUTE_MS });
  await page.goto(`${app.url}/printer?serial=${serial}`);
  await signIn(page);
  const status = page.getByTestId('printer-status');
  const age = page.getByTestId('hero-age').getByText('Last updated');
  await status.getByText('PRINTING').waitFor();
  await age.waitFor({ state: 'hidden' });

  await page.context().setOffline(true);
  await page.clock.fastForward(6 * MINUTE_MS);
  await age.waitFor();
  await status.getByText('PRINTING').waitFor();
  await page.context().setOffline(false);
  await age.waitFor({ state: 'hidden' });

  await control.printerPower({ serial, isOn: false });
  await page.clock.fastForward(MINUTE_MS);
  await status.getByText('OFFLINE').waitFor();
});
