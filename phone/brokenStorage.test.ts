import { journey, signIn } from './journey';

journey('lets its user log in anew when secure storage fails, and keeps that login once it works', async (phone) => {
  await signIn(phone);
  await phone.see('printer-name', 'Heron');
  const fail = () => {
    throw new Error('The keys of this phone cannot be used');
  };
  Object.assign(phone.secure, { get: fail, set: fail, delete: fail });
  phone.restart();
  await phone.see('session-unavailable-title', "Can't restore your login");
  await phone.press('session-unavailable-logout');
  await signIn(phone);
  await phone.see('printer-name', 'Heron');

  for (const operation of ['get', 'set', 'delete'] as const) Reflect.deleteProperty(phone.secure, operation);
  await phone.press('account-button');
  await phone.until('The login is not stored', () => phone.secure.has('velmarin_session'));
  phone.restart();
  await phone.see('printer-name', 'Heron');
});
