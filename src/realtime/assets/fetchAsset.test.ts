import { jetstream } from '@nats-io/jetstream';
import type { NatsConnection } from '@nats-io/nats-core';
import { Objm, type ObjectStore } from '@nats-io/obj';

import {
  clearAllMediaDownloadProgress,
  getMediaDownloadProgress,
  subscribeMediaDownloadProgress,
} from '../../lib/downloadProgress';
import { NatsNotConnectedError } from '../broker/brokerErrors';
import { objectTrafficOf } from '../broker/objectTraffic';
import { startTestBroker, type TestBroker, type TestPrinter } from '../testBroker';
import { AssetMissingError } from './assetErrors';
import { fetchAsset } from './fetchAsset';
import { parseSha256Digest } from './objectDigest';

const CHUNK = 128 * 1024;

function makeBytes(length: number): Uint8Array<ArrayBuffer> {
  return Uint8Array.from({ length }, (_, index) => (index * 31 + (index >> 8)) % 251);
}

jest.setTimeout(30_000); // a busy machine starts brokers slowly

describe('with a broker', () => {
  let test: TestBroker;
  let connection: NatsConnection;
  let media: ObjectStore;
  let printer: TestPrinter;

  beforeEach(async () => {
    test = await startTestBroker();
    printer = await test.startPrinter('tavocielo', 'ab_12');
    media = await new Objm(jetstream(printer.connection)).create('media');
    connection = await test.connect();
  });
  afterEach(() => test.close());

  const fetch = (name: string, from = connection) => fetchAsset(from, 'ab_12', { bucket: 'media', name }, 'tavocielo');

  it.each([0, 1, 3 * CHUNK + 17])('reads an object of %d bytes', async (size) => {
    const bytes = makeBytes(size);
    await media.putBlob({ name: 'thumb' }, bytes);
    expect(Buffer.compare(await fetch('thumb'), bytes)).toBe(0);
  });

  it.each([undefined, 0])('reads an object whose record gives %s as the number of its chunks', async (chunks) => {
    await media.putBlob({ name: 'thumb' }, makeBytes(2 * CHUNK + 17));
    const { name, nuid, size, digest } = (await media.info('thumb'))!;
    const record = JSON.stringify({ name, bucket: 'media', nuid, size, digest, chunks });
    await jetstream(printer.connection).publish(`$O.media.M.${btoa(name)}`, record);
    expect(Buffer.compare(await fetch('thumb'), makeBytes(size))).toBe(0);
    expect(objectTrafficOf(connection).waitMs).toBe(0);
  });

  it('follows a link to another object', async () => {
    await media.putBlob({ name: 'newest' }, makeBytes(10));
    await media.link('alias', (await media.info('newest'))!);
    expect(await fetch('alias')).toEqual(makeBytes(10));
  });

  it('counts an object as missing whose link leads back to itself', async () => {
    await media.putBlob({ name: 'newest' }, makeBytes(10));
    const newest = (await media.info('newest'))!;
    await media.link('alias', Object.create(newest, { name: { value: 'alias' } }) as typeof newest);
    await expect(fetch('alias')).rejects.toBeInstanceOf(AssetMissingError);
  });

  it('says that an object or its bucket is missing', async () => {
    await expect(fetch('gone')).rejects.toBeInstanceOf(AssetMissingError);
    const elsewhere = fetchAsset(connection, 'ab_12', { bucket: 'none', name: 'gone' }, 'tavocielo');
    await expect(elsewhere).rejects.toBeInstanceOf(AssetMissingError);
    await expect(fetch('')).rejects.toBeInstanceOf(AssetMissingError);
  });

  it.each([
    ['goes on from there with the next one', () => {}, true],
    ['starts over for the next user', clearAllMediaDownloadProgress, false],
  ])('ends at once when the link is lost half-way, and %s', async (_case, meanwhile, isResumed) => {
    const bytes = makeBytes(24 * CHUNK);
    await media.putBlob({ name: 'video' }, bytes);
    clearAllMediaDownloadProgress();
    const halfWay = new Promise<void>((resolve) => {
      const stop = subscribeMediaDownloadProgress(() => {
        if ((getMediaDownloadProgress('video')?.received ?? 0) < 4 * CHUNK) return;
        stop();
        resolve();
      });
    });
    const cut = fetch('video').catch((error: unknown) => error);
    await halfWay;
    await connection.close();
    expect(await cut).toBeInstanceOf(NatsNotConnectedError);
    meanwhile();

    const next = await test.connect();
    expect(Buffer.compare(await fetch('video', next), bytes)).toBe(0);
    const { startedAtReceived = 0 } = getMediaDownloadProgress('video')!;
    expect(startedAtReceived >= 4 * CHUNK).toBe(isResumed);
  });
});

it.each([
  ['SHA-256=00ff', [0x00, 0xff]],
  ['SHA-256=00FF', [0x00, 0xff]],
  ['SHA-256=_-8=', [0xff, 0xef]],
  ['SHA-256=abc', [0x69, 0xb7]],
  ['MD5=00ff', null],
])('reads the digest %s', (text, bytes) => {
  expect(parseSha256Digest(text)).toEqual(bytes && Uint8Array.from(bytes));
});
