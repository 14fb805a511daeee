import { File, Paths } from '../platform/files';

/** Photos that the app has taken, and copies that it lent to other apps: all that lies in the cache folder itself. */
const NAME = /((^|-)snapshot-\d{4}(-\d{2}){5}|^(image|video)-\d+)\.\w+$/;

let isFirst = true;

/** A file for a photo or film that stands alone. With the first of a run go those that the last one had to leave. */
export function newTemporaryFile(name: string) {
  if (isFirst) clearTemporaryFiles();
  isFirst = false;
  return new File(Paths.cache, name);
}

export function clearTemporaryFiles(): void {
  if (!Paths.cache.exists) return;
  for (const entry of Paths.cache.list()) {
    if (!(entry instanceof File) || !NAME.test(entry.name)) continue;
    try {
      entry.delete();
    } catch (error) {
      console.warn('[temporaryFiles] could not delete a file', error);
    }
  }
}
