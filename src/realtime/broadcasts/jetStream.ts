import { jetstreamManager, type JetStreamManager } from '@nats-io/jetstream';
import type { NatsConnection } from '@nats-io/nats-core';

import { getJetStreamDomain, type DevlaneModelId } from '../services/subjects';

export const JETSTREAM_API_TIMEOUT_MS = 5000;

/** For the last values that one printer's JetStream keeps. */
export function openJetStreamManager(
  connection: NatsConnection,
  model: DevlaneModelId,
  natsSerial: string,
  timeout = JETSTREAM_API_TIMEOUT_MS,
): Promise<JetStreamManager> {
  return jetstreamManager(connection, {
    domain: getJetStreamDomain(natsSerial, model),
    checkAPI: false,
    timeout,
  });
}
