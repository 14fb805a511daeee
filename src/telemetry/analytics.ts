import { AMPLITUDE_API_KEY, AMPLITUDE_SERVER_URL } from '../config';
import { loadAnalyticsClient } from '../platform/analyticsClient';
import type { AnalyticsClient } from '../platform/analyticsClientTypes';
import { type NetworkState, subscribeNetwork } from '../platform/network';
import { releaseInfo } from '../platform/releaseInfo';
import { createSessionReplay } from '../platform/sessionReplay';
import { isPastSpeaking } from '../session/sessionGate';
import { AnalyticsEvent, type AnalyticsEventName } from './analyticsEvents';
import { createAnalyticsOutbox } from './analyticsOutbox';
import { mirrorAnalyticsEvent, setSentryAnalyticsSessionId, type TelemetryUser } from './crashReporting';
import { canCaptureScreen, screenCaptureConsentStore } from './screenCaptureConsent';
import { recordAnalyticsEvent } from './stats';
import { createUntilLoaded } from './untilLoaded';

export { AnalyticsEvent };

export type EventProperties = Readonly<Record<string, unknown>>;

const REPLAY_SAMPLE_RATE = 0.25;

const enabled = AMPLITUDE_API_KEY !== '';
const analyticsClient = createUntilLoaded<AnalyticsClient>();
const outbox = createAnalyticsOutbox();
let networkContext: EventProperties = {};
let linkedSessionId: number | undefined;
let userId: string | undefined;

/** Every event of the app goes through here, once. It is counted for the diagnostics even when analytics is off. */
export function trackEvent(name: AnalyticsEventName, properties?: EventProperties): void {
  if (isPastSpeaking()) return;
  recordAnalyticsEvent(name, properties);
  mirrorAnalyticsEvent(name, properties);
  send(name, properties);
}

export function trackScreenView(screen: string): void {
  recordAnalyticsEvent(AnalyticsEvent.ScreenView, { screen });
  send(AnalyticsEvent.ScreenView, { screen });
}

export function identifyAnalyticsUser({ id, username, email, first_name, last_name }: TelemetryUser): void {
  const name = `${first_name ?? ''} ${last_name ?? ''}`.trim();
  userId = id === null || id === undefined ? undefined : String(id);
  const identifiedId = userId;
  const originOf = noteOrigin();
  withClient((client) => {
    if (identifiedId !== undefined) {
      client.setUserId(identifiedId);
    }
    const identity = new client.Identify();
    for (const [property, value] of Object.entries({ username, email, name })) {
      if (value) {
        identity.set(property, value);
      }
    }
    client.identify(identity, originOf(client));
  });
}

/** Also forgets who was signed in when the app ran last; without anybody to forget, the device stays the same one. */
export function resetAnalyticsUser(): void {
  userId = undefined;
  withClient((client) => {
    if (client.getUserId() !== undefined) {
      client.reset();
    }
  });
}

function withClient(action: (client: AnalyticsClient) => void): void {
  if (enabled) {
    analyticsClient.use(action);
  }
}

function send(name: AnalyticsEventName, properties?: EventProperties): void {
  const originOf = noteOrigin();
  withClient((client) => void client.track(name, properties && { ...properties }, originOf(client)));
}

/**
 * The client by itself would take the time, the user and the device of the moment in which it gets to the event. By then
 * somebody else can be signed in, or nobody.
 */
function noteOrigin() {
  const noted = { time: Date.now(), user_id: userId };
  return (client: AnalyticsClient) => ({ ...noted, device_id: client.getDeviceId() });
}

function toNetworkContext(state: NetworkState): EventProperties {
  return {
    network_type: state.type,
    cellular_generation: state.cellularGeneration,
    is_connection_expensive: state.expensive,
    is_internet_reachable: state.internetReachable,
  };
}

/** Lets a crash report and the analytics session it happened in be found from each other. */
function linkSession(sessionId: number | undefined): void {
  if (sessionId !== linkedSessionId) {
    linkedSessionId = sessionId;
    setSentryAnalyticsSessionId(sessionId);
  }
}

/** Adds properties to every event; those that the event brings itself win. */
function contextPlugin(name: string, context: () => EventProperties) {
  return {
    name,
    type: 'enrichment' as const,
    execute: async <Event extends { event_properties?: object }>(event: Event): Promise<Event> => ({
      ...event,
      event_properties: { ...context(), ...event.event_properties },
    }),
  };
}

async function start(client: AnalyticsClient): Promise<void> {
  const release = releaseInfo();
  await client.init(AMPLITUDE_API_KEY, undefined, {
    trackingSessionEvents: true,
    minIdLength: 1,
    // What is recorded is decided here, not by a setting of the service.
    remoteConfig: { fetchRemoteConfig: false },
    // In a browser it would send the address of the page that led here.
    attribution: { disabled: true },
    ...(AMPLITUDE_SERVER_URL && { serverUrl: AMPLITUDE_SERVER_URL }),
    // The outbox keeps what waits, also without a network; the client hands over at once.
    transportProvider: outbox.transport,
    storageProvider: undefined,
    flushIntervalMillis: 100,
    offline: null,
  }).promise;
  await client.add(contextPlugin('release-context', () => release)).promise;
  await client.add(contextPlugin('network-context', () => networkContext)).promise;
  await client.add({
    name: 'sentry-session-link',
    type: 'enrichment',
    execute: async (event) => {
      linkSession(event.session_id);
      return event;
    },
  }).promise;
  linkSession(client.getSessionId());
  await startReplay(client);
}

async function startReplay(client: AnalyticsClient): Promise<void> {
  const replay = createSessionReplay(REPLAY_SAMPLE_RATE);
  if (!replay) {
    return;
  }
  await client.add(replay).promise;
  const apply = (allowed: boolean) => void (allowed ? replay.start() : replay.stop());
  apply(canCaptureScreen(screenCaptureConsentStore.getState()));
  screenCaptureConsentStore.subscribe((state, previous) => {
    if (canCaptureScreen(state) !== canCaptureScreen(previous)) {
      apply(canCaptureScreen(state));
    }
  });
}

async function load(client: AnalyticsClient): Promise<void> {
  try {
    await start(client);
  } catch {
    // Without its plugins the client still counts.
  }
  analyticsClient.load(client);
}

if (enabled) {
  subscribeNetwork((state) => {
    networkContext = toNetworkContext(state);
    if (state.connected) outbox.wake();
  });
  loadAnalyticsClient((client) => void load(client));
}
