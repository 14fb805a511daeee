import { AssetTruncatedError } from '../realtime/assets/assetErrors';
import { Directory, File, Paths } from '../platform/files';
import type { DeviceDirectory, DeviceFile } from '../platform/filesTypes';
import { createAssetCache, type MediaId } from './assetCache';

const directory = () => new Directory(Paths.cache, 'nats-assets');
const indexFile = () => new File(directory(), '.index.json');
const bytes = (text: string) => new TextEncoder().encode(text);

function makeMedia(key: string, from = 'here', extension = 'png'): MediaId {
  return { key, identity: `${from}/${key}`, extension };
}

function textAt(uri: string | null) {
  return uri && new File(uri).textSync();
}

let cache: ReturnType<typeof createAssetCache>;

beforeEach(() => {
  if (directory().exists) directory().delete();
  cache = createAssetCache(() => 1000);
});

afterEach(() => jest.restoreAllMocks());

it('gives back what was stored, also after a restart', async () => {
  const uri = await cache.putAsset(makeMedia('thumb #1.v2'), bytes('one'));
  expect(textAt(uri)).toBe('one');
  expect(await createAssetCache().getCachedUri(makeMedia('thumb #1.v2'))).toBe(uri);
});

it('keeps two media apart that have the same key', async () => {
  const [mine, other] = [makeMedia('thumb', 'printer-a'), makeMedia('thumb', 'printer-b')];
  await cache.putAsset(mine, bytes('one'));
  expect(await cache.getCachedUri(other)).toBeNull();

  await cache.putAsset(other, bytes('two'));
  expect(textAt(await cache.getCachedUri(mine))).toBe('one');
  expect(textAt(await cache.getCachedUri(other))).toBe('two');
  await cache.putAsset(other, bytes('four'));
  expect(await cache.getUsageBytes()).toBe(7);
});

it.each(['', '.', '..', '../session', 'a\\b', 'a/b'])('touches no file for the key "%s"', async (key) => {
  await expect(cache.putAsset(makeMedia(key), bytes('x'))).rejects.toThrow(`"${key}"`);
  expect(await cache.getCachedUri(makeMedia(key))).toBeNull();
  expect(directory().exists).toBe(false);
});

it('counts the files of a lost index, but gives out none whose origin it cannot tell', async () => {
  await cache.putAsset(makeMedia('print.v2'), bytes('one'));
  await cache.putAsset(makeMedia('print.v3'), bytes('three'));
  indexFile().write('{"print.v2": {"filen');

  cache = createAssetCache();
  expect(await cache.getUsageBytes()).toBe(8);
  expect(await cache.getCachedUri(makeMedia('print.v2', 'elsewhere'))).toBeNull();
  await cache.putAsset(makeMedia('print.v2'), bytes('1'));
  expect(await cache.getUsageBytes()).toBe(6);
});

it('forgets a file that the system has deleted', async () => {
  const uri = await cache.putAsset(makeMedia('thumb'), bytes('one'));
  new File(uri).delete();
  expect(await cache.getCachedUri(makeMedia('thumb'))).toBeNull();
  expect(JSON.parse(indexFile().textSync())).toEqual({});
});

it('keeps nothing of a file that was written short, and goes on', async () => {
  const size = jest.spyOn(Object.getPrototypeOf(File.prototype) as DeviceFile, 'size', 'get').mockReturnValueOnce(2);
  const short = cache.putAsset(makeMedia('video', 'here', 'mp4'), bytes('long'));
  const next = cache.putAsset(makeMedia('thumb'), bytes('one'));

  await expect(short).rejects.toThrow(new AssetTruncatedError('cache write for "video" short: 2B of 4B'));
  await next;
  size.mockRestore();
  expect(
    directory()
      .list()
      .map((file) => file.uri),
  ).toHaveLength(2);
  expect(await cache.getUsageBytes()).toBe(3);
});

it('is empty after clearing', async () => {
  await cache.putAsset(makeMedia('thumb'), bytes('one'));
  await cache.clearAssetCache();
  expect(directory().exists).toBe(false);
  expect(await cache.getCachedUri(makeMedia('thumb'))).toBeNull();
  expect(await cache.getUsageBytes()).toBe(0);
});

it('goes on counting what could not be deleted, and gives it to nobody', async () => {
  await cache.putAsset(makeMedia('thumb'), bytes('one'));
  jest.spyOn(Object.getPrototypeOf(Directory.prototype) as DeviceDirectory, 'delete').mockImplementation(() => {
    throw new Error('in use');
  });
  await cache.clearAssetCache();

  for (const later of [cache, createAssetCache()]) {
    expect(await later.getUsageBytes()).toBe(3);
    expect(await later.getCachedUri(makeMedia('thumb'))).toBeNull();
  }
});
