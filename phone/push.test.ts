import assert from 'node:assert/strict';
import { INTERNAL_SIGN_IN, SERIALS } from '../localcloud/demoData';
import { GUEST } from '../e2e/steps';
import { journey, signIn } from './journey';

const run = { type: 'PRINT_FINISHED', printId: `print-${SERIALS.cieloMax}-1`, serial: SERIALS.cieloMax };

journey('a tapped push leads to its print or printer, with the app open, closed and signed out', async (phone) => {
  // nobody is signed in: it waits
  phone.tapPush({ type: 'RESIN_LOW', serial: SERIALS.nook }, { isClosed: true });
  await signIn(phone);
  await phone.see('printer-name', 'Robin');

  phone.tapPush(run);
  await phone.see('print-detail-screen');
  phone.tapPush({ type: 'RESIN_LOW', serial: SERIALS.cielo }, { isClosed: true });
  await phone.see('printer-name', 'Heron');
  await phone.seeGone('print-detail-screen');

  phone.tapPush({ type: 'RESIN_LOW', serial: 'SOMEBODY-ELSES' });
  await phone.see('notifications-screen');
  await phone.see('printer-name', 'Heron');
});

journey('a tapped push closes the question that is open', async (phone, { control }) => {
  control.printerScene({ serial: SERIALS.cielo, scene: 'printing' });
  await signIn(phone);
  await phone.press('printer-controls-abort');
  await phone.see('confirmation-confirm');
  phone.tapPush(run);
  await phone.see('print-detail-screen');
  await phone.seeGone('confirmation-confirm');
  phone.back();
  await phone.seeGone('print-detail-screen');
  await phone.press('printer-controls-abort');
});

journey('what a user taps while he signs out is not for the next', async (phone) => {
  await signIn(phone);
  await phone.press('account-button');
  await phone.press('logout-button');
  await phone.press('confirmation-confirm');
  phone.tapPush(run);
  await phone.see('sign-in-button');
  await signIn(phone, GUEST);
  await phone.press('main-tab-0');
  assert.ok(!phone.has('print-detail-screen'));
});

journey(
  'what is pushed during the guide comes after it',
  async (phone) => {
    await phone.press('welcome-skip-chip');
    await signIn(phone);
    await phone.see('guide-tray');
    phone.tapPush(run);
    phone.receivePush(run, { title: 'Lampshade', body: 'has successfully completed' });
    await phone.press('guide-skip-chip');
    await phone.see('guide-next-button', 'Close');
    assert.ok(!phone.has('print-detail-screen') && !phone.has('toast'));
    await phone.press('guide-next-button');
    await phone.see('print-detail-screen');
    await phone.see('toast', 'has successfully completed');
  },
  { isFirstStart: true },
);

journey(
  'a push that comes while the app is open is told in it, and its event counts as unread',
  async (phone, cloud) => {
    await signIn(phone, INTERNAL_SIGN_IN);
    await phone.see('printer-name');
    await phone.see('main-tab-2-badge', /^\d$/);
    await phone.until('The push is not told', () => {
      // the app listens once it has drawn itself
      phone.receivePush(run, { title: 'Lampshade', body: 'has successfully completed' });
      return phone.text().includes('has successfully completed');
    });
    cloud.control.addEvents({ type: 'PRINT_FINISHED', serial: SERIALS.cielo, count: 20 });
    phone.receivePush(run);
    await phone.see('main-tab-2-badge', '9+');
  },
);

journey('pushes come as the user wants and the system permits, in his language', async (phone, { control }) => {
  const seePushes = (...expected: string[]) =>
    phone.until(`It is not so that pushes go to ${expected}`, () => `${control.pushes()}` === `${expected}`);
  await signIn(phone);
  await seePushes('demo en');
  await phone.press('account-button');
  await phone.press('profile-language-row');
  await phone.press('language-row-de');
  await seePushes('demo de');

  phone.setInFront(false);
  phone.permitPushes(false);
  phone.setInFront(true);
  await phone.seeSwitch('profile-push-toggle', false);
  await phone.press('profile-push-toggle');
  await phone.see('toast');
  phone.setInFront(false);
  phone.permitPushes(true);
  phone.setInFront(true);
  await phone.seeSwitch('profile-push-toggle', true);

  // the service is slow, and the user quicker than the start's registration
  phone.restart();
  control.failCalls({ match: 'POST /skyhub/v1/my/push-tokens/', delayMs: 1000 });
  await phone.press('account-button');
  await phone.press('profile-push-toggle');
  await seePushes();
  await phone.seeSwitch('profile-push-toggle', false);
  phone.restart();
  await phone.press('account-button');
  await phone.seeSwitch('profile-push-toggle', false);
  await phone.press('profile-push-toggle');
  await seePushes('demo de');
  await phone.seeSwitch('profile-push-toggle', true);
});
