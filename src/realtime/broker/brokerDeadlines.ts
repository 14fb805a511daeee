import type { NatsConnection } from '@nats-io/nats-core';

import { inTime } from '../../lib/inTime';
import { natsLog } from '../../telemetry/appLog';
import { objectTrafficOf } from './objectTraffic';

const DRAIN_TIMEOUT_MS = 5000;
const ANSWER_TIMEOUT_MS = 5000;

export function withDeadline<T>(operation: Promise<T>, ms: number, label: string): Promise<T> {
  return inTime(operation, ms, () => {
    throw new Error(`${label} did not complete within ${ms}ms`);
  });
}

/** Opens a connection within the deadline. One that opens later is closed again and never used. */
export async function openWithDeadline(open: () => Promise<NatsConnection>, ms: number): Promise<NatsConnection> {
  let isLate = false;
  const opening = open().then((connection) => {
    if (!isLate) return connection;
    connection.drain().catch(() => {}); // nobody waits for it any more
    throw new Error('wsconnect resolved after timeout');
  });
  try {
    return await withDeadline(opening, ms, 'wsconnect');
  } catch (error) {
    isLate = true;
    throw error;
  }
}

/** Drains the connection, but lets nobody wait for ever on a link that no longer answers. */
export async function drainBounded(connection: NatsConnection): Promise<void> {
  const drained = connection.drain().then(
    () => true,
    () => true, // already closed or draining: there is nothing left to drain
  );
  if (await inTime(drained, DRAIN_TIMEOUT_MS, () => false)) return;
  natsLog.warn(`drain did not settle within ${DRAIN_TIMEOUT_MS}ms — proceeding without it`);
  connection.close().catch(() => {}); // frees the socket of a dead link; its errors tell nothing new
}

/** Whether the broker still answers on the connection. A dead link can look open for minutes. */
export async function answersInTime(connection: NatsConnection): Promise<boolean> {
  const answered = connection.flush().then(
    () => true,
    () => false,
  );
  // On a slow link the answer waits behind what is read of an object, which is a sign of life, too.
  const traffic = objectTrafficOf(connection);
  while (traffic.waitMs > 0) {
    const { inBytes } = connection.stats();
    const answer = await inTime(answered, ANSWER_TIMEOUT_MS + traffic.waitMs, () => null);
    if (answer !== null) return answer;
    if (connection.stats().inBytes === inBytes) return false;
  }
  return inTime(answered, ANSWER_TIMEOUT_MS, () => false);
}
