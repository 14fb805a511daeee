import { SERIALS } from '../localcloud/demoData';
import { journey, signIn } from './journey';

journey('the back button leaves one thing at a time', async (phone) => {
  const canPress = (testId: string) => phone.controls().some(({ name }) => name === testId);
  await signIn(phone);
  await phone.press('main-tab-0');
  await phone.press('prints-edit');
  await phone.until('The queue is not edited', () => canPress('queue-edit-select-all'));
  phone.back();
  await phone.until('The queue is still edited', () => !canPress('queue-edit-select-all'));

  await phone.press('queue-job-item-header');
  await phone.press('print-action-remove');
  await phone.see('confirmation-confirm');
  phone.back();
  await phone.seeGone('confirmation-confirm');
  await phone.press('print-job-details');
  await phone.see('print-detail-screen');
  phone.back();
  await phone.seeGone('print-detail-screen');

  await phone.press('printer-name');
  await phone.press('drawer-add-printer');
  await phone.press('pairing-enter-code');
  await phone.see('code-entry-tray');
  phone.back();
  await phone.seeGone('code-entry-tray');
  await phone.see('pairing-camera-off');
  phone.back();
  await phone.seeGone('pairing-camera-off');
  await phone.press('printer-name');
});

journey('the back button leaves the screen in front, whatever waits for it below', async (phone) => {
  const run = { type: 'PRINT_FINISHED', printId: `print-${SERIALS.cieloMax}-1`, serial: SERIALS.cieloMax };
  async function visitPrint() {
    phone.tapPush(run);
    await phone.see('print-detail-screen');
    phone.back();
    await phone.seeGone('print-detail-screen');
  }
  await signIn(phone);
  await phone.press('account-button');
  await phone.press('profile-app-onboarding-row');
  await phone.press('guide-next-button');
  await visitPrint();
  await phone.press('guide-back-button');
  phone.back();
  await phone.seeGone('guide-tray');
  phone.back();

  await phone.press('printer-name');
  await phone.press('drawer-add-printer');
  await phone.press('pairing-enter-code');
  await phone.see('code-entry-tray');
  await visitPrint();
  await phone.see('code-entry-tray');
});
