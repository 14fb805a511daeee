import { clearDebugLogs } from './appLog';
import { createListeners } from '../lib/listeners';
import { clearStats } from './stats';

/** The signed-in account as the diagnostics show it. */
interface DebugUser {
  email?: string;
  name?: string;
  id?: number | string;
  username?: string;
}

const listeners = createListeners();
let debugUser: DebugUser | null = null;
let lastAccount: string | null = null;

/**
 * A sign-out keeps the log and the counters, so that a forced one can be understood. They go when another account
 * signs in.
 */
export function setDebugUser(user: DebugUser | null): void {
  if (user) {
    const account = String(user.id ?? user.username ?? user.email);
    if (lastAccount !== null && account !== lastAccount) {
      clearDebugLogs();
      clearStats();
    }
    lastAccount = account;
  }
  debugUser = user;
  listeners.notify();
}

export function getDebugUser(): DebugUser | null {
  return debugUser;
}

export function subscribeDebugUser(listener: () => void): () => void {
  return listeners.subscribe(listener);
}
