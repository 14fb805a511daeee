/*
 * Finds out whether the phone's network lets the app reach the broker, by trying ports and
 * combining the answers with the connection's own health. The broker URL is turned into a host and
 * ports, the ports are probed in parallel under a deadline, and the answers are folded into one
 * result. The watcher repeats this on an interval, hands each result to its caller, and logs and
 * tracks it when the outcome differs from the last one reported.
 */
import { inTime } from '../lib/inTime';
import { tryParseUrl } from '../lib/tryParseUrl';
import type { NatsBrokerConnection } from '../realtime/broker/brokerConnection';
import type { NatsBrokerHealth } from '../realtime/broker/brokerHealth';
import type { ConnectFailureKind } from '../realtime/broker/connectFailure';
import { AnalyticsEvent, trackEvent } from '../telemetry/analytics';
import { natsLog } from '../telemetry/appLog';

/** Whether the phone's network lets the app through to the broker. */
export type ReachabilityResult =
  | { readonly kind: 'reachable' }
  | { readonly kind: 'blocked'; readonly blockedPorts: readonly number[] }
  | { readonly kind: 'unknown' };

/** Null when the phone cannot probe. */
export type PortProbe = (host: string, port: number, timeoutMs: number) => Promise<boolean | null>;

const NATS_LEAFNODE_PORT = 7422;

/**
 * The probe is asked to finish within this time; the deadline below is enforced here and lies 2
 * seconds later, so a probe that keeps to its timeout can still give its own answer.
 */
const PORT_TIMEOUT_MS = 5000;
const PORT_DEADLINE_MS = 7000;
/**
 * Longer than the port deadline, so one round has its answers before the next begins.
 */
const REPEAT_MS = 30_000;

/**
 * Null is in the type so that a health without a failure can be looked up; it is not in the set
 * and therefore counts as not blocked.
 */
const BLOCKED_NETWORK_FAILURES: ReadonlySet<ConnectFailureKind | null> = new Set(['offline', 'unreachable', 'timeout']);

export function isNatsConnectBlocked({ state, failureKind }: NatsBrokerHealth): boolean {
  return state !== 'connected' && BLOCKED_NETWORK_FAILURES.has(failureKind);
}

export function brokerProbeTargets(brokerUrl: string): { host: string; ports: number[] } | null {
  const url = tryParseUrl(brokerUrl);
  if (!url?.hostname) return null;
  const isSecure = url.protocol === 'wss:' || url.protocol === 'https:';
  const port = Number(url.port) || (isSecure ? 443 : 80);
  // The set merges the two when the URL itself names 7422, so that port is neither probed nor
  // listed twice.
  return { host: url.hostname, ports: [...new Set([port, NATS_LEAFNODE_PORT])] };
}

/** None of the phone's libraries can try a port: it stays unknown what the network lets through. */
const probeTcpPort: PortProbe = async () => null;

export async function probeNatsReachability(
  brokerUrl: string,
  probePort: PortProbe = probeTcpPort,
): Promise<ReachabilityResult> {
  const targets = brokerProbeTargets(brokerUrl);
  if (!targets) return { kind: 'unknown' };
  const { host, ports } = targets;
  const answers = await Promise.all(ports.map((port) => answerInTime(probePort(host, port, PORT_TIMEOUT_MS))));
  // Must come before the filter: with 443 false and 7422 null the result is `unknown`, not
  // blocked.
  if (answers.includes(null)) return { kind: 'unknown' };
  // `Promise.all` keeps the order of `ports`, so the index ties each answer to its port.
  const blockedPorts = ports.filter((_port, index) => answers[index] === false);
  return blockedPorts.length > 0 ? { kind: 'blocked', blockedPorts } : { kind: 'reachable' };
}

/** Silence means that the port is blocked; a failure of the probe itself says nothing. */
async function answerInTime(answer: Promise<boolean | null>): Promise<boolean | null> {
  try {
    return await inTime(answer, PORT_DEADLINE_MS, () => false);
  } catch {
    return null;
  }
}

type WatchedConnection = Pick<NatsBrokerConnection, 'brokerUrl' | 'getHealth' | 'onHealthChange'>;

/** Probes now and then again and again until the returned function is called; each new outcome is reported once. */
export function watchNatsReachability(
  serial: string,
  connection: WatchedConnection,
  onResult: (result: ReachabilityResult) => void,
  probePort?: PortProbe,
): () => void {
  // A probe under way cannot be cancelled; this flag makes it drop its result after the watcher
  // has been stopped.
  let isOpen = true;
  // Kept so that a change of health can be reported with the latest result, without probing again.
  let last: { result: ReachabilityResult; durationMs: number } | null = null;
  let reported = '';

  function report(): void {
    // Health may change before the first probe has ended; there is nothing to report yet.
    if (!last) return;
    const { result, durationMs } = last;
    const health = connection.getHealth();
    const blockedPorts = result.kind === 'blocked' ? result.blockedPorts : [];
    const isConnectBlocked = isNatsConnectBlocked(health);
    // The key that decides what counts as new, for example "blocked,443,true". Duration and
    // connection state are left out, so a change in those alone sends no event.
    const outcome = [result.kind, ...blockedPorts, isConnectBlocked].join();
    if (outcome === reported) return;
    reported = outcome;
    const ports = blockedPorts.length > 0 ? ` (${blockedPorts.join(', ')})` : '';
    natsLog.log(`reachability: ${result.kind}${ports}`);
    trackEvent(AnalyticsEvent.PrinterReachabilityChecked, {
      serial,
      outcome: result.kind,
      blocked_ports: blockedPorts,
      duration_ms: durationMs,
      nats_state: health.state,
      nats_failure_kind: health.failureKind,
      nats_connect_blocked: isConnectBlocked,
    });
  }

  async function probe(): Promise<void> {
    const startedAt = Date.now();
    const result = await probeNatsReachability(connection.brokerUrl, probePort);
    if (!isOpen) return;
    last = { result, durationMs: Date.now() - startedAt };
    // The caller gets the result of each round, repeated or not; `report` is what filters out
    // repeats.
    onResult(result);
    report();
  }

  void probe();
  const interval = setInterval(() => void probe(), REPEAT_MS);
  const stopListening = connection.onHealthChange(report);
  return () => {
    isOpen = false;
    clearInterval(interval);
    stopListening();
  };
}
