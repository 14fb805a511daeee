import { copyFile, downloadToFile, File } from '../platform/files';
import { NoMediaError } from './mediaFailures';
import { DEFAULT_TYPE, isMediaFile, type MediaType, mediaTypeOf, readMediaType } from './mediaType';
import { newTemporaryFile } from './temporaryFiles';

const MAX_NAME_LENGTH = 60;

/** A photo could not be downloaded. `status` is absent when no reply came. */
export class SnapshotDownloadError extends Error {
  override name = 'SnapshotDownloadError';
  readonly status: number | null;

  constructor(cause: unknown) {
    const message = cause instanceof Error ? cause.message : String(cause);
    super(message, { cause });
    this.status = downloadErrorStatus(message);
  }
}

/** The platform tells the status only in its message. */
export function downloadErrorStatus(message: string): number | null {
  const digits = /response has status:? (\d{3})/.exec(message)?.[1];
  return digits === undefined ? null : Number(digits);
}

export function snapshotFileName(
  printerName: string,
  takenAt = new Date(),
  { extensions } = DEFAULT_TYPE.image,
): string {
  const name = printerName
    .replace(/[^\p{L}\p{N}._-]+/gu, '-')
    .replace(/^-+|-+$/g, '')
    .slice(0, MAX_NAME_LENGTH)
    .replace(/[\uD800-\uDBFF]$/, ''); // half a character that the cut has left
  const time = [
    takenAt.getMonth() + 1,
    takenAt.getDate(),
    takenAt.getHours(),
    takenAt.getMinutes(),
    takenAt.getSeconds(),
  ].map((part) => String(part).padStart(2, '0'));
  return [...(name ? [name] : []), 'snapshot', takenAt.getFullYear(), ...time].join('-') + `.${extensions[0]}`;
}

function newSnapshotFile(printerName: string, type?: MediaType) {
  return newTemporaryFile(snapshotFileName(printerName, new Date(), type));
}

/** Gives the uri of a file that belongs to the caller, who deletes it. */
export async function downloadSnapshot(url: string, printerName: string): Promise<string> {
  let uri: string;
  try {
    uri = await downloadToFile(url, newSnapshotFile(printerName).uri);
  } catch (error) {
    throw new SnapshotDownloadError(error);
  }
  const type = await readMediaType(uri, 'image');
  if (!type && !(await isMediaFile(uri))) {
    deleteSnapshot(uri);
    throw new SnapshotDownloadError(new NoMediaError('the snapshot'));
  }
  if (!type || type === DEFAULT_TYPE.image) return uri;
  const named = newSnapshotFile(printerName, type);
  copyFile(uri, named.uri);
  deleteSnapshot(uri);
  return named.uri;
}

/** Gives the uri of a file that belongs to the caller, who deletes it. */
export function writeSnapshot(bytes: Uint8Array, printerName: string): string {
  const file = newSnapshotFile(printerName, mediaTypeOf(bytes, 'image'));
  try {
    file.write(bytes);
  } catch (error) {
    deleteSnapshot(file.uri); // what a full disk has left of it
    throw error;
  }
  return file.uri;
}

export function deleteSnapshot(uri: string): void {
  try {
    const file = new File(uri);
    if (file.exists) file.delete();
  } catch (error) {
    console.warn('[snapshotFile] could not delete snapshot', error);
  }
}
