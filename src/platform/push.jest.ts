/*
 * Stands in for the device's push service under test: permission is refused, `getToken` rejects
 * and the remaining actions do nothing.
 */
import type { PushDevice } from './pushTypes';

export const push: PushDevice = {
  isAvailable: false,
  askPermission: async () => false,
  isPermitted: async () => false,
  getToken: () => Promise.reject(new Error('No pushes in tests')),
  endToken: async () => {},
  clearShown: async () => {},
  describe: async () => {},
  listen: () => () => {},
};
