/*
 * Sends commands to a printer as NATS requests and waits for the reply. A command function builds
 * its protobuf message once and hands a closure to command, or straight to exchange for the tank
 * mixer; exchange runs it through callNatsRpc, which repeats failed attempts. Every attempt asks
 * connect for the link and looks up a client cached per connection. Commands differ in which
 * errors may be repeated and which refusals count as success; other refusals are thrown, except
 * after an attempt whose outcome is unknown.
 */
import { create } from '@bufbuild/protobuf';
import type { NatsConnection } from '@nats-io/nats-core';

import { retry } from '../../lib/retry';
import { ReplyError } from '../../protocol/velmarin/devlane/shared/v1/reply_error_pb';
import type { ReplyFailure } from '../../protocol/velmarin/devlane/shared/v1/reply_failure_pb';
import { RequestAbortPrintSchema } from '../../protocol/velmarin/devlane/shared/v1/request_abort_print_pb';
import { RequestAddJobToQueueSchema } from '../../protocol/velmarin/devlane/shared/v1/request_add_job_to_queue_pb';
import { RequestCheckForFirmwareUpdateSchema } from '../../protocol/velmarin/devlane/shared/v1/request_check_for_firmware_update_pb';
import { RequestConfirmBuildPlatformSchema } from '../../protocol/velmarin/devlane/shared/v1/request_confirm_build_platform_pb';
import { RequestDeletePrintFromHistorySchema } from '../../protocol/velmarin/devlane/shared/v1/request_delete_print_from_history_pb';
import { RequestDismissWarningSchema } from '../../protocol/velmarin/devlane/shared/v1/request_dismiss_warning_pb';
import { RequestFavoriteJobSchema } from '../../protocol/velmarin/devlane/shared/v1/request_favorite_job_pb';
import { RequestLaunchFirmwareUpdateSchema } from '../../protocol/velmarin/devlane/shared/v1/request_launch_firmware_update_pb';
import { RequestPausePrintSchema } from '../../protocol/velmarin/devlane/shared/v1/request_pause_print_pb';
import { RequestRemoveJobFromQueueSchema } from '../../protocol/velmarin/devlane/shared/v1/request_remove_job_from_queue_pb';
import { RequestResolveActiveNotificationSchema } from '../../protocol/velmarin/devlane/shared/v1/request_resolve_active_notification_pb';
import { RequestResolvePrintVoteSchema } from '../../protocol/velmarin/devlane/shared/v1/request_resolve_print_vote_pb';
import { RequestResumePrintSchema } from '../../protocol/velmarin/devlane/shared/v1/request_resume_print_pb';
import { RequestStartJobFromQueueSchema } from '../../protocol/velmarin/devlane/shared/v1/request_start_job_from_queue_pb';
import { RequestStartPrintSchema } from '../../protocol/velmarin/devlane/shared/v1/request_start_print_pb';
import { RequestTakePhotoSchema } from '../../protocol/velmarin/devlane/shared/v1/request_take_photo_pb';
import { RequestUnfavoriteJobSchema } from '../../protocol/velmarin/devlane/shared/v1/request_unfavorite_job_pb';
import type { Resolution } from '../../protocol/velmarin/devlane/shared/v1/resolution_pb';
import { RequestConfirmTankMixerSchema } from '../../protocol/velmarin/devlane/tavocielo/v1/request_confirm_tank_mixer_pb';
import { natsLog } from '../../telemetry/appLog';
import { isNoRespondersError, isRetriableRpcError, isUndeliveredError } from '../broker/brokerErrors';
import { requestsFor, type DevlaneModelId } from '../services/modelServices';
import { replyErrorName, replyFailure, throwIfFailure, type CommandReply } from './rpcFailure';
import { assertSubjectSafe } from '../services/subjects';
import { RequestsRepliesServiceClient as TavoCieloRequestsClient } from '../services/tavocieloService';

/** Gives the open broker connection or fails. Asked anew at every attempt: the link may have been replaced. */
export type GetConnection = (signal?: AbortSignal) => Promise<NatsConnection>;

export interface CommandOptions {
  signal?: AbortSignal;
}

type RetryTest = (error: Error) => boolean;
type RequestsClient = InstanceType<ReturnType<typeof requestsFor>['RequestsRepliesServiceClient']>;
type TavoCieloClient = InstanceType<typeof TavoCieloRequestsClient>;

interface Exchange extends CommandOptions {
  retryIf?: RetryTest;
  /** A failure that leaves the printer as the command wants it. */
  accepts?: (failure: ReplyFailure) => boolean;
}

/**
 * Milliseconds for one attempt, not for the whole command: three attempts that time out take 9000
 * ms plus the waits between them.
 */
const RPC = { timeout: 3000 };
const FIRMWARE_LAUNCH_RPC = { timeout: 5000 };
/**
 * maxAttempts counts the first attempt, so a command goes out at most twice more.
 */
const RETRY_SETTINGS = { delayFactorMs: 150, maxDelayMs: 2000, maxAttempts: 3 };

/** Done twice, these would start a second print, queue a second copy or take a second photo. */
const ONLY_ONCE = { retryIf: isUndeliveredError };

/**
 * Keyed weakly by connection: a new link starts with clients of its own, and those of a dropped
 * connection can be collected with it.
 */
const clients = new WeakMap<NatsConnection, Map<string, RequestsClient>>();

export function requestsClientFor(
  connection: NatsConnection,
  model: DevlaneModelId,
  natsSerial: string,
): RequestsClient {
  // The model belongs in the key, such as tavocielo:ab_12, because it decides which client class
  // is made.
  return cachedClient(connection, `${model}:${natsSerial}`, () => {
    const { RequestsRepliesServiceClient } = requestsFor(model);
    return new RequestsRepliesServiceClient(connection, natsSerial);
  });
}

/**
 * Shares its cache key with requestsClientFor for the model tavocielo, so the client may have been
 * made by either function. The cast holds as long as requestsFor gives this same class for that
 * model.
 */
export function tavoCieloRequestsClientFor(connection: NatsConnection, natsSerial: string): TavoCieloClient {
  const make = () => new TavoCieloRequestsClient(connection, natsSerial);
  return cachedClient(connection, `tavocielo:${natsSerial}`, make) as TavoCieloClient;
}

/**
 * Runs without an await, so two callers cannot both make a client for the same connection and key.
 */
function cachedClient(connection: NatsConnection, key: string, make: () => RequestsClient): RequestsClient {
  const ofConnection = clients.get(connection) ?? new Map<string, RequestsClient>();
  clients.set(connection, ofConnection);
  const client = ofConnection.get(key) ?? make();
  ofConnection.set(key, client);
  return client;
}

/**
 * Runs attempt up to three times, so attempt must fetch anything that can go stale, such as the
 * connection, inside itself. An error that retryIf turns down ends the call.
 */
export function callNatsRpc<T>(
  attempt: (signal?: AbortSignal) => Promise<T>,
  { signal }: CommandOptions = {},
  retryIf: RetryTest = isRetriableRpcError,
): Promise<T> {
  return retry(attempt, { ...RETRY_SETTINGS, retryIf, signal });
}

/**
 * Resolves with the reply, or rejects with a transport error or the printer's refusal. A resolved
 * reply can still carry the failure case, when accepts took it or when an earlier attempt may have
 * worked, so callers that need the result must look at reply.case.
 */
async function exchange<Reply extends CommandReply>(
  connect: GetConnection,
  natsSerial: string,
  request: (connection: NatsConnection) => Promise<Reply>,
  { signal, retryIf = isRetriableRpcError, accepts }: Exchange,
): Promise<Reply> {
  // The serial becomes part of the subject, so a wildcard such as * must fail here, before any
  // link is asked for.
  assertSubjectSafe(natsSerial);
  let mayHaveWorkedBefore = false;
  const attempt = async (attemptSignal?: AbortSignal) => request(await connect(attemptSignal));
  const reply = await callNatsRpc(attempt, { signal }, (error) => {
    // Set before the retry decision and never reset: after a timeout followed by an attempt that
    // reached nobody, the first request may still have been carried out. For example, a pause
    // times out, the flag turns true, the repeat is refused with INVALID_STATE_FOR_REQUEST, and
    // that refusal is returned below instead of thrown.
    mayHaveWorkedBefore ||= !isUndeliveredError(error);
    return retryIf(error);
  });
  const failure = replyFailure(reply);
  // Asked first, so an accepted refusal is success even at the first attempt.
  if (failure && accepts?.(failure)) return reply;
  if (failure && mayHaveWorkedBefore) {
    // A print that was paused by the lost attempt cannot be paused again. The next broadcast shows what holds.
    natsLog.log(`command repeated after a lost reply, refused: ${replyErrorName(failure.replyError)}`);
    return reply;
  }
  return throwIfFailure(reply);
}

/**
 * Binds a request to the model's client. The lookup sits inside send, so a repeat over a new link
 * uses a client of that link.
 */
function command<Reply extends CommandReply>(
  connect: GetConnection,
  model: DevlaneModelId,
  natsSerial: string,
  request: (client: RequestsClient) => Promise<Reply>,
  options: Exchange = {},
): Promise<Reply> {
  const send = (connection: NatsConnection) => request(requestsClientFor(connection, model, natsSerial));
  return exchange(connect, natsSerial, send, options);
}

export function abortPrint(
  connect: GetConnection,
  model: DevlaneModelId,
  natsSerial: string,
  printGuid: string,
  options?: CommandOptions,
) {
  // Built once and shared by the attempts, so a repeat carries the same guid.
  const request = create(RequestAbortPrintSchema, { printGuid });
  return command(connect, model, natsSerial, (client) => client.requestAbortPrint(request, RPC), options);
}

export function pausePrint(
  connect: GetConnection,
  model: DevlaneModelId,
  natsSerial: string,
  printGuid: string,
  options?: CommandOptions,
) {
  const request = create(RequestPausePrintSchema, { printGuid });
  // Uses the default retry rule: a second pause names the same print, and its refusal after a lost
  // reply is taken for done.
  return command(connect, model, natsSerial, (client) => client.requestPausePrint(request, RPC), options);
}

export function resumePrint(
  connect: GetConnection,
  model: DevlaneModelId,
  natsSerial: string,
  printGuid: string,
  options?: CommandOptions,
) {
  const request = create(RequestResumePrintSchema, { printGuid });
  return command(connect, model, natsSerial, (client) => client.requestResumePrint(request, RPC), options);
}

export function startPrint(
  connect: GetConnection,
  model: DevlaneModelId,
  natsSerial: string,
  jobGuid: string,
  options?: CommandOptions,
) {
  const request = create(RequestStartPrintSchema, { jobGuid });
  const send = (client: RequestsClient) => client.requestStartPrint(request, RPC);
  // ONLY_ONCE comes last so that nothing in options can widen the rule. It repeats only
  // undelivered requests, which do not set mayHaveWorkedBefore, so a refused start is thrown, also
  // after a repeat.
  return command(connect, model, natsSerial, send, { ...options, ...ONLY_ONCE });
}

export function startJobFromQueue(
  connect: GetConnection,
  model: DevlaneModelId,
  natsSerial: string,
  queueItemGuid: string,
  options?: CommandOptions,
) {
  const request = create(RequestStartJobFromQueueSchema, { queueItemGuid });
  const send = (client: RequestsClient) => client.requestStartJobFromQueue(request, RPC);
  return command(connect, model, natsSerial, send, { ...options, ...ONLY_ONCE });
}

/** Without an item to follow, the job goes to the end of the queue. */
export function addJobToQueue(
  connect: GetConnection,
  model: DevlaneModelId,
  natsSerial: string,
  jobGuid: string,
  afterQueueItemGuid?: string,
  options?: CommandOptions,
) {
  // Exactly one of the two positions is set. The test is for truthiness, so an empty guid also
  // means the end of the queue.
  const request = create(RequestAddJobToQueueSchema, {
    jobGuid,
    position: afterQueueItemGuid
      ? { case: 'afterQueueItemGuid', value: afterQueueItemGuid }
      : { case: 'atTheEnd', value: {} },
  });
  const send = (client: RequestsClient) => client.requestAddJobToQueue(request, RPC);
  return command(connect, model, natsSerial, send, { ...options, ...ONLY_ONCE });
}

export function removeJobFromQueue(
  connect: GetConnection,
  model: DevlaneModelId,
  natsSerial: string,
  queueItemGuid: string,
  options?: CommandOptions,
) {
  // If the reply to a first removal is lost, the repeat may be refused because the item is gone;
  // exchange then returns that refusal instead of failing.
  const request = create(RequestRemoveJobFromQueueSchema, { queueItemGuid });
  return command(connect, model, natsSerial, (client) => client.requestRemoveJobFromQueue(request, RPC), options);
}

export function deletePrintFromHistory(
  connect: GetConnection,
  model: DevlaneModelId,
  natsSerial: string,
  { jobGuid, printGuid }: { jobGuid: string; printGuid: string },
  options?: CommandOptions,
) {
  const request = create(RequestDeletePrintFromHistorySchema, { jobGuid, printGuid });
  return command(connect, model, natsSerial, (client) => client.requestDeletePrintFromHistory(request, RPC), options);
}

export async function setJobFavorite(
  connect: GetConnection,
  model: DevlaneModelId,
  natsSerial: string,
  { jobGuid, isFavorite }: { jobGuid: string; isFavorite: boolean },
  options?: CommandOptions,
) {
  // Two different requests name the wanted state instead of toggling it, so a repeat after a lost
  // reply aims at the same result. The async keyword joins their two reply types into one promise.
  if (isFavorite) {
    const request = create(RequestFavoriteJobSchema, { jobGuid });
    return command(connect, model, natsSerial, (client) => client.requestFavoriteJob(request, RPC), options);
  }
  const request = create(RequestUnfavoriteJobSchema, { jobGuid });
  return command(connect, model, natsSerial, (client) => client.requestUnfavoriteJob(request, RPC), options);
}

/** Without a verdict the vote is skipped. */
export function resolvePrintVote(
  connect: GetConnection,
  model: DevlaneModelId,
  natsSerial: string,
  { jobGuid, printGuid, success }: { jobGuid: string; printGuid: string; success?: boolean },
  options?: CommandOptions,
) {
  // Compared with undefined, because false is a verdict of its own: success false gives
  // voteSuccess with the value false, a left-out success gives voteSkipped.
  const request = create(RequestResolvePrintVoteSchema, {
    jobGuid,
    printGuid,
    vote: success === undefined ? { case: 'voteSkipped', value: {} } : { case: 'voteSuccess', value: success },
  });
  return command(connect, model, natsSerial, (client) => client.requestResolvePrintVote(request, RPC), options);
}

export function resolveResolution(
  connect: GetConnection,
  model: DevlaneModelId,
  natsSerial: string,
  notificationId: string,
  resolution: Resolution,
  options?: CommandOptions,
) {
  const request = create(RequestResolveActiveNotificationSchema, { id: notificationId, resolution });
  const send = (client: RequestsClient) => client.requestResolveActiveNotification(request, RPC);
  return command(connect, model, natsSerial, send, options);
}

export function dismissWarning(
  connect: GetConnection,
  model: DevlaneModelId,
  natsSerial: string,
  warningKey: string,
  options?: CommandOptions,
) {
  const request = create(RequestDismissWarningSchema, { warningKey });
  // A warning that is not found is what the caller wanted, so this holds even at the first
  // attempt. For any other refusal, false leads exchange on to its usual checks.
  const accepts = ({ replyError }: ReplyFailure) => {
    if (replyError !== ReplyError.REQUESTED_DATA_NOT_FOUND) return false;
    natsLog.log(`dismissWarning: ${warningKey} was already gone`);
    return true;
  };
  const send = (client: RequestsClient) => client.requestDismissWarning(request, RPC);
  return command(connect, model, natsSerial, send, { ...options, accepts });
}

export function confirmBuildPlatform(
  connect: GetConnection,
  model: DevlaneModelId,
  natsSerial: string,
  isClean: boolean,
  options?: CommandOptions,
) {
  const request = create(RequestConfirmBuildPlatformSchema, { isBuildPlatformClean: isClean });
  return command(connect, model, natsSerial, (client) => client.requestConfirmBuildPlatform(request, RPC), options);
}

/**
 * Being async turns the throw below into a rejection, so callers handle a wrong model like any
 * other failed command.
 */
export async function confirmTankMixer(
  connect: GetConnection,
  model: DevlaneModelId,
  natsSerial: string,
  isPresent: boolean,
  options: CommandOptions = {},
) {
  if (model !== 'tavocielo') throw new Error('Tank mixer confirmation is not supported on this printer');
  const request = create(RequestConfirmTankMixerSchema, { isTankMixerPresent: isPresent });
  // Goes round command because requestConfirmTankMixer is called on the tavocielo client, whose
  // type command does not hand to its closure.
  const send = (connection: NatsConnection) =>
    tavoCieloRequestsClientFor(connection, natsSerial).requestConfirmTankMixer(request, RPC);
  return exchange(connect, natsSerial, send, options);
}

export function launchFirmwareUpdate(
  connect: GetConnection,
  model: DevlaneModelId,
  natsSerial: string,
  options?: CommandOptions,
) {
  const request = create(RequestLaunchFirmwareUpdateSchema);
  const send = (client: RequestsClient) => client.requestLaunchFirmwareUpdate(request, FIRMWARE_LAUNCH_RPC);
  // Narrower than the default: a launch that timed out after 5000 ms may be under way, so only a
  // request that found no listener is repeated.
  return command(connect, model, natsSerial, send, { ...options, retryIf: isNoRespondersError });
}

export function checkForFirmwareUpdate(
  connect: GetConnection,
  model: DevlaneModelId,
  natsSerial: string,
  options?: CommandOptions,
) {
  const request = create(RequestCheckForFirmwareUpdateSchema);
  return command(connect, model, natsSerial, (client) => client.requestCheckForFirmwareUpdate(request, RPC), options);
}

/** Gives the guid under which the printer will announce the photo. */
export async function requestTakePhoto(
  connect: GetConnection,
  model: DevlaneModelId,
  natsSerial: string,
  options?: CommandOptions,
): Promise<string> {
  const request = create(RequestTakePhotoSchema);
  const send = (client: RequestsClient) => client.requestTakePhoto(request, RPC);
  // With ONLY_ONCE a refusal is thrown before this destructuring, so the check below is left with
  // replies of another case or without a guid.
  const { reply } = await command(connect, model, natsSerial, send, { ...options, ...ONLY_ONCE });
  if (reply.case !== 'photoRequestGuid' || !reply.value) {
    throw new Error('Take-photo reply carried no photo request guid');
  }
  return reply.value;
}
