import { push } from '../platform/push';
import { clearAllStorage, storage } from '../platform/storage';
import { type RestRequest, sendRest } from '../session/restClient';
import { setSessionGateState } from '../session/sessionGate';
import { clearPushToken, loadPushToken } from '../session/tokenStore';
import {
  endPush,
  finishEndingPush,
  pushPreference,
  registerUnlessOff,
  switchPushOff,
  switchPushOn,
} from './pushRegistration';

jest.mock('../session/restClient');

/** The phone, the push service and ours: who gets messages on which token. */
let phone: { isPermitted: boolean; isOnline: boolean; token: string | null; count: number; shown: number };
let registered: Set<string>;

const needNetwork = () => {
  if (!phone.isOnline) throw new Error('no network');
};

beforeEach(async () => {
  phone = { isPermitted: true, isOnline: true, token: null, count: 0, shown: 0 };
  registered = new Set();
  jest.spyOn(console, 'warn').mockImplementation(() => {});
  Object.assign(push, {
    isAvailable: true,
    askPermission: async () => phone.isPermitted,
    async getToken() {
      needNetwork();
      phone.token ??= `token-${(phone.count += 1)}`;
      return phone.token;
    },
    async endToken() {
      needNetwork();
      phone.token = null;
    },
    async clearShown() {
      phone.shown = 0;
    },
  } satisfies Partial<typeof push>);
  jest.mocked(sendRest).mockImplementation(async ({ url, data }: RestRequest) => {
    needNetwork();
    const { token } = data as { token: string };
    if (url.endsWith('delete/')) registered.delete(token);
    else registered.add(token);
    return { status: 200, headers: new Headers(), data: null };
  });
  setSessionGateState('active');
  await storage.deleteItemAsync('pushEnding');
  await signOutOfPhone();
});

async function signOutOfPhone() {
  await clearPushToken();
  await clearAllStorage();
  pushPreference.reset();
}

const getsMessages = () => phone.token !== null && registered.has(phone.token);

it('is on from the first sign-in, and off for good once the user has said so', async () => {
  expect(await registerUnlessOff()).toEqual({ state: 'registered' });
  expect(pushPreference.getState().value).toBe(true);
  expect(getsMessages()).toBe(true);

  phone.shown = 2;
  await switchPushOff();
  expect(phone).toMatchObject({ token: null, shown: 0 });
  expect(registered.size).toBe(0);
  pushPreference.reset();
  expect(await registerUnlessOff()).toEqual({ state: 'off' });
  expect(phone.token).toBeNull();
});

it('tells a missing permission from a missing network, and the switch stays off in both', async () => {
  phone.isPermitted = false;
  expect(await switchPushOn()).toEqual({ state: 'notPermitted' });
  phone.isPermitted = true;
  phone.isOnline = false;
  expect(await switchPushOn()).toMatchObject({ state: 'failed' });
  expect(pushPreference.getState().value).toBe(false);
});

it('ends the messages of a user who signed out without a network as soon as there is one', async () => {
  await registerUnlessOff();
  phone.isOnline = false;
  await endPush();
  await signOutOfPhone();
  expect(getsMessages()).toBe(true);
  await finishEndingPush();
  phone.isOnline = true;
  await finishEndingPush();
  expect(getsMessages()).toBe(false);
});

it('ends the messages also when the sign-out could not wait for a registration that hangs, and the app is closed', async () => {
  await registerUnlessOff();
  const getToken = push.getToken;
  let fail: (error: Error) => void = () => {};
  push.getToken = () => new Promise((_, reject) => (fail = reject));
  const registering = registerUnlessOff();
  await new Promise(setImmediate);
  setSessionGateState('inactive');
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
  await registerUnlessOff();
  const first = await loadPushToken();
  phone.isOnline = false;
  await endPush();
  await signOutOfPhone();
  phone.isOnline = true;
  await registerUnlessOff();
  expect(await loadPushToken()).not.toBe(first);
  expect(getsMessages()).toBe(true);
});

it('registers nothing when the user signs out meanwhile', async () => {
  let give: (token: string) => void = () => {};
  push.getToken = () => new Promise((resolve) => (give = resolve));
  const registering = registerUnlessOff();
  await new Promise(setImmediate);
  setSessionGateState('inactive');
  give('late');
  expect(await registering).toMatchObject({ state: 'failed' });
  expect(registered.size).toBe(0);
});
