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

  const lists = () => cloud.control.calls().filter(({ path }) => path.includes('/my/printers/?')).length;
  const seeItBack = async (listsBefore: number) => {
    // the phone may remember a list that still has it
    await phone.until('The list was not asked for', () => lists() > listsBefore);
    await phone.settle();
    await phone.see('printer-name', 'Otter');
    await phone.seeGone('printer-gone-read');
  };
  sleepWhileHeKeeps([SERIALS.nook]);
  await phone.see('printer-gone-read');
  let before = lists();
  sleepWhileHeKeeps([SERIALS.nook, SERIALS.cieloMax]);
  await seeItBack(before);
  sleepWhileHeKeeps([SERIALS.nook]);
  await phone.see('printer-gone-read');
  cloud.control.changeUser({ username: GUEST.username, printers: [SERIALS.nook, SERIALS.cieloMax] });
  before = lists();
  phone.restart();
  await seeItBack(before);

  // by then the phone remembers no list
  cloud.control.changeUser({ username: GUEST.username, printers: [SERIALS.nook] });
  phone.moveClock(4 * NIGHT_MS);
  phone.restart();
  await phone.see('printer-gone-read');
  assert.match(phone.text(), /Otter is no longer/);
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
