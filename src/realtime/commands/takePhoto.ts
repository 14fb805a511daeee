import { timestampDate } from '@bufbuild/protobuf/wkt';
import { jetstreamManager } from '@nats-io/jetstream';
import type { NatsConnection } from '@nats-io/nats-core';

import { abortReason } from '../../lib/sleep';
import type { BroadcastPhotoRequestFinished } from '../../protocol/velmarin/devlane/shared/v1/broadcast_photo_request_finished_pb';
import type { NatsObjectStoreReference } from '../../protocol/velmarin/devlane/shared/v1/nats_object_store_reference_pb';
import { natsLog } from '../../telemetry/appLog';
import { AssetMissingError } from '../assets/assetErrors';
import { fetchLastBroadcasts, subscribeBroadcastsCore, type BroadcastHandlers } from '../broadcasts/broadcasts';
import { requestTakePhoto, type GetConnection } from './commands';
import { broadcastsFor, type DevlaneModelId } from '../services/modelServices';
import { PhotoRequestWaiter } from './photoRequestWaiter';
import { JETSTREAM_API_TIMEOUT_MS } from '../broadcasts/printerSubscriptions';
import { RpcFailureError } from './rpcFailure';
import { assertSubjectSafe, getJetStreamDomain, SubjectRouting } from '../services/subjects';

export interface TakePhotoOptions {
  /** How long to wait for the photo once the printer has accepted the request. */
  timeoutMs: number;
  signal?: AbortSignal;
}

export interface TakenPhoto {
  image: NatsObjectStoreReference;
  capturedAt: Date | null;
}

/** Asks the printer for a photo and waits until it lies in the printer's object store. */
export async function takePhoto(
  getConnection: GetConnection,
  model: DevlaneModelId,
  natsSerial: string,
  { timeoutMs, signal }: TakePhotoOptions,
): Promise<TakenPhoto> {
  assertSubjectSafe(natsSerial);
  const connection = await getConnection(signal);
  const stopped = new AbortController();
  const forwardAbort = () => stopped.abort(signal && abortReason(signal));
  if (signal?.aborted) forwardAbort();
  signal?.addEventListener('abort', forwardAbort, { once: true });

  const waiter = new PhotoRequestWaiter();
  const handlers: BroadcastHandlers = {
    photoRequestFinished: (finished) => waiter.observe(finished.photoRequestGuid, finished),
  };
  const onMessageError = (error: unknown, subject: string) =>
    natsLog.warn(`take-photo: bad message on ${subject}`, error);
  let subscriptionFailure: { error: unknown } | null = null;

  // The photo may be announced before the reply arrives, so listening comes first.
  const table = broadcastsFor(model).broadcastMeta;
  const params = new SubjectRouting(natsSerial).toSubjectParams();
  const subscription = subscribeBroadcastsCore(connection, params, table, handlers, {
    onMessageError,
    onError: (error) => {
      subscriptionFailure = { error };
      stopped.abort(error);
    },
  });

  async function readRetained(): Promise<void> {
    const manager = jetStreamManagerOf(connection, model, natsSerial);
    await fetchLastBroadcasts(manager, params, table, handlers, { onMessageError });
  }

  try {
    await unlessAborted(subscription.ready, stopped.signal);
    const guid = await requestTakePhoto(getConnection, model, natsSerial, { signal: stopped.signal });
    natsLog.log(`take-photo: ${natsSerial} request ${guid}`);
    readRetained().catch((error: unknown) => natsLog.warn('take-photo: retained read failed', error));
    return takenPhoto(guid, await waiter.wait(guid, timeoutMs, stopped.signal));
  } catch (error) {
    const failure = subscriptionFailure as { error: unknown } | null;
    if (failure) throw failure.error;
    throw signal?.aborted ? abortReason(signal) : error;
  } finally {
    signal?.removeEventListener('abort', forwardAbort);
    subscription.unsubscribe();
  }
}

function takenPhoto(guid: string, { result }: BroadcastPhotoRequestFinished): TakenPhoto {
  if (result.case === 'failure') throw new RpcFailureError(result.value.replyError, result.value.errorMessage);
  const { image, capturedAt } = result.value ?? {};
  if (!image?.bucket || !image.name) throw new AssetMissingError(`Photo request ${guid} finished without a photo`);
  return { image, capturedAt: capturedAt ? timestampDate(capturedAt) : null };
}

function jetStreamManagerOf(connection: NatsConnection, model: DevlaneModelId, natsSerial: string) {
  return jetstreamManager(connection, {
    domain: getJetStreamDomain(natsSerial, model),
    checkAPI: false,
    timeout: JETSTREAM_API_TIMEOUT_MS,
  });
}

/** On a link that no longer answers, the operation itself may never settle. */
function unlessAborted<T>(operation: Promise<T>, signal: AbortSignal): Promise<T> {
  return new Promise((resolve, reject) => {
    const stop = () => reject(abortReason(signal));
    if (signal.aborted) stop();
    signal.addEventListener('abort', stop, { once: true });
    operation.then(resolve, reject).finally(() => signal.removeEventListener('abort', stop));
  });
}
