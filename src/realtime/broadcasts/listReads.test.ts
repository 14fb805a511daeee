import { errors, type NatsConnection } from '@nats-io/nats-core';

import { sleep } from '../../lib/sleep';
import { ListReads, SlowListsError } from './listReads';

beforeEach(() => jest.useFakeTimers());
afterEach(() => jest.useRealTimers());

/** Nothing comes over it while it carries a list. */
function makeLink() {
  let busyUntil = 0;
  const link = {
    flush: () => sleep(Math.max(0, busyUntil - Date.now())),
    carry(ms: number) {
      busyUntil = Date.now() + ms;
    },
  };
  return link as typeof link & NatsConnection;
}

interface Step {
  takesMs: number;
  printer?: string;
  isWhole?: boolean;
  isNewLink?: boolean;
  /** The link is given up after this time. */
  cutMs?: number;
}

/** Reads lists one after the other, and notes what each was given. */
async function readAll(steps: Step[]) {
  const lists = new ListReads();
  let link = makeLink();
  const given: (number | null)[] = [];
  for (const { takesMs, printer = 'one', isWhole = true, isNewLink, cutMs = Infinity } of steps) {
    if (isNewLink) link = makeLink();
    const run = async (longMs: number | null, onList: () => void) => {
      given.push(longMs && longMs / 1000);
      const timeoutMs = longMs ?? 10_000; // each is asked for twice
      await sleep(Math.min(takesMs, timeoutMs, cutMs));
      if (cutMs < Math.min(takesMs, timeoutMs)) throw new errors.ClosedConnectionError();
      if (timeoutMs < takesMs) throw new errors.TimeoutError();
      onList();
    };
    await lists.read({ serial: printer, connection: link, isWhole, run }).catch(() => {});
  }
  return given;
}

it.each<[string, Step[], (number | null)[]]>([
  [
    'more after they were too slow, also over the next link',
    [{ takesMs: 50_000 }, { takesMs: 50_000, isNewLink: true }, { takesMs: 50_000, isNewLink: true }],
    [null, 40, 80],
  ],
  [
    'more after the link was given up because of them, and not because of something else',
    [
      { takesMs: 20_000, cutMs: 4000 },
      { takesMs: 20_000, cutMs: 6000 },
      { takesMs: 20_000, cutMs: 6000 },
      { takesMs: 20_000 },
    ],
    [null, null, 40, 40],
  ],
  [
    'the usual time again when all of them were quick, and not just some',
    [{ takesMs: 20_000 }, { takesMs: 900, isWhole: false }, { takesMs: 900 }, { takesMs: 900 }],
    [null, 40, 40, null],
  ],
  [
    'more when those of another printer are slow over the same link',
    [
      { takesMs: 20_000 },
      { takesMs: 20_000 },
      { takesMs: 900, printer: 'two' },
      { takesMs: 900, printer: 'two', isNewLink: true },
    ],
    [null, 40, 40, null],
  ],
])('gives lists %s', async (_case, steps, seconds) => {
  const given = readAll(steps);
  await jest.runAllTimersAsync();
  expect(await given).toEqual(seconds);
});

it('reads long lists one after the other, and between them lets others have an answer', async () => {
  const lists = new ListReads();
  const connection = makeLink();
  const begun: number[] = [];
  const startedAt = Date.now();
  const read = (serial: string, isTooSlow = false) =>
    lists.read({
      serial,
      connection,
      isWhole: true,
      async run(_longMs, onList) {
        begun.push(Date.now() - startedAt);
        await sleep(10_000);
        if (isTooSlow) throw new errors.TimeoutError();
        onList();
      },
    });
  await Promise.all([
    expect(read('one', true)).rejects.toBeInstanceOf(SlowListsError),
    jest.advanceTimersByTimeAsync(10_000),
  ]);
  const all = Promise.all(['one', 'two', 'three'].map((serial) => read(serial)));
  await jest.runAllTimersAsync();
  await all;
  expect(begun).toEqual([0, 10_000, 21_000, 32_000]);
});

it.each([
  ['a long list', 22_000, 22_300],
  ['a short one', 900, 900],
])('has read %s when what waited behind it has come, too', async (_case, takesMs, afterMs) => {
  const connection = makeLink();
  connection.carry(takesMs + 300);
  const run = (_longMs: number | null, onList: () => void) => sleep(takesMs).then(onList);
  const startedAt = Date.now();
  const read = new ListReads().read({ serial: 'one', connection, isWhole: true, run }).then(() => Date.now());
  await jest.runAllTimersAsync();
  expect((await read) - startedAt).toBe(afterMs);
});

it.each([
  ['asks again when a list has held the answer up', 22_000, true, 22_000],
  ['asks again when the list has come a moment too late', 5500, true, 5500],
  ['believes in the silence of a printer behind a list', 22_000, false, 27_000],
  ['believes in it at once when the broker answers beside the list', 0, false, 5000],
])('%s', async (_case, busyMs, isThere, afterMs) => {
  const lists = new ListReads();
  const connection = makeLink();
  connection.carry(busyMs);
  void lists.read({ serial: 'one', connection, isWhole: true, run: () => sleep(busyMs || 22_000) });
  const askedAt = Date.now();
  const ask = async () => {
    if (isThere && Date.now() - askedAt >= busyMs) return;
    await sleep(5000);
    throw new errors.TimeoutError();
  };
  const asked = lists.askBeside(connection, ask).then(
    () => [true, Date.now() - askedAt],
    () => [false, Date.now() - askedAt],
  );
  await jest.runAllTimersAsync();
  expect(await asked).toEqual([isThere, afterMs]);
});
