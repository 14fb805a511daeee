/*
 * Keeps secure items in a map in memory, shared by all who import this module instance; a missing
 * key reads as null.
 */
import type { SecureItemOptions, SecureStore } from './secureStoreTypes';

const items = new Map<string, string>();

export const secureStore: SecureStore = {
  isAvailableAsync: async () => true,
  getItemAsync: async (key) => items.get(key) ?? null,
  setItemAsync: async (key, value) => {
    items.set(key, value);
  },
  deleteItemAsync: async (key) => {
    items.delete(key);
  },
};

export const AFTER_FIRST_UNLOCK: SecureItemOptions = { keychainAccessible: 0 };
