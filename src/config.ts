// Expo puts a setting into the bundle only where its name is written out in full after `process.env.`.

function text(value: string | undefined, fallback = ''): string {
  return value?.trim() || fallback;
}

function flag(value: string | undefined): boolean {
  return value?.trim() === 'true';
}

function list(value: string | undefined): string[] {
  return text(value)
    .split(/[\s,]+/)
    .filter(Boolean);
}

export const API_BASE = text(process.env.EXPO_PUBLIC_API_BASE);
export const AUTH_BASE = text(process.env.EXPO_PUBLIC_AUTH_BASE);
export const CLIENT_ID = text(process.env.EXPO_PUBLIC_CLIENT_ID);
export const CLIENT_SECRET = text(process.env.EXPO_PUBLIC_CLIENT_SECRET);
export const API_REQUEST_TIMEOUT_MS = 20_000;

/** Empty switches every realtime feature off. */
export const NATS_BROKER_URL = text(process.env.EXPO_PUBLIC_NATS_BROKER_URL);
/** Empty means the broker's default domain, so only a missing setting takes the usual prefix. */
export const JETSTREAM_DOMAIN_PREFIX = process.env.EXPO_PUBLIC_JETSTREAM_DOMAIN_PREFIX?.trim() ?? 'prod-';
export const NATS_SKIP_AUTHENTICATION = flag(process.env.EXPO_PUBLIC_NATS_SKIP_AUTHENTICATION);
export const NATS_DEBUG = flag(process.env.EXPO_PUBLIC_NATS_DEBUG);
export const MAX_CONCURRENT_STATUS_SUBSCRIPTIONS = 5;

/** Empty switches crash reporting off. */
export const SENTRY_DSN = text(process.env.EXPO_PUBLIC_SENTRY_DSN);
/** Empty switches product analytics off. */
export const AMPLITUDE_API_KEY = text(process.env.EXPO_PUBLIC_AMPLITUDE_API_KEY);
/** Empty means the service's own address. */
export const AMPLITUDE_SERVER_URL = text(process.env.EXPO_PUBLIC_AMPLITUDE_SERVER_URL);
export const DEBUG_CONSOLE_LEVEL = text(process.env.EXPO_PUBLIC_DEBUG_CONSOLE_LEVEL, 'warn');
/** Ends of e-mail addresses whose owners work for the maker. */
export const INTERNAL_EMAIL_SUFFIXES: readonly string[] = list(process.env.EXPO_PUBLIC_INTERNAL_EMAIL_SUFFIXES);

export const PUSH_PROJECT_ID = text(process.env.EXPO_PUBLIC_PUSH_PROJECT_ID);
/** The local cloud's push service. Empty means that a browser gets no push messages. */
export const BROWSER_PUSH_URL = text(process.env.EXPO_PUBLIC_BROWSER_PUSH_URL);

export const WELCOME_VIDEO_URL = text(process.env.EXPO_PUBLIC_WELCOME_VIDEO_URL);
/** One video for each of the three welcome pages, in page order. */
export const ONBOARDING_VIDEO_URLS: readonly string[] = list(process.env.EXPO_PUBLIC_ONBOARDING_VIDEO_URLS);

/** The maker's web origin whose links open the app. */
export const DEEP_LINK_WEB_ORIGIN = text(process.env.EXPO_PUBLIC_DEEP_LINK_WEB_ORIGIN);
/** The domain whose pages the in-app browser trusts with the user's web session. */
export const MAKER_WEB_DOMAIN = text(process.env.EXPO_PUBLIC_MAKER_WEB_DOMAIN);
export const PRIVACY_POLICY_URL = text(process.env.EXPO_PUBLIC_PRIVACY_POLICY_URL);
export const NPS_FEEDBACK_URL = text(process.env.EXPO_PUBLIC_NPS_FEEDBACK_URL);
export const BUG_REPORT_FORM_URL = text(process.env.EXPO_PUBLIC_BUG_REPORT_FORM_URL);
/** Where the user orders, and where his data is kept. The pages of a site that is not named are not offered. */
export const ORDER_SITE_URL = text(process.env.EXPO_PUBLIC_ORDER_SITE_URL);
export const VENDORA_SITE_URL = text(process.env.EXPO_PUBLIC_VENDORA_SITE_URL);
export const MAIN_SITE_URL = text(process.env.EXPO_PUBLIC_MAIN_SITE_URL);
export const HELP_SITE_URL = text(process.env.EXPO_PUBLIC_HELP_SITE_URL);
/** The e-mail address of the support. */
export const SUPPORT_MAILBOX = text(process.env.EXPO_PUBLIC_SUPPORT_MAILBOX);
/** The example address in the support form's e-mail field, by which the app finds that field. */
export const SUPPORT_FORM_EMAIL_PLACEHOLDER = text(process.env.EXPO_PUBLIC_SUPPORT_FORM_EMAIL_PLACEHOLDER);
