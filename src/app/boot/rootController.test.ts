/*
 * Takes the root controller through whole starts of the app against a test service and checks the
 * boot state, the user and the stored data that result. Storage outlives a controller, so a second
 * startApp acts as a new launch on the same device. The session, its gate and the query client are
 * shared by the whole module too, which is why the setup signs out and tests empty the query
 * client by hand. Waiting goes through until, which follows the store and not the clock.
 */
import AsyncStorage from '@react-native-async-storage/async-storage';
import { dehydrate } from '@tanstack/react-query';

import { deviceSession } from '../../platform/deviceSession';
import { queryClient } from '../../session/queryClient';
import { clearPersistedQueryCache } from '../../session/queryPersistence';
import { loadSession, logout, setSignOutSteps } from '../../session/session';
import { setSessionGateState } from '../../session/sessionGate';
import { PASSWORD, startTestService, type TestService, USER_PATH } from '../../session/testService';
import { clearTokens } from '../../session/tokenStore';
import type { TelemetryUser } from '../../telemetry/crashReporting';
import { getDebugUser } from '../../telemetry/debugUser';
import { markWelcomeSeen } from './seenFlags';
import { createRootController, type RootController, type RootState } from './rootController';

// Jest lifts these mocks above the imports, so the factory has to load the helper with its own
// require.
jest.mock('../../config', () => require('../../session/testService').testConfig());

/** Whom analytics and crash reports name. */
const mockNamed: Record<'analytics' | 'crashes', string | null | undefined> = { analytics: null, crashes: null };
jest.mock('../../telemetry/analytics', () => ({
  ...jest.requireActual<object>('../../telemetry/analytics'),
  identifyAnalyticsUser: ({ username }: TelemetryUser) => (mockNamed.analytics = username),
  resetAnalyticsUser: () => (mockNamed.analytics = null),
}));
jest.mock('../../telemetry/crashReporting', () => ({
  ...jest.requireActual<object>('../../telemetry/crashReporting'),
  setSentryUser: ({ username }: TelemetryUser) => (mockNamed.crashes = username),
  clearSentryUser: () => (mockNamed.crashes = null),
}));

const makeUser = (id: number, username: string) => ({
  id,
  username,
  email: `${username}@example.com`,
  first_name: username,
  last_name: 'Lovelace',
});
const ADA = makeUser(1, 'ada');
const BOB = makeUser(2, 'bob');
const found = (body: unknown) => ({ status: 200, body });

let service: TestService;
let root: RootController;
/**
 * Does nothing at first, so that the first startApp can call it before any root exists.
 */
let stop = () => {};

beforeAll(async () => {
  service = await startTestService();
});
afterAll(() => service.stop());
beforeEach(async () => {
  jest.spyOn(console, 'warn').mockImplementation();
  await logout();
  await AsyncStorage.clear();
  // With this flag stored, a start without a session leads to 'login'. Tests of the welcome pages
  // clear the storage again and restart.
  await markWelcomeSeen();
  service.forget();
  startApp();
});
afterEach(() => {
  stop();
  jest.restoreAllMocks();
});

/** A new start of the app on the same device. */
function startApp() {
  stop();
  // The gate belongs to the module and would otherwise carry the last run's state into the new
  // start.
  setSessionGateState('unknown');
  root = createRootController();
  stop = root.start();
}

function until(holds: (state: RootState) => boolean): Promise<RootState> {
  // The store reports only later changes, so a state that already holds has to be answered here.
  // Without this line such a wait would hang until the test times out.
  if (holds(root.getState())) return Promise.resolve(root.getState());
  return new Promise((resolve) => {
    const end = root.subscribe((state) => {
      if (!holds(state)) return;
      end();
      resolve(state);
    });
  });
}
const untilBoot = (boot: RootState['boot']) => until((state) => state.boot === boot);

async function signInAs(user: typeof ADA) {
  // Despite its name, fail also sets good replies: here status 200 with the user's record. It must
  // be set before logIn, which asks for that record.
  service.fail(USER_PATH, found(user));
  await root.logIn(user.username, PASSWORD);
}

it('shows the welcome pages before the first sign-in only', async () => {
  await AsyncStorage.clear();
  startApp();
  await untilBoot('onboarding');
  // The first start showed the pages but nobody ended them, so they are due again.
  startApp();
  await untilBoot('onboarding');
  root.endWelcome(true);
  expect(root.getState().boot).toBe('login');
  await signInAs(ADA);
  await root.logOut();
  expect(root.getState().boot).toBe('login');
  // A new controller begins with welcomeSeen false, so reaching 'login' shows that the flag came
  // from storage.
  startApp();
  await untilBoot('login');
});

it('counts the welcome as seen by a user whom an earlier release signed in', async () => {
  await untilBoot('login');
  await signInAs(ADA);
  // Leaves a stored session without a welcome flag. The boot then asks a second time with
  // hasSession true, which counts the welcome as seen and stores the flag.
  await AsyncStorage.removeItem('seen_welcome_version');
  startApp();
  await untilBoot('authenticated');
  await root.logOut();
  expect(root.getState().boot).toBe('login');
});

it.each([
  ['cannot be drawn', () => root.endWelcome(false), 'onboarding'],
  [
    'cannot be stored',
    () => {
      // The single rejection is used up by the flag that endWelcome stores. The failure is
      // swallowed, so this run goes on to 'login' while the next start finds no flag and shows the
      // pages again.
      jest.mocked(AsyncStorage.setItem).mockRejectedValueOnce(new Error('disk full'));
      root.endWelcome(true);
    },
    'onboarding',
  ],
] as const)('lets the user go on when the welcome %s', async (_, end, nextStart) => {
  await AsyncStorage.clear();
  startApp();
  await untilBoot('onboarding');
  end();
  expect(root.getState().boot).toBe('login');
  await signInAs(ADA);
  await root.logOut();
  expect(root.getState().boot).toBe('login');
  startApp();
  await untilBoot(nextStart);
});

it('opens a known user at once from what the phone remembers, and refreshes him behind it', async () => {
  await untilBoot('login');
  await signInAs(ADA);
  expect(root.getState()).toMatchObject({ boot: 'authenticated', user: ADA });

  let answer = () => {};
  // A promise as the reply holds the user request open until answer() is called, so the signed-in
  // state below can only come from the cached record.
  service.fail(
    USER_PATH,
    new Promise<void>((resolve) => {
      answer = resolve;
    }),
  );
  startApp();
  expect((await untilBoot('authenticated')).user).toEqual(ADA);
  answer();
  // Ada has id 1, so id 7 shows that the service's reply has replaced the cached record.
  await until(({ user }) => user?.id === 7);
});

it('has read what the phone remembers when it opens, and forgets it when the session is gone', async () => {
  const PRINTERS = ['/skyhub/v1/my/printers/'];
  async function startWithStoredPrinters() {
    queryClient.setQueryData(PRINTERS, [{ serial: "Ada's" }]);
    const clientState = dehydrate(queryClient);
    // Emptied after the copy was taken, so that the printers can come back only by way of storage.
    queryClient.clear();
    await clearPersistedQueryCache(); // the run before stores nothing any more
    await AsyncStorage.setItem('queryCache', JSON.stringify({ timestamp: Date.now(), buster: 'v2', clientState }));
    startApp();
  }
  await untilBoot('login');
  await signInAs(ADA);
  await startWithStoredPrinters();
  await untilBoot('authenticated');
  expect(queryClient.getQueryData(PRINTERS)).toEqual([{ serial: "Ada's" }]);

  // Takes the tokens without a sign-out, so no sign-out step empties the cache and the boot has to
  // do it when it finds no session.
  await clearTokens();
  await startWithStoredPrinters();
  await untilBoot('login');
  expect(queryClient.getQueryData(PRINTERS)).toBeUndefined();
});

it('shows nothing of one account to the next', async () => {
  await untilBoot('login');
  await signInAs(ADA);
  queryClient.setQueryData(['/skyhub/v1/my/printers/'], [{ serial: "Ada's" }]);
  expect(mockNamed).toEqual({ analytics: 'ada', crashes: 'ada' });
  await root.logOut();
  expect(root.getState()).toMatchObject({ boot: 'login', user: null });
  expect([mockNamed, getDebugUser()]).toEqual([{ analytics: null, crashes: null }, null]);

  await signInAs(BOB);
  expect(root.getState().user).toEqual(BOB);
  expect(queryClient.getQueryCache().getAll()).toEqual([]);
  service.fail(USER_PATH, found({ ...BOB, last_name: 'Hopper' }));
  startApp();
  // The cached record, still with the name Lovelace, opens the app first; the refresh then brings
  // Hopper.
  expect((await untilBoot('authenticated')).user).toEqual(BOB);
  await until(({ user }) => user?.last_name === 'Hopper');
});

it('opens nothing that a busy tab has written for the user before, after he had signed out in another', async () => {
  // The cached user is stamped with this id when saved and compared with it when loaded.
  const session = jest.spyOn(deviceSession, 'id').mockReturnValue("Ada's");
  await untilBoot('login');
  await signInAs(ADA);
  const writtenLate = await AsyncStorage.getItem('userCache');
  session.mockReturnValue("Bob's");
  await signInAs(BOB);
  // Puts Ada's record over Bob's, as the late tab would. Its stamp differs from the current id, so
  // the start ignores it and fetches the user, for which the reply below is set.
  await AsyncStorage.setItem('userCache', writtenLate!);
  const PRINTERS = ['/skyhub/v1/my/printers/'];
  const storedBy = async (owner: string) => {
    queryClient.setQueryData(PRINTERS, [{ serial: owner }]);
    const clientState = dehydrate(queryClient);
    queryClient.clear();
    await clearPersistedQueryCache();
    // The buster carries the owner: with Bob signed in, Ada's cache is dropped and Bob's is
    // restored.
    const stored = { timestamp: Date.now(), buster: `v2 ${owner}`, clientState };
    await AsyncStorage.setItem('queryCache', JSON.stringify(stored));
  };
  await storedBy("Ada's");
  service.fail(USER_PATH, found(BOB));
  startApp();
  expect((await untilBoot('authenticated')).user).toEqual(BOB);
  expect(queryClient.getQueryData(PRINTERS)).toBeUndefined();

  await storedBy("Bob's");
  startApp();
  expect((await untilBoot('authenticated')).user).toEqual(BOB);
  expect(queryClient.getQueryData(PRINTERS)).toEqual([{ serial: "Bob's" }]);
});

it('takes the signed-in screens away before anything of the user is removed', async () => {
  await untilBoot('login');
  await signInAs(ADA);
  const seen: RootState[] = [];
  // The probe notes the state just before the tokens go. By then loggingOut must be true, though
  // boot still says 'authenticated'.
  setSignOutSteps({
    beforeTokensGo: [{ name: 'look', run: () => seen.push(root.getState()) }],
    afterStorageIsEmpty: [],
  });
  await root.logOut();
  setSignOutSteps({ beforeTokensGo: [], afterStorageIsEmpty: [] });
  expect(seen).toMatchObject([{ boot: 'authenticated', loggingOut: true }]);
  expect(root.getState()).toMatchObject({ boot: 'login', loggingOut: false });
});

// An error status, a body that is no record, and a record without its fields.
it.each([{ status: 500 }, found('<html>'), found({})])(
  'keeps nothing of a sign-in that gets %j for its user',
  async (reply) => {
    await untilBoot('login');
    service.fail(USER_PATH, reply);
    await expect(root.logIn('ada', PASSWORD)).rejects.toThrow();
    expect(root.getState().boot).toBe('login');
    startApp();
    await untilBoot('login');
  },
);

it('offers a retry while the service is away, and keeps the session', async () => {
  await untilBoot('login');
  await signInAs(ADA);
  // With a cached user the start would open at once and never wait for the service.
  await AsyncStorage.removeItem('userCache');
  // The three functions left real let promises and network replies go on while the retry delays
  // run on the fake clock.
  jest.useFakeTimers({ doNotFake: ['nextTick', 'queueMicrotask', 'setImmediate'] });
  const running = setInterval(() => {}, 1000); // keeps the fake clock going while attempts wait
  service.fail(USER_PATH, ...Array.from({ length: 6 }, () => ({ status: 503 })));
  startApp();
  while (root.getState().boot !== 'unavailable') {
    await new Promise(setImmediate);
    jest.advanceTimersByTime(5000);
  }
  clearInterval(running);
  jest.useRealTimers();
  // One request from the sign-in plus the six failed attempts of the start.
  expect(service.count(USER_PATH)).toBe(7);

  service.fail(USER_PATH, found(ADA));
  root.retryBoot();
  expect(root.getState()).toMatchObject({ boot: 'unavailable', retrying: true });
  expect((await untilBoot('authenticated')).user).toEqual(ADA);
  // runBoot clears retrying only after boot has returned, so it may still be true when
  // 'authenticated' is first seen.
  await until(({ retrying }) => !retrying);
});

it('leads to the sign-in when the service ended the session meanwhile', async () => {
  await untilBoot('login');
  await signInAs(ADA);
  // Both are needed, since a valid refresh token could replace an expired access token.
  service.expireAccessTokens();
  service.revokeRefreshTokens();
  startApp();
  // The cached user opens the screens first; the refused refresh behind them then ends the
  // session.
  await untilBoot('authenticated');
  await untilBoot('login');
  expect(root.getState().user).toBeNull();
  expect(await loadSession()).toBeNull();
});
