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

journey('an aborted print stays one for its printer, also when the user has deleted it', async (phone, { control }) => {
  await signIn(phone);
  control.printerScene({ serial, scene: 'aborted' });
  await phone.see('printer-status', 'Aborted');
  await phone.press('main-tab-0');
  await phone.press('prints-segment-history');
  await phone.see('print-history-card', 'Chess set');
  await phone.press('print-history-card-header');
  await phone.press('print-action-delete');
  await phone.press('confirmation-confirm');
  await phone.see('print-history-card', 'Interlocking rings');
  await phone.press('main-tab-1');
  await phone.see('printer-status', 'Aborted');

  await phone.press('printer-name');
  await phone.see(`printer-list-item-${SERIALS.cieloMax}`, 'Ready to Print');
  await phone.see(`printer-list-item-${serial}`, 'Aborted');
  await phone.press(`printer-list-item-${SERIALS.cieloMax}`);
  await phone.see('printer-name', 'Otter');
  await phone.press('printer-name');
  await phone.press(`printer-list-item-${serial}`);
  await phone.see('printer-name', 'Heron');
  await phone.see('unfinished-print-card', 'Chess set');
});
