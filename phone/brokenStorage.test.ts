import { journey, signIn } from './journey';

journey('lets its user log in anew when secure storage fails, and keeps that login once it works', async (phone) => {
  await signIn(phone);
  await phone.see('printer-name', 'Heron');
  phone.breakSecureStorage(true);
  phone.restart();
  await phone.see('session-unavailable-title', "Can't restore your login");
  await phone.press('session-unavailable-logout');
  await phone.until('The pushes go on', () => phone.kept().pushTokenCount > 1);
  await signIn(phone);
  await phone.see('printer-name', 'Heron');

  phone.breakSecureStorage(false);
  // Its note goes last: until then a start must take what is stored for the leftovers of an earlier user.
  await phone.until('The new login is not stored', () => phone.stored('velmarin_sign_out_pending') === undefined);
  phone.restart();
  await phone.see('printer-name', 'Heron');
});
