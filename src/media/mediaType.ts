import { readStart } from '../platform/files';
import { mediaLog } from '../telemetry/appLog';

export type MediaKind = 'video' | 'image';

export interface MediaType {
  kind: MediaKind;
  /** The first one names new files. */
  extensions: readonly string[];
  mimeType: string;
  /** The same for iOS. */
  UTI: string;
  /** What a file's first bytes look like, one character for each. */
  start: RegExp;
}

const JPEG: MediaType = {
  kind: 'image',
  extensions: ['jpg', 'jpeg'],
  mimeType: 'image/jpeg',
  UTI: 'public.jpeg',
  start: /^\xff\xd8\xff/,
};
const MP4: MediaType = {
  kind: 'video',
  extensions: ['mp4', 'm4v'],
  mimeType: 'video/mp4',
  UTI: 'public.mpeg-4',
  start: /^.{4}ftyp(?!qt)/s,
};

const TYPES: readonly MediaType[] = [
  JPEG,
  { kind: 'image', extensions: ['png'], mimeType: 'image/png', UTI: 'public.png', start: /^\x89PNG/ },
  { kind: 'image', extensions: ['gif'], mimeType: 'image/gif', UTI: 'com.compuserve.gif', start: /^GIF8/ },
  { kind: 'image', extensions: ['webp'], mimeType: 'image/webp', UTI: 'org.webmproject.webp', start: /^RIFF.{4}WEBP/s },
  { kind: 'image', extensions: ['heic', 'heif'], mimeType: 'image/heic', UTI: 'public.heic', start: /^.{4}ftyp/s },
  MP4,
  {
    kind: 'video',
    extensions: ['mov'],
    mimeType: 'video/quicktime',
    UTI: 'com.apple.quicktime-movie',
    start: /^.{4}ftypqt/s,
  },
];

const START_LENGTH = 12;

export const DEFAULT_TYPE: Record<MediaKind, MediaType> = { image: JPEG, video: MP4 };

export function mediaTypeNamed(extension: string, kind: MediaKind): MediaType | undefined {
  return TYPES.find((type) => type.kind === kind && type.extensions.includes(extension));
}

/** By the first bytes. */
export function mediaTypeOf(bytes: Uint8Array, kind: MediaKind): MediaType | undefined {
  const start = String.fromCharCode(...bytes.subarray(0, START_LENGTH));
  return TYPES.find((type) => type.kind === kind && type.start.test(start));
}

/** So much of a reply tells whether it can be a medium. */
const CHECKED_LENGTH = 512;

/**
 * False for an empty reply and for text, such as the page of a hotel's network or a service's word about a fault. A format
 * that the app does not know can still be a picture.
 */
export function canBeMedia(bytes: Uint8Array): boolean {
  const start = String.fromCharCode(...bytes.subarray(0, CHECKED_LENGTH));
  // every format but this one begins with bytes that no text has
  // oxlint-disable-next-line no-control-regex
  return /[\0-\x08\x0e-\x1f]/.test(start) || /<svg[\s>]/i.test(start);
}

/** What the file holds, whatever its name says. */
export async function readMediaType(uri: string, kind: MediaKind): Promise<MediaType | undefined> {
  try {
    return mediaTypeOf(await readStart(uri, START_LENGTH), kind);
  } catch (error) {
    mediaLog.warn('A media file could not be looked into', error); // its name has to do
    return undefined;
  }
}

/** Whether a downloaded file can be a medium at all. */
export async function isMediaFile(uri: string): Promise<boolean> {
  return canBeMedia(await readStart(uri, CHECKED_LENGTH));
}
