import type { PushDevice } from './pushTypes';

/** A browser tells nothing while the app is closed. */
export const push: PushDevice = {
  isAvailable: false,
  askPermission: async () => false,
  getToken: () => Promise.reject(new Error('Push messages are not available in the browser')),
  endToken: async () => {},
  clearShown: async () => {},
  describe: async () => [],
  listen: () => () => {},
};
