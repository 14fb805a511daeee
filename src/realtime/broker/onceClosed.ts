import { errors, type NatsConnection } from '@nats-io/nats-core';

type Listener = (error: unknown) => void;

const waiting = new WeakMap<NatsConnection, Set<Listener>>();

/**
 * Gives a function that takes the listener away, to be called when the work is done. A connection can live for hours
 * and keeps everything that ever waited for its end, so only one of these listeners waits there, for all.
 */
export function onceClosed(connection: NatsConnection, listener: Listener): () => void {
  const listeners = waiting.get(connection) ?? waitForEnd(connection);
  const entry: Listener = (error) => listener(error);
  listeners.add(entry);
  return () => void listeners.delete(entry);
}

function waitForEnd(connection: NatsConnection): Set<Listener> {
  const listeners = new Set<Listener>();
  waiting.set(connection, listeners);
  void connection.closed().then((error) => {
    waiting.delete(connection);
    listeners.forEach((listener) => listener(error ?? new errors.ClosedConnectionError()));
  });
  return listeners;
}
