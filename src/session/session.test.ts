import AsyncStorage from '@react-native-async-storage/async-storage';

import { secureStore } from '../platform/secureStore';
import { storage } from '../platform/storage';
import { AnalyticsEvent, trackEvent } from '../telemetry/analytics';
import { clearStats, getAnalyticsStats } from '../telemetry/stats';
import { createToastStore } from '../ui/toast/toastStore';
import { queryClient } from './queryClient';
import { refreshAccessToken, resetRefreshCooldown, sendRest } from './restClient';
import {
  endRejectedSessions,
  getAccessToken,
  leaveSession,
  loadSession,
  login,
  logout,
  onSessionExpired,
  onSignOutBegin,
  refreshSessionIfAging,
  setSignOutSteps,
  signIn,
} from './session';
import { getSessionGateState, setSessionGateState } from './sessionGate';
import { clearTokens, forgetUnwrittenTokens, loadTokens, replaceTokens } from './tokenStore';
import {
  makeJwt,
  PASSWORD,
  REFRESH_PATH,
  startTestService,
  type TestService,
  TOKEN_PATH,
  USER_PATH,
} from './testService';

jest.mock('../config', () => require('./testService').testConfig());

const PRINTERS_PATH = '/skyhub/v1/my/printers/';
const NO_TOKENS = { accessToken: null, refreshToken: null, expiresAt: null };

let service: TestService;

beforeAll(async () => {
  service = await startTestService();
  endRejectedSessions();
});

afterAll(async () => {
  queryClient.clear();
  await service.stop();
});

beforeEach(async () => {
  jest.spyOn(console, 'warn').mockImplementation();
  jest.spyOn(console, 'error').mockImplementation();
  await logout();
  await AsyncStorage.clear();
  setSignOutSteps({ beforeTokensGo: [], afterStorageIsEmpty: [] });
  service.forget();
  clearStats();
});

afterEach(() => {
  jest.restoreAllMocks();
});

async function get(url = PRINTERS_PATH): Promise<unknown> {
  return (await sendRest({ url })).data;
}

function gate() {
  let open = () => {};
  const closed = new Promise<void>((resolve) => {
    open = resolve;
  });
  return { closed, open };
}

async function until(holds: () => Promise<unknown>): Promise<void> {
  while (!(await holds())) await new Promise(setImmediate);
}

/** As after a new start of the app: only what is stored is left. */
function restart(): void {
  setSessionGateState('unknown');
}

describe('signing in', () => {
  it('stores tokens with which requests pass', async () => {
    await login('ada', PASSWORD);
    await expect(get()).resolves.toMatchObject({ username: 'ada' });
    restart();
    await expect(loadSession()).resolves.toMatchObject({ accessToken: await getAccessToken() });
  });

  it.each([
    ['invalid_credentials', { status: 401 }],
    ['server_error', { status: 503 }],
    ['server_error', { status: 429 }],
    ['server_error', { status: 408 }],
    ['server_error', { status: 200, body: { refresh: 'no access token' } }],
    ['network_error', 'drop'],
    ['network_error', 'silence'],
  ] as const)('fails with %s on %j and stores nothing', async (message, fault) => {
    service.fail(TOKEN_PATH, fault);
    await expect(login('ada', PASSWORD)).rejects.toThrow(message);
    await expect(loadTokens()).resolves.toEqual(NO_TOKENS);
    expect(getSessionGateState()).toBe('inactive');
  });

  it('leaves nothing behind when the user record cannot be had', async () => {
    service.fail(USER_PATH, { status: 500 });
    await expect(signIn('ada', PASSWORD)).rejects.toMatchObject({ status: 500 });
    restart();
    await expect(loadSession()).resolves.toBeNull();
  });

  it('keeps nothing of an earlier session, although the new one came without a refresh token', async () => {
    await replaceTokens('old', 'old refresh');
    service.fail(TOKEN_PATH, { status: 200, body: { access_token: makeJwt({ exp: 2_000_000_000 }) } });
    await login('bob', PASSWORD);
    await expect(loadTokens()).resolves.toMatchObject({ refreshToken: null, expiresAt: 2_000_000_000_000 });
  });
});

describe('a 401', () => {
  it('leads to one refresh for ten calls, all of which succeed', async () => {
    await login('ada', PASSWORD);
    service.expireAccessTokens();
    const refreshed = gate();
    service.fail(REFRESH_PATH, refreshed.closed);
    const calls = Array.from({ length: 10 }, (_, index) => get(`${PRINTERS_PATH}${index}/`));
    while (service.requests.filter(({ path }) => path.startsWith(PRINTERS_PATH)).length < 10) {
      await new Promise(setImmediate);
    }
    refreshed.open();
    await expect(Promise.all(calls)).resolves.toHaveLength(10);
    expect(service.count(REFRESH_PATH)).toBe(1);
  });

  it('that comes after the refresh, and is about the token before it, leads to one more try', async () => {
    await login('ada', PASSWORD);
    service.expireAccessTokens();
    const { closed, open } = gate();
    const late = Array.from({ length: 20 }, (_, index) => `${PRINTERS_PATH}late/${index}/`);
    late.forEach((path) => service.fail(path, closed));
    const arrived = service.arrival(late[19]!);
    const calls = late.map(get);
    await arrived;
    await get();
    open();
    await expect(Promise.all(calls)).resolves.toHaveLength(20);
    expect(service.count(REFRESH_PATH)).toBe(1);
  });

  it('refreshes also when the clock was set back since the last refresh', async () => {
    await login('ada', PASSWORD);
    service.expireAccessTokens();
    await get();
    service.expireAccessTokens();
    jest.spyOn(Date, 'now').mockReturnValue(Date.now() - 3_600_000);
    await expect(get()).resolves.toMatchObject({ username: 'ada' });
  });

  it('is passed on within 10 s of a good refresh, and refreshes again after that', async () => {
    await login('ada', PASSWORD);
    const now = jest.spyOn(Date, 'now').mockReturnValue(Date.now());
    service.expireAccessTokens();
    await get();
    service.expireAccessTokens();
    now.mockReturnValue(Date.now() + 5000);
    await expect(get()).rejects.toMatchObject({ status: 401 });
    now.mockReturnValue(Date.now() + 6000);
    await expect(get()).resolves.toMatchObject({ username: 'ada' });
    expect(service.count(REFRESH_PATH)).toBe(2);
  });

  const hotelPage = { status: 401, body: '<!doctype html><title>Hotel</title>' };
  it.each([[{ status: 500 }], ['drop'], ['silence'], [{ status: 200, body: {} }], [hotelPage]] as const)(
    'keeps the session when the refresh meets %j',
    async (fault) => {
      await login('ada', PASSWORD);
      service.expireAccessTokens();
      service.fail(REFRESH_PATH, fault);
      await expect(get()).rejects.toMatchObject({ status: 401 });
      expect(getSessionGateState()).toBe('active');
      await expect(get()).resolves.toMatchObject({ username: 'ada' });
    },
  );

  it('ends the session when the refresh token is refused', async () => {
    await login('ada', PASSWORD);
    const ended = new Promise<void>((resolve) => onSessionExpired(resolve));
    service.expireAccessTokens();
    service.revokeRefreshTokens();
    await expect(Promise.all([get(), get()])).rejects.toMatchObject({ name: 'SessionChangedError' });
    await ended;
    await expect(loadTokens()).resolves.toEqual(NO_TOKENS);
    expect(getAnalyticsStats().filter(({ name }) => name === 'Session Expired')).toMatchObject([
      { count: 1, lastProperties: { reason: 'refresh_rejected', status: 401, error: 'token_not_valid' } },
    ]);
  });
});

describe('signing out', () => {
  it('keeps the tokens of an overlapping refresh out', async () => {
    await login('ada', PASSWORD);
    const { closed, open } = gate();
    service.fail(REFRESH_PATH, closed);
    const arrived = service.arrival(REFRESH_PATH);
    const refresh = refreshAccessToken();
    await arrived;
    await logout();
    open();
    await expect(refresh).rejects.toMatchObject({ name: 'SessionChangedError' });
    await expect(loadTokens()).resolves.toEqual(NO_TOKENS);
  });

  it('is not undone, nor does it end the next session, when an old refresh is refused late', async () => {
    await login('ada', PASSWORD);
    service.expireAccessTokens();
    const { closed, open } = gate();
    service.revokeRefreshTokens();
    service.fail(REFRESH_PATH, closed);
    const arrived = service.arrival(REFRESH_PATH);
    const call = get();
    await arrived;
    await logout();
    await login('bob', PASSWORD);
    open();
    await expect(call).rejects.toMatchObject({ name: 'SessionChangedError' });
    expect(getSessionGateState()).toBe('active');
    await expect(get()).resolves.toMatchObject({ username: 'bob' });
  });

  it.each([
    ['a reply', undefined],
    ['a failure', { status: 500 }],
    ['a refusal', { status: 401 }],
    ['a lost connection', 'drop'],
  ])('ends every request: of %s that comes late the next user hears nothing', async (_name, answer) => {
    await login('ada', PASSWORD);
    const toasts = createToastStore(() => {});
    const { closed, open } = gate();
    service.fail(
      PRINTERS_PATH,
      closed.then(() => answer),
    );
    const arrived = service.arrival(PRINTERS_PATH);
    const call = sendRest({ url: PRINTERS_PATH, method: 'PUT' });
    await arrived;
    await logout();
    await login('bob', PASSWORD);
    clearStats();
    const heard = call.catch((error: unknown) => {
      trackEvent(AnalyticsEvent.PrinterRemove);
      toasts.showToast({ message: 'Could not remove it' });
      return error;
    });
    open();
    await expect(heard).resolves.toMatchObject({ name: 'SessionChangedError' });
    expect([getAnalyticsStats(), toasts.newest()]).toEqual([[], undefined]);
    // nor is it sent again in his name
    expect(service.count(PRINTERS_PATH)).toBe(1);

    await new Promise((resolve) => setTimeout(resolve, 0));
    trackEvent(AnalyticsEvent.PrinterRemove);
    toasts.showToast({ message: 'Removed' });
    expect([getAnalyticsStats().length, toasts.newest()?.message]).toEqual([1, 'Removed']);
  });

  it('comes first when the next user signs in meanwhile', async () => {
    await login('ada', PASSWORD);
    const run = async () => {
      for (let trip = 0; trip < 5; trip += 1) await sendRest({ url: '/slow/', allowWithoutSession: true });
      expect(service.count(TOKEN_PATH)).toBe(1);
    };
    const step = { name: 'slow', run: jest.fn(run) };
    setSignOutSteps({ beforeTokensGo: [step], afterStorageIsEmpty: [] });
    await Promise.all([logout(), login('bob', PASSWORD)]);
    await step.run.mock.results[0]!.value;
    await expect(get()).resolves.toMatchObject({ username: 'bob' });
  });

  it('is the end of the last refresh, for which the next user does not wait', async () => {
    await login('ada', PASSWORD);
    const { closed, open } = gate();
    service.fail(REFRESH_PATH, closed);
    const arrived = service.arrival(REFRESH_PATH);
    const refresh = refreshAccessToken().catch((error: Error) => error.name);
    await arrived;
    await logout();
    await login('bob', PASSWORD);
    const next = refreshAccessToken();
    open();
    await expect(refresh).resolves.toBe('SessionChangedError');
    expect(await next).toBe(await getAccessToken());
  });

  it('in the middle of a sign-in takes nothing from the next one', async () => {
    const { closed, open } = gate();
    service.fail(
      USER_PATH,
      closed.then(() => ({ status: 500 })),
    );
    const arrived = service.arrival(USER_PATH);
    const signingIn = signIn('ada', PASSWORD).catch(() => 'failed');
    await arrived;
    await logout();
    await login('bob', PASSWORD);
    open();
    await expect(signingIn).resolves.toBe('failed');
    await expect(get()).resolves.toMatchObject({ username: 'bob' });
  });

  it('goes on when a step never ends, or the storage does not answer', async () => {
    await login('ada', PASSWORD);
    const hangs = { name: 'hangs', run: () => new Promise(() => {}) };
    const remove = storage.deleteItemAsync;
    jest
      .spyOn(storage, 'deleteItemAsync')
      .mockImplementation((key) => (key === 'queryCache' ? new Promise(() => {}) : remove(key)));
    setSignOutSteps({ beforeTokensGo: [hangs], afterStorageIsEmpty: [hangs] });
    jest.useFakeTimers({ doNotFake: ['nextTick', 'queueMicrotask', 'setImmediate'] });
    const over = jest.fn();
    void logout().then(over);
    for (let second = 0; second < 60; second += 1) {
      await new Promise(setImmediate);
      jest.advanceTimersByTime(1000);
    }
    jest.useRealTimers();
    expect(over).toHaveBeenCalled();
    await expect(loadTokens()).resolves.toEqual(NO_TOKENS);
  });

  it('takes with it a request that still waits for its token, which would be that of the next user', async () => {
    await login('ada', PASSWORD);
    const { closed, open } = gate();
    const read = secureStore.getItemAsync;
    jest.spyOn(secureStore, 'getItemAsync').mockImplementationOnce((...item) => closed.then(() => read(...item)));
    const call = get();
    await logout();
    await login('bob', PASSWORD);
    open();
    await expect(call).rejects.toMatchObject({ name: 'SessionChangedError' });
    expect(service.count(PRINTERS_PATH)).toBe(0);
  });

  it('in another tab ends here, too, whatever shows or commands something of the user', async () => {
    await login('ada', PASSWORD);
    queryClient.setQueryData([PRINTERS_PATH], ['his printer']);
    const left: string[] = [];
    const stop = onSignOutBegin(() => left.push(getSessionGateState()));
    setSignOutSteps({
      beforeTokensGo: [{ name: 'at the service', run: () => left.push('other tab') }],
      afterStorageIsEmpty: [{ name: 'in memory', run: () => left.push('memory') }],
    });
    await leaveSession();
    stop();
    expect(left).toEqual(['inactive', 'memory']);
    expect(queryClient.getQueryCache().getAll()).toEqual([]);
  });

  it.each([
    ['takes with it what this one has stored since', clearTokens, null],
    ['leaves alone what the next user has stored', () => login('bob', PASSWORD), '{}'],
  ])('in another tab %s', async (_what, happen, left) => {
    await login('ada', PASSWORD);
    await happen();
    await storage.setItemAsync('queryCache', '{}');
    await leaveSession();
    await new Promise(setImmediate);
    await expect(storage.getItemAsync('queryCache')).resolves.toBe(left);
  });

  it('runs every step in order and tells the listeners, whatever fails', async () => {
    await login('ada', PASSWORD);
    await storage.setItemAsync('themePreference', 'dark');
    await storage.setItemAsync('seen_welcome_version', '1');
    queryClient.setQueryData([PRINTERS_PATH], ['his printer']);
    const order: string[] = [];
    const step = (name: string) => ({
      name,
      run: async () => {
        order.push(`${name}, ${(await loadTokens()).accessToken ? 'with' : 'without'} tokens`);
        throw new Error(name);
      },
    });
    setSignOutSteps({ beforeTokensGo: [step('push')], afterStorageIsEmpty: [step('aliases'), step('files')] });
    const stop = [
      onSessionExpired(() => {
        throw new Error('broken listener');
      }),
      onSessionExpired(() => order.push('listener')),
    ];
    await Promise.all([logout(), logout()]);
    stop.forEach((remove) => remove());
    expect(order).toEqual(['push, with tokens', 'aliases, without tokens', 'files, without tokens', 'listener']);
    expect(queryClient.getQueryCache().getAll()).toEqual([]);
    expect(await AsyncStorage.getAllKeys()).toEqual(['seen_welcome_version']);
    expect(getAnalyticsStats().find(({ name }) => name === 'Logout')).toMatchObject({ count: 1 });
  });

  it('takes the tokens out of the storage first, where those that its last requests need never come back', async () => {
    await login('ada', PASSWORD);
    service.expireAccessTokens();
    const stored: (string | null)[] = [];
    const tellService = async () => {
      await sendRest({ url: PRINTERS_PATH, allowWithoutSession: true });
      stored.push(await secureStore.getItemAsync('velmarin_session'));
    };
    setSignOutSteps({ beforeTokensGo: [{ name: 'service', run: tellService }], afterStorageIsEmpty: [] });
    await logout();
    expect(service.count(REFRESH_PATH)).toBe(1);
    expect(stored).toEqual([null]);
  });

  it('notes what has still to end before it empties the storage, and again when there was no room for that', async () => {
    await login('ada', PASSWORD);
    await storage.setItemAsync('userCache', 'ada');
    const order: unknown[] = [];
    const note = async () => {
      const cached = await storage.getItemAsync('userCache');
      order.push(cached);
      if (cached) throw new Error('full');
    };
    setSignOutSteps({
      beforeTokensGo: [],
      beforeStorageIsEmpty: [{ name: 'note', run: note }],
      afterStorageIsEmpty: [],
    });
    await logout();
    expect(order).toEqual(['ada', null]);
    await expect(AsyncStorage.getAllKeys()).resolves.toEqual([]);
  });

  it('is finished at the next start when the tokens could not be removed', async () => {
    await login('ada', PASSWORD);
    const broken = jest.spyOn(secureStore, 'deleteItemAsync').mockRejectedValue(new Error('locked'));
    await logout();
    restart();
    await expect(loadSession()).rejects.toThrow('locked');
    broken.mockRestore();
    await expect(loadSession()).resolves.toBeNull();
    await expect(loadTokens()).resolves.toEqual(NO_TOKENS);
  });
});

describe('loading the session', () => {
  it('fails and removes nothing while secure storage cannot be read', async () => {
    await login('ada', PASSWORD);
    await storage.setItemAsync('themePreference', 'dark');
    restart();
    const broken = jest.spyOn(secureStore, 'getItemAsync').mockRejectedValue(new Error('locked'));
    await expect(loadSession()).rejects.toThrow('locked');
    broken.mockRestore();
    await expect(storage.getItemAsync('themePreference')).resolves.toBe('dark');
    await expect(loadSession()).resolves.not.toBeNull();
  });

  it.each(['a sign-in', 'a refresh'])('lasts when storage did not take the tokens of %s at first', async (occasion) => {
    await login('ada', PASSWORD);
    const broken = jest.spyOn(secureStore, 'setItemAsync').mockRejectedValue(new Error('full'));
    if (occasion === 'a refresh') await refreshAccessToken();
    else {
      await logout();
      await login('ada', PASSWORD);
    }
    await expect(get()).resolves.toMatchObject({ username: 'ada' });
    broken.mockRestore();
    await until(async () => (await secureStore.getItemAsync('velmarin_session'))?.includes(await getAccessToken()));
    restart();
    await expect(loadSession()).resolves.not.toBeNull();
  });

  it('begins and ends while storage can neither be read nor changed, and leaves nothing to the next user', async () => {
    await login('ada', PASSWORD);
    await storage.setItemAsync('userCache', 'ada');
    restart();
    const broken = (['getItemAsync', 'setItemAsync', 'deleteItemAsync'] as const).map((operation) =>
      jest.spyOn(secureStore, operation).mockRejectedValue(new Error('broken')),
    );
    await expect(loadSession()).rejects.toThrow('broken');
    await logout();
    await expect(storage.getItemAsync('userCache')).resolves.toBeNull();
    await login('bob', PASSWORD);
    await expect(get()).resolves.toMatchObject({ username: 'bob' });

    broken.forEach((operation) => operation.mockRestore());
    restart();
    forgetUnwrittenTokens();
    await expect(loadSession()).resolves.toBeNull();
    await expect(loadTokens()).resolves.toEqual(NO_TOKENS);
  });

  it('ends with the app where the storage may still hold something of another user', async () => {
    await login('ada', PASSWORD);
    await storage.setItemAsync('userCache', 'ada');
    const getAllKeys = jest.mocked(AsyncStorage.getAllKeys);
    const read = getAllKeys.getMockImplementation()!;
    getAllKeys.mockRejectedValue(new Error('unreadable'));
    await logout();
    await login('bob', PASSWORD);
    await refreshAccessToken();
    await expect(get()).resolves.toMatchObject({ username: 'bob' });

    getAllKeys.mockImplementation(read);
    restart();
    forgetUnwrittenTokens();
    await expect(loadSession()).resolves.toBeNull();
    await expect(storage.getItemAsync('userCache')).resolves.toBeNull();
    await login('bob', PASSWORD);
    restart();
    await expect(loadSession()).resolves.not.toBeNull();
  });

  it('clears what a lost session left', async () => {
    await login('ada', PASSWORD);
    await storage.setItemAsync('themePreference', 'dark');
    await secureStore.deleteItemAsync('velmarin_session');
    restart();
    await expect(loadSession()).resolves.toBeNull();
    await expect(AsyncStorage.getAllKeys()).resolves.toEqual([]);
    expect(getAnalyticsStats()).toMatchObject([{ lastProperties: { reason: 'tokens_missing' } }]);
  });
});

it('hands out a token that is good for 30 s, refreshed when need be', async () => {
  await login('ada', PASSWORD);
  const now = Date.now();
  await replaceTokens('good', (await loadTokens()).refreshToken, 40);
  await expect(getAccessToken()).resolves.toBe('good');
  jest.spyOn(Date, 'now').mockReturnValue(now + 20_000);
  await expect(getAccessToken()).resolves.not.toBe('good');
});

it.each([
  ['refreshes an access token that ends soon', 1, 90, 1],
  ['refreshes when the refresh token ends within 30 days', 60, 20, 1],
  ['leaves long-lived tokens alone', 60, 90, 0],
  ['does not try with a refresh token that has ended', 1, -1, 0],
])('%s', async (_name, accessDays, refreshDays, refreshes) => {
  const day = 86_400;
  const seconds = Math.floor(Date.now() / 1000);
  await replaceTokens(makeJwt({ exp: seconds + accessDays * day }), makeJwt({ exp: seconds + refreshDays * day }));
  resetRefreshCooldown();
  await refreshSessionIfAging();
  expect(service.count(REFRESH_PATH)).toBe(refreshes);
});
