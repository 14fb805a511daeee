import { AbortedError } from '../lib/aborted';
import { followSignal } from '../lib/followSignal';
import { hasPassed } from '../lib/hasPassed';
import { needed, record, text, textId, type ValueOf } from '../lib/shapes';
import { sleep } from '../lib/sleep';
import { readRest } from '../session/readRest';
import { restPath } from '../session/restPath';

const request = record({
  guid: needed(textId),
  /** "SUCCEEDED" and "FAILED" end the request; all else is pending. */
  status: text,
  /** Address of the photo, once it is taken. */
  photo: text,
  error: text,
});

export type PhotoRequest = ValueOf<typeof request>;

const POLL_MS = 250;
const LATER_POLL_MS = 1000;
/** A photo mostly takes a few seconds; the service is asked less often for one that takes longer. */
const QUICK_FOR_MS = 5000;
export const PHOTO_TIMEOUT_MS = 130_000;

/** The printer took no photo. */
export class PhotoOnDemandError extends Error {
  override name = 'PhotoOnDemandError';

  constructor(
    message: string,
    /** The code of the service or printer, or "TIMEOUT". */
    readonly error: string | null,
  ) {
    super(message);
  }
}

/** Analytics' word for the failure; null for one of another kind. */
export function photoOnDemandFailReason(error: unknown): string | null {
  return error instanceof PhotoOnDemandError ? (error.error ?? 'capture_failed') : null;
}

const requestSnapshot = (serial: string, signal: AbortSignal) =>
  readRest({ url: restPath`/skyhub/v1/my/printers/${serial}/photoondemand/`, method: 'POST', signal }, request);

const getSnapshot = (serial: string, guid: string, signal: AbortSignal) =>
  readRest({ url: restPath`/skyhub/v1/my/printers/${serial}/photoondemand/${guid}/`, signal }, request);

function isSnapshotSettled({ photo, error, status }: PhotoRequest): boolean {
  return Boolean(photo) || Boolean(error) || status === 'SUCCEEDED' || status === 'FAILED';
}

async function pollUntilSettled(serial: string, signal: AbortSignal): Promise<PhotoRequest> {
  const startedAt = Date.now();
  let sentAt = startedAt;
  let reply = await requestSnapshot(serial, signal);
  while (!isSnapshotSettled(reply)) {
    const intervalMs = sentAt - startedAt < QUICK_FOR_MS ? POLL_MS : LATER_POLL_MS;
    if (!hasPassed(intervalMs, sentAt)) await sleep(sentAt + intervalMs - Date.now(), signal);
    sentAt = Date.now();
    reply = await getSnapshot(serial, reply.guid, signal);
  }
  return reply;
}

/** Has the printer take a photo, and gives its address. */
export async function capturePhotoOnDemand(serial: string, signal?: AbortSignal): Promise<string> {
  const polling = followSignal(signal);
  let isLate = false;
  const timer = setTimeout(() => {
    isLate = true;
    polling.abort();
  }, PHOTO_TIMEOUT_MS);
  try {
    const { photo, error, status } = await pollUntilSettled(serial, polling.signal);
    if (photo) return photo;
    throw new PhotoOnDemandError(`Photo on demand for ${serial} failed: ${error || status}`, error || null);
  } catch (error) {
    if (isLate) throw new PhotoOnDemandError(`Photo on demand for ${serial} did not settle in time`, 'TIMEOUT');
    if (signal?.aborted) throw new AbortedError();
    throw error;
  } finally {
    clearTimeout(timer);
    polling.release();
  }
}
