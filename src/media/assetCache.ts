import { Directory, File, Paths } from '../platform/files';
import type { DeviceFile } from '../platform/filesTypes';
import { AssetTruncatedError } from '../realtime/assets/assetErrors';
import { mediaLog } from '../telemetry/appLog';
import { hashText } from './hashText';

const DIRECTORY = 'nats-assets';
const INDEX_FILE = '.index.json';

export interface MediaId {
  /** Names the file and the download's progress. Two media can have the same. */
  key: string;
  /** Belongs to this one medium, wherever it comes from. */
  identity: string;
  extension: string;
}

interface IndexEntry {
  filename: string;
  size: number;
  lastAccess: number;
  /** Absent when it is not known whose file this is: it counts, but nobody is given it. */
  identity?: string;
}

type Index = Map<string, IndexEntry>;

/** The device's copies of all media that the app has shown. Its operations run one after another. */
export function createAssetCache(now: () => number = Date.now) {
  let index: Index | null = null;
  let lastOperation: Promise<unknown> = Promise.resolve();
  let generation = 0;

  function enqueue<T>(operation: () => T): Promise<T> {
    const result = lastOperation.then(operation);
    lastOperation = result.catch(() => {}); // whoever asked for it hears of the failure
    return result;
  }

  function loadIndex(): Index {
    if (!index) {
      createDirectory();
      index = readIndex() ?? indexFromFiles();
    }
    return index;
  }

  return {
    /** Moves with every clearing. What was asked for before it must not be stored after it. */
    getCacheGeneration: () => generation,

    getCachedUri: (media: MediaId): Promise<string | null> =>
      enqueue(() => {
        if (!isFileName(media.key)) return null;
        const entries = loadIndex();
        const slot = slotOf(entries, media);
        const entry = entries.get(slot);
        if (!entry || entry.identity !== media.identity) return null;
        const file = fileOf(entry.filename);
        if (file.exists) {
          entry.lastAccess = now();
          return file.uri;
        }
        entries.delete(slot);
        writeIndex(entries);
        return null;
      }),

    putAsset: (media: MediaId, bytes: Uint8Array): Promise<string> =>
      enqueue(() => {
        assertFileName(media.key);
        createDirectory();
        const entries = loadIndex();
        const slot = slotOf(entries, media);
        const filename = `${slot}.${media.extension}`;
        const file = fileOf(filename);
        try {
          const size = writeWhole(file, bytes, media.key);
          entries.set(slot, { filename, size, lastAccess: now(), identity: media.identity });
        } catch (error) {
          entries.delete(slot);
          if (!isGoneAfterDelete(file)) entries.set(slot, { filename, size: file.size, lastAccess: 0 });
          throw error;
        }
        writeIndex(entries);
        return file.uri;
      }),

    getUsageBytes: (): Promise<number> =>
      enqueue(() => [...loadIndex().values()].reduce((sum, { size }) => sum + (size || 0), 0)),

    /** Files that cannot be deleted go on counting, but are never given out again. */
    clearAssetCache: (): Promise<void> => {
      generation += 1;
      return enqueue(() => {
        const directory = mediaDirectory();
        try {
          if (directory.exists) directory.delete();
        } catch (error) {
          mediaLog.warn('The media cache could not be cleared', error);
        }
        index = new Map();
        if (directory.exists) {
          index = indexFromFiles();
          writeIndex(index);
        }
      });
    },
  };
}

/** The one cache of the app. */
export const { getCacheGeneration, getCachedUri, putAsset, getUsageBytes, clearAssetCache } = createAssetCache();

/** The name comes from a printer: it must not lead out of the cache's directory. */
function isFileName(key: string): boolean {
  return key !== '' && key !== '.' && key !== '..' && !/[/\\\0]/.test(key);
}

export function assertFileName(key: string): void {
  if (!isFileName(key)) throw new Error(`"${key}" cannot name a cached file`);
}

/** The medium's place in the index: its key, or a place of its own when another medium has that. */
function slotOf(entries: Index, { key, identity, extension }: MediaId): string {
  const ownSlot = `${key}~${hashText(`${identity}.${extension}`)}`;
  if (entries.has(ownSlot)) return ownSlot;
  const holder = entries.get(key);
  const isFree =
    !holder ||
    (holder.filename === `${key}.${extension}` && (holder.identity === undefined || holder.identity === identity));
  return isFree ? key : ownSlot;
}

function mediaDirectory() {
  return new Directory(Paths.cache, DIRECTORY);
}

function createDirectory(): void {
  mediaDirectory().create({ intermediates: true, idempotent: true });
}

function fileOf(filename: string): DeviceFile {
  return new File(mediaDirectory(), filename);
}

function writeWhole(file: DeviceFile, bytes: Uint8Array, key: string): number {
  file.write(bytes);
  const { size } = file;
  if (size > 0 && size !== bytes.length) {
    throw new AssetTruncatedError(`cache write for "${key}" short: ${size}B of ${bytes.length}B`);
  }
  return bytes.length;
}

function isGoneAfterDelete(file: DeviceFile): boolean {
  try {
    if (file.exists) file.delete();
  } catch (error) {
    mediaLog.warn('A broken media file could not be deleted', error);
  }
  return !file.exists;
}

function readIndex(): Index | null {
  try {
    const file = fileOf(INDEX_FILE);
    if (!file.exists) return null;
    const entries = new Map(Object.entries(JSON.parse(file.textSync()) as Record<string, IndexEntry>));
    const isSound = [...entries.values()].every(({ filename }) => typeof filename === 'string' && isFileName(filename));
    return isSound ? entries : null;
  } catch {
    return null; // cut off while it was written; the files themselves tell enough
  }
}

function indexFromFiles(): Index {
  const entries: Index = new Map();
  try {
    for (const file of mediaDirectory().list()) {
      if (!(file instanceof File) || file.name === INDEX_FILE) continue;
      const key = file.name.replace(/\.[^.]*$/, '');
      if (key) entries.set(key, { filename: file.name, size: file.size, lastAccess: 0 });
    }
  } catch (error) {
    mediaLog.warn('The media cache could not be listed whole', error);
  }
  return entries;
}

function writeIndex(entries: Index): void {
  try {
    fileOf(INDEX_FILE).write(JSON.stringify(Object.fromEntries(entries)));
  } catch (error) {
    mediaLog.warn('The index of the media cache could not be written', error);
  }
}
