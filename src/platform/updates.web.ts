import type { AppUpdates } from './updatesTypes';

/** A browser gets the newest app with every reload. */
export async function loadUpdates(): Promise<AppUpdates> {
  const unavailable = () => Promise.reject(new Error('Updates are not available in the browser'));
  return { isEnabled: false, running: {}, isAvailable: async () => false, download: unavailable, restart: unavailable };
}
