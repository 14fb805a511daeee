import { errors, type NatsConnection } from '@nats-io/nats-core';

import { inTime } from '../../lib/inTime';
import { sleep } from '../../lib/sleep';
import { ListReads, ListRestError } from './listReads';

beforeEach(() => jest.useFakeTimers());
afterEach(() => jest.useRealTimers());

const NEVER = 1e9;
const secondsSince = (ms: number) => () => Math.round((Date.now() - ms) / 1000);
const asOf = <T>(running: Promise<T>) => Promise.race([running, jest.runAllTimersAsync().then(() => running)]);

/** Nothing comes over it while it carries a list, and nothing any more once it is lost. */
function makeLink() {
  let busyUntil = 0;
  let lose = () => {};
  let isDraining = false;
  const lost = new Promise<never>((_resolve, reject) => (lose = () => reject(new errors.ClosedConnectionError())));
  lost.catch(() => {});
  const passed = async () => {
    await Promise.race([sleep(Math.max(0, busyUntil - Date.now())), lost]);
    link.heardAt = Date.now();
  };
  const link = {
    heardAt: 0,
    flush: passed,
    isDraining: () => isDraining,
    /** A list that its printer sends after a time, and that takes another to come. */
    async carry(sentMs: number, takesMs: number) {
      await sleep(sentMs);
      busyUntil = Math.max(busyUntil, Date.now()) + takesMs;
      await passed();
    },
    lose,
    drain() {
      isDraining = true;
      lose();
    },
  };
  return link as typeof link & NatsConnection;
}

/** The reads over links that are given up when the broker does not answer within 5 s. */
function makeReads() {
  const seconds = secondsSince(Date.now());
  let link = makeLink();
  const checkConnection = async () => {
    const asked = link;
    await inTime(asked.flush(), 5000, asked.lose).catch(() => {});
  };
  const lists = new ListReads({
    checkConnection,
    get heardAt() {
      return link.heardAt;
    },
  });
  const end = (asked: Promise<unknown>) =>
    asked.then(
      () => seconds(),
      (error: Error) => `${error.name} ${seconds()}`,
    );
  return {
    lists,
    link: () => link,
    renew: () => (link = makeLink()),
    /** Gives when they have come, or how that has ended. */
    read: (serial: string, sentMs: number, takesMs: number) =>
      end(lists.read(serial, link, () => link.carry(sentMs, takesMs))),
    answer: (afterMs: number) => end(lists.overLink(link).inTime(sleep(afterMs))),
  };
}

it.each([
  ['come however long the link carries them', 0, 33_000, 33],
  ['come however late their printer sends them', 50_000, 0, 50],
  ['are late when the broker answers beside them', NEVER, 0, 'TimeoutError 60'],
  ['are given up together with a link that carries nothing else', 0, NEVER, 'ClosedConnectionError 35'],
])('lists %s', async (_case, sentMs, takesMs, end) => {
  expect(await asOf(makeReads().read('one', sentMs, takesMs))).toBe(end);
});

it('gives lists more time after a lost link, and leaves them alone after two in a row, for ever longer', async () => {
  const { lists, read, renew, link } = makeReads();
  const lose = () => asOf(read('one', 0, NEVER)).then(renew);
  const restMs = () =>
    lists.read('one', link(), async () => 0).catch((error: unknown) => error instanceof ListRestError && error.leftMs);
  await lose();
  expect(await asOf(read('one', 0, 60_000))).toBe(95);

  await lose();
  await lose();
  const first = (await restMs()) as number;
  expect(first).toBeGreaterThan(40_000);
  expect(await asOf(read('another', 0, 0))).toEqual(expect.any(Number));
  await jest.advanceTimersByTimeAsync(first);
  await lose();
  expect(await restMs()).toBeGreaterThan(first);

  // its user pulls to refresh
  link().drain();
  renew();
  expect(await restMs()).toBe(0);
});

it('gives up no link over which one list comes after the other', async () => {
  const { read } = makeReads();
  const all = ['one', 'two', 'three', 'four'].map((list) => read(list, 0, 20_000));
  expect(await asOf(Promise.all(all))).toEqual([80, 80, 80, 80]);
});

it('lets lists wait while another one holds up the link, and not beside one that does not come', async () => {
  const { lists, link } = makeReads();
  const begun: [string, number][] = [];
  const seconds = secondsSince(Date.now());
  const ask = async (name: string, sentMs: number, takesMs: number) => {
    await lists.whenFree(link());
    begun.push([name, seconds()]);
    await lists.read(name, link(), () => link().carry(sentMs, takesMs));
  };
  const all = [ask('hangs', 30_000, 0), ask('quick', 100, 0)];
  await jest.advanceTimersByTimeAsync(5000);
  all.push(ask('beside', 0, 0), ask('long', 0, 10_000));
  await jest.advanceTimersByTimeAsync(2000);
  all.push(ask('next', 0, 0));
  await asOf(Promise.all(all));
  expect(begun).toEqual([
    ['hangs', 0],
    ['quick', 0],
    ['beside', 5],
    ['long', 5],
    ['next', 15],
  ]);
});

it.each([
  ['comes behind a list', 22_000, 22_000, 22],
  ['never comes, and a list is on its way', 22_000, NEVER, 'TimeoutError 22'],
  ['never comes, and the broker answers beside a list', 0, NEVER, 'TimeoutError 5'],
])('an answer of a printer that %s', async (_case, busyMs, afterMs, end) => {
  const { read, answer } = makeReads();
  void read('one', busyMs ? 0 : 22_000, busyMs);
  expect(await asOf(answer(afterMs))).toBe(end);
});

it('gives up a link without a list on which not even the broker answers', async () => {
  const { answer, link } = makeReads();
  const lost = expect(link().carry(0, NEVER)).rejects.toBeInstanceOf(errors.ClosedConnectionError);
  expect(await asOf(answer(NEVER))).toBe('TimeoutError 10');
  await lost;
});
