/*
 * Imitates a file system with maps from path to content. File and directory objects hold only a
 * path and look the content up at each call, so two objects with the same path see the same file.
 * Blob addresses are made on demand and translated back by `join`, so the address given to a view
 * also names its file. A download gathers its bytes first and then stores them through `write`,
 * where the limit is checked.
 */
import { readStreamWithProgress } from '../lib/chunkCollector';
import { clearMediaDownloadProgress } from '../lib/downloadProgress';
import { watchSilence } from '../lib/watchSilence';
import type {
  CopyFile,
  DeviceDirectory,
  DeviceFile,
  DeviceFiles,
  DownloadToFile,
  PathPart,
  ReadStart,
} from './filesTypes';

/** More than this is refused, as on a phone without free space. */
const CAPACITY_BYTES = 512 * 1024 * 1024;

/** A page has no files of its own: these last as long as the page. The browser keeps a blob outside its memory. */
const contents = new Map<string, string | Blob>();
const addresses = new Map<string, string>();
/**
 * The reverse of `addresses`; both are filled and emptied together, or an old address would still
 * lead to a path.
 */
const pathsByAddress = new Map<string, string>();
let usedBytes = 0;

/**
 * A text counts by its length, the measure that `write` adds, so removing it gives back the same
 * amount. A missing file counts 0.
 */
function sizeOf(content: string | Blob | undefined): number {
  return typeof content === 'string' ? content.length : (content?.size ?? 0);
}

/** What a view can show and a link can lead to; made when it is first asked for. */
function addressOf(path: string, content: string | Blob): string {
  const known = addresses.get(path);
  if (known) return known;
  const address = URL.createObjectURL(content instanceof Blob ? content : new Blob([content]));
  addresses.set(path, address);
  pathsByAddress.set(address, path);
  return address;
}

function remove(path: string): void {
  if (!contents.has(path)) throw new Error(`There is no file ${path}`);
  // The size has to be read before the entry goes, or nothing would be subtracted.
  usedBytes -= sizeOf(contents.get(path));
  contents.delete(path);
  const address = addresses.get(path);
  if (address === undefined) return;
  // The browser holds the blob for as long as its address is valid, so it is released with the
  // file.
  URL.revokeObjectURL(address);
  addresses.delete(path);
  pathsByAddress.delete(address);
}

/**
 * Builds the key of the maps: the photos folder and 'a.jpg' give page:cache/photos/a.jpg, and a
 * known blob address becomes the path it was made for.
 */
function join(parts: PathPart[]): string {
  return parts
    .map((part) => {
      // Takes the path and not `uri`, which would create a blob address for a file that is merely
      // being named.
      if (part instanceof PageFile || part instanceof PageDirectory) return part.path;
      const uri = typeof part === 'string' ? part : part.uri;
      return pathsByAddress.get(uri) ?? uri;
    })
    .join('/');
}

class PageFile implements DeviceFile {
  readonly path: string;

  constructor(...parts: PathPart[]) {
    this.path = join(parts);
  }

  get uri() {
    const content = contents.get(this.path);
    // Before the first write this is the plain path, which `downloadToFile` can take as its
    // target.
    return content === undefined ? this.path : addressOf(this.path, content);
  }

  get name() {
    return this.path.slice(this.path.lastIndexOf('/') + 1);
  }

  get exists() {
    return contents.has(this.path);
  }

  get size() {
    return sizeOf(contents.get(this.path));
  }

  textSync() {
    const content = contents.get(this.path);
    if (typeof content !== 'string') throw new Error(`There is no text in ${this.path}`);
    return content;
  }

  write(content: string | Uint8Array<ArrayBuffer>) {
    // Overwriting needs only the difference: 400 MB in place of 300 MB adds 100 MB. The check
    // comes before the removal, so a refused write leaves the old content as it was.
    const added = content.length - this.size;
    if (usedBytes + added > CAPACITY_BYTES) throw new Error('There is no space left for the files of this page');
    // Also revokes the address of the old content; whoever shows the file must ask for `uri`
    // again.
    if (this.exists) remove(this.path);
    contents.set(this.path, typeof content === 'string' ? content : new Blob([content]));
    usedBytes += content.length;
  }

  delete() {
    remove(this.path);
  }
}

class PageDirectory implements DeviceDirectory {
  /**
   * A directory is no more than the beginning of paths, so it needs no creating and deleting it
   * removes only its files.
   */
  readonly exists = true;
  readonly path: string;

  constructor(...parts: PathPart[]) {
    this.path = join(parts);
  }

  get uri() {
    return this.path;
  }

  create() {
    // every path may hold files
  }

  list() {
    return this.paths()
      .filter((path) => !path.slice(this.path.length + 1).includes('/'))
      .map((path) => new PageFile(path));
  }

  delete() {
    this.paths().forEach(remove);
  }

  private paths() {
    // The closing slash keeps photos from matching photos2. The keys are copied first, so `delete`
    // can remove entries while it walks the list.
    return [...contents.keys()].filter((path) => path.startsWith(`${this.path}/`));
  }
}

export const { Directory, File, Paths }: DeviceFiles = {
  Directory: PageDirectory,
  File: PageFile,
  Paths: { cache: new PageDirectory('page:cache') },
};

export const copyFile: CopyFile = (from, to) => {
  const content = contents.get(join([from]));
  if (content === undefined) throw new Error(`There is no file ${from}`);
  contents.set(join([to]), content);
  usedBytes += sizeOf(content);
};

export const downloadToFile: DownloadToFile = async (url, uri) => {
  const request = new AbortController();
  const silence = watchSilence(() => request.abort(new Error('The download has stalled')));
  try {
    // The controller itself serves as the options, of which fetch finds its `signal`.
    const response = await fetch(url, request);
    // fetch resolves for a 404 as well, and without this the error page would be stored as the
    // file.
    if (!response.ok) throw new Error(`response has status ${response.status}`);
    const bytes = await readStreamWithProgress(response.body!, { key: uri, total: null, onBytes: silence.heard });
    const file = new File(uri);
    file.write(bytes);
    return file.uri;
  } finally {
    // After a failure too, the watch must end and the progress kept under this address must go.
    silence.stop();
    clearMediaDownloadProgress(uri);
  }
};

export const readStart: ReadStart = async (uri, length) => {
  // A missing file gives an empty array, and one shorter than `length` gives all it has. Text is
  // read as its UTF-8 bytes.
  const content = contents.get(join([uri])) ?? '';
  return new Uint8Array(await new Blob([content]).slice(0, length).arrayBuffer());
};
