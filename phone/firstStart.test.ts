import { journey, signIn } from './journey';

journey(
  'leads from the welcome pages over the sign-in and the guide to the printer',
  async (phone) => {
    await phone.press('get-started-button');
    await phone.press('next-button');
    await phone.press('next-button');
    await signIn(phone);
    await phone.press('guide-skip-chip');
    await phone.press('guide-next-button');
    await phone.seeGone('guide-tray');
    await phone.see('printer-name', 'Heron');
    phone.restart();
    await phone.see('printer-name', 'Heron');
  },
  { isFirstStart: true },
);
