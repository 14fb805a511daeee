/*
 * Binds one broker connection, model and serial into an object of plain functions, most of which
 * forward to `rpc` with their arguments put in order. Commands are handed the `connect` function,
 * not a connection, while the asset download waits for its connection before it starts. Both ways
 * share one wait routine with different time limits, and both fail with an error that carries the
 * broker's health. The hook `usePrinterNatsContext` builds this object and spreads it into what
 * screens receive.
 */
import type { NatsConnection } from '@nats-io/nats-core';

import type { NatsObjectStoreReference } from '../../protocol/velmarin/devlane/shared/v1/nats_object_store_reference_pb';
import type { Resolution } from '../../protocol/velmarin/devlane/shared/v1/resolution_pb';
import { NatsNotConnectedError } from '../assets/assetErrors';
import { fetchAsset, type FetchAssetOptions } from '../assets/fetchAsset';
import type { NatsBrokerConnection } from '../broker/brokerConnection';
import * as rpc from './commands';
import type { CommandOptions } from './commands';
import type { DevlaneModelId } from '../services/modelServices';
import { takePhoto, type TakePhotoOptions } from './takePhoto';

/**
 * This limits the wait for a connection, not the command that follows it.
 */
const COMMAND_CONNECTION_WAIT_MS = 5000;
const ASSET_CONNECTION_WAIT_MS = 30_000;

/**
 * Derived from the returned object, so a function added there also appears in
 * `PrinterNatsContextValue`, which extends this type.
 */
export type PrinterCommands = ReturnType<typeof createPrinterCommands>;

/** Everything that a screen can ask of one printer, bound to its broker connection. */
export function createPrinterCommands(broker: NatsBrokerConnection, model: DevlaneModelId, natsSerial: string) {
  // The first call fixes the limit, the second starts a wait. The clock therefore starts anew for
  // each command or download.
  const connectWithin =
    (timeoutMs: number) =>
    async (signal?: AbortSignal): Promise<NatsConnection> => {
      // Taken before the wait, so the error tells the time really spent: if the broker gives up
      // after 1200 ms, `waited_ms` is 1200 and not 5000.
      const startedAt = Date.now();
      const connection = await broker.waitForConnection(timeoutMs, signal);
      if (connection) return connection;
      // An empty result turns into an exception here, so callers can use what they get without a
      // null check.
      throw notConnected('NATS not connected', Date.now() - startedAt);
    };
  // Health is read when the error is built, thus after the wait. It is spread last, so a
  // `waited_ms` of its own would replace the one given here.
  const notConnected = (message: string, waitedMs: number) =>
    new NatsNotConnectedError(message, { waited_ms: waitedMs, ...broker.describeHealth() });
  const waitForCommandConnection = connectWithin(COMMAND_CONNECTION_WAIT_MS);
  const waitForAssetConnection = connectWithin(ASSET_CONNECTION_WAIT_MS);
  const connect = async (signal?: AbortSignal) => {
    // A broker that already counts as unavailable fails the command at once, with 0 ms waited,
    // instead of holding it for up to 5 seconds. Downloads skip this test and wait their full
    // limit.
    if (broker.getHealth().isRealtimeUnavailable) throw notConnected('NATS unavailable', 0);
    const connection = await waitForCommandConnection(signal);
    // On a dead link the command only times out. Its next attempt, or the user's, then finds a new link.
    void broker.checkConnection();
    // The check is not awaited: the caller gets this connection whatever the check finds.
    return connection;
  };

  // None of these functions uses `this`, so spreading them into another object keeps them working.
  return {
    abortPrint: (printGuid: string, options?: CommandOptions) =>
      rpc.abortPrint(connect, model, natsSerial, printGuid, options),
    pausePrint: (printGuid: string, options?: CommandOptions) =>
      rpc.pausePrint(connect, model, natsSerial, printGuid, options),
    resumePrint: (printGuid: string, options?: CommandOptions) =>
      rpc.resumePrint(connect, model, natsSerial, printGuid, options),
    startPrint: (jobGuid: string, options?: CommandOptions) =>
      rpc.startPrint(connect, model, natsSerial, jobGuid, options),
    startJobFromQueue: (queueItemGuid: string, options?: CommandOptions) =>
      rpc.startJobFromQueue(connect, model, natsSerial, queueItemGuid, options),
    // Two guids of the same type are passed by position, so a swap would still compile. Without
    // `afterQueueItemGuid`, undefined is passed on.
    addJobToQueue: (job: { jobGuid: string; afterQueueItemGuid?: string }, options?: CommandOptions) =>
      rpc.addJobToQueue(connect, model, natsSerial, job.jobGuid, job.afterQueueItemGuid, options),
    removeJobFromQueue: (queueItemGuid: string, options?: CommandOptions) =>
      rpc.removeJobFromQueue(connect, model, natsSerial, queueItemGuid, options),
    deletePrintFromHistory: (print: { jobGuid: string; printGuid: string }, options?: CommandOptions) =>
      rpc.deletePrintFromHistory(connect, model, natsSerial, print, options),
    setJobFavorite: (job: { jobGuid: string; isFavorite: boolean }, options?: CommandOptions) =>
      rpc.setJobFavorite(connect, model, natsSerial, job, options),
    resolvePrintVote: (vote: { jobGuid: string; printGuid: string; success?: boolean }, options?: CommandOptions) =>
      rpc.resolvePrintVote(connect, model, natsSerial, vote, options),
    resolveResolution: (answer: { key: string; resolution: Resolution }, options?: CommandOptions) =>
      rpc.resolveResolution(connect, model, natsSerial, answer.key, answer.resolution, options),
    dismissWarning: (event: { key: string }, options?: CommandOptions) =>
      rpc.dismissWarning(connect, model, natsSerial, event.key, options),
    confirmBuildPlatform: (isClean: boolean, options?: CommandOptions) =>
      rpc.confirmBuildPlatform(connect, model, natsSerial, isClean, options),
    confirmTankMixer: (isPresent: boolean, options?: CommandOptions) =>
      rpc.confirmTankMixer(connect, model, natsSerial, isPresent, options),
    launchFirmwareUpdate: (options?: CommandOptions) => rpc.launchFirmwareUpdate(connect, model, natsSerial, options),
    checkForFirmwareUpdate: (options?: CommandOptions) =>
      rpc.checkForFirmwareUpdate(connect, model, natsSerial, options),
    takePhoto: (options: TakePhotoOptions) => takePhoto(connect, model, natsSerial, options),
    // One signal covers both the wait and the download. If no connection comes, `fetchAsset` is
    // not called. Note that the serial comes before the model here, unlike in the commands.
    fetchAssetBytes: async (
      reference: Pick<NatsObjectStoreReference, 'bucket' | 'name'>,
      options?: FetchAssetOptions,
    ) => fetchAsset(await waitForAssetConnection(options?.signal), natsSerial, reference, model, options),
  };
}
