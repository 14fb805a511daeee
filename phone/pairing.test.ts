import { journey, signIn } from './journey';

journey('adds a printer by a typed code where the camera is forbidden', async (phone) => {
  await signIn(phone, { username: 'newcomer', password: 'newcomer' });
  await phone.press('empty-add-printer-button');
  await phone.see('pairing-camera-off');
  await phone.press('pairing-enter-code');
  await phone.type('code-entry-input', 'h4wk');
  await phone.press('code-entry-submit');
  await phone.press('pairing-commit');
  await phone.see('printer-name', 'Hawk');
});

journey('leaves the pairing screens by one press, from wherever he is', async (phone) => {
  await signIn(phone);
  await phone.press('printer-name');
  await phone.press('drawer-add-printer');
  await phone.press('pairing-enter-code');
  await phone.press('code-entry-scan');
  await phone.press('pairing-enter-code');
  await phone.press('code-entry-close');
  await phone.seeGone('pairing-camera-off');
  await phone.press('printer-name');
});
