import { SERIALS } from '../localcloud/demoData';
import { journey, signIn } from './journey';

journey('a notification setting reaches the service although the Home button follows at once', async (phone, cloud) => {
  const save = 'POST /skyhub/v1/my/notifications/';
  const saved = () => cloud.control.calls().filter(({ method, path }) => `${method} ${path}` === save).length;
  await signIn(phone);
  await phone.press('account-button');
  await phone.press('profile-notification-settings-row');
  await phone.press('notif-event-PRINT_FINISHED');
  phone.setInFront(false);
  await phone.until('Nothing was sent', () => saved() === 1);
});

journey('the link to the printers goes in the background, and is back with the user', async (phone, { control }) => {
  await signIn(phone);
  await phone.see('printer-status', 'Printing');
  phone.setInFront(false);
  await phone.settle();
  phone.moveClock(15_000);
  control.printerScene({ serial: SERIALS.cielo, scene: 'paused' });
  await phone.until('The link is still there', () => phone.links() === 0);
  phone.setInFront(true);
  await phone.until('The link is not back', () => phone.links() === 1);
  await phone.see('printer-status', 'Paused');
});
