/*
 * Takes a photo in two stages: a request that returns a guid, then a wait for the broadcast that
 * finishes that guid. The subscription has to be ready before the request goes out. Live and
 * retained announcements both feed one waiter, while live photos also fill `newPhoto`, the
 * substitute when the reply is late. One inner signal joins the caller's abort, a broken
 * subscription and the final cleanup, so each of them ends the pending steps.
 */
import { timestampDate } from '@bufbuild/protobuf/wkt';
import { deferred, type NatsConnection } from '@nats-io/nats-core';

import { AbortedError } from '../../lib/aborted';
import { followSignal, unlessAborted } from '../../lib/followSignal';
import { retry } from '../../lib/retry';
import { sleep } from '../../lib/sleep';
import type { BroadcastPhotoRequestFinished } from '../../protocol/velmarin/devlane/shared/v1/broadcast_photo_request_finished_pb';
import type { NatsObjectStoreReference } from '../../protocol/velmarin/devlane/shared/v1/nats_object_store_reference_pb';
import { natsLog } from '../../telemetry/appLog';
import { AssetMissingError } from '../assets/assetErrors';
import { openJetStreamManager } from '../broadcasts/jetStream';
import { fetchLastBroadcasts, subscribeBroadcastsCore, type BroadcastHandlers } from '../broadcasts/broadcasts';
import { isRetriableRpcError, isUndeliveredError } from '../broker/brokerErrors';
import { COMMAND_LIMITS } from './carryOut';
import { broadcastsFor, type DevlaneModelId } from '../services/modelServices';
import { PhotoRequestWaiter } from './photoRequestWaiter';
import { refusalOf, RpcFailureError } from './rpcFailure';
import { ask, type AskPrinter } from '../services/sendRequest';
import { assertSubjectSafe, SubjectRouting } from '../services/subjects';

export interface TakePhotoOptions {
  /** How long the printer may take to answer, and then to finish the photo. */
  timeoutMs: number;
  signal?: AbortSignal;
}

export interface TakenPhoto {
  image: NatsObjectStoreReference;
  /**
   * Null when the announcement carries no capture time.
   */
  capturedAt: Date | null;
}

interface PhotographedPrinter {
  connect: (signal?: AbortSignal) => Promise<NatsConnection>;
  askPrinter: AskPrinter;
  model: DevlaneModelId;
  natsSerial: string;
}

/** Asks the printer for a photo and waits until it lies in the printer's object store. */
export async function takePhoto(
  { connect, askPrinter, model, natsSerial }: PhotographedPrinter,
  { timeoutMs, signal }: TakePhotoOptions,
): Promise<TakenPhoto> {
  // The serial becomes part of message subjects, so it is checked before anything connects.
  assertSubjectSafe(natsSerial);
  const connection = await connect(signal);
  // Follows the caller's signal but can also be aborted from here, which the caller's own signal
  // would not allow.
  const waiting = followSignal(signal);

  const waiter = new PhotoRequestWaiter();
  const observe = (finished: BroadcastPhotoRequestFinished) => waiter.observe(finished.photoRequestGuid, finished);
  const newPhoto = deferred<TakenPhoto>();
  const liveHandlers: BroadcastHandlers = {
    photoRequestFinished(finished) {
      observe(finished);
      const photo = photoOf(finished);
      // Later photos change nothing, as a deferred settles once. Failures are left out here and
      // reach only the waiter.
      if (photo) newPhoto.resolve(photo);
    },
  };
  const onMessageError = (error: unknown, subject: string) =>
    natsLog.warn(`take-photo: bad message on ${subject}`, error);
  let subscriptionFailure: { error: unknown } | null = null;

  // The photo may be announced before the reply arrives, so listening comes first.
  const table = broadcastsFor(model).broadcastMeta;
  const params = new SubjectRouting(natsSerial).toSubjectParams();
  const subscription = subscribeBroadcastsCore(connection, params, table, liveHandlers, {
    onMessageError,
    onError: (error) => {
      subscriptionFailure = { error };
      // The abort wakes whichever step is waiting, and the stored error then tells the `catch`
      // block why.
      waiting.abort();
    },
  });

  async function readRetained(): Promise<void> {
    const manager = openJetStreamManager(connection, model, natsSerial);
    // The handler is `observe` alone. A retained photo may be older than this request, so it must
    // not fill `newPhoto`.
    await fetchLastBroadcasts(manager, params, table, { photoRequestFinished: observe }, { onMessageError });
  }

  try {
    await unlessAborted(subscription.ready, waiting.signal);
    // A reply can get lost. Once it is late, the first photo since the press is taken, whoever asked for it. A failure may
    // be that of another request.
    const photoWithoutReply = sleep(COMMAND_LIMITS.replyMs, waiting.signal).then(() => newPhoto);
    // The request stays in the race after the sleep ends. A late guid therefore still wins, as
    // long as no live photo has come.
    const answer = await Promise.race([requestPhoto(askPrinter, timeoutMs, waiting.signal), photoWithoutReply]);
    // A string is the guid, an object is already the finished photo.
    if (typeof answer !== 'string') return answer;
    const guid = answer;
    natsLog.log(`take-photo: ${natsSerial} request ${guid}`);
    // Not awaited, so a live announcement can end the wait sooner. It catches a photo that the
    // subscription missed, and its failure is only logged because the live one may still come.
    readRetained().catch((error: unknown) => natsLog.warn('take-photo: retained read failed', error));
    // Gets a full `timeoutMs` of its own: with 4000, the printer has 4 seconds to answer and
    // another 4 to finish.
    return takenPhoto(guid, await waiter.wait(guid, timeoutMs, waiting.signal));
  } catch (error) {
    // The cast is needed because TypeScript does not see the assignment inside the callback and
    // takes the variable for null.
    const failure = subscriptionFailure as { error: unknown } | null;
    // Comes before the abort test, since a broken subscription ends the wait by an abort that
    // would hide the real cause.
    if (failure) throw failure.error;
    throw signal?.aborted ? new AbortedError() : error;
  } finally {
    // Needed after success, too: the loser of the race, the sleep or the request, may still be
    // running.
    waiting.abort();
    waiting.release();
    subscription.unsubscribe();
  }
}

/** Gives the guid under which the printer will announce the photo. Some printers take the photo before they answer. */
async function requestPhoto(askPrinter: AskPrinter, replyMs: number, signal: AbortSignal): Promise<string> {
  // Asked twice, the printer would take two photos.
  const retryIf = (error: Error) => isRetriableRpcError(error) && isUndeliveredError(error);
  // `retryIf` and `signal` come after the spread, so they replace any that the shared limits hold.
  const once = { ...COMMAND_LIMITS.retry, retryIf, signal };
  const asked = retry(() => askPrinter(ask('requestTakePhoto', {}), { replyMs, signal }), once);
  // `askPrinter` may pass the signal only to its connection step, as the one in `printerLink`
  // does. This wrapper also ends the wait for a reply.
  const answer = await unlessAborted(asked, signal);
  const refusal = refusalOf(answer);
  if (refusal) throw refusal;
  const { reply } = answer;
  // Another reply case or an empty guid falls through to the error, because no announcement could
  // be matched to it.
  if (reply.case === 'photoRequestGuid' && typeof reply.value === 'string' && reply.value !== '') return reply.value;
  throw new Error('Take-photo reply carried no photo request guid');
}

function takenPhoto(guid: string, finished: BroadcastPhotoRequestFinished): TakenPhoto {
  const { result } = finished;
  // The same error class as a refused request, so both are classified as "rejected".
  if (result.case === 'failure') throw new RpcFailureError(result.value.replyError, result.value.errorMessage);
  const photo = photoOf(finished);
  if (!photo) throw new AssetMissingError(`Photo request ${guid} finished without a photo`);
  return photo;
}

function photoOf({ result }: BroadcastPhotoRequestFinished): TakenPhoto | null {
  if (result.case !== 'photo') return null;
  const { image, capturedAt } = result.value;
  // Bucket and name are both needed to fetch the image. `{ name: 'p.jpg' }` alone gives null.
  return image?.bucket && image.name ? { image, capturedAt: capturedAt ? timestampDate(capturedAt) : null } : null;
}
