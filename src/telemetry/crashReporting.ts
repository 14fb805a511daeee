/*
 * Configures the Sentry client and gives the app functions that hand work to it. With a DSN set,
 * importing the module requests the client, `start` initialises it, and only then does
 * `crashClient` receive it; `withClient` runs its actions through that holder. Whatever depends on
 * the moment of the call, such as a timestamp, the account comparison or the session tag, is
 * therefore worked out before `withClient` is entered. Breadcrumbs go through `beforeBreadcrumb`,
 * and finished events through `filterBreadcrumbs`.
 */
import type { Breadcrumb, SeverityLevel } from '@sentry/react-native';
import type { ComponentType } from 'react';
import { AppState } from 'react-native';

import { SENTRY_DSN } from '../config';
import { loadCrashClient } from '../platform/crashClient';
import type { CrashClient } from '../platform/crashClientTypes';
import { AnalyticsEvent } from './analyticsEvents';
import { type DebugLogEntry, type DebugLogLevel, setDebugLogSink } from './appLog';
import { isNoisyBreadcrumb, scrubBreadcrumb } from './breadcrumbs';
import { deliverFeedback } from './deliverFeedback';
import { endSpanListeners } from './endSpanListeners';
import { heapStatistics } from './heapStatistics';
import { PrivacyMask } from './PrivacyMask';
import { hasScreenCaptureConsent } from './screenCaptureConsent';
import { scrubEnvelope } from './scrubEnvelope';
import { titledError } from './titledError';
import { createUntilLoaded } from './untilLoaded';

export type CrashLevel = SeverityLevel;

/** The signed-in account, as far as telemetry names it. */
export interface TelemetryUser {
  id?: number | string | null;
  username?: string | null;
  email?: string | null;
  first_name?: string | null;
  last_name?: string | null;
}

/** The printer on screen. */
interface PrinterScope {
  serial: string;
  type: string | null;
  firmware: string | null;
  state: string;
  source: 'skyhub' | 'nats' | 'none';
}

/**
 * These three types are derived from the client's own signatures, so a change there shows up here
 * as a type error.
 */
type CaptureContext = Parameters<CrashClient['captureException']>[1];
type NavigationIntegration = ReturnType<CrashClient['reactNavigationIntegration']>;
type NavigationContainer = Parameters<NavigationIntegration['registerNavigationContainer']>[0];

/**
 * When this is false, `withClient` drops its action and the block at the end of the module
 * registers nothing.
 */
const enabled = SENTRY_DSN !== '';
const crashClient = createUntilLoaded<CrashClient>();
/**
 * Stays null until `start` has run, so readers must look at it inside a `withClient` action and
 * not before.
 */
let navigationIntegration: NavigationIntegration | null = null;
let analyticsSessionId: string | undefined;
/**
 * Outlives `clearSentryUser`, which leaves it alone, so that the next sign-in can still be
 * compared with the account before it.
 */
let lastUserId: string | undefined;

/** Runs with the configured client; never without a DSN. */
function withClient(action: (client: CrashClient) => void): void {
  if (enabled) {
    crashClient.use(action);
  }
}

/** The crash reporter, as the app uses it. Everything can be called at any time, also when reporting is off. */
export const Sentry = {
  /**
   * Reports what fails while the root component draws. Where the client comes only after the first picture, its
   * handlers for uncaught errors see that too.
   */
  wrap<Props extends Record<string, unknown>>(Root: ComponentType<Props>): ComponentType<Props> {
    // The caller needs a component at once, so this asks for the current client instead of going
    // through `withClient`.
    return crashClient.current()?.wrap(Root) ?? Root;
  },

  addBreadcrumb(breadcrumb: Breadcrumb): void {
    // The time is taken here and not inside the action, which may run later. The spread comes
    // second, so a timestamp the caller gives wins, as with the entries from `forwardDebugLog`.
    // Sentry counts in seconds, hence the division.
    const dated = { timestamp: Date.now() / 1000, ...breadcrumb };
    withClient((client) => client.addBreadcrumb(dated));
  },

  captureException(error: unknown, context?: CaptureContext): void {
    withClient((client) => void client.captureException(error, context));
  },

  /** Sends one structured line, outside any report. */
  logInfo(message: string, attributes: Record<string, string | number | boolean>): void {
    withClient((client) => client.logger.info(message, attributes));
  },

  /** Sends what the user wrote. False when it did not get away. */
  async captureFeedback(feedback: Parameters<CrashClient['captureFeedback']>[0]): Promise<boolean> {
    // Without a client the answer is false straight away and the feedback is not kept for later.
    // With one, `deliverFeedback` may take up to its timeout of 10 seconds to answer.
    const client = crashClient.current();
    return client !== null && deliverFeedback(client, feedback);
  },

  Mask: PrivacyMask,
};

export const reactNavigationIntegration = {
  registerNavigationContainer(container: NavigationContainer): void {
    // The variable is read when the action runs, by which time `start` has filled it; reading it
    // outside would find null during startup.
    withClient(() => navigationIntegration?.registerNavigationContainer(container));
  },
};

export function setSentryUser({ id, username, email, first_name, last_name }: TelemetryUser): void {
  // Ids are compared as strings, so 7 and '7' count as the same account.
  const userId = id === null || id === undefined ? undefined : String(id);
  // Must be worked out before `lastUserId` is overwritten on the next line. After account 7,
  // signing in as 8 gives true; the first sign-in of the process gives false, because there is
  // nothing to compare with.
  const otherAccount = lastUserId !== undefined && userId !== lastUserId;
  lastUserId = userId;
  withClient((client) => {
    if (otherAccount) {
      // Breadcrumbs left by the previous account would otherwise be attached to reports of the new
      // one.
      client.getIsolationScope().clearBreadcrumbs();
    }
    client.setUser({ id: userId, username: username ?? undefined, email: email ?? undefined });
    client.setContext('user_profile', { first_name, last_name });
  });
}

export function clearSentryUser(): void {
  withClient((client) => {
    client.setUser(null);
    client.setContext('user_profile', null);
  });
}

export function setSentryPrinterScope(scope: PrinterScope | null): void {
  // A null scope sets all five tags to undefined, so that later reports do not carry the values of
  // a printer that is no longer on screen.
  withClient((client) =>
    client.setTags({
      'printer.serial': scope?.serial,
      'printer.type': scope?.type ?? undefined,
      'printer.firmware': scope?.firmware ?? undefined,
      'printer.state': scope?.state,
      'printer.source': scope?.source,
    }),
  );
}

export function setSentryAnalyticsSessionId(sessionId?: number | string | null): void {
  // Only null and undefined mean no session; a session id of 0 becomes '0'.
  analyticsSessionId = sessionId === null || sessionId === undefined ? undefined : String(sessionId);
  // The constant fixes the value of this call, whereas the module variable may have changed by the
  // time the action runs.
  const tag = analyticsSessionId;
  withClient((client) => client.setTag('amplitude_session_id', tag));
}

/** Events whose time line helps to understand a crash report. */
const SENTRY_LOGGED_EVENTS: ReadonlySet<string> = new Set([
  AnalyticsEvent.LiveCamWait,
  AnalyticsEvent.LiveCamVisit,
  AnalyticsEvent.LiveCamSnapshot,
  AnalyticsEvent.PrinterPhotoLoad,
  AnalyticsEvent.PrintSnapshotLoad,
  AnalyticsEvent.TimelapseLoad,
  AnalyticsEvent.PrinterPhotoRequested,
  AnalyticsEvent.PrinterPhotoSucceeded,
  AnalyticsEvent.PrinterPhotoFailed,
  AnalyticsEvent.RealtimeConnectionLost,
  AnalyticsEvent.RealtimeConnectionRestored,
]);

/**
 * Looked up only after the check against `SENTRY_LOGGED_EVENTS`, so a name has to be in both sets
 * to raise a warning.
 */
const SENTRY_WARNING_EVENTS: ReadonlySet<string> = new Set([AnalyticsEvent.RealtimeConnectionLost]);

/**
 * Sends a listed event as a structured log line, and a warning event as a captured exception too.
 * Names outside `SENTRY_LOGGED_EVENTS` are dropped before any work is done on their properties.
 */
export function mirrorAnalyticsEvent(name: string, properties?: Readonly<Record<string, unknown>>): void {
  if (!SENTRY_LOGGED_EVENTS.has(name)) {
    return;
  }
  const attributes = sentryLogAttributes(properties);
  const session = analyticsSessionId === undefined ? {} : { amplitude_session_id: analyticsSessionId };
  // The session is spread last, so it replaces a property of the same name.
  withClient((client) => client.logger.info(name, { ...attributes, ...session }));
  if (SENTRY_WARNING_EVENTS.has(name)) {
    // The fingerprint holds only the event name, so all occurrences form one issue whatever their
    // properties are.
    Sentry.captureException(titledError('AnalyticsEvent', name), {
      level: 'warning',
      fingerprint: [name],
      extra: attributes,
    });
  }
}

/**
 * Flattens properties to the value types a log line accepts. Null, undefined, NaN and the
 * infinities are left out, and objects become JSON: { a: 1, b: NaN, c: { d: 2 } } gives { a: 1, c:
 * '{"d":2}' }.
 */
export function sentryLogAttributes(
  properties: Readonly<Record<string, unknown>> = {},
): Record<string, string | number | boolean> {
  const attributes: Record<string, string | number | boolean> = {};
  for (const [name, value] of Object.entries(properties)) {
    if (typeof value === 'string' || typeof value === 'boolean') {
      attributes[name] = value;
    } else if (typeof value === 'number') {
      if (Number.isFinite(value)) {
        attributes[name] = value;
      }
    } else if (value !== null && value !== undefined) {
      attributes[name] = JSON.stringify(value);
    }
  }
  return attributes;
}

const BREADCRUMB_LEVEL: Record<DebugLogLevel, CrashLevel> = { log: 'info', warn: 'warning', error: 'error' };
/**
 * Doubles as the filter for `forwardDebugLog`: lines under a tag without an entry here do not
 * become breadcrumbs.
 */
const BREADCRUMB_CATEGORY: Readonly<Record<string, string | undefined>> = { NATS: 'nats', WEBRTC: 'webrtc' };

function forwardDebugLog({ tag, message, level, ts }: DebugLogEntry): void {
  const category = BREADCRUMB_CATEGORY[tag];
  if (category) {
    // Log entries carry milliseconds and breadcrumbs seconds, so 1500 becomes 1.5.
    Sentry.addBreadcrumb({ category, message, level: BREADCRUMB_LEVEL[level], timestamp: ts / 1000 });
  }
}

function reportMemoryWarning(): void {
  // Null where the engine gives no figures; the spread below then adds no `data` key at all.
  const data = heapStatistics();
  Sentry.addBreadcrumb({
    category: 'device.memory',
    message: 'memory warning',
    level: 'warning',
    ...(data && { data }),
  });
}

/** Decides over every breadcrumb of the process, also those that the client records by itself. */
function beforeBreadcrumb(breadcrumb: Breadcrumb): Breadcrumb | null {
  if (isNoisyBreadcrumb(breadcrumb)) {
    return null;
  }
  const scrubbed = scrubBreadcrumb(breadcrumb);
  // Heap figures are read only for navigation breadcrumbs, which leaves a trace of memory use from
  // screen to screen.
  const heap = scrubbed.category === 'navigation' ? heapStatistics() : null;
  return heap ? { ...scrubbed, data: { ...scrubbed.data, ...heap } } : scrubbed;
}

/** The phone's own part of the client adds breadcrumbs that have not passed `beforeBreadcrumb`. */
function filterBreadcrumbs<Event extends { breadcrumbs?: Breadcrumb[] }>(event: Event): Event {
  if (event.breadcrumbs) {
    // Breadcrumbs that did pass `beforeBreadcrumb` are scrubbed a second time here, so
    // `scrubBreadcrumb` has to cope with its own output.
    event.breadcrumbs = event.breadcrumbs.filter((breadcrumb) => !isNoisyBreadcrumb(breadcrumb)).map(scrubBreadcrumb);
  }
  return event;
}

function start(client: CrashClient): void {
  const navigation = client.reactNavigationIntegration({ enableTimeToInitialDisplay: true });
  // Set before the client reaches `crashClient`, because the action in
  // `registerNavigationContainer` relies on it.
  navigationIntegration = navigation;
  client.init({
    dsn: SENTRY_DSN,
    tracesSampleRate: 1,
    profilesSampleRate: 1,
    attachScreenshot: false,
    beforeScreenshot: hasScreenCaptureConsent,
    attachViewHierarchy: true,
    maxBreadcrumbs: 200,
    enableLogs: true,
    // Console lines stay on the device: they are written for developers.
    integrations: (defaults) => [...defaults.filter(({ name }) => name !== 'ConsoleLogs'), navigation],
    beforeBreadcrumb,
    beforeSend: filterBreadcrumbs,
    beforeSendTransaction: filterBreadcrumbs,
  });
  // `getClient` has a client to return only after `init`, so the envelope hook cannot be attached
  // earlier.
  const running = client.getClient();
  running?.on('beforeEnvelope', scrubEnvelope);
  // Comes after `init` on purpose: listeners the integrations have added by now are permanent, and
  // only later ones are subject to removal.
  if (running) endSpanListeners(running);
}

if (enabled) {
  loadCrashClient((client) => {
    // Has to precede `load`, otherwise actions would reach a client that is not initialised yet.
    start(client);
    crashClient.load(client);
  });
  setDebugLogSink(forwardDebugLog);
  AppState.addEventListener('memoryWarning', reportMemoryWarning);
}
