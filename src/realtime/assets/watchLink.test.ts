import { setFlagsFromString } from 'node:v8';
import { runInNewContext } from 'node:vm';
import { deferred, type NatsConnection } from '@nats-io/nats-core';

import { watchLink } from './watchLink';

function makeConnection() {
  const closed = deferred<void>();
  return { connection: { closed: () => closed } as unknown as NatsConnection, close: () => closed.resolve() };
}

it('fails the wait that is open when the link is lost, and every later one', async () => {
  const { connection, close } = makeConnection();
  const { unlessLost } = watchLink(connection);
  await expect(unlessLost(Promise.resolve(1))).resolves.toBe(1);
  const open = unlessLost(new Promise(() => {}));
  close();
  await expect(open).rejects.toThrow('closed connection');
  await expect(unlessLost(new Promise(() => {}))).rejects.toThrow('closed connection');
});

it('keeps nothing of what arrived while the connection lives on', async () => {
  setFlagsFromString('--expose-gc');
  const collectGarbage = runInNewContext('gc') as () => void;
  const { connection } = makeConnection();
  async function read() {
    const { unlessLost, forget } = watchLink(connection);
    const bytes = await unlessLost(Promise.resolve(new Uint8Array(1000)));
    forget();
    return new WeakRef(bytes);
  }
  const bytes = await read();
  await new Promise((resolve) => setImmediate(resolve)); // a reference holds until the turn ends
  collectGarbage();
  expect(bytes.deref()).toBeUndefined();
  expect(connection.closed()).toBeDefined();
});
