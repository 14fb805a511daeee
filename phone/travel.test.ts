import assert from 'node:assert/strict';
import { SERIALS } from '../localcloud/demoData';
import { journey, signIn } from './journey';

const clockTimes = (text: string) => text.match(/\b\d\d:\d\d\b/g) ?? [];

journey('shows the times of where the user has landed', async (phone, { control }) => {
  process.env.TZ = 'Europe/Berlin';
  control.printerScene({ serial: SERIALS.cielo, scene: 'printing' });
  await signIn(phone);
  await phone.see('printer-hero', /\d\d:\d\d/);
  const atHome = clockTimes(phone.text('printer-hero'));

  phone.setInFront(false);
  process.env.TZ = 'Asia/Kolkata';
  phone.setInFront(true);
  await phone.until('The times are still those of home', () => {
    const here = clockTimes(phone.text('printer-hero'));
    return here.length === atHome.length && here.every((time, index) => time !== atHome[index]);
  });
  assert.ok(atHome.length > 0);
});
