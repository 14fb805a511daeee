/*
 * Gives one cause to whatever stops a medium from being saved or shared. The error's class counts
 * first; only an error of no known class is judged by the phase and the action. The classes here
 * cover the permission, the sharing and the reply, while those of the connection and the printer's
 * files come from the realtime modules.
 */
import { AssetMissingError, AssetTruncatedError, PrinterUnreachableError } from '../realtime/assets/assetErrors';
import { NatsNotConnectedError } from '../realtime/broker/brokerErrors';

export type MediaFailureCause =
  | 'permission'
  | 'sharingUnavailable'
  | 'offline'
  | 'printerUnreachable'
  | 'corrupt'
  | 'notStaged'
  | 'httpError'
  | 'writeFailed'
  | 'handoffFailed'
  | 'unknown';

export class MediaPermissionDeniedError extends Error {
  override name = 'MediaPermissionDeniedError';

  constructor() {
    super('Media library permission denied');
  }
}

export class SharingUnavailableError extends Error {
  override name = 'SharingUnavailableError';

  constructor() {
    super('Sharing is not available on this device');
  }
}

export class MediaFetchError extends Error {
  override name = 'MediaFetchError';

  /**
   * The status stays readable on the error; the identity goes into the message only.
   */
  constructor(
    readonly status: number,
    /** the address without what signs it */
    identity: string,
  ) {
    super(`fetchCachedMedia: fetch ${status} for ${identity}`);
  }
}

/** The reply is no medium. */
export class NoMediaError extends Error {
  override name = 'NoMediaError';

  constructor(identity: string) {
    super(`The reply for ${identity} is no medium`);
  }
}

/** `resolve` is getting the local file, `run` the saving or sharing itself. */
export function classifyMediaFailure(
  error: unknown,
  phase: 'resolve' | 'run',
  action: 'save' | 'share',
): MediaFailureCause {
  if (error instanceof MediaPermissionDeniedError) return 'permission';
  if (error instanceof SharingUnavailableError) return 'sharingUnavailable';
  if (error instanceof NatsNotConnectedError) return 'offline';
  if (error instanceof PrinterUnreachableError) return 'printerUnreachable';
  if (error instanceof AssetTruncatedError) return 'corrupt';
  if (error instanceof AssetMissingError) return 'notStaged';
  // A reply that is no medium counts as an HTTP error, even if its status was fine.
  if (error instanceof MediaFetchError || error instanceof NoMediaError) return 'httpError';
  // From here on the class says nothing. A plain Error is 'unknown' while the file is fetched, but
  // in the 'run' phase it becomes 'writeFailed' for a save and 'handoffFailed' for a share.
  if (phase === 'resolve') return 'unknown';
  return action === 'save' ? 'writeFailed' : 'handoffFailed';
}
