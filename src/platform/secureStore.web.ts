import { inTime } from '../lib/inTime';
import type { SecureItemOptions, SecureStore } from './secureStoreTypes';

// A browser has no secure storage of its own. The nearest it offers: values are encrypted with a key that scripts can
// use but never read, and both lie in a database apart from the plain storage.
const DATABASE = 'secure-items';
const ITEMS = 'items';
const KEYS = 'keys';
const KEY_ID = 'aes';
/** Now and then a browser never answers, until the page is loaded anew. */
const OPEN_LIMIT_MS = 2000;

interface EncryptedItem {
  iv: Uint8Array<ArrayBuffer>;
  data: ArrayBuffer;
}

interface Vault {
  database: IDBDatabase;
  key: Promise<CryptoKey>;
}

let vault: Promise<Vault> | null = null;

function settle<T>(request: IDBRequest<T>): Promise<T> {
  return new Promise((resolve, reject) => {
    request.onsuccess = () => resolve(request.result);
    request.onerror = () => reject(request.error);
  });
}

function openDatabase(): Promise<IDBDatabase> {
  const request = indexedDB.open(DATABASE, 1);
  request.onupgradeneeded = () => {
    request.result.createObjectStore(ITEMS);
    request.result.createObjectStore(KEYS);
  };
  return inTime(settle(request), OPEN_LIMIT_MS, () => {
    throw new Error('The database does not open');
  });
}

async function openVault(): Promise<Vault> {
  const database = await openDatabase();
  // the browser ends it when the user clears the site's data
  database.onclose = () => {
    vault = null;
  };
  const key = readKey(database);
  key.catch(() => {
    vault = null; // the next read tries again
  });
  return { database, key };
}

async function readKey(database: IDBDatabase): Promise<CryptoKey> {
  const stored = await settle<CryptoKey | undefined>(database.transaction(KEYS).objectStore(KEYS).get(KEY_ID));
  if (stored) {
    return stored;
  }
  const fresh = await crypto.subtle.generateKey({ name: 'AES-GCM', length: 256 }, false, ['encrypt', 'decrypt']);
  // Another tab may have stored its key meanwhile: the first one counts for both.
  const keys = database.transaction(KEYS, 'readwrite').objectStore(KEYS);
  const earlier = await settle<CryptoKey | undefined>(keys.get(KEY_ID));
  if (!earlier) {
    await settle(keys.put(fresh, KEY_ID));
  }
  return earlier ?? fresh;
}

function getVault(): Promise<Vault> {
  vault ??= openVault().catch((error: unknown) => {
    vault = null;
    throw error;
  });
  return vault;
}

export const secureStore: SecureStore = {
  // Pages that came over plain HTTP from another host get no encryption.
  isAvailableAsync: async () => {
    const isAvailable = typeof indexedDB !== 'undefined' && globalThis.crypto?.subtle !== undefined;
    // Who asks this reads next, and at the app's start the database opens while the page is drawn.
    if (isAvailable) getVault().catch(() => {});
    return isAvailable;
  },

  getItemAsync: async (name) => {
    const { database, key } = await getVault();
    const item = await settle<EncryptedItem | undefined>(database.transaction(ITEMS).objectStore(ITEMS).get(name));
    if (!item) {
      return null;
    }
    const plain = await crypto.subtle.decrypt({ name: 'AES-GCM', iv: item.iv }, await key, item.data);
    return new TextDecoder().decode(plain);
  },

  setItemAsync: async (name, value) => {
    const { database, key } = await getVault();
    const iv = crypto.getRandomValues(new Uint8Array(12));
    const data = await crypto.subtle.encrypt({ name: 'AES-GCM', iv }, await key, new TextEncoder().encode(value));
    await settle(database.transaction(ITEMS, 'readwrite').objectStore(ITEMS).put({ iv, data }, name));
  },

  deleteItemAsync: async (name) => {
    const { database } = await getVault();
    await settle(database.transaction(ITEMS, 'readwrite').objectStore(ITEMS).delete(name));
  },
};

export const AFTER_FIRST_UNLOCK: SecureItemOptions = {};
