/*
 * Runs onceClosed against a fake connection whose closed() promise the test settles by hand, so
 * that the end comes at a chosen moment.
 */
import { errors, type NatsConnection } from '@nats-io/nats-core';

import { onceClosed } from './onceClosed';

function makeConnection() {
  let close = () => {};
  const end = new Promise<void>((resolve) => {
    close = resolve;
  });
  const closed = jest.fn(() => end);
  return { connection: { closed } as unknown as NatsConnection, closed, close };
}

test('tells the end to those who still wait for it, and to those who ask later', async () => {
  const { connection, close } = makeConnection();
  const [waits, left, late] = [jest.fn(), jest.fn(), jest.fn()];
  onceClosed(connection, waits);
  onceClosed(connection, left)();
  // The promise settles without an error, so the listeners get the ClosedConnectionError that
  // onceClosed fills in.
  close();
  await Promise.resolve();
  // The first end has removed the set of listeners by now, so this asks closed() anew and hears of
  // it a microtask later.
  onceClosed(connection, late);
  await Promise.resolve();
  expect(waits).toHaveBeenCalledWith(expect.any(errors.ClosedConnectionError));
  expect(late).toHaveBeenCalledTimes(1);
  expect(left).not.toHaveBeenCalled();
});

test('leaves nothing behind at a connection that lives on', () => {
  const { connection, closed } = makeConnection();
  for (let work = 0; work < 100; work += 1) onceClosed(connection, () => {})();
  // what waits for a promise stays there until it settles
  expect(closed).toHaveBeenCalledTimes(1);
});
