/*
 * Runs the push registration against a small model of the world: phone stands for the device and
 * the push service, registered for the tokens that our server knows. The methods of push and the
 * mocked sendRest read and change these two, so a test can cut the network, refuse the permission
 * or replace a token by setting a field. A user gets messages only while the token on the phone is
 * also registered, and most tests end by checking one side or both. Tests about timing hold back a
 * reply and start the next call before they let it go.
 */
import { push } from '../platform/push';
import { secureStore } from '../platform/secureStore';
import { clearAllStorage, storage } from '../platform/storage';
import { type RestRequest, sendRest } from '../session/restClient';
import { setSessionGateState } from '../session/sessionGate';
import { clearPushToken, loadPushToken, savePushToken } from '../session/tokenStore';
import { renderHook } from '@testing-library/react-native';

import { i18n } from '../i18n/i18n';
import {
  catchUpWithPushes,
  endPush,
  endPushSoon,
  finishEndingPush,
  registerAnew,
  switchPushOff,
  switchPushOn,
} from './pushRegistration';
import { pushChoice, useArePushesOn } from './pushSwitch';

jest.mock('../session/restClient');

/** The phone, the push service and ours: who gets messages on which token. */
let phone: { isPermitted: boolean; isOnline: boolean; token: string | null; count: number; shown: number };
/** The language of each token. */
let registered: Map<string, string>;

const needNetwork = () => {
  if (!phone.isOnline) throw new Error('no network');
};

// Builds everything afresh, since push, the storage, the language and the session gate are shared
// by all tests. The fakes are written onto the push object itself, which also undoes what a test
// has put in place of one of its methods.
beforeEach(async () => {
  phone = { isPermitted: true, isOnline: true, token: null, count: 0, shown: 0 };
  registered = new Map();
  jest.spyOn(console, 'warn').mockImplementation(() => {});
  Object.assign(push, {
    isAvailable: true,
    askPermission: async () => phone.isPermitted,
    isPermitted: async () => phone.isPermitted,
    async getToken() {
      needNetwork();
      // A token lasts until it is ended, and the count never goes back, so a new one always
      // differs: token-1, then token-2 after endToken.
      phone.token ??= `token-${(phone.count += 1)}`;
      return phone.token;
    },
    async endToken() {
      needNetwork();
      // Ends the token on the phone only. The entry in registered stays until a delete request
      // reaches our server, which is why some tests check the two apart.
      phone.token = null;
    },
    async clearShown() {
      phone.shown = 0;
    },
  } satisfies Partial<typeof push>);
  jest.mocked(sendRest).mockImplementation(async ({ url, data }: RestRequest) => {
    // Comes before any change to the map, so a request without a network leaves the server as it
    // was.
    needNetwork();
    const { token, locale } = data as { token: string; locale: string };
    if (url.endsWith('delete/')) registered.delete(token);
    else registered.set(token, locale);
    return { status: 200, headers: new Headers(), data: null };
  });
  // A note about an unfinished ending has to outlive the sign-out, as tests below expect, so
  // signOutOfPhone cannot be relied on to clear it.
  await storage.deleteItemAsync('pushEnding');
  await signOutOfPhone();
  // Goes through inactive so that a new session begins even if the last test left the gate active.
  setSessionGateState('inactive');
  setSessionGateState('active');
});

async function signOutOfPhone() {
  await clearPushToken();
  await clearAllStorage();
  pushChoice.reset();
}

async function areOn() {
  const { result, unmount } = await renderHook(useArePushesOn);
  await unmount();
  return result.current;
}

/** The next reply of the service waits. */
function holdBack() {
  let come = () => {};
  const mayCome = new Promise<void>((resolve) => (come = resolve));
  // Taken before the one-time reply is set up. The held request calls it only once released, so
  // the server learns of the token at that moment and not when the request was sent.
  const answer = jest.mocked(sendRest).getMockImplementation()!;
  const isAwaited = new Promise<void>((resolve) =>
    jest.mocked(sendRest).mockImplementationOnce(async (request) => {
      resolve();
      await mayCome;
      return answer(request);
    }),
  );
  return { isAwaited, come: () => come() };
}

const getsMessages = () => phone.token !== null && registered.has(phone.token);

it('is on from the first sign-in, and off for good once the user has said so', async () => {
  expect(await registerAnew()).toEqual({ state: 'registered' });
  expect(pushChoice.getState().value).toBe(true);
  expect(getsMessages()).toBe(true);

  phone.shown = 2;
  await switchPushOff();
  expect(phone).toMatchObject({ token: null, shown: 0 });
  expect(registered.size).toBe(0);
  // Forgets the choice in memory but not in storage, as a restart of the app would. The next
  // registration has to read it back.
  pushChoice.reset();
  expect(await registerAnew()).toEqual({ state: 'off' });
  expect(phone.token).toBeNull();
});

// Anything stored other than "true" counts as off. With nothing stored, a remembered token means
// on, and without one the choice stays open as null.
it.each([
  ['false', 'a-token', false],
  ['true', null, true],
  ['nonsense', 'a-token', false],
  // registered before there was a choice
  [null, 'a-token', true],
  [null, null, null],
])('reads the choice %j with the remembered token %j as %j', async (stored, token, choice) => {
  if (stored !== null) await storage.setItemAsync('pushNotificationsEnabled', stored);
  if (token !== null) await savePushToken(token);
  await pushChoice.init();
  expect(pushChoice.getState().value).toBe(choice);
});

it('leaves the switch as the user sets it while a slow registration runs, also for the next start', async () => {
  const reply = holdBack();
  const registering = registerAnew();
  await reply.isAwaited;
  // Not awaited, because the registration is still held back. The switch is thus turned off before
  // the server accepts the token, and the late success must not turn it on again.
  const ending = switchPushOff();
  reply.come();
  expect(await registering).toEqual({ state: 'off' });
  await ending;
  expect(getsMessages()).toBe(false);
  pushChoice.reset();
  expect(await registerAnew()).toEqual({ state: 'off' });
});

it('ends as the last of several quick presses says', async () => {
  await Promise.all([switchPushOn(), switchPushOff(), switchPushOn()]);
  expect([await areOn(), getsMessages()]).toEqual([true, true]);
  await Promise.all([switchPushOff(), switchPushOn(), switchPushOff()]);
  expect([await areOn(), getsMessages()]).toEqual([false, false]);
});

it.each([
  ['permission', 'isPermitted', 'notPermitted'],
  ['network', 'isOnline', 'failed'],
] as const)('is off without the %s, and finishes switching on when it is there', async (_name, need, state) => {
  phone[need] = false;
  expect(await switchPushOn()).toMatchObject({ state });
  await catchUpWithPushes();
  expect(await areOn()).toBe(false);
  phone[need] = true;
  await catchUpWithPushes();
  expect([await areOn(), getsMessages()]).toEqual([true, true]);
});

it('asks the user for the permission when he signs in or switches on, and not whenever he comes back', async () => {
  const ask = jest.fn(async () => false);
  push.askPermission = ask;
  await registerAnew();
  await switchPushOn();
  await catchUpWithPushes();
  // One call comes from registerAnew and one from switchPushOn. catchUpWithPushes adds none, even
  // though the permission is still missing.
  expect(ask).toHaveBeenCalledTimes(2);
});

it('stays on when only a new language could not be told, and tells it later', async () => {
  await registerAnew();
  phone.isOnline = false;
  await i18n.changeLanguage('de');
  await catchUpWithPushes();
  expect(await areOn()).toBe(true);
  phone.isOnline = true;
  await catchUpWithPushes();
  expect([...registered.values()]).toEqual(['de']);
  // The language outlives the test, and the next ones would otherwise start in German.
  await i18n.changeLanguage('en');
});

it('leaves no token behind that the system has replaced, or that could not be remembered', async () => {
  await registerAnew();
  // Plays the system giving the app a new token. Only the new one may remain on the server, so the
  // old one has to be deleted there as well.
  phone.token = 'replaced';
  await registerAnew();
  expect([...registered.keys()]).toEqual(['replaced']);

  phone.token = 'forgotten';
  jest.spyOn(secureStore, 'setItemAsync').mockRejectedValueOnce(new Error('full'));
  await registerAnew();
  await endPush();
  expect([...registered.keys()]).toEqual([]);
});

it('is off for as long as the system does not permit pushes', async () => {
  await registerAnew();
  phone.isPermitted = false;
  await catchUpWithPushes();
  expect(await areOn()).toBe(false);
  phone.isPermitted = true;
  await catchUpWithPushes();
  expect(await areOn()).toBe(true);
});

it('registers anew in another language, unless pushes are off', async () => {
  await registerAnew();
  await i18n.changeLanguage('de');
  await catchUpWithPushes();
  expect([...registered.values()]).toEqual(['de']);
  await switchPushOff();
  await i18n.changeLanguage('en');
  await catchUpWithPushes();
  expect(registered.size).toBe(0);
});

it('ends the messages of a user who signed out without a network as soon as there is one', async () => {
  await registerAnew();
  phone.isOnline = false;
  await endPush();
  await signOutOfPhone();
  expect(getsMessages()).toBe(true);
  // Still offline, this attempt must neither throw nor drop the note, or the next one would have
  // nothing left to finish.
  await finishEndingPush();
  phone.isOnline = true;
  await finishEndingPush();
  expect(getsMessages()).toBe(false);
});

it.each([
  ['no token is remembered', clearPushToken],
  [
    'secure storage does not answer',
    () => jest.spyOn(secureStore, 'getItemAsync').mockRejectedValue(new Error('busy')),
  ],
  ['the storage is full', () => jest.spyOn(storage, 'setItemAsync').mockRejectedValue(new Error('full'))],
])('ends the messages although %s', async (_name, happens) => {
  await registerAnew();
  await happens();
  await switchPushOff();
  // These rejections do not stop after one call and would carry over into the tests that follow.
  jest.restoreAllMocks();
  expect(phone.token).toBeNull();
});

it('lets nobody wait for the network who finds that a user has gone, and ends his token before the next registers', async () => {
  await registerAnew();
  const first = phone.token;
  const { endToken } = push;
  let connect = () => {};
  const isConnected = new Promise<void>((resolve) => (connect = resolve));
  push.endToken = () => isConnected.then(endToken);
  await endPushSoon();
  // endPushSoon has returned although endToken still waits for the connection, so the stored note
  // is what keeps the ending from being lost.
  expect(await storage.getItemAsync('pushEnding')).not.toBeNull();
  setSessionGateState('inactive');
  setSessionGateState('active');
  // Starts before the connection is there. The new registration has to wait for the old token to
  // end, or the next user would take over the token of the first.
  const registering = registerAnew();
  connect();
  await registering;
  expect(await storage.getItemAsync('pushEnding')).toBeNull();
  expect(phone.token).not.toBe(first);
  expect(getsMessages()).toBe(true);
});

it('ends the messages also when the sign-out could not wait for a registration that hangs, and the app is closed', async () => {
  await registerAnew();
  const getToken = push.getToken;
  let fail: (error: Error) => void = () => {};
  push.getToken = () => new Promise((_, reject) => (fail = reject));
  const registering = registerAnew();
  // Lets the registration run as far as getToken. Before that, fail is still the empty function
  // and the error below would go nowhere.
  await new Promise(setImmediate);
  setSessionGateState('inactive');
  // Not awaited, since it may wait for the hanging registration. The sign-out goes on without it,
  // and the note must be stored by then.
  void endPush();
  await new Promise(setImmediate);
  await signOutOfPhone();
  expect(await storage.getItemAsync('pushEnding')).not.toBeNull();
  push.getToken = getToken;
  fail(new Error('no reply'));
  await registering;
  await finishEndingPush();
  expect(getsMessages()).toBe(false);
});

it('gives the next user a token that the last one never had', async () => {
  await registerAnew();
  const first = await loadPushToken();
  phone.isOnline = false;
  await endPush();
  await signOutOfPhone();
  phone.isOnline = true;
  // Still finds the first user's token on the phone, because endPush had no network. It has to end
  // that one first, which makes getToken hand out token-2.
  await registerAnew();
  expect(await loadPushToken()).not.toBe(first);
  expect(getsMessages()).toBe(true);
});

it('registers nothing when the user signs out meanwhile', async () => {
  let give: (token: string) => void = () => {};
  push.getToken = () => new Promise((resolve) => (give = resolve));
  const registering = registerAnew();
  await new Promise(setImmediate);
  // The session ends while the token is on its way, so when it arrives there is no user left to
  // register it for.
  setSessionGateState('inactive');
  give('late');
  expect(await registering).toMatchObject({ state: 'failed' });
  expect(registered.size).toBe(0);
});
