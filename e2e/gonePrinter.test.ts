import assert from 'node:assert/strict';
import { after, before, test } from 'node:test';
import { SERIALS } from '../localcloud/demoData';
import { startApp, type AppUnderTest } from './harness';
import { GUEST, seePrinter, signIn } from './steps';

let app: AppUnderTest;
before(async () => {
  app = await startApp({ pace: { tickMs: 100, speed: 0 } });
});
after(() => app.stop());

test('whoever loses the printer that he looks at is told so, and whoever removes one himself is not', async () => {
  const open = () => app.openPage(`/printer?serial=${SERIALS.cieloMax}`);
  const [{ page: owner }, { page: colleague }] = [await open(), await open()];
  await signIn(owner);
  await signIn(colleague, GUEST);
  for (const page of [owner, colleague]) await seePrinter(page, 'Otter');

  await owner.getByTestId('account-button').click();
  await owner.getByTestId('profile-manage-printers-button').click();
  await owner.getByTestId('manage-group-1').click();
  await owner.getByTestId(`manage-remove-${SERIALS.cieloMax}`).click();
  await owner.getByText('The printer is removed for all members of the group Workshop.').waitFor();
  await owner.getByTestId('confirmation-confirm').click();
  await owner.getByText('Otter removed').waitFor();
  assert.equal(await owner.getByTestId('printer-gone-read').count(), 0);

  await colleague.waitForFunction((serial) => localStorage.getItem('queryCache')?.includes(serial), SERIALS.cieloMax);
  await colleague.reload();
  await colleague.getByTestId('printer-gone-read').waitFor();
  await colleague.reload();
  const notice = colleague.getByRole('dialog', { name: 'Otter is no longer among your printers' });
  await notice.click({ position: { x: 5, y: 5 } });
  await notice.getByTestId('printer-gone-read').click();
  await notice.waitFor({ state: 'detached' });
  await seePrinter(colleague, 'Robin');
  await Promise.all([owner, colleague].map((page) => page.context().close()));
});
