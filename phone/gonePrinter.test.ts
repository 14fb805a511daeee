import assert from 'node:assert/strict';
import { SERIALS } from '../localcloud/demoData';
import { journey, signIn } from './journey';

const GUEST = { username: 'guest', password: 'guest-guest' };
const NIGHT_MS = 8 * 3_600_000;

journey('whose printer was taken away at night reads so in the morning, before anything else', async (phone, cloud) => {
  const sleepWhileHeKeeps = (printers: string[]) => {
    cloud.control.changeUser({ username: GUEST.username, printers });
    phone.setInFront(false);
    phone.moveClock(NIGHT_MS);
    phone.setInFront(true);
  };
  await signIn(phone, GUEST);
  await phone.press('printer-name');
  await phone.press(`printer-list-item-${SERIALS.cieloMax}`);
  await phone.see('printer-name', 'Otter');

  const seeItBack = async () => {
    await phone.see('printer-name', 'Otter');
    await phone.seeGone('printer-gone-read');
  };
  sleepWhileHeKeeps([SERIALS.nook]);
  await phone.see('printer-gone-read');
  sleepWhileHeKeeps([SERIALS.nook, SERIALS.cieloMax]);
  await seeItBack();
  sleepWhileHeKeeps([SERIALS.nook]);
  await phone.see('printer-gone-read');
  cloud.control.changeUser({ username: GUEST.username, printers: [SERIALS.nook, SERIALS.cieloMax] });
  phone.restart();
  await seeItBack();

  sleepWhileHeKeeps([SERIALS.nook]);
  await phone.see('printer-gone-read');
  phone.restart();
  await phone.press('printer-gone-read');
  await phone.seeGone('printer-gone-read');
  await phone.see('printer-name', 'Robin');

  sleepWhileHeKeeps([]);
  await phone.see('printer-gone-read');
  await phone.see('printer-empty-view');
  phone.openLink('velmarin-mobile://profile');
  await phone.settle();
  assert(!phone.has('logout-button'), 'the link waits until he has read it');
  await phone.press('printer-gone-read');
  await phone.see('logout-button');
});
