import { copyFile, File, Paths } from '../platform/files';
import { gallery, shareFile } from '../platform/gallery';
import { mediaLog } from '../telemetry/appLog';
import { Sentry } from '../telemetry/crashReporting';
import { MediaPermissionDeniedError, SharingUnavailableError } from './mediaFailures';

export type MediaKind = 'video' | 'image';

const FORMATS = {
  video: { known: ['mp4', 'mov', 'm4v'], extension: 'mp4', type: { mimeType: 'video/mp4', UTI: 'public.mpeg-4' } },
  image: {
    known: ['jpg', 'jpeg', 'png', 'heic', 'heif', 'gif', 'webp'],
    extension: 'jpg',
    type: { mimeType: 'image/jpeg', UTI: 'public.jpeg' },
  },
} as const;

export async function saveMediaToGallery(uri: string, kind: MediaKind): Promise<void> {
  const isAllowed = await gallery.allowsAdding(kind);
  mediaTrace(`media-library permission ${isAllowed ? 'granted' : 'denied'}`, { kind });
  if (!isAllowed) throw new MediaPermissionDeniedError();
  const startedAt = Date.now();
  await withMediaFile(uri, kind, gallery.add);
  mediaTrace(`gallery write ${kind} → ok in ${Date.now() - startedAt}ms`);
}

/** Lasts as long as the share sheet is open. */
export async function shareMedia(uri: string, kind: MediaKind): Promise<void> {
  const startedAt = Date.now();
  const wasShared = await withMediaFile(uri, kind, (file) => shareFile(file, FORMATS[kind].type));
  if (!wasShared) throw new SharingUnavailableError();
  mediaTrace(`share sheet ${kind} → dismissed after ${Date.now() - startedAt}ms`);
}

/** Gallery and other apps tell by its name what a file is. One without such a name is lent one for the while. */
export async function withMediaFile<Result>(
  uri: string,
  kind: MediaKind,
  step: (uri: string) => Promise<Result>,
): Promise<Result> {
  const { known, extension } = FORMATS[kind];
  if ((known as readonly string[]).includes(extensionOf(new File(uri).name))) return step(uri);
  const copy = new File(Paths.cache, `${kind}-${Date.now()}.${extension}`);
  try {
    if (copy.exists) copy.delete();
    copyFile(uri, copy.uri);
    mediaTrace(`rewrote extension for ${kind} → .${extension} temp copy`);
    return await step(copy.uri);
  } finally {
    try {
      if (copy.exists) copy.delete();
    } catch (error) {
      mediaLog.warn('A lent media file could not be deleted', error);
    }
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

export function extensionOf(name: string): string {
  return /\.([a-z0-9]{1,5})$/i.exec(name.split(/[?#]/)[0] ?? '')?.[1]?.toLowerCase() ?? '';
}

export function mediaTrace(message: string, data?: Record<string, unknown>): void {
  mediaLog.log(message, ...(data ? [data] : []));
  Sentry.addBreadcrumb({ category: 'media', message, data, level: 'info' });
}
