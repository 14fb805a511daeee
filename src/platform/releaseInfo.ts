import * as Updates from 'expo-updates';

/** Which build and which over-the-air update is running, in the words of the analytics reports. */
export function releaseInfo() {
  return {
    runtime_version: Updates.runtimeVersion,
    update_id: Updates.updateId ?? 'embedded',
    update_channel: Updates.channel ?? 'dev',
    is_embedded_launch: Updates.isEmbeddedLaunch,
    update_created_at: Updates.createdAt?.toISOString() ?? null,
  };
}
