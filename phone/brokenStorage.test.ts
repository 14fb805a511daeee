import { journey, signIn } from './journey';

journey('lets its user log in anew when secure storage fails, and keeps that login once it works', async (phone) => {
  await signIn(phone);
  await phone.see('printer-name', 'Heron');
  const oldLogin = phone.secret('velmarin_session');
  phone.breakSecureStorage(true);
  phone.restart();
  await phone.see('session-unavailable-title', "Can't restore your login");
  await phone.press('session-unavailable-logout');
  await signIn(phone);
  await phone.see('printer-name', 'Heron');

  phone.breakSecureStorage(false);
  await phone.until('The new login is not stored', () => {
    const login = phone.secret('velmarin_session');
    return login !== undefined && login !== oldLogin;
  });
  phone.restart();
  await phone.see('printer-name', 'Heron');
});
