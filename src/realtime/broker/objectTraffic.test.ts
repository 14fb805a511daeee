import type { NatsConnection } from '@nats-io/nats-core';

import { sleep } from '../../lib/sleep';
import { answersInTime } from './brokerDeadlines';
import { ObjectTraffic, objectTrafficOf } from './objectTraffic';

const CHUNK_BYTES = 128 * 1024;

beforeEach(() => jest.useFakeTimers());
afterEach(() => jest.useRealTimers());

/** Reads an object over a link that carries so much, and notes how many chunks are asked for at once. */
async function readAll(traffic: ObjectTraffic, bytesPerSecond: number, chunks: number, chunkBytes = CHUNK_BYTES) {
  const batches: number[] = [];
  for (let left = chunks; left > 0; left -= batches.at(-1)!) {
    await traffic.share({ chunkBytes, chunks: left }, async (count) => {
      batches.push(count);
      await sleep(((count * chunkBytes) / bytesPerSecond) * 1000);
    });
  }
  return batches;
}

it.each([
  [25_000, [1, 1, 1, 1, 1]],
  [300_000, [1, 4]],
  [10_000_000, [1, 4]],
])('over a link of %d bytes a second asks for %j chunks at once', async (bytesPerSecond, batches) => {
  const read = readAll(new ObjectTraffic(), bytesPerSecond, 5);
  await jest.runAllTimersAsync();
  expect(await read).toEqual(batches);
});

it('begins with one chunk of a film, or with several small pictures', async () => {
  const traffic = new ObjectTraffic();
  const begun: string[] = [];
  const begin = (name: string, chunkBytes: number) =>
    traffic.share({ chunkBytes, chunks: 1 }, async () => {
      begun.push(name);
      await sleep(100);
    });
  void begin('picture', 30_000);
  void begin('second picture', 30_000);
  void begin('film', CHUNK_BYTES);
  void begin('third picture', 30_000);
  expect(begun).toEqual(['picture', 'second picture', 'third picture']);
  await jest.runAllTimersAsync();
  expect(begun).toHaveLength(4);
});

it('goes on with the pictures of other printers when one falls silent in the middle of a film', async () => {
  const traffic = new ObjectTraffic();
  void traffic.share({ chunkBytes: CHUNK_BYTES, chunks: 1 }, () => new Promise(() => {}));
  const pictures = readAll(traffic, 300_000, 3, 30_000);
  await jest.advanceTimersByTimeAsync(11_000);
  expect(await pictures).toEqual([1, 2]);
});

it('lets a picture pass between two parts of a film', async () => {
  const traffic = new ObjectTraffic();
  const ended: string[] = [];
  void readAll(traffic, 25_000, 5).then(() => ended.push('film'));
  void readAll(traffic, 25_000, 1, 30_000).then(() => ended.push('picture'));
  await jest.advanceTimersByTimeAsync(7000);
  expect(ended).toEqual(['picture']);
  await jest.runAllTimersAsync();
});

it('begins with one chunk again when it has not used the link for a while', async () => {
  const traffic = new ObjectTraffic();
  const quick = readAll(traffic, 10_000_000, 5);
  await jest.advanceTimersByTimeAsync(20_000);
  const later = readAll(traffic, 25_000, 3);
  await jest.runAllTimersAsync();
  expect([await quick, await later]).toEqual([
    [1, 4],
    [1, 1, 1],
  ]);
});

it.each([
  ['no film is on its way', false, false, 5000],
  ['the parts of a film stay away', true, false, 10_000],
  ['parts of a film come before the answer', true, true, 18_000],
])('waits for a sign of life: %s', async (_case, hasFilm, isAlive, decidedAfterMs) => {
  const link = { inBytes: 0 };
  const connection = {
    flush: () => (isAlive ? sleep(18_000) : new Promise(() => {})),
    stats: () => ({ ...link }),
  } as unknown as NatsConnection;
  if (hasFilm) void objectTrafficOf(connection).share({ chunkBytes: 125_000, chunks: 1 }, () => sleep(30_000));
  if (isAlive) setInterval(() => (link.inBytes += CHUNK_BYTES), 6000);
  const startedAt = Date.now();
  const decided = answersInTime(connection).then((answers) => ({ answers, afterMs: Date.now() - startedAt }));
  await jest.advanceTimersByTimeAsync(20_000);
  expect(await decided).toEqual({ answers: isAlive, afterMs: decidedAfterMs });
});
