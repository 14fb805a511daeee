import { SERIALS } from '../localcloud/demoData';
import { journey, signIn } from './journey';

const NIGHT_MS = 8 * 3_600_000;

journey('shows what the printers do, and another one at a press', async (phone, { control }) => {
  control.printerScene({ serial: SERIALS.cieloMax, scene: 'paused' });
  await signIn(phone);
  await phone.see('printer-name', 'Heron');
  await phone.press('printer-name');
  await phone.see(`printer-list-item-${SERIALS.cieloMax}`, 'Paused');
  control.printerScene({ serial: SERIALS.cieloMax, scene: 'printing' });
  await phone.see(`printer-list-item-${SERIALS.cieloMax}`, 'Printing');
  await phone.press(`printer-list-item-${SERIALS.cieloMax}`);
  await phone.see('printer-name', 'Otter');
  await phone.see('printer-status', 'Printing');
});

journey('after a night with an open drawer, first says how old its news is', async (phone, { control }) => {
  const row = `printer-list-item-${SERIALS.cieloMax}`;
  control.printerScene({ serial: SERIALS.cieloMax, scene: 'printing' });
  await signIn(phone);
  await phone.press('printer-name');
  await phone.see(row, 'Printing');
  phone.setInFront(false);
  await phone.settle();
  phone.setOnline(false);
  phone.moveClock(NIGHT_MS);
  control.printerScene({ serial: SERIALS.cieloMax, scene: 'error' });
  phone.setInFront(true);
  await phone.see(row, '8h ago');
  phone.setOnline(true);
  await phone.see(row, 'Check Printer');
});

journey('hides a group of printers, and removes a printer from another', async (phone) => {
  await signIn(phone);
  await phone.press('account-button');
  await phone.press('profile-manage-printers-button');
  await phone.press('manage-group-check-2');
  await phone.press('manage-group-1');
  await phone.press(`manage-remove-${SERIALS.cieloMax}`);
  await phone.press('confirmation-confirm');
  await phone.seeGone(`manage-remove-${SERIALS.cieloMax}`);
  await phone.press('manage-printers-back');
  await phone.see('profile-manage-printers-button');
  phone.back();
  await phone.press('printer-name');
  await phone.see(`printer-list-item-${SERIALS.nook}`);
  for (const serial of [SERIALS.cieloMax, SERIALS.brio]) await phone.seeGone(`printer-list-item-${serial}`);
});

journey('whoever has hidden his last printer is told so, and shows it again', async (phone) => {
  await signIn(phone, { username: 'solo', password: 'solo-solo' });
  await phone.press('account-button');
  await phone.press('profile-manage-printers-button');
  await phone.press(`manage-printer-${SERIALS.cieloMax}`);
  await phone.press('manage-printers-back');
  await phone.see('profile-manage-printers-button');
  phone.back();
  await phone.see('printer-empty-view', 'All your printers are hidden');
  await phone.press('empty-manage-printers-button');
  await phone.press(`manage-printer-${SERIALS.cieloMax}`);
  await phone.press('manage-printers-back');
  await phone.see('printer-name', 'Otter');
});
