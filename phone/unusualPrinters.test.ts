import { SERIALS } from '../localcloud/demoData';
import { journey, signIn } from './journey';

const serial = SERIALS.cielo;

journey(
  'judges a print that its printer goes on naming, and reads lists that were never sent',
  async (phone, { control }) => {
    await control.printerHabits({ serial, keepsPrint: true, omitsEmptyLists: true });
    control.printerScene({ serial, scene: 'finished' });
    await signIn(phone);
    await phone.see('printer-status', 'Finished');
    await phone.press('print-vote-row-success');
    await phone.press('main-tab-0');
    await phone.see('prints-list-queue', 'No jobs in the queue');
    await phone.press('prints-segment-favorites');
    await phone.see('prints-list-favorites', 'No favorites yet');
  },
);

journey('knows a printer with old firmware by its record', async (phone, { control }) => {
  control.printerScene({ serial, scene: 'printing' });
  await control.printerFirmware({ serial, version: '1.16.9-0', isLinked: false });
  await signIn(phone);
  await phone.see('printer-status', 'Printing');
  await phone.press('main-tab-0');
  await phone.see('prints-list-history', 'Interlocking rings');
});
