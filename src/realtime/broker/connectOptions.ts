import type { ConnectionOptions } from '@nats-io/nats-core';

import { appVersion, nativeBuildNumber } from '../../platform/appVersion';
import { natsLog } from '../../telemetry/appLog';
import { timeRequest } from '../../telemetry/requestLog';
import type { BrokerLogin } from './brokerCredentials';
import { withDeadline } from './brokerDeadlines';
import { socketOptions } from './brokerSocket';
import { NatsAuthStageError } from './connectFailure';

const AUTH_DEADLINE_MS = 20_000;
export const CONNECT_DEADLINE_MS = 20_000;
const PING_INTERVAL_MS = 30_000;
const MAX_OUTSTANDING_PINGS = 2;

/** Fetches the login for one attempt. `onArrival` hears whenever the broker has sent something. */
export async function connectOptions(
  brokerUrl: string,
  authenticate: () => Promise<BrokerLogin>,
  onArrival: () => void,
): Promise<ConnectionOptions> {
  const build = nativeBuildNumber();
  const name = `tavo-mobile/android/${appVersion()}${build ? `+${build}` : ''}`;
  natsLog.log(`connect: building authenticator (client name ${name})`);
  const login = await timeRequest('broker_auth', 'authenticator', null, () => {
    const stage = authenticate().catch((error: unknown) => {
      throw new NatsAuthStageError(error);
    });
    return withDeadline(stage, AUTH_DEADLINE_MS, 'getNatsAuthenticator');
  });
  return {
    servers: [brokerUrl],
    name,
    ...login,
    reconnect: false,
    pingInterval: PING_INTERVAL_MS,
    maxPingOut: MAX_OUTSTANDING_PINGS,
    timeout: CONNECT_DEADLINE_MS,
    pedantic: false,
    verbose: false,
    ...socketOptions(onArrival),
  };
}
