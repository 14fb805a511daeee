import { AppState } from 'react-native';

import { i18n } from '../i18n/i18n';
import { createConcurrencyLimit } from '../lib/concurrencyLimit';
import { errorText } from '../lib/errorText';
import { subscribeNetwork } from '../platform/network';
import { push } from '../platform/push';
import { INSTALL_KEYS, storage } from '../platform/storage';
import { getSessionGeneration, SessionChangedError } from '../session/sessionGate';
import { clearPushToken, loadPushToken, savePushToken } from '../session/tokenStore';
import { registerPushToken, unregisterPushToken } from '../skyhub/pushTokens';
import { pushLog } from '../telemetry/appLog';
import { pushChoice, setPushObstacle } from './pushSwitch';

type PushOutcome =
  | { state: 'registered' }
  /** The user has switched pushes off. */
  | { state: 'off' }
  | { state: 'notPermitted' }
  | { state: 'failed'; error: unknown };

/** Known to the service perhaps, and not remembered yet. */
let unsavedToken: string | null = null;
/** In which language the user's pushes come, since this run of the app has registered; null once it has ended them. */
let registered: { session: number; language: string | null } | undefined;
/** Whether the phone's own token has still to end; false once it has. Else a note in the storage tells. */
let mustEnd: boolean | undefined;
let lastAttempt = 0;

/** What ends a registration must not be overtaken by what begins one. */
const inTurn = createConcurrencyLimit(1);

/** Keeps the phone registered while a user is signed in. Gives the function that ends it. */
export function keepPushesComing(): () => void {
  if (!push.isAvailable) {
    pushLog.log('simulator, emulator or browser: skipping push token registration');
    return () => {};
  }
  void registerAnew();
  const catchUp = () => void catchUpWithPushes();
  const returning = AppState.addEventListener('change', (state) => state === 'active' && catchUp());
  const stopNetwork = subscribeNetwork(({ connected }) => connected && catchUp());
  i18n.on('languageChanged', catchUp);
  return () => {
    returning.remove();
    stopNetwork();
    i18n.off('languageChanged', catchUp);
  };
}

/** At each start with a session and each sign-in, since the token may be new. Asks for the permission. */
export const registerAnew = () => register(push.askPermission, () => false);

/** Pushes may be permitted by now or no more, the network may be back, the language another. Asks the user nothing. */
export const catchUpWithPushes = () => register(push.isPermitted, () => languageOfPushes() === i18n.language);

const languageOfPushes = () => (registered?.session === getSessionGeneration() ? registered.language : undefined);

export function switchPushOn(): Promise<PushOutcome> {
  void pushChoice.set(true);
  setPushObstacle(false);
  return registerAnew();
}

export function switchPushOff(): Promise<void> {
  void pushChoice.set(false);
  return endPush();
}

/** Never changes what the user has chosen. */
function register(permission: () => Promise<boolean>, isUpToDate: () => boolean): Promise<PushOutcome> {
  lastAttempt += 1;
  const thisAttempt = lastAttempt;
  const session = getSessionGeneration();
  const checkSession = () => {
    if (session !== getSessionGeneration()) throw new SessionChangedError();
  };
  const isOff = () => {
    checkSession();
    return pushChoice.getState().value === false;
  };

  async function attempt(): Promise<PushOutcome> {
    await pushChoice.init();
    if (isOff()) return { state: 'off' };
    const isPermitted = await permission();
    if (isOff()) return { state: 'off' };
    if (!isPermitted) {
      setPushObstacle(true);
      return { state: 'notPermitted' };
    }
    if (!isUpToDate()) {
      await endOldToken();
      mustEnd = undefined;
      const token = await push.getToken();
      const previous = await loadPushToken();
      if (isOff()) return { state: 'off' };
      const { language } = i18n;
      unsavedToken = token;
      await registerPushToken(token, language);
      checkSession();
      await savePushToken(token);
      unsavedToken = null;
      registered = { session, language };
      if (previous !== null && previous !== token) await takeBack(previous);
    }
    if (isOff()) return { state: 'off' };
    setPushObstacle(false);
    if (pushChoice.getState().value === null) void pushChoice.set(true);
    return { state: 'registered' };
  }

  const outcome = inTurn(async () => {
    try {
      return await attempt();
    } catch (error) {
      console.warn('[PushNotifications] Registration failed:', errorText(error));
      if (session !== getSessionGeneration()) return { state: 'failed', error } as const;
      if (pushChoice.getState().value === false) return { state: 'off' } as const;
      const isObstacle = !(await isStillRegistered());
      // a later one is about to say how it is
      if (thisAttempt === lastAttempt) setPushObstacle(isObstacle);
      return { state: 'failed', error } as const;
    }
  });
  // it asks for a token, too, so it must be over before what ends one
  void inTurn(async () => (await outcome).state !== 'off' && logPushDiagnosticsOnce()).catch(() => {});
  return outcome;
}

/** From before the attempt that has failed. */
async function isStillRegistered(): Promise<boolean> {
  const language = languageOfPushes();
  if (language !== undefined) return language !== null;
  return (await loadPushToken().catch(() => null)) !== null;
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

async function noteEnd(): Promise<void> {
  mustEnd = true;
  await storage.setItemAsync(INSTALL_KEYS.endingPush, '1');
}

/**
 * The user gets no message on this device any more. Where the network is missing, a note that outlives the sign-out brings
 * it to its end later, and before anybody else registers.
 */
export function endPush(): Promise<void> {
  if (!push.isAvailable) return Promise.resolve();
  // At once: when a registration hangs, the sign-out goes on without this step's turn.
  void noteEnd().catch(() => {}); // it also ends without a note
  const remembered = loadPushToken().catch(() => null);
  return inTurn(async () => {
    await noteEnd().catch(() => {}); // a registration before this turn may have removed the note
    await Promise.all([endOwnToken().catch(() => {}), takeBackAll([remembered, loadPushToken().catch(() => null)])]);
  });
}

/** The service must not send on these any more. They are remembered until it knows. */
async function takeBackAll(remembered: Promise<string | null>[]): Promise<void> {
  const tokens = new Set([unsavedToken, ...(await Promise.all(remembered))]);
  tokens.delete(null);
  const areTakenBack = await Promise.all(Array.from(tokens as Set<string>, takeBack));
  unsavedToken = null;
  if (areTakenBack.every(Boolean)) await clearPushToken().catch(() => {});
}

/** For a user who has gone already. The service cannot be told any more, and nobody waits for the network. */
export async function endPushSoon(): Promise<void> {
  if (!push.isAvailable || mustEnd === false) return;
  const noted = noteEnd();
  void finishEndingPush();
  await noted;
}

async function endOwnToken(): Promise<void> {
  registered = { session: getSessionGeneration(), language: null };
  await push.clearShown().catch(() => {});
  await push.endToken();
  mustEnd = false;
  await storage.deleteItemAsync(INSTALL_KEYS.endingPush);
}

async function endOldToken(): Promise<void> {
  if (mustEnd ?? (await storage.getItemAsync(INSTALL_KEYS.endingPush)) !== null) await endOwnToken();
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
