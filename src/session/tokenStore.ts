import { errorText } from '../lib/errorText';
import { retry } from '../lib/retry';
import { deviceSession } from '../platform/deviceSession';
import { AFTER_FIRST_UNLOCK } from '../platform/secureStore';
import { secureStorage, storage } from '../platform/storage';
import { createTabLock } from '../platform/tabLock';
import { jwtExpiry } from './jwtExpiry';
import { assertSameSession, getSessionGeneration, isSessionInactive, SessionChangedError } from './sessionGate';

export interface SessionTokens {
  accessToken: string | null;
  refreshToken: string | null;
  /** Expiry of the access token in ms since the epoch. */
  expiresAt: number | null;
}

type OptionalToken = string | null | undefined;

const SESSION_KEY = 'velmarin_session';
const MARKER_KEY = 'velmarin_session_marker';
const LEFTOVERS_KEY = 'velmarin_sign_out_pending';
const PUSH_TOKEN_KEY = 'velmarin_push_token';
const LEGACY_ACCESS_KEY = 'velmarin_access_token';
const LEGACY_REFRESH_KEY = 'velmarin_refresh_token';
const LEGACY_EXPIRY_KEY = 'velmarin_access_token_expires_at';

const NO_TOKENS: SessionTokens = { accessToken: null, refreshToken: null, expiresAt: null };

// Whatever writes or clears the session takes its turn here, so that a refresh or a sign-in that overlaps a sign-out
// cannot leave tokens behind.
const inTurn = createTabLock('velmarin_tokens');

let pendingMigration: Promise<SessionTokens> | null = null;
/** Tokens that secure storage has not taken yet. They count until the session ends. */
let unwritten: SessionTokens | null = null;
let isWritingAgain = false;
/** False while the storage may hold something of another user. The session then ends with the app. */
let mayBeStored = true;
/** Of a session that is over, for what the service has still to be told. No storage gets them any more. */
let parting: SessionTokens | null = null;

export async function loadTokens(): Promise<SessionTokens> {
  const stored = await readSessionItem();
  if (stored) {
    return stored;
  }
  pendingMigration ??= inTurn(migrateLegacyTokens).finally(() => {
    pendingMigration = null;
  });
  return pendingMigration;
}

export async function loadAccessToken(): Promise<string | null> {
  return (await loadTokens()).accessToken;
}

/**
 * Stores what a token refresh brought; a token that it did not bring keeps its stored value. Fails with
 * SessionChangedError, and stores nothing, when the session is no longer the one of the given generation. What the last
 * requests of an ended one bring is not stored either.
 */
export function saveTokens(
  accessToken: OptionalToken,
  refreshToken: OptionalToken,
  lifetimeSeconds?: number,
  generation = getSessionGeneration(),
): Promise<void> {
  return inTurn(async () => {
    const current = (await readSessionItem()) ?? (await migrateLegacyTokens());
    assertSameSession(generation);
    const tokens = {
      accessToken: accessToken ?? current.accessToken,
      refreshToken: refreshToken ?? current.refreshToken,
      expiresAt: newExpiry(accessToken, lifetimeSeconds) ?? (accessToken ? null : current.expiresAt),
    };
    if (!isSessionInactive()) await writeOrKeep(tokens);
    else if (parting) parting = tokens;
  });
}

/**
 * Stores a new sign-in's tokens; nothing of an earlier session stays. Checks the generation as `saveTokens` does. Where
 * storage fails, or still holds something of another user, the session lasts as long as the app runs.
 */
export function replaceTokens(
  accessToken: string,
  refreshToken: string | null,
  lifetimeSeconds?: number,
  generation = getSessionGeneration(),
  isStorageEmpty = true,
): Promise<void> {
  return inTurn(async () => {
    assertSameSession(generation);
    parting = null;
    mayBeStored = isStorageEmpty;
    // In between no tab works for a session: none can take the new user's token for its own.
    deviceSession.end();
    await writeOrKeep({ accessToken, refreshToken, expiresAt: newExpiry(accessToken, lifetimeSeconds) });
    deviceSession.begin();
    // At the next start nothing could tell whose the stored data is.
    if (unwritten) await noteLeftovers().catch(() => {}); // then nothing else can be stored either
  });
}

/** True after a session on this installation, until its tokens were cleared. A full storage may have taken no marker. */
export async function hasSessionMarker(): Promise<boolean> {
  return (await storage.getItemAsync(MARKER_KEY)) !== null || (await loadPushToken()) !== null;
}

/** The session is over. Until `clearTokens`, memory keeps its tokens for the last requests. */
export function withdrawTokens(): Promise<void> {
  return inTurn(async () => {
    parting = (await readSessionItem().catch(() => null)) ?? NO_TOKENS;
    unwritten = null;
    await deleteSessionTokens();
  });
}

/**
 * Does nothing once another tab has begun a new session. The marker goes last: while it is there, the next start knows
 * that there is still something to clear. So it can be kept until nothing else is left.
 */
export function clearTokens({ keepsMarker = false } = {}): Promise<void> {
  forgetUnwrittenTokens();
  return inTurn(async () => {
    await deleteSessionTokens();
    if (keepsMarker || !deviceSession.isCurrent()) return;
    await secureStorage.deleteItemAsync(PUSH_TOKEN_KEY);
    await storage.deleteItemAsync(MARKER_KEY);
  });
}

export function forgetUnwrittenTokens(): void {
  unwritten = null;
  parting = null;
}

/** Tell that a session was here, or is over, and so go last. */
export const isSessionNote = (key: string) => key === MARKER_KEY || key === LEFTOVERS_KEY;

/** What is stored belongs to a session that is over. It has to go before any of it is used. */
export function noteLeftovers(): Promise<void> {
  return storage.setItemAsync(LEFTOVERS_KEY, '1');
}

export async function hasLeftovers(): Promise<boolean> {
  return (await storage.getItemAsync(LEFTOVERS_KEY)) !== null;
}

export function savePushToken(token: string): Promise<void> {
  return secureStorage.setItemAsync(PUSH_TOKEN_KEY, token);
}

export function loadPushToken(): Promise<string | null> {
  return secureStorage.getItemAsync(PUSH_TOKEN_KEY);
}

export function clearPushToken(): Promise<void> {
  return secureStorage.deleteItemAsync(PUSH_TOKEN_KEY);
}

function newExpiry(accessToken: OptionalToken, lifetimeSeconds: number | undefined): number | null {
  return typeof lifetimeSeconds === 'number' && lifetimeSeconds > 0
    ? Date.now() + lifetimeSeconds * 1000
    : jwtExpiry(accessToken);
}

async function readSessionItem(): Promise<SessionTokens | null> {
  const held = parting ?? unwritten;
  if (held) {
    return held;
  }
  const text = await secureStorage.getItemAsync(SESSION_KEY, AFTER_FIRST_UNLOCK);
  if (!deviceSession.isCurrent()) throw new SessionChangedError();
  return text ? parseTokens(text) : null;
}

function parseTokens(text: string): SessionTokens {
  let stored: unknown;
  try {
    stored = JSON.parse(text);
  } catch {
    return NO_TOKENS;
  }
  if (stored === null || typeof stored !== 'object') {
    return NO_TOKENS;
  }
  const { accessToken, refreshToken, expiresAt } = stored as Record<keyof SessionTokens, unknown>;
  const access = typeof accessToken === 'string' ? accessToken : null;
  return {
    accessToken: access,
    refreshToken: typeof refreshToken === 'string' ? refreshToken : null,
    expiresAt: typeof expiresAt === 'number' ? expiresAt : jwtExpiry(access),
  };
}

async function writeOrKeep(tokens: SessionTokens): Promise<void> {
  unwritten = tokens;
  if (!mayBeStored) return;
  try {
    await retry(writeUnwritten, { maxAttempts: 3, delayFactorMs: 50 });
  } catch (error) {
    console.warn('[session] the tokens are kept in memory, storage failed:', errorText(error));
    void writeAgain();
  }
}

/** Ends when storage has taken the tokens, or there are none any more. */
async function writeAgain(): Promise<void> {
  if (isWritingAgain) return;
  isWritingAgain = true;
  await retry(() => inTurn(writeUnwritten), { maxAttempts: Infinity, delayFactorMs: 100, maxDelayMs: 60_000 });
  isWritingAgain = false;
}

async function writeUnwritten(): Promise<void> {
  const tokens = unwritten;
  if (!tokens || !deviceSession.isCurrent()) return;
  await writeTokens(tokens);
  await storage.deleteItemAsync(LEFTOVERS_KEY);
  if (unwritten === tokens) unwritten = null;
}

async function writeTokens(tokens: SessionTokens): Promise<void> {
  await secureStorage.setItemAsync(SESSION_KEY, JSON.stringify(tokens), AFTER_FIRST_UNLOCK);
  await storage.setItemAsync(MARKER_KEY, '1');
}

/** Earlier builds kept the tokens in items of their own. They go only after the session item was written. */
async function migrateLegacyTokens(): Promise<SessionTokens> {
  const [accessToken, refreshToken, expiry] = await Promise.all([
    secureStorage.getItemAsync(LEGACY_ACCESS_KEY),
    secureStorage.getItemAsync(LEGACY_REFRESH_KEY),
    storage.getItemAsync(LEGACY_EXPIRY_KEY),
  ]);
  if (!accessToken && !refreshToken) {
    return (await readSessionItem()) ?? NO_TOKENS;
  }
  const storedExpiry = expiry ? Number(expiry) : NaN;
  const tokens = {
    accessToken,
    refreshToken,
    expiresAt: Number.isFinite(storedExpiry) ? storedExpiry : jwtExpiry(accessToken),
  };
  await writeTokens(tokens);
  await deleteLegacyTokens();
  return tokens;
}

async function deleteSessionTokens(): Promise<void> {
  if (!deviceSession.isCurrent()) return;
  await secureStorage.deleteItemAsync(SESSION_KEY, AFTER_FIRST_UNLOCK);
  await deleteLegacyTokens();
}

async function deleteLegacyTokens(): Promise<void> {
  await secureStorage.deleteItemAsync(LEGACY_ACCESS_KEY);
  await secureStorage.deleteItemAsync(LEGACY_REFRESH_KEY);
  await storage.deleteItemAsync(LEGACY_EXPIRY_KEY);
}
