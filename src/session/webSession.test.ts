/*
 * Checks which pages get the session cookie, and what happens when the session ends or the token
 * fails on the way. Cookies and the token source are mocked, while the session gate is the real
 * one, so tests switch its state to play a sign-out.
 */
import { clearAllCookieStores, setCookie } from './cookies';
import { getAccessToken } from './session';
import { setSessionGateState } from './sessionGate';
import { setWebSessionCookie } from './webSession';

jest.mock('../config', () => ({ ...jest.requireActual('../config'), MAKER_WEB_DOMAIN: 'maker.example' }));
jest.mock('./cookies', () => ({ setCookie: jest.fn(async () => {}), clearAllCookieStores: jest.fn(async () => {}) }));
jest.mock('./session', () => ({ getAccessToken: jest.fn(async () => 'token') }));

beforeEach(() => {
  // Clears the recorded calls but keeps the mocks' default implementations.
  jest.clearAllMocks();
  setSessionGateState('active');
});

// An origin means exactly one cookie, set for scheme, lower-case host and port without the path;
// null means that setCookie is not called at all.
it.each([
  ['https://shop.maker.example:8443/a?b', 'https://shop.maker.example:8443'],
  ['https://MAKER.example', 'https://maker.example'],
  ['http://maker.example', null],
  ['https://notmaker.example', null],
  ['https://maker.example.evil.example', null],
  ['https://maker.example@evil.example', null],
  ['https://evil.example\uff0f.maker.example', null],
  ['no address', null],
])('the page %s gets the session for %s', async (url, origin) => {
  await setWebSessionCookie(url);
  const cookie = { name: 'vmpc', value: 'token', path: '/', secure: true };
  expect(jest.mocked(setCookie).mock.calls).toEqual(origin ? [[origin, cookie, true]] : []);
});

it('leaves no cookie behind that was set during a sign-out', async () => {
  // The session ends while the cookie is being set, so it has to be cleared again afterwards.
  jest.mocked(setCookie).mockImplementationOnce(async () => setSessionGateState('inactive'));
  await setWebSessionCookie('https://maker.example');
  expect(clearAllCookieStores).toHaveBeenCalledTimes(1);
});

it('says why the page opens without a session, and nothing secret', async () => {
  const warn = jest.spyOn(console, 'warn').mockImplementation();
  // The error carries a token as an extra property; the expected log line holds only its name and
  // message.
  jest.mocked(getAccessToken).mockRejectedValueOnce(Object.assign(new Error('offline'), { token: 'secret' }));
  await setWebSessionCookie('https://maker.example');
  expect(warn.mock.calls).toEqual([['[webSessionCookie] could not seed web session:', 'Error: offline']]);
});
