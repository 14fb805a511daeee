import { PAIRABLE, SERIALS } from '../localcloud/demoData';
import type { LocalCloud } from '../localcloud/localCloud';
import { SEEN_FLAGS } from '../e2e/seenFlags';
import { journey, signIn } from './journey';
import { createPhone, type Phone } from './phone';

/** Has one printer. */
const SOLO = { username: 'solo', password: 'solo-solo' };
const OWN = SERIALS.cieloMax;
const EVENTS = ['START', 'FINISHED', 'ERROR', 'ABORTED', 'INTERRUPTION', 'NOTIFICATION'].map((name) => `PRINT_${name}`);

async function openSettings(phone: Phone) {
  await phone.press('account-button');
  await phone.press('profile-notification-settings-row');
  await phone.see('notif-event-PRINT_START');
}

async function leaveSettings(phone: Phone) {
  phone.back();
  await phone.seeGone('notif-event-PRINT_START');
  phone.back();
}

async function seeTicks(phone: Phone, ticked: string[], unticked: string[]) {
  for (const name of ticked) await phone.seeSwitch(`notif-${name}`, true);
  for (const name of unticked) await phone.seeSwitch(`notif-${name}`, false);
}

const events = (names: string[]) => names.map((name) => `event-${name}`);

/** Until the service would tell the user of exactly this. */
const seeWanted = (phone: Phone, { control }: LocalCloud, ...expected: string[]) =>
  phone.until(`Pushes do not come of ${expected}`, () => {
    const wanted = control.wantedPushes(SOLO);
    return wanted.toSorted().join() === expected.toSorted().join();
  });

/** The app is ended only once the phone has noted the last press: the service can be quicker. */
async function restart(phone: Phone, lastPress: object) {
  const noted = JSON.stringify(lastPress).slice(1, -1);
  await phone.until(`The phone does not note ${noted}`, () =>
    Boolean(phone.stored('notificationTicks')?.includes(noted)),
  );
  phone.restart();
}

const everythingOf = (...serials: string[]) => serials.flatMap((serial) => EVENTS.map((type) => `${serial} ${type}`));

journey('whoever has switched off his only printer switches it on again, and hears of it', async (phone, cloud) => {
  await signIn(phone, SOLO);
  await openSettings(phone);
  await phone.press('notif-event-PRINT_START');
  await phone.press(`notif-printer-${OWN}`);
  await leaveSettings(phone);
  await seeWanted(phone, cloud);

  await restart(phone, { [OWN]: false });
  await openSettings(phone);
  await seeTicks(phone, events(EVENTS.slice(1)), [`printer-${OWN}`, 'event-PRINT_START']);
  await phone.press(`notif-printer-${OWN}`);
  await seeWanted(phone, cloud, ...everythingOf(OWN).slice(1));

  for (const type of EVENTS.slice(1)) await phone.press(`notif-event-${type}`);
  await seeWanted(phone, cloud);
  await restart(phone, { PRINT_NOTIFICATION: false });
  await openSettings(phone);
  await seeTicks(phone, [`printer-${OWN}`], events(EVENTS));
  await phone.press('notif-event-PRINT_ERROR');
  await seeWanted(phone, cloud, `${OWN} PRINT_ERROR`);
});

journey('on a second phone, the first tick brings all that it needs', async (phone, cloud) => {
  await signIn(phone, SOLO);
  await openSettings(phone);
  await phone.press(`notif-printer-${OWN}`);
  await seeWanted(phone, cloud);

  const second = createPhone(cloud.urls.api, SEEN_FLAGS);
  try {
    await signIn(second, SOLO);
    await openSettings(second);
    await seeTicks(second, [], [`printer-${OWN}`, ...events(EVENTS)]);
    await second.press(`notif-printer-${OWN}`);
    await seeTicks(second, [`printer-${OWN}`, ...events(EVENTS)], []);
    await seeWanted(second, cloud, ...everythingOf(OWN));
    second.checkProblems();
  } finally {
    second.stop();
  }
  phone.restart();
  await openSettings(phone);
  await seeTicks(phone, [`printer-${OWN}`, ...events(EVENTS)], []);
});

journey('whoever wants errors only hears of nothing else from a printer that comes', async (phone, cloud) => {
  await signIn(phone, SOLO);
  await openSettings(phone);
  for (const type of EVENTS) if (type !== 'PRINT_ERROR') await phone.press(`notif-event-${type}`);
  await leaveSettings(phone);
  await seeWanted(phone, cloud, `${OWN} PRINT_ERROR`);

  await phone.press('printer-name');
  await phone.press('drawer-add-printer');
  await phone.press('pairing-enter-code');
  await phone.type('code-entry-input', 'H4WK');
  await phone.press('code-entry-submit');
  await phone.press('pairing-commit');
  await seeWanted(phone, cloud, `${OWN} PRINT_ERROR`, `${PAIRABLE.H4WK} PRINT_ERROR`);

  // the app ends before it has seen to what the service has made for another one
  cloud.control.share({ username: SOLO.username, serial: PAIRABLE.BR10 });
  cloud.control.failCalls({ match: 'POST /skyhub/v1/my/notifications/check-and-fix/', loseReply: true, count: 2 });
  phone.receivePush({ type: 'AUTO_ADD_USER_TO_GROUP' });
  await seeWanted(phone, cloud, ...everythingOf(PAIRABLE.BR10), `${OWN} PRINT_ERROR`, `${PAIRABLE.H4WK} PRINT_ERROR`);
  phone.restart();
  const serials = [OWN, PAIRABLE.H4WK, PAIRABLE.BR10];
  await seeWanted(phone, cloud, ...serials.map((serial) => `${serial} PRINT_ERROR`));
  await openSettings(phone);
  await seeTicks(phone, [`printer-${PAIRABLE.BR10}`, 'event-PRINT_ERROR'], ['event-PRINT_START']);
});

journey(
  'the owner of a first printer finds it in the settings that he had opened before',
  async (phone, { control }) => {
    await signIn(phone, { username: 'newcomer', password: 'newcomer' });
    await phone.press('empty-profile-button');
    await phone.press('profile-notification-settings-row');
    await phone.until('Nobody says that he has none', () => phone.text().includes('No printers available'));
    control.share({ username: 'newcomer', serial: PAIRABLE.H4WK });
    phone.receivePush({ type: 'AUTO_ADD_USER_TO_GROUP' });
    await seeTicks(phone, [`printer-${PAIRABLE.H4WK}`, ...events(EVENTS)], []);
  },
);
