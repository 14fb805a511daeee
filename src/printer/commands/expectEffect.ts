import { isConnectionTeardownError, isUndeliveredError } from '../../realtime/broker/brokerErrors';
import type { NatsDataState, NatsDataStore } from '../../realtime/broadcasts/dataStore';
import { RpcFailureError } from '../../realtime/commands/rpcFailure';

/** A lost link needs about this long to come back and bring the printer's latest status. */
const RECONNECT_MS = 10_000;

/**
 * A command can work although its reply got lost; the printer's broadcasts then tell. Call this before the command is
 * sent, and what it gives when the command has failed: that resolves to whether they have come to show the effect.
 */
export function expectEffect(store: NatsDataStore, isSeenIn: (data: NatsDataState) => boolean) {
  const isSeen = () => {
    const data = store.getState();
    return data.status !== null && isSeenIn(data);
  };
  const wasSoBefore = isSeen();

  return (failure: unknown, signal: AbortSignal): Promise<boolean> => {
    if (wasSoBefore || failure instanceof RpcFailureError) return Promise.resolve(false);
    const isStatusOnItsWay = isConnectionTeardownError(failure) && !isUndeliveredError(failure) && !signal.aborted;
    if (isSeen() || !isStatusOnItsWay) return Promise.resolve(isSeen());
    return new Promise((resolve) => {
      const end = () => {
        clearTimeout(timer);
        unsubscribe();
        signal.removeEventListener('abort', end);
        resolve(isSeen());
      };
      const timer = setTimeout(end, RECONNECT_MS);
      const unsubscribe = store.subscribe(() => {
        if (isSeen()) end();
      });
      signal.addEventListener('abort', end);
    });
  };
}
