/*
 * Gives access to one printer through three functions: a general request, a photo and an asset
 * download. Requests and photos get their connection from `connectForCommand`, which fails early
 * on an unavailable broker, while downloads go straight to `connectWithin` with a longer limit. No
 * connection is kept between calls.
 */
import type { NatsConnection } from '@nats-io/nats-core';

import type { NatsObjectStoreReference } from '../../protocol/velmarin/devlane/shared/v1/nats_object_store_reference_pb';
import { fetchAsset, type FetchAssetOptions } from '../assets/fetchAsset';
import type { NatsBrokerConnection } from '../broker/brokerConnection';
import { NatsNotConnectedError } from '../broker/brokerErrors';
import type { DevlaneModelId } from '../services/modelServices';
import { sendRequest, type AskPrinter } from '../services/sendRequest';
import { takePhoto, type TakePhotoOptions } from './takePhoto';

const COMMAND_CONNECTION_WAIT_MS = 5000;
const ASSET_CONNECTION_WAIT_MS = 30_000;

export type PrinterAccess = ReturnType<typeof openPrinterAccess>;

/** What can be asked of one printer over its broker connection. Each call takes the connection that is there then. */
export function openPrinterAccess(broker: NatsBrokerConnection, model: DevlaneModelId, natsSerial: string) {
  // The broker's health is read when the error is created, so it describes the state after the
  // wait.
  const notConnected = (message: string, waitedMs: number) =>
    new NatsNotConnectedError(message, { waited_ms: waitedMs, ...broker.describeHealth() });

  async function connectWithin(timeoutMs: number, signal?: AbortSignal): Promise<NatsConnection> {
    const startedAt = Date.now();
    const connection = await broker.waitForConnection(timeoutMs, signal);
    if (connection) return connection;
    // `waited_ms` is the measured time, which can be shorter than the limit.
    throw notConnected('NATS not connected', Date.now() - startedAt);
  }

  async function connectForCommand(signal?: AbortSignal): Promise<NatsConnection> {
    // Must come before the wait: otherwise a command would spend up to 5 seconds on a broker
    // already known to be unavailable.
    if (broker.getHealth().isRealtimeUnavailable) throw notConnected('NATS unavailable', 0);
    const connection = await connectWithin(COMMAND_CONNECTION_WAIT_MS, signal);
    // On a dead link the command only times out. Its next attempt, or the user's, then finds a new link.
    void broker.checkConnection();
    return connection;
  }

  const askPrinter: AskPrinter = async (request, { replyMs, signal, beforeSend }) => {
    // Looked up on each call, so a caller that retries can get a new link.
    const connection = await connectForCommand(signal);
    // Runs once a connection exists and before anything is sent. If it throws, the request does
    // not go out.
    await beforeSend?.();
    return sendRequest(connection, model, natsSerial, request, replyMs);
  };

  return {
    askPrinter,
    // The photo needs `connect` besides `askPrinter`, because it subscribes to broadcasts before
    // it asks.
    takePhoto: (options: TakePhotoOptions) =>
      takePhoto({ connect: connectForCommand, askPrinter, model, natsSerial }, options),
    fetchAssetBytes: async (
      reference: Pick<NatsObjectStoreReference, 'bucket' | 'name'>,
      options?: FetchAssetOptions,
    ) =>
      fetchAsset(await connectWithin(ASSET_CONNECTION_WAIT_MS, options?.signal), natsSerial, reference, model, options),
  };
}
