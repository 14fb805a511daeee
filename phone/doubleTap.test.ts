import assert from 'node:assert/strict';
import { SERIALS } from '../localcloud/demoData';
import { journey, signIn } from './journey';

const serial = SERIALS.cielo;

journey(
  'a second tap means what the first one meant, and a screen reader is answered at once',
  async (phone, cloud) => {
    const requests = () => cloud.control.printerRequests({ serial }).map(({ request }) => request.split('.').at(-1));
    await signIn(phone);
    await phone.press('printer-controls-abort');
    await phone.see('confirmation-confirm');
    phone.tapAgain('confirmation-confirm');
    await phone.press('confirmation-cancel');
    await phone.seeGone('confirmation-cancel');

    await phone.press('main-tab-0');
    await phone.press('prints-edit');
    await phone.press('queue-edit-select-all');
    const canDelete = () => phone.controls().some(({ name }) => name === 'queue-edit-delete');
    await phone.until('Nothing is selected', canDelete);
    phone.tapAgain('queue-edit-delete');
    phone.tapAgain('queue-edit-select-all');
    await phone.until('Two quick taps on one button do not both count', () => !canDelete());
    assert.ok(!phone.has('confirmation-confirm'));
    phone.back();
    assert.deepEqual(requests(), []);

    await phone.press('main-tab-1');
    await phone.press('printer-controls-pause');
    await phone.see('confirmation-confirm');
    phone.activate('confirmation-confirm');
    await phone.see('printer-status', 'Paused');
    assert.deepEqual(requests(), ['pause']);
  },
);

journey('a second tap elsewhere presses nothing that has just come there', async (phone, cloud) => {
  await signIn(phone);
  await phone.press('main-tab-0');
  await phone.press('queue-job-item-header');
  await phone.tapElsewhere('print-action-favorite');

  await phone.press('main-tab-1');
  await phone.press('account-button');
  await phone.press('page-back');
  await phone.tapElsewhere('printer-controls-abort');
  await phone.settle();
  assert.ok(!phone.has('confirmation-confirm'));

  await phone.press('printer-controls-pause');
  await phone.press('confirmation-confirm');
  await phone.see('printer-status', 'Paused');
  assert.deepEqual(
    cloud.control.printerRequests({ serial }).map(({ request }) => request),
    ['print.request.pause'],
  );
});

journey('a quick finger gets through the guide, and does not close it', async (phone) => {
  await signIn(phone);
  await phone.press('account-button');
  await phone.press('profile-app-onboarding-row');
  await phone.press('guide-next-button');
  for (let tap = 2; tap < 12; tap++) phone.tapAgain('guide-next-button');
  await phone.see('guide-next-button', 'Close');
  await phone.press('guide-next-button');
  await phone.seeGone('guide-tray');
});

journey('what has just come answers no finger, however long ago the last tap was', async (phone, { control }) => {
  const votes = () => control.calls().filter(({ method, path }) => method === 'POST' && /printsuccess/.test(path));
  await signIn(phone);
  await phone.see('printer-name');
  await phone.settle();
  phone.openLink('velmarin-mobile://print?source=skyhub&printRunGuid=print-BRIO-Yak-3');
  await phone.tapAtOnce('print-vote-success');
  await phone.settle();
  assert.deepEqual(votes(), []);
  await phone.press('print-vote-success');
  await phone.until('The vote is not sent', () => votes().length > 0);
  assert.equal(votes().length, 1);
});
