/*
 * Writes a report on the push setup, line by line, to the log it is given. Facts from the build's
 * constants come first and need no waiting; then the library is asked step by step. A step that
 * fails leaves a warning in place of its line, and the report goes on. Tokens pass through
 * `masked` before they reach the log.
 */
import Constants from 'expo-constants';
import type * as Notifications from 'expo-notifications';
import { Platform } from 'react-native';

import { PUSH_PROJECT_ID } from '../config';
import { errorText } from '../lib/errorText';
import type { PushLog } from './pushTypes';

export type PushLibrary = Pick<
  typeof Notifications,
  'getDevicePushTokenAsync' | 'getExpoPushTokenAsync' | 'getNotificationChannelsAsync' | 'getPermissionsAsync'
>;

/** Who has a whole token can send messages to the phone. */
const masked = (token: string) => (token.length > 10 ? `${token.slice(0, 6)}…${token.slice(-4)}` : '…');

/**
 * Only null and undefined print as `(unset)`; `false` and 0 stay visible as values.
 */
const fields = (values: Record<string, unknown>) =>
  Object.entries(values)
    .map(([name, value]) => `${name}=${String(value ?? '(unset)')}`)
    .join(' ');

/** Writes down all that decides whether pushes reach the phone: from a user who gets none, the log is what we have. */
export async function describePush(library: PushLibrary, rememberedToken: string | null, log: PushLog): Promise<void> {
  const { appOwnership, easConfig, executionEnvironment, expoConfig } = Constants;
  log.log(`platform=android ${Platform.Version}`);
  log.log(fields({ executionEnvironment, appOwnership: appOwnership ?? '(none)' }));
  // An empty project id is turned into null, since `fields` would otherwise print nothing after
  // the equals sign.
  log.log(fields({ pushProjectId: PUSH_PROJECT_ID || null, buildProjectId: easConfig?.projectId }));
  log.log(fields({ slug: expoConfig?.slug, owner: expoConfig?.owner, updatesUrl: expoConfig?.updates?.url }));
  const firebase = expoConfig?.extra?.firebase as Record<string, string | undefined> | undefined;
  if (!firebase || firebase.error) {
    log.warn(`google-services.json unreadable at build time: ${firebase?.error ?? '(extra.firebase missing)'}`);
  } else {
    log.log(fields({ firebaseProjectId: firebase.projectId, senderId: firebase.senderId }));
    log.log(fields({ firebaseAppId: firebase.appId, firebasePackage: firebase.package, file: firebase.file }));
  }

  // The property names serve as labels in the warnings, and their order is the order of the
  // report.
  const steps: Record<string, () => Promise<string>> = {
    async permission() {
      const { status, granted, canAskAgain } = await library.getPermissionsAsync();
      return fields({ permission: status, granted, canAskAgain });
    },
    async channels() {
      const channels = await library.getNotificationChannelsAsync();
      return `channels=${channels.map(({ id, importance }) => `${id}(importance=${importance})`).join(', ') || '(none)'}`;
    },
    async pushToken() {
      const { data: fresh } = await library.getExpoPushTokenAsync({ projectId: PUSH_PROJECT_ID });
      const storedToken = rememberedToken === null ? '(none)' : masked(rememberedToken);
      // The whole tokens are compared, not the masked ones, which could look alike. Without a
      // remembered token this is false.
      return fields({ pushToken: masked(fresh), storedToken, matchesFresh: fresh === rememberedToken });
    },
    async devicePushToken() {
      const { type, data } = await library.getDevicePushTokenAsync();
      // Data that is not a string is written as JSON first, because `masked` needs text to cut.
      return `devicePushToken(${type})=${masked(typeof data === 'string' ? data : JSON.stringify(data))}`;
    },
  };
  for (const [name, describe] of Object.entries(steps)) {
    try {
      // The `await` inside the `try` is what lets a rejected step be caught here.
      log.log(await describe());
    } catch (error) {
      log.warn(`${name}: ${errorText(error)}`);
    }
  }
}
