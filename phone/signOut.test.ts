import assert from 'node:assert/strict';
import { CLOUD_HOST } from '../e2e/addresses';
import { SEEN_FLAGS } from '../e2e/seenFlags';
import { GUEST } from '../e2e/steps';
import { journey, signIn } from './journey';
import type { Phone } from './phone';

const SHOP = `https://maker.${CLOUD_HOST}`;
/** Of the phone, not of a user: the analytics client's number for it, and events that have still to be delivered. */
const OF_THE_PHONE = [...Object.keys(SEEN_FLAGS), 'AMP_0000000000', 'AMP_waiting'];

/** A user of whom the phone holds something in every place. */
async function settleIn(phone: Phone) {
  await signIn(phone);
  phone.openLink(`velmarin-mobile://browser?url=${encodeURIComponent(`${SHOP}/orders`)}`);
  await phone.see('web-page');
  await phone.press('internal-browser-close');
  const isStored = () => phone.stored('queryCache')?.includes('Heron') === true;
  await phone.until('The printers are not stored', isStored);
  const { cookies, files, secure } = phone.kept();
  await phone.until('There is no picture', () => [...files.values()].some((file) => (file?.length ?? 0) > 10_000));
  await phone.until('There is no push token', () => secure.has('velmarin_push_token'));
  assert.equal(cookies.size, 1);
}

async function sayLogOut(phone: Phone) {
  await phone.press('account-button');
  await phone.press('logout-button');
  await phone.see('confirmation-confirm');
}

/** Of the user with the first push token of this phone. */
function leftovers(phone: Phone) {
  const { plain, secure, cookies, files, pushTokenCount } = phone.kept();
  const values = [...plain.keys()].filter((key) => !OF_THE_PHONE.includes(key));
  return [...values, ...secure.keys(), ...cookies.keys(), ...files.keys(), ...(pushTokenCount === 1 ? ['pushes'] : [])];
}

const seeNothingLeft = (phone: Phone, when: string) =>
  phone.until(`${when}, this is left: ${leftovers(phone).join(', ')}`, () => leftovers(phone).length === 0);

journey('nothing of a user is left, wherever in his sign-out the app was ended', async (phone) => {
  await settleIn(phone);
  await sayLogOut(phone);
  const moments = phone.watchChanges();
  await phone.press('confirmation-confirm');
  await phone.see('sign-in-button');
  await seeNothingLeft(phone, 'After the sign-out');

  const isBegun = ({ plain }: (typeof moments)[number]) => plain.has('velmarin_sign_out_pending');
  const steps = moments.slice(moments.findIndex(isBegun));
  assert.ok(steps.length > 10);
  let before = '';
  for (const [index, moment] of steps.entries()) {
    const kept = [moment.plain, moment.secure, moment.cookies, moment.files].map((store) => [...store.keys()]).join();
    if (kept === before) continue;
    before = kept;
    phone.restart(null, moment);
    await phone.see('sign-in-button');
    await seeNothingLeft(phone, `When the app was ended after step ${index + 1}`);
  }
  await signIn(phone, GUEST);
  await phone.see('printer-name');
  assert.doesNotMatch(phone.stored('queryCache') ?? '', /Vole/);
});

journey('logs out behind the Home button, also with a full storage', async (phone) => {
  await settleIn(phone);
  await sayLogOut(phone);
  phone.setStorage('full');
  await phone.press('confirmation-confirm');
  phone.setInFront(false);
  await phone.until('The tokens are still there', () => !phone.kept().secure.has('velmarin_session'));
  phone.setStorage('fine');
  phone.restart();
  await phone.see('sign-in-button');
  await seeNothingLeft(phone, 'At the next start');
});

journey('the next user hears nothing that a full phone still holds of the one before', async (phone) => {
  await signIn(phone);
  await phone.see('printer-name');
  await sayLogOut(phone);
  phone.kept().plain.set('gonePrinter', 'Vole');
  phone.kept().plain.set('unreadGonePrinter', JSON.stringify({ serial: 'CIEL-Vole', name: 'Vole' }));
  phone.setStorage('full');
  await phone.press('confirmation-confirm');
  await signIn(phone, GUEST);
  await phone.see('printer-name', 'Otter');
  await phone.settle();
  assert.doesNotMatch(phone.text(), /Vole/);
});

journey('who signs in again after a sign-out without a network gets his pushes, on a new token', async (phone) => {
  const seeToken = (token: string) =>
    phone.until(`The pushes do not come on ${token}`, () => phone.kept().secure.get('velmarin_push_token') === token);
  await signIn(phone);
  await seeToken('phone-1');
  await sayLogOut(phone);
  phone.setOnline(false);
  await phone.press('confirmation-confirm');
  await phone.see('sign-in-button');
  phone.setOnline(true);
  await signIn(phone);
  await seeToken('phone-2');
});
