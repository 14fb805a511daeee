/*
 * Runs the analytics module with its config, network, first picture and session replay replaced,
 * and reads what it posts through a faked fetch. The tests share one module instance, one client
 * and one list of posted events, so their order counts: the first queues events while the client
 * is still loading, and the last waits for the Logout that the second one sent.
 */
import { AnalyticsEvent, identifyAnalyticsUser, resetAnalyticsUser, trackEvent } from './analytics';
import { screenCaptureConsentStore } from './screenCaptureConsent';

jest.mock('../config', () => ({
  ...jest.requireActual('../config'),
  AMPLITUDE_API_KEY: '0123456789abcdef0123456789abcdef',
  AMPLITUDE_SERVER_URL: 'https://analytics.test/2/httpapi',
}));
jest.mock('../platform/firstPicture', () => {
  // The client starts timers that would keep the test process alive.
  jest.useFakeTimers({ advanceTimers: true });
  return { afterFirstPicture: (run: () => void) => run() };
});
jest.mock('../platform/network', () => ({
  // Calls the listener at once, so the network context is set before the client loads. The state
  // has no connected field, so the outbox is not woken.
  subscribeNetwork: (listener: (state: unknown) => void) =>
    listener({ type: 'cellular', cellularGeneration: '4g', expensive: true, internetReachable: true }),
}));

/**
 * Jest lifts the mock factories above this line and lets them use outer names that begin with
 * mock. The object is read only when the replay is created, after the client's awaited init, and
 * by then it is assigned.
 */
const mockReplay = {
  name: 'replay',
  type: 'enrichment',
  setup: () => Promise.resolve(),
  execute: (event: unknown) => Promise.resolve(event),
  start: jest.fn(() => Promise.resolve()),
  stop: jest.fn(() => Promise.resolve()),
};
jest.mock('../platform/sessionReplay', () => ({ createSessionReplay: () => mockReplay, replayMaskView: () => null }));

interface PostedEvent {
  event_type: string;
  user_id?: string;
  device_id?: string;
  event_properties?: Record<string, unknown>;
  user_properties?: { $set?: object };
}

const posted: PostedEvent[] = [];
let hearPost = () => {};

/** Waits until the client has posted an event of that type. */
async function sent(type: string): Promise<PostedEvent> {
  // The search comes before the wait, so an event posted earlier is found too. Nothing is awaited
  // between the search and setting hearPost, so no post slips through. There is room for one
  // waiter at a time.
  for (;;) {
    const event = posted.find(({ event_type }) => event_type === type);
    if (event) {
      return event;
    }
    await new Promise<void>((resolve) => {
      hearPost = resolve;
    });
  }
}

beforeAll(() => {
  jest.spyOn(console, 'warn').mockImplementation();
  jest.spyOn(globalThis, 'fetch').mockImplementation(async (_url, init) => {
    const { events } = JSON.parse(String(init?.body)) as { events: PostedEvent[] };
    posted.push(...events);
    hearPost();
    return new Response(JSON.stringify({ code: 200 }));
  });
});

afterAll(() => jest.useRealTimers());

it('adds release and network to every event, also to those from before the client was there', async () => {
  trackEvent(AnalyticsEvent.Login);
  trackEvent(AnalyticsEvent.LiveCamWait, { network_type: 'wifi', serial: 'TC-1' });
  // Id 0 is a real account, as only null and undefined count as nobody. The name is 'Jo ' trimmed
  // to 'Jo'.
  identifyAnalyticsUser({ id: 0, username: 'jo', email: '', first_name: 'Jo', last_name: '' });

  expect((await sent('Login')).event_properties).toMatchObject({
    update_id: expect.any(String),
    update_channel: expect.any(String),
    network_type: 'cellular',
    cellular_generation: '4g',
    is_connection_expensive: true,
    is_internet_reachable: true,
  });
  expect((await sent('Live Cam Wait')).event_properties).toMatchObject({ network_type: 'wifi', serial: 'TC-1' });
  expect(await sent('$identify')).toMatchObject({
    user_id: '0',
    user_properties: { $set: { username: 'jo', name: 'Jo' } },
  });
});

it('keeps apart who signed out, who comes after him, and their devices', async () => {
  // sent returns the first event of a type, so the Login of the test before would otherwise be
  // taken for the one below.
  posted.length = 0;
  trackEvent(AnalyticsEvent.ScreenView);
  identifyAnalyticsUser({ id: 7, username: 'sam' });
  trackEvent(AnalyticsEvent.Logout);
  resetAnalyticsUser();
  trackEvent(AnalyticsEvent.SignUp);
  // The first reset found user 7 and gave the client a new device id. This one finds nobody to
  // forget, so Sign Up and Login share a device.
  resetAnalyticsUser();
  trackEvent(AnalyticsEvent.Login);

  const { device_id } = await sent('Screen View');
  expect(await sent('Logout')).toMatchObject({ user_id: '7', device_id });
  expect(await sent('$identify')).toMatchObject({ user_id: '7', user_properties: { $set: { username: 'sam' } } });
  const signUp = await sent('Sign Up');
  expect(signUp.user_id).toBeUndefined();
  expect(signUp.device_id).not.toBe(device_id);
  expect((await sent('Login')).device_id).toBe(signUp.device_id);
});

it('records the screen only while the user agrees', async () => {
  await sent('Logout');
  const calls = () => [mockReplay.start.mock.calls.length, mockReplay.stop.mock.calls.length];
  // Logout goes out only after the replay is set up. Without consent that has called stop once and
  // start not at all.
  expect(calls()).toEqual([0, 1]);
  await screenCaptureConsentStore.init();
  // The result is not awaited: the replay has been switched by the time set returns.
  void screenCaptureConsentStore.set(true);
  expect(calls()).toEqual([1, 1]);
  void screenCaptureConsentStore.set(false);
  expect(calls()).toEqual([1, 2]);
});
