import { act, fireEvent, screen } from '@testing-library/react-native';

import { AnalyticsEvent, trackEvent } from '../../telemetry/analytics';
import { renderInApp } from '../../ui/testing';
import { INITIAL_BROKER_HEALTH, type NatsBrokerHealth } from './brokerHealth';
import { RealtimeOutageToast, useTellsOfOutage } from './RealtimeOutageToast';

jest.mock('../../telemetry/analytics', () => ({
  ...jest.requireActual<object>('../../telemetry/analytics'),
  trackEvent: jest.fn(),
}));
jest.mock('./NatsBrokerProvider', () => ({
  useNatsBrokerConnection: () => ({ brokerUrl: 'wss://broker.example:8443/ws' }),
  useNatsBrokerHealth: () => mockHealth,
}));

let mockHealth: NatsBrokerHealth = INITIAL_BROKER_HEALTH;
const NOTICE = /^Live printer data is unavailable/;
const OUTAGE: NatsBrokerHealth = {
  ...INITIAL_BROKER_HEALTH,
  state: 'unavailable',
  isRealtimeUnavailable: true,
  failureKind: 'serviceUnavailable',
  outageStartedAt: 1000,
  consecutiveFailures: 4,
};

beforeEach(() => {
  jest.useFakeTimers({ now: 11_000 });
  jest.mocked(trackEvent).mockClear();
});
afterEach(() => jest.useRealTimers());

async function renderNotice() {
  mockHealth = INITIAL_BROKER_HEALTH;
  await renderInApp(<RealtimeOutageToast />);
  return async (health: Partial<NatsBrokerHealth>) => {
    mockHealth = { ...mockHealth, ...health };
    await screen.rerender(<RealtimeOutageToast />);
    await act(() => jest.advanceTimersByTimeAsync(1000));
  };
}

it('tells of an outage until it is over, and counts it once', async () => {
  const see = await renderNotice();
  await see(OUTAGE);
  await see({ consecutiveFailures: 5 });
  expect(screen.getByText(NOTICE)).toBeOnTheScreen();

  await see({ ...INITIAL_BROKER_HEALTH, state: 'connected', everConnected: true });
  expect(screen.queryByText(NOTICE)).toBeNull();
  expect(jest.mocked(trackEvent).mock.calls).toEqual([
    [
      AnalyticsEvent.RealtimeConnectionLost,
      {
        kind: 'serviceUnavailable',
        attempts: 4,
        ms_to_declare: 10_000,
        ever_connected: false,
        broker_host: 'broker.example:8443',
      },
    ],
    [AnalyticsEvent.RealtimeConnectionRestored, { kind: 'serviceUnavailable', attempts: 5, outage_ms: 12_000 }],
  ]);
});

it('stays away once dismissed, until the next outage', async () => {
  const see = await renderNotice();
  await see(OUTAGE);
  await fireEvent(screen.getByTestId('toast'), 'accessibilityAction', { nativeEvent: { actionName: 'activate' } });
  await see({ consecutiveFailures: 5 });
  expect(screen.queryByText(NOTICE)).toBeNull();

  await see(INITIAL_BROKER_HEALTH);
  await see({ ...OUTAGE, outageStartedAt: 50_000 });
  expect(screen.getByText(NOTICE)).toBeOnTheScreen();
});

it('leaves the outage to a screen that tells of it', async () => {
  const Telling = () => {
    useTellsOfOutage(true);
    return <RealtimeOutageToast />;
  };
  mockHealth = { ...OUTAGE, outageStartedAt: 70_000 };
  await renderInApp(<Telling />);
  await act(() => jest.advanceTimersByTimeAsync(1000));
  expect(screen.queryByText(NOTICE)).toBeNull();
});

it('says nothing of the broker while the phone itself is offline', async () => {
  const see = await renderNotice();
  await see(OUTAGE);
  await see({ failureKind: 'offline' });
  expect(screen.queryByText(NOTICE)).toBeNull();
});
