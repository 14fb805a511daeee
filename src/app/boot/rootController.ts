import { createStore, type StoreApi } from 'zustand/vanilla';

import { formatFullName } from '../../i18n/format';
import { savedLanguageIsApplied } from '../../i18n/i18n';
import { throwIfAborted } from '../../lib/aborted';
import { errorText } from '../../lib/errorText';
import { retry } from '../../lib/retry';
import { sleep } from '../../lib/sleep';
import { deviceSession } from '../../platform/deviceSession';
import { queryClient } from '../../session/queryClient';
import { restoreQueryCache } from '../../session/queryPersistence';
import { register, type RegistrationForm } from '../../session/register';
import { timeRequest } from '../../telemetry/requestLog';
import {
  endRejectedSessions,
  leaveSession,
  loadSession,
  logout,
  onSessionExpired,
  onSignOutBegin,
  refreshSessionIfAging,
  signIn,
} from '../../session/session';
import { getSessionGeneration, isSessionInactive } from '../../session/sessionGate';
import { fetchUser, type SkyhubUser } from '../../session/user';
import { readRemembered } from '../../skyhub/remembered';
import { AnalyticsEvent, identifyAnalyticsUser, resetAnalyticsUser, trackEvent } from '../../telemetry/analytics';
import { clearSentryUser, setSentryUser } from '../../telemetry/crashReporting';
import { setDebugUser } from '../../telemetry/debugUser';
import { cancelLoginJourney, startLoginJourney } from '../../telemetry/screenLoad';
import { clearPendingDeepLinks } from '../links/pendingLinks';
import { hydratePersistedStores } from '../persistedStores';
import { hasSeenAppGuide, hasSeenWelcome, markWelcomeSeen } from './seenFlags';
import { loadCachedUser, saveCachedUser } from './userCache';

export type BootState =
  'loading' | 'unavailable' | 'onboarding' | 'login' | 'register' | 'forgotPassword' | 'authenticated';

export interface RootState {
  boot: BootState;
  /** Why the stored session cannot be opened: the device does not give it, or the service does not give its user. */
  unavailable: 'storage' | 'service';
  user: SkyhubUser | null;
  /** a retry that the user asked for is under way */
  retrying: boolean;
  /** a sign-out is under way: the signed-in screens are gone, or the unavailable screen waits for it */
  loggingOut: boolean;
  /** the account was made in this run of the app */
  newAccount: boolean;
  /** the welcome pages no longer stand before the sign-in */
  welcomeSeen: boolean;
}

export interface RootController extends Pick<StoreApi<RootState>, 'getState' | 'getInitialState' | 'subscribe'> {
  /** Opens the stored session. Gives the function that ends all work of the root. */
  start(): () => void;
  retryBoot(): void;
  logOutFromBoot(): Promise<void>;
  logIn(identifier: string, password: string): Promise<void>;
  signUp(form: RegistrationForm): Promise<void>;
  logOut(): Promise<void>;
  /** Asks the service for the record of the signed-in user. */
  refreshUser(): void;
  show(boot: 'onboarding' | 'login' | 'register' | 'forgotPassword'): void;
  /** Ends the welcome pages. When they could not be shown, a later start of the app tries again. */
  endWelcome(wasShown: boolean): void;
}

class SessionUnreadableError extends Error {}

const BOOT_RETRY_DELAY_FACTOR_MS = 500;
const USER_ATTEMPTS = { atStart: 6, onRetry: 2 };
/** So long the user at least sees that he is being signed out. */
const FAREWELL_MS = 1000;

const INITIAL_STATE: RootState = {
  boot: 'loading',
  unavailable: 'service',
  user: null,
  retrying: false,
  loggingOut: false,
  newAccount: false,
  welcomeSeen: false,
};

/**
 * Which of the top-level states the app is in, and who is signed in. Work that waits is guarded twice: by the abort
 * signal of its boot run, and by the session generation, which moves at every sign-in and sign-out.
 */
export function createRootController(): RootController {
  const store = createStore<RootState>(() => INITIAL_STATE);
  let run: AbortController | null = null;
  let storedData: Promise<unknown> = Promise.resolve();
  let isFollowing = false;
  let userRequest = 0;
  let farewell: Promise<void> | null = null;

  function applyUser(user: SkyhubUser): void {
    // The held record stays when nothing changed, so that nothing which reads it draws again.
    if (JSON.stringify(user) !== JSON.stringify(store.getState().user)) store.setState({ user });
    setSentryUser(user);
    identifyAnalyticsUser(user);
    const { email, id, username } = user;
    setDebugUser({ email, name: formatFullName(user.first_name, user.last_name), id, username });
    saveCachedUser(user);
  }

  function enterSignedIn(user: SkyhubUser): void {
    void hydratePersistedStores();
    applyUser(user);
    store.setState({ boot: 'authenticated', loggingOut: false });
  }

  function forgetUser(): void {
    clearSentryUser();
    resetAnalyticsUser();
    setDebugUser(null);
    store.setState({ user: null, newAccount: false });
  }

  /** The signed-in screens go first: they store names and values of printers for as long as they live. */
  function handleSignOutBegin(): void {
    if (store.getState().boot === 'authenticated') store.setState({ loggingOut: true });
  }

  const signedOutState = (): BootState => (store.getState().welcomeSeen ? 'login' : 'onboarding');

  async function readWelcomeSeen(hasSession: boolean): Promise<void> {
    if (await hasSeenWelcome({ hasSession })) store.setState({ welcomeSeen: true });
  }

  /** In every other state a boot run or the screen that asked for the sign-out chooses what comes next. */
  async function handleSessionExpired(): Promise<void> {
    const generation = getSessionGeneration();
    await farewell;
    if (generation !== getSessionGeneration()) return; // another tab has signed somebody in
    clearPendingDeepLinks(); // also what he has opened since
    forgetUser();
    if (store.getState().boot === 'authenticated') store.setState({ boot: signedOutState(), loggingOut: false });
  }

  function openSession(): void {
    storedData = Promise.all([
      hydratePersistedStores(),
      restoreQueryCache(queryClient, readRemembered),
      savedLanguageIsApplied,
      readWelcomeSeen(false),
      hasSeenAppGuide(),
    ]);
    void runBoot(USER_ATTEMPTS.atStart);
  }

  /** Another tab of the browser has signed out, or signed somebody in. */
  async function followOtherTab(): Promise<void> {
    if (isFollowing) return;
    isFollowing = true;
    run?.abort();
    const isSessionThere = await leaveSession();
    isFollowing = false;
    forgetUser();
    const { boot } = store.getState();
    const hadSession = boot === 'authenticated' || boot === 'loading' || boot === 'unavailable';
    const next = isSessionThere ? 'loading' : hadSession ? signedOutState() : boot;
    store.setState({ boot: next, loggingOut: false, retrying: false });
    if (isSessionThere) openSession();
  }

  async function boot(signal: AbortSignal, userAttempts: number): Promise<void> {
    const session = await timeRequest('storage', 'session', null, loadSession).catch((cause: unknown) => {
      throw new SessionUnreadableError('The stored session cannot be read', { cause });
    });
    // The signed-in screens begin with what the device remembers, not with a loading view that lasts for a blink.
    await storedData;
    throwIfAborted(signal);
    if (!session) {
      queryClient.clear(); // it may have been filled after the session's end had emptied it
      // The analytics client remembers a user whose session was lost between two starts.
      forgetUser();
      store.setState({ boot: signedOutState() });
      return;
    }
    if (!store.getState().welcomeSeen) await readWelcomeSeen(true);
    const generation = getSessionGeneration();
    const cached = await loadCachedUser();
    throwIfAborted(signal);
    if (cached) {
      enterSignedIn(cached);
      void refreshUser();
    } else {
      const user = await retry(fetchUser, {
        delayFactorMs: BOOT_RETRY_DELAY_FACTOR_MS,
        maxAttempts: userAttempts,
        signal,
        retryIf: () => !isSessionInactive(),
      });
      throwIfAborted(signal);
      if (getSessionGeneration() !== generation) throw new Error('Session ended during boot');
      enterSignedIn(user);
    }
    void refreshSessionIfAging();
  }

  async function refreshUser(): Promise<void> {
    if (isSessionInactive()) return;
    const generation = getSessionGeneration();
    userRequest += 1;
    const request = userRequest;
    // a later one knows better
    const isCurrent = () => getSessionGeneration() === generation && request === userRequest;
    try {
      const user = await retry(fetchUser, {
        delayFactorMs: BOOT_RETRY_DELAY_FACTOR_MS,
        maxAttempts: USER_ATTEMPTS.onRetry,
        retryIf: isCurrent,
      });
      if (isCurrent()) applyUser(user);
    } catch (error) {
      console.warn('[App] background user refresh failed:', errorText(error));
    }
  }

  async function runBoot(userAttempts: number): Promise<void> {
    run?.abort();
    run = new AbortController();
    const { signal } = run;
    try {
      await boot(signal, userAttempts);
    } catch (error) {
      if (signal.aborted) return;
      if (isSessionInactive()) {
        store.setState({ boot: signedOutState() });
      } else {
        console.warn('[App] could not open the session:', errorText(error));
        store.setState({
          boot: 'unavailable',
          unavailable: error instanceof SessionUnreadableError ? 'storage' : 'service',
        });
      }
    }
    if (!signal.aborted) store.setState({ retrying: false });
  }

  async function logIn(identifier: string, password: string): Promise<void> {
    startLoginJourney();
    try {
      enterSignedIn(await signIn(identifier, password));
    } catch (error) {
      cancelLoginJourney();
      throw error;
    }
    trackEvent(AnalyticsEvent.Login);
  }

  return {
    getState: store.getState,
    getInitialState: store.getInitialState,
    subscribe: store.subscribe,
    start() {
      const listeners = [
        endRejectedSessions(),
        onSignOutBegin(handleSignOutBegin),
        onSessionExpired(() => void handleSessionExpired()),
        deviceSession.onReplaced(() => void followOtherTab()),
      ];
      openSession();
      return () => {
        run?.abort();
        listeners.forEach((stopListening) => stopListening());
      };
    },
    retryBoot() {
      store.setState({ retrying: true });
      void runBoot(USER_ATTEMPTS.onRetry);
    },
    async logOutFromBoot() {
      run?.abort();
      store.setState({ loggingOut: true, retrying: false });
      await logout();
      store.setState({ loggingOut: false, boot: signedOutState() });
    },
    logIn,
    async signUp(form) {
      await register(form);
      trackEvent(AnalyticsEvent.SignUp);
      store.setState({ newAccount: true });
      try {
        await logIn(form.username, form.password);
      } catch (error) {
        console.warn('[App] login after sign-up failed:', errorText(error));
        store.setState({ boot: 'login' });
      }
    },
    async logOut() {
      farewell = sleep(FAREWELL_MS);
      await logout();
      await farewell;
    },
    refreshUser: () => void refreshUser(),
    show: (boot) => store.setState({ boot }),
    endWelcome(wasShown) {
      store.setState({ welcomeSeen: true, boot: 'login' });
      if (wasShown) void markWelcomeSeen();
    },
  };
}
