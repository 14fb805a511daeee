import { journey, signIn } from './journey';

const TRAY = 'timelapse-sort-tray-close';

journey('a tray goes with its screen, and by the back button, also before it has moved', async (phone) => {
  await signIn(phone);
  await phone.press('timelapses-button');
  await phone.press('timelapses-sort-tag');
  phone.back();
  await phone.settle();
  await phone.seeGone(TRAY);
  await phone.press('timelapses-sort-tag');
  await phone.hear(TRAY);
  await phone.hearNothingOf('timelapses-sort-tag');
  phone.openLink('velmarin-mobile://printer');
  await phone.seeGone('timelapses-sort-tag');
  await phone.seeGone(TRAY);

  await phone.press('timelapses-button');
  await phone.hear('timelapses-sort-tag');
  await phone.press('timelapses-sort-tag');
  await phone.tapElsewhere('timelapses-back-button');
  await phone.seeGone('timelapses-sort-tag');
  await phone.settle();
  await phone.seeGone(TRAY);
  await phone.press('printer-name');
});
