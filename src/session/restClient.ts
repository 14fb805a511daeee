import { API_BASE, API_REQUEST_TIMEOUT_MS, AUTH_BASE } from '../config';
import { errorText } from '../lib/errorText';
import { hasPassed } from '../lib/hasPassed';
import { HttpError, type HttpReply, type HttpRequest, methodOf, sendHttp } from '../lib/http';
import { createTabLock } from '../platform/tabLock';
import { httpLog } from '../telemetry/appLog';
import { Sentry } from '../telemetry/crashReporting';
import { recordHttpCall } from '../telemetry/stats';
import { jwtExpiry } from './jwtExpiry';
import { beginRequest, restRequestKey } from '../telemetry/requestLog';
import { assertSameSession, getSessionGeneration, isSessionInactive, SessionChangedError } from './sessionGate';
import { loadAccessToken, loadTokens, saveTokens } from './tokenStore';

/** `url` is a path below the REST service's origin. */
export interface RestRequest extends HttpRequest {
  /** Lets the request through after the session has ended: the sign-out itself still has things to take back. */
  allowWithoutSession?: boolean;
  /** Its answer counts also after the session has ended: without it, what it began could not be ended. */
  answerOutlivesSession?: boolean;
  /** Set once a 401 of this request has been taken up. */
  _retry?: boolean;
}

interface RefreshRejection {
  status?: number;
  error?: string;
  /** Negative when the refresh token had run out. */
  refreshExpiresInMs?: number;
}

export class SessionInactiveError extends Error {
  override name = 'SessionInactiveError';

  constructor(url: string) {
    super(`Refused ${url}: no active session`);
  }
}

class NoRefreshTokenError extends Error {
  override name = 'NoRefreshTokenError';

  constructor() {
    super('No refresh token');
  }
}

type LogoutCallback = (rejection: RefreshRejection) => void;

const REFRESH_COOLDOWN_MS = 10_000;

const inTurn = createTabLock('velmarin_refresh');

let pendingRefresh: { generation: number; token: Promise<string> } | null = null;
let lastRefreshAt = 0;
/** Of the latest request. */
let heldToken: { generation: number; token: string | null } | null = null;
let logoutCallback: LogoutCallback | null = null;
const rejections = new WeakMap<object, RefreshRejection>();

/**
 * Sends a request to the REST service in the user's name. Who needs the reply's body reads it by `readRest`. What comes of
 * it after his session has ended is a SessionChangedError, so that nothing of it reaches the next user.
 */
export async function sendRest(request: RestRequest): Promise<HttpReply> {
  if (isSessionInactive() && request.allowWithoutSession !== true) {
    httpLog.warn(`${methodOf(request)} ${request.url} → refused (no session)`);
    throw new SessionInactiveError(request.url);
  }
  const generation = getSessionGeneration();
  const [outcome] = await Promise.allSettled([sendInSession(request, generation)]);
  const isForAnybody = request.allowWithoutSession === true || request.answerOutlivesSession === true;
  if (!isForAnybody) assertSameSession(generation);
  if (outcome.status === 'rejected') throw outcome.reason;
  return outcome.value;
}

async function sendInSession(request: RestRequest, generation: number): Promise<HttpReply> {
  const startedAt = Date.now();
  // What has to outlive the page cannot wait for the storage.
  const isHeld = request.keepalive === true && heldToken?.generation === generation;
  const token = isHeld ? heldToken!.token : await readToken();
  // Reading takes its time: the token can be the next user's.
  if (generation !== getSessionGeneration() && !(request.allowWithoutSession && isSessionInactive())) {
    throw new SessionChangedError();
  }
  heldToken = { generation, token };
  try {
    return await sendLogged(request, token, startedAt);
  } catch (error) {
    const isUnauthorised = error instanceof HttpError && error.status === 401;
    // A request of an ended session must not be repeated in the name of the next user.
    const isOver = () => generation !== getSessionGeneration();
    if (!isUnauthorised || request._retry || isOver() || !(await hasNewToken(token)) || isOver()) {
      throw error;
    }
    return sendRest({ ...request, _retry: true });
  }
}

/**
 * Gives a new access token. Everybody who asks while a refresh runs gets the result of that one, in every tab: a refresh
 * token is good for one refresh.
 */
export function refreshAccessToken(): Promise<string> {
  const generation = getSessionGeneration();
  if (pendingRefresh?.generation !== generation) {
    const refresh = { generation, token: refreshTokens(generation) };
    pendingRefresh = refresh;
    const forget = () => {
      if (pendingRefresh === refresh) {
        pendingRefresh = null;
      }
    };
    refresh.token.then(forget, forget);
  }
  return pendingRefresh.token;
}

/** True when the authentication service itself turned the refresh token down. */
export function isRefreshRejected(error: unknown): boolean {
  return error instanceof HttpError && (error.status === 400 || error.status === 401);
}

export function describeRefreshRejection(error: unknown, refreshToken: string | null): RefreshRejection {
  if (!(error instanceof HttpError)) {
    return {};
  }
  const body = (typeof error.data === 'object' ? error.data : null) as { code?: unknown; error?: unknown } | null;
  const word = body?.code ?? body?.error;
  const expiry = jwtExpiry(refreshToken);
  return {
    ...(error.status !== undefined && { status: error.status }),
    ...(typeof word === 'string' && { error: word }),
    ...(expiry !== null && { refreshExpiresInMs: expiry - Date.now() }),
  };
}

/** The callback ends the session after a rejected refresh. There is one at most. */
export function registerLogoutCallback(callback: LogoutCallback): () => void {
  logoutCallback = callback;
  return () => {
    if (logoutCallback === callback) {
      logoutCallback = null;
    }
  };
}

export function resetRefreshCooldown(): void {
  lastRefreshAt = 0;
}

async function sendLogged(request: RestRequest, token: string | null, startedAt: number): Promise<HttpReply> {
  const endEntry = beginRequest('rest', restRequestKey(request.url), null, startedAt);
  const log = (status: number, ok: boolean) => {
    const method = methodOf(request);
    const { url } = request;
    const durationMs = Date.now() - startedAt;
    Sentry.addBreadcrumb({
      category: 'http',
      message: `${method} ${url}`,
      data: { status_code: status },
      level: ok ? 'info' : 'error',
    });
    httpLog[ok ? 'log' : 'warn'](`${method} ${url} → ${status} (${durationMs}ms)`);
    recordHttpCall({ method, url, status, durationMs, ok });
  };

  try {
    const reply = await sendHttp(authorised(request, token));
    log(reply.status, true);
    endEntry({ ok: true, bytes: contentLength(reply.headers) });
    return reply;
  } catch (error) {
    log((error instanceof HttpError && error.status) || 0, false);
    endEntry({ ok: false });
    throw error;
  }
}

async function readToken(): Promise<string | null> {
  try {
    return await loadAccessToken();
  } catch (error) {
    if (error instanceof SessionChangedError) throw error;
    console.error('Error reading access token', errorText(error));
    return null;
  }
}

function authorised(request: RestRequest, token: string | null): HttpRequest {
  const headers = { ...request.headers, ...(token && { Authorization: `Bearer ${token}` }) };
  return { timeoutMs: API_REQUEST_TIMEOUT_MS, ...request, origin: API_BASE, headers };
}

function contentLength(headers: Headers): number | null {
  const length = Number(headers.get('content-length'));
  return Number.isFinite(length) && length > 0 ? length : null;
}

/** Whether there is another token than the refused one, if need be by a refresh: the request may then be sent again. */
async function hasNewToken(refused: string | null): Promise<boolean> {
  try {
    const token = await loadAccessToken();
    // Another call, or another tab, was quicker.
    if (token && token !== refused) return true;
    if (!hasPassed(REFRESH_COOLDOWN_MS, lastRefreshAt)) return false;
    await refreshAccessToken();
    lastRefreshAt = Date.now();
    return true;
  } catch (error) {
    if (error instanceof NoRefreshTokenError || isSessionInactive()) {
      return false;
    }
    if (isRefreshRejected(error)) {
      logoutCallback?.(rejections.get(error as HttpError) ?? describeRefreshRejection(error, null));
    } else {
      httpLog.warn(`token refresh failed transiently, keeping session: ${errorText(error)}`);
    }
    return false;
  }
}

async function refreshTokens(generation: number): Promise<string> {
  const old = await loadAccessToken();
  return inTurn(() => replaceToken(old, generation));
}

async function replaceToken(old: string | null, generation: number): Promise<string> {
  const { accessToken, refreshToken } = await loadTokens();
  if (accessToken && accessToken !== old) {
    return accessToken;
  }
  if (!refreshToken) {
    throw new NoRefreshTokenError();
  }
  const reply = await requestRefresh(refreshToken, generation);
  const { access, refresh } = (reply ?? {}) as { access?: unknown; refresh?: unknown };
  if (typeof access !== 'string' || access === '') {
    throw new Error('Token refresh response carried no access token');
  }
  await saveTokens(access, typeof refresh === 'string' && refresh ? refresh : null, undefined, generation);
  return access;
}

async function requestRefresh(refreshToken: string, generation: number): Promise<unknown> {
  try {
    const reply = await sendHttp({
      url: `${AUTH_BASE}/authentication/api/token/refresh/`,
      method: 'POST',
      data: { refresh: refreshToken },
      timeoutMs: API_REQUEST_TIMEOUT_MS,
    });
    return reply.data;
  } catch (error) {
    // The verdict on an ended session's token says nothing about the session of now.
    assertSameSession(generation);
    if (error instanceof HttpError) {
      rejections.set(error, describeRefreshRejection(error, refreshToken));
    }
    throw error;
  }
}
