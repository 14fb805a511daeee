import AsyncStorage from '@react-native-async-storage/async-storage';

import { deviceSession } from './deviceSession';
import { secureStore } from './secureStore';
import type { SecureItemOptions } from './secureStoreTypes';

export interface PlainStorage {
  getItemAsync(key: string): Promise<string | null>;
  setItemAsync(key: string, value: string): Promise<void>;
  deleteItemAsync(key: string): Promise<void>;
}

/** Keys whose values were to go. A full storage may not let go of them, and the next user must not find them. */
const cleared = new Set<string>();

/**
 * A tab whose session has ended in another one finds nothing here and changes nothing: what is stored is the next user's.
 */
export const storage: PlainStorage = {
  getItemAsync: async (key) => (isOpen(key) && !cleared.has(key) ? AsyncStorage.getItem(key) : null),
  setItemAsync: async (key, value) => {
    if (!isOpen(key)) return;
    await AsyncStorage.setItem(key, value);
    cleared.delete(key);
  },
  deleteItemAsync: async (key) => {
    if (isOpen(key)) await AsyncStorage.removeItem(key);
  },
};

/** Plain keys that belong to the installation and survive a sign-out. A persisted store says so itself. */
export const INSTALL_KEYS = {
  /** Events that the service has not taken yet, those of the sign-out among them. */
  waitingAnalytics: 'AMP_waiting',
  seenWelcomeVersion: 'seen_welcome_version',
  seenAppGuideVersion: 'seen_app_guide_version',
  /** A user's pushes are to end here, and have not yet. */
  endingPush: 'pushEnding',
} as const;

const installationKeys = new Set<string>(Object.values(INSTALL_KEYS));

export function keepThroughSignOut(key: string): void {
  installationKeys.add(key);
}

export async function clearAllStorage(isKept: (key: string) => boolean = () => false): Promise<void> {
  const keys = await AsyncStorage.getAllKeys();
  const unwanted = keys.filter((key) => !installationKeys.has(key) && !isKept(key));
  if (!deviceSession.isCurrent()) return;
  unwanted.forEach((key) => cleared.add(key));
  await AsyncStorage.multiRemove(unwanted);
  unwanted.forEach((key) => cleared.delete(key));
}

function isOpen(key: string): boolean {
  return deviceSession.isCurrent() || installationKeys.has(key);
}

/** The platform did not say whether it has secure storage, so nothing can be said about the item either. */
class SecureStorageUnreadableError extends Error {
  override name = 'SecureStorageUnreadableError';
}

type Availability = { state: 'yes' | 'no' } | { state: 'unanswered'; cause: unknown };

interface MemoryItem {
  value: string;
  options?: SecureItemOptions;
}

/** Stands in for this process while the platform has no secure storage. */
const memory = new Map<string, MemoryItem>();
let availability: Promise<Availability> | null = null;

function getAvailability(): Promise<Availability> {
  availability ??= secureStore.isAvailableAsync().then(
    (available): Availability => ({ state: available ? 'yes' : 'no' }),
    (cause: unknown): Availability => {
      availability = null;
      return { state: 'unanswered', cause };
    },
  );
  return availability;
}

/** Hands what had to stay in memory to secure storage once that has answered. */
async function moveFromMemory(key: string): Promise<void> {
  const item = memory.get(key);
  if (item) {
    await secureStore.setItemAsync(key, item.value, item.options);
    if (memory.get(key) === item) {
      memory.delete(key);
    }
  }
}

export const secureStorage = {
  async getItemAsync(key: string, options?: SecureItemOptions): Promise<string | null> {
    const answer = await getAvailability();
    if (answer.state === 'yes') {
      await moveFromMemory(key);
      return secureStore.getItemAsync(key, options);
    }
    const value = memory.get(key)?.value ?? (await storage.getItemAsync(key));
    if (value === null && answer.state === 'unanswered') {
      throw new SecureStorageUnreadableError('Secure storage did not answer', { cause: answer.cause });
    }
    return value;
  },

  async setItemAsync(key: string, value: string, options?: SecureItemOptions): Promise<void> {
    const answer = await getAvailability();
    if (answer.state === 'yes') {
      memory.delete(key);
      return secureStore.setItemAsync(key, value, options);
    }
    memory.set(key, { value, options });
    // Earlier builds left such items in the plain store.
    return storage.deleteItemAsync(key);
  },

  async deleteItemAsync(key: string, options?: SecureItemOptions): Promise<void> {
    const answer = await getAvailability();
    memory.delete(key);
    if (answer.state === 'yes') {
      return secureStore.deleteItemAsync(key, options);
    }
    await storage.deleteItemAsync(key);
    if (answer.state === 'unanswered') {
      throw new SecureStorageUnreadableError('Secure storage did not answer', { cause: answer.cause });
    }
  },
};
