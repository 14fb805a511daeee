import type { DeviceDirectory, DeviceFile, DeviceFiles, DownloadToFile, PathPart } from './filesTypes';

/** More than this is refused, as on a phone without free space. */
const CAPACITY_BYTES = 512 * 1024 * 1024;

interface Content {
  /** Under this address the browser holds the bytes, outside the page's own memory. */
  url: string;
  size: number;
  text: string | null;
}

/** A page has no files of its own: these last as long as the page. */
const contents = new Map<string, Content>();

function pathOf(part: PathPart): string {
  if (part instanceof PageFile || part instanceof PageDirectory) return part.path;
  const uri = typeof part === 'string' ? part : part.uri;
  for (const [path, { url }] of contents) {
    if (url === uri) return path;
  }
  return uri;
}

function join(parts: PathPart[]): string {
  return parts.map(pathOf).join('/');
}

function remove(path: string): void {
  const content = contents.get(path);
  if (!content) throw new Error(`There is no file ${path}`);
  URL.revokeObjectURL(content.url);
  contents.delete(path);
}

class PageFile implements DeviceFile {
  readonly path: string;

  constructor(...parts: PathPart[]) {
    this.path = join(parts);
  }

  get uri() {
    return contents.get(this.path)?.url ?? this.path;
  }

  get name() {
    return this.path.slice(this.path.lastIndexOf('/') + 1);
  }

  get exists() {
    return contents.has(this.path);
  }

  get size() {
    return contents.get(this.path)?.size ?? 0;
  }

  textSync() {
    const text = contents.get(this.path)?.text;
    if (text == null) throw new Error(`There is no text in ${this.path}`);
    return text;
  }

  write(content: string | Uint8Array<ArrayBuffer>) {
    const blob = new Blob([content]);
    const used = [...contents.values()].reduce((sum, { size }) => sum + size, 0);
    if (used - this.size + blob.size > CAPACITY_BYTES) throw new Error('No space left for files of this page');
    if (this.exists) remove(this.path);
    const text = typeof content === 'string' ? content : null;
    contents.set(this.path, { url: URL.createObjectURL(blob), size: blob.size, text });
  }

  delete() {
    remove(this.path);
  }
}

class PageDirectory implements DeviceDirectory {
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
    return [...contents.keys()].filter((path) => path.startsWith(`${this.path}/`));
  }
}

export const { Directory, File, Paths }: DeviceFiles = {
  Directory: PageDirectory,
  File: PageFile,
  Paths: { cache: new PageDirectory('page:cache') },
};

export const downloadToFile: DownloadToFile = async (url, uri) => {
  const response = await fetch(url);
  if (!response.ok) throw new Error(`response has status ${response.status}`);
  const file = new File(uri);
  file.write(new Uint8Array(await response.arrayBuffer()));
  return file.uri;
};
