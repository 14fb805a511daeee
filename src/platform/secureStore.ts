import * as ExpoSecureStore from 'expo-secure-store';

import type { SecureItemOptions, SecureStore } from './secureStoreTypes';

export const secureStore: SecureStore = ExpoSecureStore;

/** The item can be read once the device has been unlocked since it started, also while it is locked again. */
export const AFTER_FIRST_UNLOCK: SecureItemOptions = { keychainAccessible: ExpoSecureStore.AFTER_FIRST_UNLOCK };
