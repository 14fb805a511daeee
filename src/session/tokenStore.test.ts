/*
 * Checks how the token store merges, parses, migrates and clears tokens. Most tests put items
 * straight into secureStore or storage, or read them there, and go through the store's functions
 * for the other half, so the keys written out here have to match the store's own.
 */
import AsyncStorage from '@react-native-async-storage/async-storage';

import { secureStore } from '../platform/secureStore';
import { storage } from '../platform/storage';
import { jwtExpiry } from './jwtExpiry';
import { clearTokens, hasSessionMarker, loadTokens, savePushToken, saveTokens } from './tokenStore';

const jwt = (claims: unknown) => `head.${Buffer.from(JSON.stringify(claims)).toString('base64url')}.signature`;

// clearTokens also drops the tokens the store holds in memory, which emptying AsyncStorage alone
// would carry into the next test.
beforeEach(async () => {
  await clearTokens();
  await AsyncStorage.clear();
});

it.each([
  [jwt({ exp: 2 }), 2000],
  [jwt({ exp: 2, name: 'Zoë ÿÿÿ???>>>' }), 2000],
  [jwt({ exp: '2' }), null],
  [jwt(null), null],
  ['no dots', null],
  ['a.%%%.c', null],
  [null, null],
])('reads the expiry of %s as %s', (token, expiry) => {
  expect(jwtExpiry(token)).toBe(expiry);
});

it('keeps what a refresh did not bring', async () => {
  await saveTokens(jwt({ exp: 5 }), 'refresh');
  await saveTokens(jwt({ exp: 6 }), null);
  const refreshed = { accessToken: jwt({ exp: 6 }), refreshToken: 'refresh', expiresAt: 6000 };
  await expect(loadTokens()).resolves.toEqual(refreshed);
  await saveTokens(null, 'newer');
  await expect(loadTokens()).resolves.toMatchObject({ refreshToken: 'newer', expiresAt: 6000 });
  // A lifetime of 0 does not count and the token has no readable claim. As the access token is
  // new, the old 6000 must not be kept for it.
  await saveTokens('no claim', null, 0);
  await expect(loadTokens()).resolves.toMatchObject({ expiresAt: null });
});

// An empty array passes as an object but has no token fields, so it too ends in three nulls.
it.each(['not json', 'null', '[]'])('reads the stored text %s as no session', async (text) => {
  await secureStore.setItemAsync('velmarin_session', text);
  await expect(loadTokens()).resolves.toEqual({ accessToken: null, refreshToken: null, expiresAt: null });
});

it('takes over the items of earlier builds, once for all who ask', async () => {
  await secureStore.setItemAsync('velmarin_access_token', jwt({ exp: 9 }));
  await secureStore.setItemAsync('velmarin_refresh_token', 'old refresh');
  await storage.setItemAsync('velmarin_access_token_expires_at', 'soon');
  const writes = jest.spyOn(secureStore, 'setItemAsync');
  // Both calls find no session item and share one pending migration, hence the single write.
  // 'soon' is not a number, so the expiry comes from the claim: 9 becomes 9000.
  const [first, second] = await Promise.all([loadTokens(), loadTokens()]);
  expect(first).toEqual({ accessToken: jwt({ exp: 9 }), refreshToken: 'old refresh', expiresAt: 9000 });
  expect(second).toEqual(first);
  expect(writes).toHaveBeenCalledTimes(1);
  writes.mockRestore();
  await expect(secureStore.getItemAsync('velmarin_refresh_token')).resolves.toBeNull();
  await expect(hasSessionMarker()).resolves.toBe(true);
});

it('keeps the old items when the new one cannot be written', async () => {
  await secureStore.setItemAsync('velmarin_refresh_token', 'old refresh');
  // Only the first write fails. The old items are deleted after a successful write, so the second
  // load can migrate them again.
  const broken = jest.spyOn(secureStore, 'setItemAsync').mockRejectedValueOnce(new Error('full'));
  await expect(loadTokens()).rejects.toThrow('full');
  broken.mockRestore();
  await expect(loadTokens()).resolves.toMatchObject({ refreshToken: 'old refresh' });
});

it('clears the push token and the marker too', async () => {
  await saveTokens('access', 'refresh');
  await savePushToken('push');
  await clearTokens();
  await expect(secureStore.getItemAsync('velmarin_push_token')).resolves.toBeNull();
  // A push token alone would also count as a marker, so false means both are gone.
  await expect(hasSessionMarker()).resolves.toBe(false);
});
