import { LOCAL_CLIENT } from '../localcloud/authenticationApi';

type CloudAddresses = { api: string; auth: string; broker: string; crashReports: string; analytics: string };

/** The environment in which the app is built so that it talks to the local cloud, and to nothing else. */
export function localCloudSettings(urls: CloudAddresses): Record<string, string> {
  return {
    EXPO_NO_DOTENV: '1',
    EXPO_NO_TELEMETRY: '1',
    EXPO_OFFLINE: '1',
    EXPO_PUBLIC_API_BASE: urls.api,
    EXPO_PUBLIC_AUTH_BASE: urls.auth,
    EXPO_PUBLIC_CLIENT_ID: LOCAL_CLIENT.id,
    EXPO_PUBLIC_CLIENT_SECRET: LOCAL_CLIENT.secret,
    EXPO_PUBLIC_NATS_BROKER_URL: urls.broker,
    EXPO_PUBLIC_SENTRY_DSN: urls.crashReports,
    EXPO_PUBLIC_AMPLITUDE_API_KEY: '0'.repeat(32),
    EXPO_PUBLIC_AMPLITUDE_SERVER_URL: urls.analytics,
    EXPO_PUBLIC_BUG_REPORT_FORM_URL: `${urls.api}/surveys/app-bug`,
    EXPO_PUBLIC_ONBOARDING_VIDEO_URLS: [1, 2, 3].map((page) => `${urls.api}/videos/welcome-${page}.webm`).join(' '),
  };
}
