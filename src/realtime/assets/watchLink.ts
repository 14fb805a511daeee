import { errors, type NatsConnection } from '@nats-io/nats-core';

import { onceClosed } from '../broker/onceClosed';

export interface LinkWatch {
  /** Fails when the connection closes: a wait on a lost link never ends by itself. For one wait after the other. */
  unlessLost: <T>(wait: Promise<T>) => Promise<T>;
  forget: () => void;
}

/**
 * No race against one lasting promise: that would keep the outcome of every wait, here the whole object, until the
 * connection closes.
 */
export function watchLink(connection: NatsConnection): LinkWatch {
  let isLost = false;
  let failWait: (error: Error) => void = () => {};
  const forget = onceClosed(connection, () => {
    isLost = true;
    failWait(new errors.ClosedConnectionError());
  });
  return {
    unlessLost: (wait) =>
      new Promise((resolve, reject) => {
        failWait = reject;
        wait.then(resolve, reject);
        if (isLost) reject(new errors.ClosedConnectionError());
      }),
    forget,
  };
}
