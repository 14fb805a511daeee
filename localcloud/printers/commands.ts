/*
 * Carries out the requests that a printer receives by changing a machine, and answers with the
 * matching arm of the reply. commandsOf returns one handler per request name; the handlers share
 * the machine they were made for and keep no state of their own. Each checks its conditions first
 * and throws a Refusal with a reply code when one fails, so the machine's print, queue and
 * activity are changed only after the checks have passed. askFromElsewhere takes the same way in
 * from a request name and plain JSON fields.
 */
import {
  fromJson,
  type DescMessage,
  type JsonObject,
  type MessageInitShape,
  type MessageShape,
} from '@bufbuild/protobuf';
import { BuildPlatformState } from '../../src/protocol/velmarin/devlane/shared/v1/build_platform_state_pb';
import type { Job } from '../../src/protocol/velmarin/devlane/shared/v1/job_pb';
import { ReplyError } from '../../src/protocol/velmarin/devlane/shared/v1/reply_error_pb';
import { Resolution } from '../../src/protocol/velmarin/devlane/shared/v1/resolution_pb';
import { PhysicalStatus_StatusFlags_TankMixer as TankMixer } from '../../src/protocol/velmarin/devlane/tavocielo/v1/physical_status_pb';
import { ReplyConfirmTankMixerSchema } from '../../src/protocol/velmarin/devlane/tavocielo/v1/reply_confirm_tank_mixer_pb';
import { RequestConfirmTankMixerSchema } from '../../src/protocol/velmarin/devlane/tavocielo/v1/request_confirm_tank_mixer_pb';
import { requestOf, sharedRequests } from '../../src/realtime/services/sharedServices';
import type { DevlaneModelId } from '../../src/realtime/services/subjects';
import { startIssues } from './compatibility';
import { beginPrint, enter, findJob, FIRMWARE_CHECK_TICKS, newGuid, readiness, type Machine } from './machine';

/** The printer's "no", with the reason that it gives. */
export class Refusal extends Error {
  /**
   * The code is kept as a field beside the message, so whoever catches the error can put it into a
   * reply.
   */
  constructor(
    readonly replyError: ReplyError,
    message: string,
  ) {
    super(message);
  }
}

/**
 * The mixer request is added for every model; its handler turns it down where the machine is of
 * another model.
 */
export const requestsOf = (model: DevlaneModelId) => ({
  ...sharedRequests(model),
  requestConfirmTankMixer: requestOf(model)(
    'physical.request.confirm_tank_mixer',
    RequestConfirmTankMixerSchema,
    ReplyConfirmTankMixerSchema,
  ),
});

type Requests = ReturnType<typeof requestsOf>;
/**
 * Takes the type of the reply field out of a reply message, so handlers return only the arm and
 * not the whole message.
 */
type ReplyArm<Reply extends DescMessage> = MessageInitShape<Reply> extends { reply?: infer Arm } ? Arm : never;
type Commands = {
  /**
   * Keys are optional, so a request may go without a handler; askFromElsewhere has to check for
   * that.
   */
  [Name in keyof Requests]?: (request: MessageShape<Requests[Name]['request']>) => ReplyArm<Requests[Name]['reply']>;
};

/**
 * Its type is never, which allows "?? notFound(...)" after a lookup. Where the code below relies
 * on a value being present, the call is returned, as only then does the compiler rule out the
 * missing case.
 */
const refuse = (error: ReplyError, message: string): never => {
  throw new Refusal(error, message);
};

const notFound = (what: string) => refuse(ReplyError.REQUESTED_DATA_NOT_FOUND, `There is no such ${what}`);

function removeFrom<Item>(list: Item[], isWanted: (item: Item) => boolean, what: string) {
  const index = list.findIndex(isWanted);
  // Needed before the splice: an index of -1 would remove the last item of the list.
  if (index < 0) notFound(what);
  list.splice(index, 1);
}

/** What the printer does when it is asked. `photoAsked` is told the guid of each photo that it promises. */
export function commandsOf(machine: Machine, photoAsked: (guid: string) => void): Commands {
  // A function, because the handlers outlive a single print and must look at the machine anew on
  // each request.
  const isPrinting = () => machine.print !== null;

  // Guards the requests that name a print. A guid of an earlier print is refused, and so is any
  // request while a pause or an abort is still under way, since the next state is not settled
  // then.
  function runningPrint(guid: string) {
    const { print } = machine;
    if (!print || print.guid !== guid) return notFound('print');
    if (machine.activity === 'pausing' || machine.activity === 'aborting')
      return refuse(ReplyError.STATE_TRANSITION_PENDING, 'The printer is about to change its state');
    return print;
  }

  // Common to both ways of starting a print. The order of the checks decides which reason the user
  // gets: a running print is named before the general "not ready", which would otherwise hide it.
  function start(job: Job | undefined) {
    if (!job) return notFound('job');
    if (isPrinting()) return refuse(ReplyError.TASK_REQUEST_IN_PROGRESS, 'Another print is running');
    if (machine.activity !== 'idle' || readiness(machine) !== 'ready')
      return refuse(ReplyError.INVALID_STATE_FOR_REQUEST, 'The printer is not ready to print');
    // A running print has been ruled out above, so what can block here is a material that is not
    // loaded. Too little of it is only a warning and lets the print start.
    if (startIssues(machine, job).some(({ isBlocking }) => isBlocking))
      return refuse(ReplyError.REQUEST_FAILURE, 'The job does not fit the loaded material');
    return beginPrint(machine, job);
  }

  // Questions about the print lose their meaning with it, so they go; warnings stay until they are
  // answered or dismissed.
  function abort() {
    enter(machine, 'aborting');
    machine.resolutionRequests = [];
  }

  return {
    requestPausePrint({ printGuid }) {
      // Called for its refusals; the print that it returns is not needed.
      runningPrint(printGuid);
      if (machine.activity !== 'printing') refuse(ReplyError.INVALID_STATE_FOR_REQUEST, 'The print is not running');
      enter(machine, 'pausing');
      return { case: 'printPaused', value: { printGuid } };
    },
    requestResumePrint({ printGuid }) {
      runningPrint(printGuid);
      if (machine.activity !== 'paused') refuse(ReplyError.INVALID_STATE_FOR_REQUEST, 'The print is not paused');
      if (!machine.coverClosed) refuse(ReplyError.INVALID_STATE_FOR_REQUEST, 'The cover is open');
      // An open question has to be answered through requestResolveActiveNotification, which sets a
      // paused printer going again itself.
      if (machine.resolutionRequests.length > 0)
        refuse(ReplyError.INVALID_STATE_FOR_REQUEST, 'The printer waits for an answer first');
      enter(machine, 'printing');
      return { case: 'printResumed', value: { printGuid } };
    },
    requestAbortPrint({ printGuid }) {
      runningPrint(printGuid);
      abort();
      return { case: 'printAborted', value: {} };
    },
    requestStartPrint({ jobGuid }) {
      return { case: 'printStarted', value: { printGuid: start(findJob(machine, jobGuid)).guid } };
    },

    requestStartJobFromQueue({ queueItemGuid }) {
      const item = machine.queue.find(({ guid }) => guid === queueItemGuid) ?? notFound('queue item');
      // Starts before the item leaves the queue: if start refuses, the exception skips the next
      // line and the job keeps its place.
      const print = start(findJob(machine, item.jobGuid));
      machine.queue = machine.queue.filter((other) => other !== item);
      return { case: 'jobStarted', value: { jobGuid: item.jobGuid, printGuid: print.guid } };
    },
    requestAddJobToQueue({ jobGuid, position }) {
      if (!findJob(machine, jobGuid)) notFound('job');
      const item = { guid: newGuid(machine, 'queued'), jobGuid };
      // Three outcomes: null means no predecessor was named and the job goes to the end, -1 means
      // the named one does not exist, and any other value is its index. With the queue [a, b] and
      // "after a", the index is 0 and the new item goes in at 1, between them.
      const before =
        position.case === 'afterQueueItemGuid' ? machine.queue.findIndex(({ guid }) => guid === position.value) : null;
      if (before === -1) notFound('queue item');
      machine.queue.splice(before === null ? machine.queue.length : before + 1, 0, item);
      return { case: 'jobAddedToQueue', value: {} };
    },
    requestRemoveJobFromQueue({ queueItemGuid }) {
      removeFrom(machine.queue, ({ guid }) => guid === queueItemGuid, 'queue item');
      return { case: 'jobRemovedFromQueue', value: {} };
    },

    requestDeletePrintFromHistory({ printGuid }) {
      removeFrom(machine.history, ({ guid }) => guid === printGuid, 'print');
      return { case: 'printDeleted', value: {} };
    },
    requestResolvePrintVote({ printGuid, vote }) {
      const print = machine.history.find(({ guid }) => guid === printGuid) ?? notFound('print');
      // Other kinds of vote are answered as resolved but leave the history as it was.
      if (vote.case === 'voteSuccess') print.userSuccessVote = { case: 'userSuccessVotePresent', value: vote.value };
      return { case: 'voteResolved', value: {} };
    },
    requestFavoriteJob({ jobGuid }) {
      if (!findJob(machine, jobGuid)) notFound('job');
      // Filtering first keeps each guid once; a job that was a favourite already moves to the end.
      machine.favourites = [...machine.favourites.filter((guid) => guid !== jobGuid), jobGuid];
      return { case: 'jobFavorited', value: {} };
    },
    requestUnfavoriteJob({ jobGuid }) {
      // Removing a job that is no favourite is no error, so the request can be repeated.
      machine.favourites = machine.favourites.filter((guid) => guid !== jobGuid);
      return { case: 'jobUnfavorited', value: {} };
    },

    // Answers a question or a warning, whichever carries the id.
    requestResolveActiveNotification({ id, resolution }) {
      const asked = [...machine.resolutionRequests, ...machine.warnings].find(
        ({ notificationEvent }) => notificationEvent?.id === id,
      );
      if (!asked) return refuse(ReplyError.RESOLUTION_TOKEN_NOT_FOUND, 'Nobody waits for this answer');
      // Checked before anything is removed, so after an impossible answer the question stays open.
      if (!asked.options.includes(resolution))
        refuse(ReplyError.INVALID_RESOLUTION_OPTION, 'This is no possible answer');
      machine.resolutionRequests = machine.resolutionRequests.filter((other) => other !== asked);
      machine.warnings = machine.warnings.filter((other) => other !== asked);
      // Any accepted answer other than an abort lets a paused print go on. An abort also clears
      // the remaining questions.
      if (resolution === Resolution.ABORT && isPrinting()) abort();
      else if (machine.activity === 'paused') enter(machine, 'printing');
      return { case: 'notificationResolved', value: {} };
    },
    requestDismissWarning({ warningKey }) {
      removeFrom(machine.warnings, ({ notificationEvent }) => notificationEvent?.id === warningKey, 'warning');
      return { case: 'warningDismissed', value: {} };
    },

    requestConfirmBuildPlatform({ isBuildPlatformClean }) {
      if (isPrinting()) refuse(ReplyError.INVALID_STATE_FOR_REQUEST, 'A print hangs on the platform');
      machine.buildPlatform = isBuildPlatformClean ? BuildPlatformState.CLEAN : BuildPlatformState.DIRTY;
      // This is the way out of "finished": start demands the idle activity, so no new print can
      // begin before the platform is confirmed clean.
      if (isBuildPlatformClean && machine.activity === 'finished') enter(machine, 'idle');
      return { case: 'success', value: {} };
    },
    requestConfirmTankMixer({ isTankMixerPresent }) {
      if (machine.model !== 'tavocielo') refuse(ReplyError.UNKNOWN_REQUEST_TYPE, 'This printer has no mixer');
      machine.tankMixer = isTankMixerPresent ? TankMixer.PRESENT : TankMixer.MISSING;
      return { case: 'success', value: {} };
    },

    requestCheckForFirmwareUpdate() {
      // Only sets the counter; the broadcasts report a check in progress while it is above 0.
      machine.firmware.checkTicks = FIRMWARE_CHECK_TICKS;
      return { case: 'checkStarted', value: {} };
    },
    requestLaunchFirmwareUpdate() {
      if (!machine.firmware.offered) notFound('update');
      if (isPrinting()) refuse(ReplyError.INVALID_STATE_FOR_REQUEST, 'A print is running');
      enter(machine, 'updating');
      return { case: 'updateLaunched', value: {} };
    },

    requestTakePhoto() {
      if (!machine.cameraEnabled) refuse(ReplyError.INVALID_STATE_FOR_REQUEST, 'The camera is off');
      // The reply carries only the guid. The callback gets the same one, so that the picture can
      // be matched to the request later.
      const guid = newGuid(machine, 'photo');
      photoAsked(guid);
      return { case: 'photoRequestGuid', value: guid };
    },
  };
}

/** What somebody else asks of the printer, from his own phone: "requestPausePrint" with its fields. */
export function askFromElsewhere(
  machine: Machine,
  request: string,
  fields: JsonObject,
  photoAsked: (guid: string) => void = () => {},
) {
  // A machine without a model still needs schemas to read the fields with, so it borrows those of
  // one model. Its own model stays null, and the mixer request is still refused.
  const requests: Record<string, { request: DescMessage }> = requestsOf(machine.model ?? 'tavocielo');
  // The message type depends on the name, which is known only at run time, hence the loose types
  // and the cast below.
  const commands: Record<string, ((message: never) => unknown) | undefined> = commandsOf(machine, photoAsked);
  const command = commands[request];
  if (!command) throw new Error(`No request ${request}; there are ${Object.keys(commands).join(', ')}`);
  // fromJson throws on fields that do not fit the schema, before the command can change anything.
  // A Refusal passes through to the caller.
  return command(fromJson(requests[request]!.request, fields) as never);
}
