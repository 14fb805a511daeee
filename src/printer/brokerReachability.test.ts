/*
 * Pins down how port answers become a reachability result, and when the watcher probes, reports
 * and stops. The cases go from the pure steps (targets, answers, connection health) to the timed
 * watcher, which runs on fake timers with a hand-made connection. Probes are passed in as
 * functions, so no network is touched.
 */
import { INITIAL_BROKER_HEALTH, type NatsBrokerHealth } from '../realtime/broker/brokerHealth';
import { trackEvent } from '../telemetry/analytics';
import {
  brokerProbeTargets,
  isNatsConnectBlocked,
  type PortProbe,
  probeNatsReachability,
  watchNatsReachability,
} from './brokerReachability';

// The rest of the module stays real, so the expectations below see the true event name.
jest.mock('../telemetry/analytics', () => ({ ...jest.requireActual('../telemetry/analytics'), trackEvent: jest.fn() }));

// The last case names the port that is probed anyway, and it must appear once.
test.each([
  ['wss://broker.example', [443, 7422]],
  ['ws://broker.example/path', [80, 7422]],
  ['wss://broker.example:8443', [8443, 7422]],
  ['wss://broker.example:7422', [7422]],
])('probes the ports of %s', (url, ports) => {
  expect(brokerProbeTargets(url)).toEqual({ host: 'broker.example', ports });
});

// The probe would answer true for any port, so `unknown` can come only from the missing host.
test.each(['', 'broker', 'wss://'])('has nothing to probe for "%s"', async (url) => {
  expect(await probeNatsReachability(url, async () => true)).toEqual({ kind: 'unknown' });
});

/**
 * A port that is not listed answers null, as if it could not be probed.
 */
const probeThatSays =
  (answers: Record<number, boolean | null>): PortProbe =>
  async (_host, port) =>
    answers[port] ?? null;

// In the last case a single null outweighs the blocked port: partial knowledge gives no verdict.
test.each([
  [{ 443: true, 7422: true }, { kind: 'reachable' }],
  [
    { 443: false, 7422: true },
    { kind: 'blocked', blockedPorts: [443] },
  ],
  [
    { 443: false, 7422: false },
    { kind: 'blocked', blockedPorts: [443, 7422] },
  ],
  [{ 443: false, 7422: null }, { kind: 'unknown' }],
])('answers of %p mean %p', async (answers, result) => {
  expect(await probeNatsReachability('wss://broker.example', probeThatSays(answers))).toEqual(result);
});

test('cannot tell when a probe fails', async () => {
  expect(await probeNatsReachability('wss://broker.example', async () => Promise.reject(new Error()))).toEqual({
    kind: 'unknown',
  });
});

// Both conditions have to hold: not connected, and a failure kind that points to the network.
test.each([
  ['unavailable', 'timeout', true],
  ['connecting', 'unreachable', true],
  ['disconnected', 'offline', true],
  ['connected', 'timeout', false],
  ['unavailable', 'authRejected', false],
  ['disconnected', null, false],
] as const)('%s after a failure of kind %p is blocked: %p', (state, failureKind, isBlocked) => {
  expect(isNatsConnectBlocked({ ...INITIAL_BROKER_HEALTH, state, failureKind })).toBe(isBlocked);
});

describe('while a printer is offline', () => {
  beforeEach(() => jest.useFakeTimers());
  afterEach(() => jest.useRealTimers());

  // The promise never settles, so the deadline decides. Both ports wait side by side, which is why
  // 7000 ms covers the two of them.
  test('counts a silent port as blocked', async () => {
    const result = probeNatsReachability('wss://broker.example', () => new Promise(() => {}));
    await jest.advanceTimersByTimeAsync(7000);
    expect(await result).toEqual({ kind: 'blocked', blockedPorts: [443, 7422] });
  });

  test('probes on, and reports each new outcome once', async () => {
    let health: NatsBrokerHealth = { ...INITIAL_BROKER_HEALTH, state: 'unavailable', failureKind: 'timeout' };
    let tellHealth = () => {};
    const connection = {
      brokerUrl: 'wss://broker.example',
      getHealth: () => health,
      onHealthChange(listener: () => void) {
        tellHealth = listener;
        return () => {
          tellHealth = () => {};
        };
      },
    };
    const onResult = jest.fn();
    const stop = watchNatsReachability('A', connection, onResult, probeThatSays({ 443: false, 7422: true }));
    // Probes run at 0, 30 and 60 seconds, which makes three results. Their outcome is the same, so
    // one event is tracked; its duration is 0 because the fake clock stands still while the probe
    // answers.
    await jest.advanceTimersByTimeAsync(60_000);
    expect(onResult).toHaveBeenCalledTimes(3);
    expect(jest.mocked(trackEvent).mock.calls).toEqual([
      [
        'printer_reachability_checked',
        {
          serial: 'A',
          outcome: 'blocked',
          blocked_ports: [443],
          duration_ms: 0,
          nats_state: 'unavailable',
          nats_failure_kind: 'timeout',
          nats_connect_blocked: true,
        },
      ],
    ]);

    // The ports stay as they were, but this failure kind no longer counts as a blocked connection.
    // The changed verdict is tracked at once, without a new probe.
    health = { ...health, failureKind: 'authRejected' };
    tellHealth();
    expect(trackEvent).toHaveBeenCalledTimes(2);
    stop();
    await jest.advanceTimersByTimeAsync(60_000);
    expect(onResult).toHaveBeenCalledTimes(3);
  });
});
