import * as Updates from 'expo-updates';

/** Which build and which over-the-air update is running, in the words of the analytics reports. */
export function releaseInfo() {
  const { createdAt } = Updates;
  return {
    runtime_version: Updates.runtimeVersion,
    update_id: Updates.updateId || 'embedded',
    update_channel: Updates.channel || 'dev',
    is_embedded_launch: Updates.isEmbeddedLaunch,
    // a build without updates may have an invalid date
    update_created_at: createdAt && !Number.isNaN(createdAt.getTime()) ? createdAt.toISOString() : null,
  };
}
