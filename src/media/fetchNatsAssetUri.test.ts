import { jetstream } from '@nats-io/jetstream';
import { Objm } from '@nats-io/obj';

import {
  clearAllMediaDownloadProgress,
  getMediaDownloadProgress,
  reportMediaDownloadProgress,
  subscribeMediaDownloadProgress,
} from '../lib/downloadProgress';
import { RetryOptions } from '../lib/retry';
import { File } from '../platform/files';
import { AssetMissingError, AssetTruncatedError, PrinterUnreachableError } from '../realtime/assets/assetErrors';
import { fetchAsset } from '../realtime/assets/fetchAsset';
import { NatsNotConnectedError } from '../realtime/broker/brokerErrors';
import { startTestBroker } from '../realtime/testBroker';
import { clearAssetCache } from './assetCache';
import { createRetryRule, fetchNatsAssetUri, type AssetSource } from './fetchNatsAssetUri';

jest.setTimeout(20_000); // a busy machine starts brokers slowly

const VIDEO = { bucket: 'media', name: 'video' };

beforeEach(async () => {
  await clearAssetCache();
  clearAllMediaDownloadProgress();
  jest.spyOn(RetryOptions.prototype, 'delay').mockReturnValue(0);
});

function makePrinter(fetchAssetBytes: AssetSource['fetchAssetBytes'], natsSerial = 'ab_12') {
  return { natsSerial, fetchAssetBytes: jest.fn(fetchAssetBytes) };
}

it('goes on with a video after the link was lost half-way', async () => {
  const test = await startTestBroker();
  try {
    const { connection } = await test.startPrinter('tavocielo', 'ab_12');
    const bytes = Uint8Array.from({ length: 3_000_000 }, (_, index) => (index * 31) % 251);
    await (await new Objm(jetstream(connection)).create('media')).putBlob({ name: 'video' }, bytes);

    let link = await test.connect();
    const printer = makePrinter(async (reference, options) => {
      if (link.isClosed()) link = await test.connect();
      return fetchAsset(link, 'ab_12', reference, 'tavocielo', options);
    });
    const stopWatching = subscribeMediaDownloadProgress(() => {
      if ((getMediaDownloadProgress('video')?.received ?? 0) < 500_000) return;
      stopWatching();
      void link.close();
    });

    const uri = await fetchNatsAssetUri(printer, VIDEO, 'video');
    expect(new File(uri).size).toBe(bytes.length);
    expect(getMediaDownloadProgress('video')?.startedAtReceived).toBeGreaterThanOrEqual(500_000);
    expect(await fetchNatsAssetUri(printer, VIDEO, 'video')).toBe(uri);
    expect(printer.fetchAssetBytes).toHaveBeenCalledTimes(2);
  } finally {
    await test.close();
  }
});

it('gives each printer its own file, though their objects have one name', async () => {
  const uris = await Promise.all(
    ['\0one', '\0two'].map((text) =>
      fetchNatsAssetUri(
        makePrinter(async () => new TextEncoder().encode(text), text.slice(1)),
        VIDEO,
      ),
    ),
  );
  expect(uris.map((uri) => new File(uri).textSync())).toEqual(['\0one', '\0two']);
});

it('asks again for an object that was empty', async () => {
  const bytes = [new Uint8Array(), new TextEncoder().encode('\0new')];
  const printer = makePrinter(async () => bytes.shift()!);
  await expect(fetchNatsAssetUri(printer, VIDEO, 'photo')).rejects.toMatchObject({ name: 'NoMediaError' });
  expect(new File(await fetchNatsAssetUri(printer, VIDEO, 'photo')).textSync()).toBe('\0new');
});

it.each([
  ['video', 8],
  ['thumbnail', 1],
] as const)('gives up a missing %s after %d attempts', async (kind, attempts) => {
  const printer = makePrinter(() => Promise.reject(new AssetMissingError('gone')));
  await expect(fetchNatsAssetUri(printer, VIDEO, kind)).rejects.toThrow('gone');
  expect(printer.fetchAssetBytes).toHaveBeenCalledTimes(attempts);
  expect(getMediaDownloadProgress('video')).toBeNull();
});

it('goes on through a bad link for two minutes after the last byte', () => {
  let now = 0;
  const isRetried = createRetryRule('video', () => now);
  const after = (ms: number, error: Error) => {
    now += ms;
    return isRetried(error);
  };
  expect(after(300_000, new NatsNotConnectedError('tunnel'))).toBe(true);
  expect(after(119_999, new PrinterUnreachableError('busy'))).toBe(true);
  reportMediaDownloadProgress('video', 10, 100);
  expect(after(60_000, new AssetTruncatedError('short'))).toBe(true);
  expect(after(120_000, new NatsNotConnectedError('tunnel'))).toBe(false);
  expect(createRetryRule('video')(new Error('a fault of ours'))).toBe(false);
});
