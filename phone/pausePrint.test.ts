import assert from 'node:assert/strict';
import { SERIALS } from '../localcloud/demoData';
import { journey, signIn } from './journey';

const serial = SERIALS.cielo;

journey('pauses a print, and finds it paused at the next start', async (phone, { control }) => {
  control.printerScene({ serial, scene: 'printing' });
  await signIn(phone);
  await phone.see('printer-status', 'Printing');
  await phone.press('printer-controls-pause');
  await phone.press('confirmation-confirm');
  await phone.see('printer-status', 'Paused');
  phone.restart();
  await phone.see('printer-status', 'Paused');
  const requests = control.printerRequests({ serial }).map(({ request, outcome }) => `${request} ${outcome}`);
  assert.deepEqual(requests, ['print.request.pause done']);
});
