import { copyFile, File, Paths } from '../platform/files';
import { gallery } from '../platform/gallery';
import { shareFile } from '../platform/shareFile';
import { mediaLog } from '../telemetry/appLog';
import { Sentry } from '../telemetry/crashReporting';
import { MediaPermissionDeniedError, SharingUnavailableError } from './mediaFailures';
import { DEFAULT_TYPE, type MediaKind, mediaTypeNamed, type MediaType, readMediaType } from './mediaType';
import { newTemporaryFile } from './temporaryFiles';
import { underSystemSheet } from './useIsAppSeen';

export async function saveMediaToGallery(uri: string, kind: MediaKind): Promise<void> {
  const isAllowed = await underSystemSheet(() => gallery.allowsAdding(kind));
  mediaTrace(`media-library permission ${isAllowed ? 'granted' : 'denied'}`, { kind });
  if (!isAllowed) throw new MediaPermissionDeniedError();
  const startedAt = Date.now();
  await withMediaFile(uri, kind, (file) => gallery.add(file));
  mediaTrace(`gallery write ${kind} → ok in ${Date.now() - startedAt}ms`);
}

/** Lasts as long as the share sheet is open. The other app may read the file for longer. */
export async function shareMedia(uri: string, kind: MediaKind): Promise<void> {
  const startedAt = Date.now();
  const share = (file: string, type: MediaType) => underSystemSheet(() => shareFile(file, type));
  const wasShared = await withMediaFile(uri, kind, share, { keepsCopy: true });
  if (!wasShared) throw new SharingUnavailableError();
  mediaTrace(`share sheet ${kind} → dismissed after ${Date.now() - startedAt}ms`);
}

/** Gallery and other apps tell by its name what a file is. One with no such name, or a wrong one, is lent a right one. */
async function withMediaFile<Result>(
  uri: string,
  kind: MediaKind,
  step: (uri: string, type: MediaType) => Promise<Result>,
  { keepsCopy = false } = {},
): Promise<Result> {
  const named = mediaTypeNamed(extensionOf(new File(uri).name), kind);
  const type = (await readMediaType(uri, kind)) ?? named ?? DEFAULT_TYPE[kind];
  if (named === type) return step(uri, type);
  const copy = newTemporaryFile(`${kind}-${Date.now()}.${type.extensions[0]}`);
  try {
    if (copy.exists) copy.delete();
    copyFile(uri, copy.uri);
    mediaTrace(`rewrote extension for ${kind} → .${type.extensions[0]} temp copy`);
    return await step(copy.uri, type);
  } finally {
    if (!keepsCopy) deleteQuietly(copy);
  }
}

function deleteQuietly(file: InstanceType<typeof File>): void {
  try {
    if (file.exists) file.delete();
  } catch (error) {
    mediaLog.warn('A lent media file could not be deleted', error);
  }
}

/** Tells why a file could not be written; nothing where the device does not say. */
export function diskSpace(): { disk_free_bytes?: number; disk_total_bytes?: number } {
  try {
    return { disk_free_bytes: Paths.availableDiskSpace, disk_total_bytes: Paths.totalDiskSpace };
  } catch {
    return {};
  }
}

function extensionOf(name: string): string {
  return /\.([a-z0-9]{1,5})$/i.exec(name.split(/[?#]/)[0] ?? '')?.[1]?.toLowerCase() ?? '';
}

export function mediaTrace(message: string, data?: Record<string, unknown>): void {
  mediaLog.log(message, ...(data ? [data] : []));
  Sentry.addBreadcrumb({ category: 'media', message, data, level: 'info' });
}
