/*
 * Checks how the stored version, a present session and the older guide flag decide whether a flow
 * counts as seen, and what a read writes back.
 */
import AsyncStorage from '@react-native-async-storage/async-storage';

import { hasSeenAppGuide, hasSeenWelcome } from './seenFlags';

const WELCOME = 'seen_welcome_version';
const GUIDE = 'seen_app_guide_version';

beforeEach(() => AsyncStorage.clear());

// The session counts only when nothing is stored: '0' is below version 1, and 'yes' becomes NaN,
// which fails the comparison too. Both values stay as they were.
it.each([
  { stored: null, hasSession: false, isSeen: false, after: null },
  { stored: null, hasSession: true, isSeen: true, after: '1' },
  { stored: '0', hasSession: true, isSeen: false, after: '0' },
  { stored: 'yes', hasSession: true, isSeen: false, after: 'yes' },
  { stored: '2', hasSession: false, isSeen: true, after: '2' },
])('reads the welcome flag: %j', async ({ stored, hasSession, isSeen, after }) => {
  if (stored !== null) await AsyncStorage.setItem(WELCOME, stored);
  expect(await hasSeenWelcome({ hasSession })).toBe(isSeen);
  expect(await AsyncStorage.getItem(WELCOME)).toBe(after);
});

it('carries over what an earlier release noted of the guide', async () => {
  await AsyncStorage.setItem('has_seen_app_guide', 'false');
  expect(await hasSeenAppGuide()).toBe(false);
  // An unseen answer is not stored, so the older flag is asked again on the next read.
  expect(await AsyncStorage.getItem(GUIDE)).toBeNull();
  await AsyncStorage.setItem('has_seen_app_guide', 'true');
  expect(await hasSeenAppGuide()).toBe(true);
  expect(await AsyncStorage.getItem(GUIDE)).toBe('1');
});

it('counts as seen what cannot be read', async () => {
  jest.mocked(AsyncStorage.getItem).mockRejectedValueOnce(new Error('no storage'));
  expect(await hasSeenWelcome({ hasSession: false })).toBe(true);
});
