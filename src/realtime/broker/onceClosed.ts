import { errors, type NatsConnection } from '@nats-io/nats-core';

/**
 * Gives a function that takes the listener away. It must be called when the work is done: the connection keeps
 * everything that waits for its end, and with it what that holds, for as long as it lives.
 */
export function onceClosed(connection: NatsConnection, listener: (error: unknown) => void): () => void {
  let current: typeof listener | null = listener;
  void connection.closed().then((error) => current?.(error ?? new errors.ClosedConnectionError()));
  return () => {
    current = null;
  };
}
