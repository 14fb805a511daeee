/*
 * Turns the addresses of a running local cloud into the environment variables for an app build.
 * The client's id and secret come from the same module as the local authentication, and the
 * mailbox placeholder from the local maker sites. Nothing is read from the process or started
 * here; the caller has to pass the result on.
 */
import { LOCAL_CLIENT } from '../localcloud/authenticationApi';
import { SUPPORT_EMAIL_PLACEHOLDER } from '../localcloud/makerSites';

type CloudAddresses = Record<'api' | 'auth' | 'broker' | 'crashReports' | 'analytics' | 'makerSites', string>;

/** The environment in which the app is built so that it talks to the local cloud, and to nothing else. */
export function localCloudSettings(urls: CloudAddresses): Record<string, string> {
  // Paths are appended with a slash of their own, so `api` and `makerSites` must come without one
  // at the end. `makerSites` must also be absolute, since `new URL` throws otherwise. `hostname`
  // drops the port, which the site addresses keep.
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
    EXPO_PUBLIC_PUSH_PROJECT_ID: 'tavo-mobile',
    EXPO_PUBLIC_BROWSER_PUSH_URL: `${urls.api}/pushes/`,
    EXPO_PUBLIC_BUG_REPORT_FORM_URL: `${urls.makerSites}/surveys/app-bug`,
    EXPO_PUBLIC_NPS_FEEDBACK_URL: `${urls.makerSites}/surveys/feedback`,
    EXPO_PUBLIC_MAKER_WEB_DOMAIN: new URL(urls.makerSites).hostname,
    EXPO_PUBLIC_ORDER_SITE_URL: urls.makerSites,
    EXPO_PUBLIC_VENDORA_SITE_URL: urls.makerSites,
    EXPO_PUBLIC_MAIN_SITE_URL: urls.makerSites,
    EXPO_PUBLIC_HELP_SITE_URL: urls.makerSites,
    EXPO_PUBLIC_SUPPORT_MAILBOX: 'support@maker.example',
    EXPO_PUBLIC_SUPPORT_FORM_EMAIL_PLACEHOLDER: SUPPORT_EMAIL_PLACEHOLDER,
    EXPO_PUBLIC_INTERNAL_EMAIL_SUFFIXES: '@maker.example',
    EXPO_PUBLIC_WELCOME_VIDEO_URL: `${urls.api}/videos/welcome-1.webm`,
    EXPO_PUBLIC_ONBOARDING_VIDEO_URLS: [1, 2, 3].map((page) => `${urls.api}/videos/welcome-${page}.webm`).join(' '),
  };
}
