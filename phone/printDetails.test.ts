import assert from 'node:assert/strict';
import { SERIALS } from '../localcloud/demoData';
import { journey, signIn } from './journey';

const serial = SERIALS.cielo;

journey('opens the details of the running print, and looks at its pictures', async (phone, { control }) => {
  control.printerScene({ serial, scene: 'printing' });
  await signIn(phone);
  await phone.see('printer-status', 'Printing');
  await phone.press('print-info-header');
  await phone.see('print-info-card', 'Gearbox housing');
  await phone.press('print-detail-back');
  await phone.see('printer-status', 'Printing');
  assert.deepEqual(control.printerRequests({ serial }), []);
});
