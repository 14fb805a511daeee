import { getRandomValues } from 'expo-crypto';

// The phone's script engine has no random source; the broker client's keys draw from this one.
if (typeof globalThis.crypto?.getRandomValues !== 'function') {
  Object.defineProperty(globalThis, 'crypto', { value: { ...globalThis.crypto, getRandomValues }, configurable: true });
}
