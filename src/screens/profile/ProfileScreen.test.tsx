/*
 * Drives the whole profile page through presses and a fake clock, then reads the outcome from the
 * rendered texts, the shared log-out mock and the spied modules. openProfile mounts the real
 * screen inside a navigator and a signed-in context, so it comes before each press. Time moves
 * only through pass, which is how the tests tell quick taps from slow ones and wait for popups to
 * finish.
 */
import { NavigationContainer } from '@react-navigation/native';
import { createNativeStackNavigator } from '@react-navigation/native-stack';
import { act, fireEvent, screen } from '@testing-library/react-native';

import { i18n } from '../../i18n/i18n';
import * as assetCache from '../../media/assetCache';
import { storage } from '../../platform/storage';
import { SignedInContext } from '../../session/SignedIn';
import { renderInApp } from '../../ui/testing';
import { ProfileScreen } from './ProfileScreen';

const Stack = createNativeStackNavigator();
/**
 * One mock serves the whole file, so its call count has to be cleared before each test.
 */
const logOut = jest.fn(async () => {});
/**
 * The blanks around the first name are deliberate: the first case below expects 'Ada', and the
 * next two empty the fields one by one to reach the username and then 'User'.
 */
const ADA = { id: 1, username: 'ada', email: 'ada@example.com', first_name: ' Ada ', last_name: '' };

beforeEach(() => {
  jest.useFakeTimers();
  jest.restoreAllMocks();
  logOut.mockClear();
});
afterEach(() => jest.useRealTimers());

async function openProfile(user = ADA) {
  await renderInApp(
    <SignedInContext.Provider value={{ user, logOut, refreshUser: () => {} }}>
      <NavigationContainer>
        <Stack.Navigator screenOptions={{ headerShown: false }}>
          <Stack.Screen name="Profile" component={ProfileScreen} />
        </Stack.Navigator>
      </NavigationContainer>
    </SignedInContext.Provider>,
  );
}

/**
 * The async act lets React apply the state changes that the timers and settled promises cause;
 * pass(0) is enough when only promises are pending.
 */
const pass = (ms: number) => act(async () => jest.advanceTimersByTime(ms));
const press = (testID: string) => fireEvent.press(screen.getByTestId(testID));

/**
 * Takes no time on the fake clock, so all taps of one call count as quick.
 */
async function tapName(times: number) {
  for (let tap = 0; tap < times; tap++) await press('profile-name-tap');
}

it.each([
  [ADA, 'Ada'],
  [{ ...ADA, first_name: '' }, 'ada'],
  [{ ...ADA, first_name: '', username: '' }, 'User'],
])('names the user by what is known of him', async (user, name) => {
  await openProfile(user);
  expect(screen.getByTestId('profile-name-tap')).toHaveTextContent(name);
});

it('opens the game on the fifteenth quick tap on the name', async () => {
  await openProfile();
  await tapName(14);
  // The pause makes the count start over: 14 taps, 1501 ms, then 14 more are 28 taps and still
  // open nothing, while the next one is the fifteenth of its run.
  await pass(1501);
  await tapName(14);
  expect(screen.queryByLabelText('CLOSE')).toBeNull();
  await tapName(1);
  await fireEvent.press(screen.getByLabelText('CLOSE'));
  expect(screen.queryByLabelText('CLOSE')).toBeNull();
});

it('logs out once, as soon as the user has said so, which the back button cannot take back', async () => {
  await openProfile();
  await press('logout-button');
  await press('confirmation-confirm');
  // Checked before the clock moves, so a log-out that waited for the popup's closing animation
  // would fail here.
  expect(logOut).toHaveBeenCalledTimes(1);
  await fireEvent(screen.getByLabelText('Log Out'), 'requestClose');
  expect(screen.getByTestId('confirmation-confirm')).toBeDisabled();
  await pass(1000);
  expect(logOut).toHaveBeenCalledTimes(1);
});

it('keeps the language and says so when the choice cannot be stored', async () => {
  jest.spyOn(storage, 'setItemAsync').mockRejectedValue(new Error('disk full'));
  await openProfile();
  await press('profile-language-row');
  await press('language-row-de');
  // Lets the rejected write settle, so that the message is on screen and the language can be
  // compared.
  await pass(0);
  expect(screen.getByText("Couldn't save the language. Try again.")).toBeOnTheScreen();
  expect(i18n.language).toBe('en');
});

it('empties the cache, and says what is left when that fails', async () => {
  // 524,288 bytes are half of 1,048,576 and show as 1 MB. The figure stays the same after the
  // clearing, which is how the screen learns that files are left.
  const usage = jest.spyOn(assetCache, 'getUsageBytes').mockResolvedValue(524_288);
  const clear = jest.spyOn(assetCache, 'clearAssetCache').mockResolvedValue();
  await openProfile();
  await pass(0);
  expect(screen.getByText('Clear cache (1 MB)')).toBeOnTheScreen();

  await press('profile-clear-cache-button');
  await press('confirmation-confirm');
  await pass(500);
  expect(clear).toHaveBeenCalledTimes(1);
  expect(screen.getByText("Some files couldn't be deleted.")).toBeOnTheScreen();
  expect(screen.queryByTestId('confirmation-confirm')).toBeNull();

  // One byte below the half rounds down to 0 MB, so the row drops the size altogether.
  usage.mockResolvedValue(524_287);
  await press('profile-clear-cache-button');
  await press('confirmation-confirm');
  await pass(500);
  expect(screen.getByText('Clear cache')).toBeOnTheScreen();
});
