import { i18n } from '../i18n/i18n';
import { errorText } from '../lib/errorText';
import { createPersistedStore, usePersistedValue } from '../platform/persistedStore';
import { push } from '../platform/push';
import { INSTALL_KEYS, storage } from '../platform/storage';
import { getSessionGeneration, SessionChangedError } from '../session/sessionGate';
import { clearPushToken, loadPushToken, savePushToken } from '../session/tokenStore';
import { registerPushToken, unregisterPushToken } from '../skyhub/pushTokens';
import { pushLog } from '../telemetry/appLog';

const ENABLED_KEY = 'pushNotificationsEnabled';

/** Whether the user wants pushes. Nothing stored means as it is: on where a token is registered. */
export const pushPreference = createPersistedStore({
  whose: 'user',
  initial: false,
  async load() {
    const stored = await storage.getItemAsync(ENABLED_KEY);
    return stored === null ? (await loadPushToken()) !== null : JSON.parse(stored) === true;
  },
  save: (isEnabled) => storage.setItemAsync(ENABLED_KEY, JSON.stringify(isEnabled)),
});

export const usePushNotificationsEnabled = () => usePersistedValue(pushPreference);

type PushOutcome =
  | { state: 'registered' }
  /** The user has switched pushes off, or the device has none. */
  | { state: 'off' }
  | { state: 'notPermitted' }
  | { state: 'failed'; error: unknown };

let work: Promise<unknown> = Promise.resolve();
/** Known to the service perhaps, and not remembered yet. */
let unsavedToken: string | null = null;

/** One after the other: what ends a registration must not be overtaken by what begins one. */
function inTurn<T>(run: () => Promise<T>): Promise<T> {
  const result = work.then(run);
  work = result.catch(() => {});
  return result;
}

function registerInTurn(run: () => Promise<PushOutcome>): Promise<PushOutcome> {
  const outcome = inTurn(run);
  // it asks for a token, too, so it must be over before what ends one
  void inTurn(async () => (await outcome).state !== 'off' && logPushDiagnosticsOnce()).catch(() => {});
  return outcome;
}

/** At each start with a session and each sign-in: the token and the language may be new. */
export function registerUnlessOff(): Promise<PushOutcome> {
  return registerInTurn(async () => {
    await pushPreference.init();
    const isOff = !pushPreference.getState().value && (await storage.getItemAsync(ENABLED_KEY)) !== null;
    return isOff ? { state: 'off' } : register();
  });
}

export function switchPushOn(): Promise<PushOutcome> {
  void pushPreference.set(true);
  return registerInTurn(async () => {
    // switched off again meanwhile
    if (!pushPreference.getState().value) return { state: 'off' };
    const outcome = await register();
    if (outcome.state !== 'registered') void pushPreference.set(false);
    return outcome;
  });
}

export function switchPushOff(): Promise<void> {
  void pushPreference.set(false);
  return endPush();
}

async function register(): Promise<PushOutcome> {
  if (!push.isAvailable) {
    pushLog.log('simulator, emulator or browser: skipping push token registration');
    return { state: 'off' };
  }
  const generation = getSessionGeneration();
  const checkSession = () => {
    if (generation !== getSessionGeneration()) throw new SessionChangedError();
  };
  try {
    await endOldToken();
    if (!(await push.askPermission())) return { state: 'notPermitted' };
    checkSession();
    const token = await push.getToken();
    const previous = await loadPushToken();
    checkSession();
    unsavedToken = token;
    await registerPushToken(token, i18n.language);
    checkSession();
    await savePushToken(token);
    unsavedToken = null;
    if (!pushPreference.getState().value) void pushPreference.set(true);
    if (previous !== null && previous !== token) await takeBack(previous);
    return { state: 'registered' };
  } catch (error) {
    console.warn('[PushNotifications] Registration failed:', errorText(error));
    return { state: 'failed', error };
  }
}

async function takeBack(token: string): Promise<boolean> {
  try {
    await unregisterPushToken(token);
    return true;
  } catch (error) {
    console.warn('[PushNotifications] Unregister failed:', errorText(error));
    return false;
  }
}

/** The tokens on which the service may still send, with a note that they are to end. */
async function noteTokens(): Promise<string[]> {
  const tokens = [await loadPushToken(), unsavedToken].filter((token) => token !== null);
  if (!push.isAvailable || tokens.length === 0) return [];
  await storage.setItemAsync(INSTALL_KEYS.endingPush, '1');
  return tokens;
}

/**
 * The user gets no message on this device any more. Where the network is missing, a note that outlives the sign-out brings
 * it to its end later, and before anybody else registers.
 */
export function endPush(): Promise<void> {
  // At once: when a registration hangs, the sign-out goes on without this step's turn.
  const noted = noteTokens().catch(() => []);
  return inTurn(async () => {
    const tokens = new Set([...(await noted), ...(await noteTokens())]);
    if (tokens.size === 0) return;
    const [areTakenBack] = await Promise.all([
      Promise.all(Array.from(tokens, takeBack)),
      // the note is there
      endOldToken().catch(() => {}),
    ]);
    unsavedToken = null;
    if (areTakenBack.every(Boolean)) await clearPushToken();
  });
}

async function endOldToken(): Promise<void> {
  if ((await storage.getItemAsync(INSTALL_KEYS.endingPush)) === null) return;
  await push.clearShown();
  await push.endToken();
  await storage.deleteItemAsync(INSTALL_KEYS.endingPush);
}

/** Ends what an earlier sign-out could not end. */
export function finishEndingPush(): Promise<void> {
  return inTurn(endOldToken).catch(() => {
    // the note stays for the next time
  });
}

let isDescribed = false;

async function logPushDiagnosticsOnce(): Promise<void> {
  if (isDescribed) return;
  isDescribed = true;
  try {
    await push.describe(await loadPushToken(), pushLog);
  } catch (error) {
    pushLog.error('diagnostics failed:', errorText(error));
  }
}
