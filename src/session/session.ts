import { errorText } from '../lib/errorText';
import { inTime } from '../lib/inTime';
import { retry } from '../lib/retry';
import { deviceSession } from '../platform/deviceSession';
import { clearAllStorage } from '../platform/storage';
import { AnalyticsEvent, trackEvent } from '../telemetry/analytics';
import { Sentry } from '../telemetry/crashReporting';
import { titledError } from '../telemetry/titledError';
import { clearAllCookieStores } from './cookies';
import { jwtExpiry } from './jwtExpiry';
import { queryClient } from './queryClient';
import { clearPersistedQueryCache, resumeQueryPersistence, suspendQueryPersistence } from './queryPersistence';
import { requestTokens } from './requestTokens';
import { isRefreshRejected, refreshAccessToken, registerLogoutCallback, resetRefreshCooldown } from './restClient';
import { getSessionGeneration, isSessionInactive, setSessionGateState } from './sessionGate';
import {
  clearTokens,
  forgetUnwrittenTokens,
  hasLeftovers,
  hasSessionMarker,
  loadTokens,
  noteLeftovers,
  replaceTokens,
  type SessionTokens,
} from './tokenStore';
import { fetchUser, type SkyhubUser } from './user';

type SessionEndReason = 'manual' | 'refresh_rejected' | 'tokens_missing';

export interface SignOutStep {
  /** For the log line, should the step fail. */
  name: string;
  /** The sign-out waits for a promise that it returns. */
  run(): unknown;
}

export interface SignOutSteps {
  /** While the access token is still there: what has to be taken back at the service. */
  beforeTokensGo: readonly SignOutStep[];
  /** After the device's storage was emptied: the stores and caches in memory, and files. */
  afterStorageIsEmpty: readonly SignOutStep[];
}

const TOKEN_MARGIN_MS = 30_000;
const AGEING_HORIZON_MS = 30 * 24 * 60 * 60 * 1000;
/** What takes longer is given up: a step of the sign-out, or reading the session. It still runs its course. */
const STEP_LIMIT_MS = 5000;

const beginListeners = new Set<() => void>();
const expiryListeners = new Set<() => void>();
let signOutSteps: SignOutSteps = { beforeTokensGo: [], afterStorageIsEmpty: [] };
let runningSignOut: Promise<void> | null = null;

/** A session whose refresh token the service turns down is over. */
export function endRejectedSessions(): () => void {
  return registerLogoutCallback((rejection) => void logout('refresh_rejected', { ...rejection }));
}

/** Everything that holds something of the user and lies outside the session itself, in the order of the cleaning. */
export function setSignOutSteps(steps: SignOutSteps): void {
  signOutSteps = steps;
}

/**
 * The stored session, or null when there is none. Fails when storage cannot be read after a few quick attempts: that says
 * nothing about the session, and asking again later can help.
 */
export async function loadSession(): Promise<Pick<SessionTokens, 'accessToken' | 'refreshToken'> | null> {
  const generation = getSessionGeneration();
  const [{ accessToken, refreshToken }, isOver] = await withinLimit(
    persistently(() => Promise.all([loadTokens(), hasLeftovers()])),
  );
  if (generation !== getSessionGeneration() || !deviceSession.isCurrent()) {
    return null;
  }
  if (accessToken && refreshToken && !isOver) {
    // Earlier releases gave their sessions no id.
    if (!deviceSession.join()) deviceSession.begin();
    setSessionGateState('active');
    resumeQueryPersistence();
    return { accessToken, refreshToken };
  }
  const isSessionLost = !isOver && (await hasSessionMarker());
  if (isSessionLost) {
    reportSessionEnd('tokens_missing');
  }
  if (isOver || isSessionLost) {
    deviceSession.end();
    await emptyDevice();
    await attemptAll(signOutSteps.afterStorageIsEmpty);
  }
  queryClient.clear();
  await clearPersistedQueryCache();
  setSessionGateState('inactive');
  return null;
}

export async function login(username: string, password: string): Promise<void> {
  await runningSignOut;
  // Storage that cannot be read gives nothing of an earlier user to this one.
  if (await hasLeftovers().catch(() => false)) await emptyDevice({ mayKeepTokens: true });
  const generation = getSessionGeneration();
  const { accessToken, refreshToken, lifetime } = await requestTokens(username, password);
  await replaceTokens(accessToken, refreshToken, lifetime, generation);
  queryClient.clear();
  setSessionGateState('active');
  resumeQueryPersistence();
  resetRefreshCooldown();
}

/** Signs in and gives the user's record. When that cannot be had, the sign-in is taken back without a trace. */
export async function signIn(username: string, password: string): Promise<SkyhubUser> {
  await login(username, password);
  const generation = getSessionGeneration();
  try {
    return await fetchUser();
  } catch (error) {
    if (generation === getSessionGeneration()) {
      setSessionGateState('inactive');
      await takeBackTokens();
    }
    throw error;
  }
}

/** Ends the session and removes all that belongs to the user. Never fails; does nothing when there is no session. */
export async function logout(reason: SessionEndReason = 'manual', details?: Record<string, unknown>): Promise<void> {
  if (runningSignOut || isSessionInactive()) {
    return;
  }
  runningSignOut = signOut(reason, details);
  await runningSignOut;
}

/** Gives a token that is good for 30 more seconds. */
export async function getAccessToken(): Promise<string> {
  const { accessToken, expiresAt } = await loadTokens();
  if (accessToken && (expiresAt === null || expiresAt - TOKEN_MARGIN_MS > Date.now())) {
    return accessToken;
  }
  return refreshAccessToken();
}

/** Renews tokens that run out within 30 days, so that a user who comes back now and then stays signed in. */
export async function refreshSessionIfAging(now = Date.now()): Promise<void> {
  let tokens: SessionTokens;
  try {
    tokens = await loadTokens();
  } catch (error) {
    console.warn('[session] proactive refresh skipped, tokens unreadable:', errorText(error));
    return;
  }
  const { accessToken, refreshToken, expiresAt } = tokens;
  const refreshExpiry = jwtExpiry(refreshToken) ?? Infinity;
  const firstExpiry = Math.min(expiresAt ?? Infinity, refreshExpiry);
  if (!accessToken || !refreshToken || refreshExpiry <= now || firstExpiry - now > AGEING_HORIZON_MS) {
    return;
  }
  try {
    await refreshAccessToken();
  } catch (error) {
    const rejected = isRefreshRejected(error) ? ' (rejected)' : '';
    console.warn(`[session] proactive refresh failed${rejected}:`, errorText(error));
  }
}

/**
 * The listener hears of every sign-out as it begins. Whatever still shows or stores something of the user has to end
 * now: what it wrote later would be there for the next one.
 */
export function onSignOutBegin(listener: () => void): () => void {
  return addListener(beginListeners, listener);
}

/** The listener hears of every sign-out, once nothing of the user is left. */
export function onSessionExpired(listener: () => void): () => void {
  return addListener(expiryListeners, listener);
}

function addListener(listeners: Set<() => void>, listener: () => void): () => void {
  listeners.add(listener);
  return () => {
    listeners.delete(listener);
  };
}

function reportSessionEnd(reason: SessionEndReason, details: Record<string, unknown> = {}): void {
  if (reason === 'manual') {
    trackEvent(AnalyticsEvent.Logout);
    return;
  }
  trackEvent(AnalyticsEvent.SessionExpired, { reason, ...details });
  Sentry.captureException(titledError('SessionEnded', `Session ended: ${reason}`), {
    level: 'warning',
    tags: { session_end_reason: reason },
    extra: details,
    fingerprint: ['session-end', reason],
  });
}

/**
 * Another tab of the browser has ended this session, or begun another one. This tab forgets what it knows of its user;
 * what the device holds is not its business any more. Gives whether there is a session that it can open now.
 */
export async function leaveSession(): Promise<boolean> {
  await runningSignOut;
  setSessionGateState('inactive');
  tell(beginListeners, 'onSignOutBegin');
  suspendQueryPersistence();
  forgetUnwrittenTokens();
  await attemptAll(signOutSteps.afterStorageIsEmpty);
  queryClient.clear();
  resetRefreshCooldown();
  const isSessionThere = deviceSession.join();
  if (isSessionThere) setSessionGateState('unknown');
  return isSessionThere;
}

async function signOut(reason: SessionEndReason, details?: Record<string, unknown>): Promise<void> {
  // The gate closes before anything else can run: from here on no request starts and no refresh is stored.
  setSessionGateState('inactive');
  tell(beginListeners, 'onSignOutBegin');
  await attempt('report', () => reportSessionEnd(reason, details));
  await attempt('note of the sign-out', noteLeftovers);
  deviceSession.end();
  await attemptAll(signOutSteps.beforeTokensGo);
  await attemptAll([{ name: 'WebView cookie cleanup', run: clearAllCookieStores }]);
  await attempt('storage cleanup', emptyDevice);
  await clearPersistedQueryCache();
  await attemptAll(signOutSteps.afterStorageIsEmpty);
  queryClient.clear();
  resetRefreshCooldown();
  runningSignOut = null;
  tell(expiryListeners, 'onSessionExpired');
}

function tell(listeners: Set<() => void>, event: string): void {
  for (const listener of listeners) {
    try {
      listener();
    } catch (error) {
      console.error(`[session] ${event} callback threw:`, errorText(error));
    }
  }
}

async function attempt(name: string, run: () => unknown): Promise<void> {
  try {
    await run();
  } catch (error) {
    console.warn(`[session] ${name} failed:`, errorText(error));
  }
}

async function attemptAll(steps: readonly SignOutStep[]): Promise<void> {
  for (const step of steps) {
    await attempt(step.name, () => withinLimit(step.run()));
  }
}

function withinLimit<T>(operation: T | Promise<T>): Promise<T> {
  return inTime(operation, STEP_LIMIT_MS, () => {
    throw new Error('It takes too long');
  });
}

/**
 * Removes the tokens and everything in plain storage. What fails is left to the next start or sign-in. Where a new session
 * follows at once, old tokens may stay in a storage that fails: the new ones take their place.
 */
async function emptyDevice({ mayKeepTokens = false } = {}): Promise<void> {
  // One after the other: the note of the sign-out lies in plain storage and must outlive the tokens.
  const [tokens] = await Promise.allSettled([persistently(clearTokens)]);
  const [plain] = await Promise.allSettled([persistently(clearAllStorage)]);
  const failure = [mayKeepTokens ? null : tokens, plain].find((result) => result?.status === 'rejected');
  if (tokens.status === 'rejected' || failure) await noteLeftovers();
  if (failure) throw failure.reason;
}

async function takeBackTokens(): Promise<void> {
  deviceSession.end();
  try {
    await persistently(clearTokens);
  } catch {
    await attempt('note of the sign-out', noteLeftovers);
  }
}

function persistently<T>(operation: () => Promise<T>): Promise<T> {
  return retry(operation, { maxAttempts: 3, delayFactorMs: 50 });
}
