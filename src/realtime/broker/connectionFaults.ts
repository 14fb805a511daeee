import type { Status } from '@nats-io/nats-core';

import { hasPassed } from '../../lib/hasPassed';
import { natsLog } from '../../telemetry/appLog';
import { isPermissionViolationError, isSubscriptionLimitError } from './brokerErrors';

const PERMISSION_RECONNECT_SPACING_MS = 300_000;

/** Decides which of the things that the client says of a connection call for a new one. */
export class ConnectionFaults {
  private lastPermissionReconnectAt = 0;

  /** Null where the connection stays, otherwise whether the broker still answers on it. */
  judge(status: Status): 'alive' | 'dead' | null {
    if (status.type === 'error') return this.judgeError(status.error);
    if (status.type === 'ldm') return 'alive';
    return ['disconnect', 'staleConnection', 'forceReconnect'].includes(status.type) ? 'dead' : null;
  }

  /** After most errors, such as an expired login, the broker hangs up. */
  private judgeError(error: Error): 'alive' | 'dead' | null {
    natsLog.warn('error', error);
    if (isSubscriptionLimitError(error)) return null;
    if (!isPermissionViolationError(error)) return 'dead';
    if (!hasPassed(PERMISSION_RECONNECT_SPACING_MS, this.lastPermissionReconnectAt)) return null;
    this.lastPermissionReconnectAt = Date.now();
    return 'alive';
  }
}
