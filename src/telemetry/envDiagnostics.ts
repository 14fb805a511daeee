/*
 * Lists the platform and build settings as key and value pairs, and joins them into the text that
 * heads the exported report. Addresses pass through `scrubText`, since a URL can carry
 * credentials.
 */
import { Platform } from 'react-native';

import {
  API_BASE,
  AUTH_BASE,
  CLIENT_ID,
  CLIENT_SECRET,
  JETSTREAM_DOMAIN_PREFIX,
  NATS_BROKER_URL,
  NATS_SKIP_AUTHENTICATION,
  SENTRY_DSN,
} from '../config';
import { scrubText } from './scrub';
import type { PropertyPair } from './statsFormat';

/**
 * Gives away neither the value nor its length, so a new secret setting belongs behind this.
 */
const presence = (setting: string) => (setting ? 'set' : 'unset');

/** How the app was built. Of secrets it tells only whether they are there. */
export function getEnvDiagnostics(): PropertyPair[] {
  return [
    { key: 'platform', value: [Platform.OS, Platform.Version].filter(Boolean).join(' ') },
    { key: '__DEV__', value: String(__DEV__) },
    { key: 'API_BASE', value: scrubText(API_BASE) },
    { key: 'AUTH_BASE', value: scrubText(AUTH_BASE) },
    { key: 'NATS_BROKER_URL', value: scrubText(NATS_BROKER_URL) || '(empty)' },
    { key: 'NATS_SKIP_AUTHENTICATION', value: String(NATS_SKIP_AUTHENTICATION) },
    { key: 'JETSTREAM_DOMAIN_PREFIX', value: JETSTREAM_DOMAIN_PREFIX || '(empty)' },
    { key: 'SENTRY_DSN', value: presence(SENTRY_DSN) },
    { key: 'CLIENT_ID', value: presence(CLIENT_ID) },
    { key: 'CLIENT_SECRET', value: presence(CLIENT_SECRET) },
  ];
}

export function formatEnvDiagnostics(): string {
  // One setting per line; `formatDebugLogExport` adds this text without scrubbing it again, so
  // values must be fit to share here.
  return getEnvDiagnostics()
    .map(({ key, value }) => `${key}: ${value}`)
    .join('\n');
}
