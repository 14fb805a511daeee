import type * as Updates from 'expo-updates';

import type { AppUpdates } from './updatesTypes';

/** Loaded on first use: it belongs to no picture that the app shows at its start. */
export async function loadUpdates(): Promise<AppUpdates> {
  const updates: typeof Updates = await import('expo-updates');
  return {
    isEnabled: updates.isEnabled,
    running: {
      updateId: updates.updateId,
      createdAt: updates.createdAt,
      runtimeVersion: updates.runtimeVersion,
      channel: updates.channel,
    },
    isAvailable: async () => (await updates.checkForUpdateAsync()).isAvailable,
    download: async () => void (await updates.fetchUpdateAsync()),
    restart: () => updates.reloadAsync(),
  };
}
