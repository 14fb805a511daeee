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
  isSessionNote,
  loadTokens,
  noteLeftovers,
  replaceTokens,
  type SessionTokens,
  withdrawTokens,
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
  /** At the sign-out itself, while the access token is still there: what has to be taken back at the service. */
  beforeTokensGo: readonly SignOutStep[];
  /** What is left to end without the user's tokens. A start waits for it, so it must not wait for the network. */
  beforeStorageIsEmpty?: readonly SignOutStep[];
  /** After the device's storage was emptied: the stores and caches in memory, and files. */
  afterStorageIsEmpty: readonly SignOutStep[];
}

const TOKEN_MARGIN_MS = 30_000;
const AGEING_HORIZON_MS = 30 * 24 * 60 * 60 * 1000;
/** What takes longer is given up: a step of the sign-out, or reading the session. It still runs its course. */
const STEP_LIMIT_MS = 5000;
const WEB_COOKIES: SignOutStep = { name: 'WebView cookie cleanup', run: clearAllCookieStores };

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
  const [{ accessToken, refreshToken }, isOver] = await persistently(() => Promise.all([loadTokens(), hasLeftovers()]));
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
    const { tokenFailure, storageFailure } = await clearDevice();
    const failure = tokenFailure ?? storageFailure;
    if (failure) throw failure.error;
  }
  queryClient.clear();
  await clearPersistedQueryCache();
  setSessionGateState('inactive');
  return null;
}

export async function login(username: string, password: string): Promise<void> {
  await runningSignOut;
  const isStorageEmpty = await makeRoom();
  const generation = getSessionGeneration();
  const { accessToken, refreshToken, lifetime } = await requestTokens(username, password);
  await replaceTokens(accessToken, refreshToken, lifetime, generation, isStorageEmpty);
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
  const generation = getSessionGeneration();
  let tokens: SessionTokens;
  try {
    tokens = await loadTokens();
  } catch (error) {
    console.warn('[session] proactive refresh skipped, tokens unreadable:', errorText(error));
    return;
  }
  if (generation !== getSessionGeneration()) return;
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
  else void attempt('removal of what was stored late', clearLateValues);
  return isSessionThere;
}

/**
 * A busy tab goes on storing its user's data until it hears that another one has signed out and cleaned up. What it knows
 * of the plain storage can be old, so the tokens tell whether the next user is there already.
 */
async function clearLateValues(): Promise<void> {
  const { accessToken } = await loadTokens();
  if (!accessToken) await clearValues(isSessionNote);
}

async function signOut(reason: SessionEndReason, details?: Record<string, unknown>): Promise<void> {
  // The gate closes before anything else can run: from here on no request starts and no refresh is stored.
  setSessionGateState('inactive');
  tell(beginListeners, 'onSignOutBegin');
  // The app can be closed at any moment. The note or the missing tokens tell the next start that the session is over.
  const noted = attempt('note of the sign-out', noteLeftovers);
  await attempt('report', () => reportSessionEnd(reason, details));
  await noted;
  // The other tabs of a browser go with it, also when this one is closed now.
  deviceSession.end();
  await attempt('removal of the tokens', withdrawTokens);
  await attemptAll(signOutSteps.beforeTokensGo);
  await clearDevice();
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

interface Failure {
  error: unknown;
}

async function attempt(name: string, run: () => unknown): Promise<Failure | null> {
  try {
    await withinLimit(run());
    return null;
  } catch (error) {
    console.warn(`[session] ${name} failed:`, errorText(error));
    return { error };
  }
}

/** Gives whether all of them succeeded. */
async function attemptAll(steps: readonly SignOutStep[]): Promise<boolean> {
  let isAllDone = true;
  for (const { name, run } of steps) {
    if (await attempt(name, run)) isAllDone = false;
  }
  return isAllDone;
}

function withinLimit<T>(operation: T | Promise<T>): Promise<T> {
  return inTime(operation, STEP_LIMIT_MS, () => {
    throw new Error('It takes too long');
  });
}

/**
 * Removes all that the device holds of a user whose session is over, whoever has noticed that. No step that fails stops
 * the others. What tells that somebody was here goes last, and only when nothing is left to do: else the next start or
 * sign-in goes on.
 */
async function clearDevice() {
  forgetUnwrittenTokens();
  const { beforeStorageIsEmpty = [], afterStorageIsEmpty } = signOutSteps;
  let isNoted = await attemptAll(beforeStorageIsEmpty);
  await attemptAll([WEB_COOKIES]);
  const storageFailure = await attempt('storage cleanup', () => clearValues(isSessionNote));
  await attempt('removal of the stored replies', clearPersistedQueryCache);
  await attemptAll(afterStorageIsEmpty);
  queryClient.clear();
  // a storage that was full has room now
  isNoted ||= await attemptAll(beforeStorageIsEmpty);
  const keepsMarker = !isNoted || storageFailure !== null;
  const tokenFailure = await attempt('token cleanup', () => persistently(() => clearTokens({ keepsMarker })));
  if (keepsMarker || tokenFailure) await attempt('note of the sign-out', noteLeftovers);
  else await attempt('last cleanup', () => clearValues(() => false));
  return { tokenFailure, storageFailure };
}

/** For the next user. Gives whether the storage can hold nothing of an earlier one. */
async function makeRoom(): Promise<boolean> {
  // Storage that cannot be read may hold something.
  const notes = withinLimit(Promise.all([hasLeftovers(), hasSessionMarker()])).catch(() => [true]);
  if ((await notes).includes(true)) return (await clearDevice()).storageFailure === null;
  await attemptAll([WEB_COOKIES]);
  return true;
}

async function takeBackTokens(): Promise<void> {
  deviceSession.end();
  try {
    await persistently(() => clearTokens());
  } catch {
    await attempt('note of the sign-out', noteLeftovers);
  }
}

/** What is removed late would be the next user's. */
const clearValues = (isKept: (key: string) => boolean) =>
  persistently((signal) => clearAllStorage((key) => signal.aborted || isKept(key)));

/** A few quick attempts within the limit, and none after it: by then somebody else may have signed in. */
async function persistently<T>(operation: (signal: AbortSignal) => Promise<T>): Promise<T> {
  const attempts = new AbortController();
  const { signal } = attempts;
  try {
    return await withinLimit(retry(() => operation(signal), { maxAttempts: 3, delayFactorMs: 50, signal }));
  } finally {
    attempts.abort();
  }
}
