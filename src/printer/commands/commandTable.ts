/*
 * Maps the name of each printer command to what is needed to send it and to recognise from the
 * printer's broadcasts that it worked. An entry turns the pressed variable and the known broadcast
 * data into a request; `hasEffect` later compares what the printer tells with the data from
 * before. The entries keep no state of their own: `runCommand` looks them up by name, and uses
 * `about` to drop superseded commands and `transition` to show the expected state at once.
 * Broadcast fields can still be null, and the checks here treat that as no proof of an effect.
 */
import type { Resolution } from '../../protocol/velmarin/devlane/shared/v1/resolution_pb';
import type { NatsBroadcastFields } from '../../realtime/broadcasts/dataStore';
import type { CommandRequest, CommandRules } from '../../realtime/commands/carryOut';
import { ask } from '../../realtime/services/sendRequest';
import { AnalyticsEvent, type AnalyticsEventName } from '../../telemetry/analyticsEvents';
import { isFinished, normalizeNotificationEventsFromNats } from '../model/normalizeNats';
import {
  natsPrintState,
  natsPrintSuccessVote,
  normalizeSuggestedPrintFromNats,
  queueItemGuidForJob,
} from '../model/normalizeNatsPrints';
import { normalizeBuildPlatformFromNats, normalizeTankFromNats } from '../model/normalizeNatsConsumables';
import type { NormalizedSuggestedPrint } from '../model/normalizedStatus';
import type { PrintTransitionKind } from './printTransitions';

/** All that the app knows of one command. `Variable` is what a press says, such as the guid of a print. */
export interface CommandEntry<Variable> extends CommandRules {
  /**
   * Tracked by `runCommand` once the command has ended well, also when it was already so; a failed
   * command does not send it.
   */
  event: AnalyticsEventName;
  /** Its word in reports, where that is not its name in the table. */
  operation?: string;
  /**
   * `known` is the store's state when the command's turn in its line comes, which can be later
   * than the press.
   */
  request: (variable: Variable, known: NatsBroadcastFields) => CommandRequest;
  /** Whether what the printer has `told` since the press shows that it has done it: see `Command`. */
  hasEffect: (told: NatsBroadcastFields, variable: Variable, before: NatsBroadcastFields) => boolean;
  /** What it decides. A later command about the same takes its place. */
  about?: (variable: Variable) => string;
  /** What every screen shows from the press until the printer says more. */
  transition?: (
    variable: Variable,
    known: NatsBroadcastFields,
  ) => { kind: PrintTransitionKind; job?: NormalizedSuggestedPrint };
}

export interface JobToStart {
  jobGuid: string;
  /** Without it the first entry of the queue that holds the job. */
  queueItemGuid?: string;
}

/**
 * Both guids go into the requests, but the effects are looked up by `printGuid` alone, since one
 * job can have several prints.
 */
interface PrintOfJob {
  jobGuid: string;
  printGuid: string;
}

/**
 * The `resolution` is sent only by `resolve-notification`; a dismissed warning needs just the key.
 */
interface NotificationAnswer {
  key: string;
  resolution: Resolution;
}

/**
 * Pause, resume and abort share this text, so an abort pressed after a pause of the same print
 * takes the pause's place.
 */
const aboutPrint = (printGuid: string) => `print ${printGuid}`;

/** The substate of the print, or undefined when the printer has not said that it works on it. */
function substateOf({ status }: NatsBroadcastFields, printGuid: string) {
  // 'none' keeps a current print without a substate apart from undefined, which `isOver` reads as
  // the printer no longer working on it.
  const print = natsPrintState(status);
  return print?.guid === printGuid ? (print.substate.case ?? 'none') : undefined;
}

/** Of a print on which the printer no longer works, nothing is left to be decided. */
const isOver = (told: NatsBroadcastFields, printGuid: string) =>
  told.status !== null && (isFinished(told.status) || substateOf(told, printGuid) === undefined);

/**
 * An empty list means gone, because `every` holds for it; a list not yet heard, null, means
 * nothing and gives false.
 */
function isNotificationGone({ notificationEvents }: NatsBroadcastFields, { key }: NotificationAnswer): boolean {
  return (
    notificationEvents !== null &&
    normalizeNotificationEventsFromNats(notificationEvents).every((event) => event.key !== key)
  );
}

/**
 * An unknown queue gives NaN, and comparisons with NaN are false. With null before and one copy
 * now, 1 > NaN does not pass for an added copy.
 */
const copiesInQueue = ({ printQueue }: NatsBroadcastFields, jobGuid: string) =>
  printQueue?.filter(({ jobReadiness }) => jobReadiness?.jobGuid === jobGuid).length ?? NaN;

/**
 * Returns its argument unchanged. It checks each entry against its own `Variable` while the table
 * keeps its exact keys and types, from which `CommandName` and `CommandVariable` are derived.
 */
const entry = <Variable>(command: CommandEntry<Variable>) => command;

export const COMMANDS = {
  pause: entry<string>({
    event: AnalyticsEvent.PrinterPause,
    request: (printGuid) => ask('requestPausePrint', { printGuid }),
    // Pausing is enough, as the printer has then taken the command. A print that is over counts
    // too, or the command would wait for a pause that cannot come.
    hasEffect: (told, printGuid) =>
      isOver(told, printGuid) || ['substatePausing', 'substatePaused'].includes(substateOf(told, printGuid) ?? ''),
    isRepeatable: true,
    about: aboutPrint,
    transition: () => ({ kind: 'pausing' }),
  }),

  resume: entry<string>({
    event: AnalyticsEvent.PrinterResume,
    request: (printGuid) => ask('requestResumePrint', { printGuid }),
    // Unlike a pause, this has no intermediate substate to accept: the print must be running
    // again, or be over.
    hasEffect: (told, printGuid) => isOver(told, printGuid) || substateOf(told, printGuid) === 'substatePrint',
    isRepeatable: true,
    about: aboutPrint,
    transition: () => ({ kind: 'resuming' }),
  }),

  abort: entry<string>({
    event: AnalyticsEvent.PrinterAbort,
    request: (printGuid) => ask('requestAbortPrint', { printGuid }),
    // Here `isOver` covers the wanted end itself, for when the aborting substate was never heard.
    hasEffect: (told, printGuid) => isOver(told, printGuid) || substateOf(told, printGuid) === 'substateAborting',
    isRepeatable: true,
    alreadySo: ['REQUESTED_DATA_NOT_FOUND'],
    about: aboutPrint,
    transition: () => ({ kind: 'aborting' }),
  }),

  /** Starts the job's item of the queue, or the job itself where it has none or the printer refuses the item. */
  'start-job': entry<JobToStart>({
    event: AnalyticsEvent.PrinterStart,
    request({ jobGuid, queueItemGuid }, { printQueue }) {
      const startPrint = ask('requestStartPrint', { jobGuid });
      // A known queue decides which item is started. While it is still null, the caller's guid is
      // used as it is, and without either the job is started directly.
      const item = printQueue ? queueItemGuidForJob(printQueue, jobGuid, queueItemGuid) : queueItemGuid;
      return item ? { ...ask('requestStartJobFromQueue', { queueItemGuid: item }), otherwise: startPrint } : startPrint;
    },
    // The job guid alone would not do when a job is printed again. With print p1 of the job
    // before, a status still on p1 gives false and one on p2 of the same job gives true.
    hasEffect(told, { jobGuid }, before) {
      const print = natsPrintState(told.status);
      return print?.jobGuid === jobGuid && print.guid !== natsPrintState(before.status)?.guid;
    },
    isRepeatable: false,
    transition({ jobGuid }, { jobs }) {
      // When the jobs are not known or lack this one, the start is still shown, only without a
      // print to stand in for the real one.
      const job = jobs?.find(({ guid }) => guid === jobGuid);
      return { kind: 'starting', ...(job && { job: normalizeSuggestedPrintFromNats(job) }) };
    },
  }),

  'add-to-queue': entry<string>({
    event: AnalyticsEvent.QueueAddJob,
    request: (jobGuid) => ask('requestAddJobToQueue', { jobGuid, position: { case: 'atTheEnd', value: {} } }),
    // Counts copies because the job may already be queued: from one copy to two is an effect,
    // while one that stays one is not.
    hasEffect: (told, jobGuid, before) => copiesInQueue(told, jobGuid) > copiesInQueue(before, jobGuid),
    isRepeatable: false,
    isAddition: true,
  }),

  'remove-from-queue': entry<string>({
    event: AnalyticsEvent.QueueRemoveJob,
    request: (queueItemGuid) => ask('requestRemoveJobFromQueue', { queueItemGuid }),
    // An empty queue proves the removal; an unknown one gives false through the fallback.
    hasEffect: ({ printQueue }, guid) => printQueue?.every(({ queueItemGuid }) => queueItemGuid !== guid) ?? false,
    isRepeatable: true,
    alreadySo: ['REQUESTED_DATA_NOT_FOUND'],
  }),

  'delete-from-history': entry<PrintOfJob>({
    event: AnalyticsEvent.HistoryDeletePrint,
    request: ({ jobGuid, printGuid }) => ask('requestDeletePrintFromHistory', { jobGuid, printGuid }),
    hasEffect: ({ printHistory }, { printGuid }) => printHistory?.every(({ guid }) => guid !== printGuid) ?? false,
    isRepeatable: true,
    alreadySo: ['REQUESTED_DATA_NOT_FOUND'],
  }),

  'set-favorite': entry<{ jobGuid: string; isFavorite: boolean }>({
    event: AnalyticsEvent.JobFavorite,
    request: ({ jobGuid, isFavorite }) =>
      isFavorite ? ask('requestFavoriteJob', { jobGuid }) : ask('requestUnfavoriteJob', { jobGuid }),
    // With no list known, `includes` gives undefined, which equals neither true nor false, so even
    // an unfavorite is not taken for done.
    hasEffect: ({ favoriteJobGuids }, { jobGuid, isFavorite }) => favoriteJobGuids?.includes(jobGuid) === isFavorite,
    isRepeatable: true,
    // Leaves out `isFavorite`, so that a later toggle of the same job replaces the earlier one
    // whichever way it goes.
    about: ({ jobGuid }) => `favorite ${jobGuid}`,
  }),

  /** Whether a print has succeeded. Without a verdict the vote is skipped. */
  'resolve-vote': entry<PrintOfJob & { success?: boolean }>({
    event: AnalyticsEvent.PrintVote,
    // Compares with undefined because false is a real vote, for a failed print.
    request: ({ jobGuid, printGuid, success }) =>
      ask('requestResolvePrintVote', {
        jobGuid,
        printGuid,
        vote: success === undefined ? { case: 'voteSkipped', value: {} } : { case: 'voteSuccess', value: success },
      }),
    // A skipped vote never shows here, so only the printer's reply can confirm it.
    hasEffect({ printHistory }, { printGuid, success }) {
      const vote = natsPrintSuccessVote(printHistory?.find(({ guid }) => guid === printGuid));
      return success !== undefined && vote === (success ? 'SUCCESS' : 'FAILURE');
    },
    isRepeatable: true,
    about: ({ printGuid }) => `vote ${printGuid}`,
  }),

  /** Takes whether the platform is clean. */
  'confirm-build-platform': entry<boolean>({
    event: AnalyticsEvent.PrinterConfirmBuildPlatform,
    request: (isBuildPlatformClean) => ask('requestConfirmBuildPlatform', { isBuildPlatformClean }),
    hasEffect: ({ physicalStatus }, isClean) =>
      normalizeBuildPlatformFromNats(physicalStatus) === (isClean ? 'clean' : 'dirty'),
    isRepeatable: true,
    // The same text for clean and dirty, so the latest answer wins. `takeTurn` puts the serial in
    // front, which keeps printers apart.
    about: () => 'build platform',
  }),

  /** Takes whether the mixer is in its place. */
  'confirm-tank-mixer': entry<boolean>({
    event: AnalyticsEvent.PrinterConfirmTankMixer,
    request: (isTankMixerPresent) => ask('requestConfirmTankMixer', { isTankMixerPresent }),
    // Without tank data the state is undefined and matches neither answer.
    hasEffect: ({ physicalStatus }, isPresent) =>
      normalizeTankFromNats(physicalStatus)?.mixerState === (isPresent ? 'present' : 'missing'),
    isRepeatable: true,
    about: () => 'tank mixer',
  }),

  'launch-firmware-update': entry<void>({
    event: AnalyticsEvent.PrinterLaunchFirmwareUpdate,
    request: () => ask('requestLaunchFirmwareUpdate', {}),
    hasEffect: ({ status }) => status?.state.case === 'stateFirmwareUpdate',
    isRepeatable: false,
    replyMs: 5000,
  }),

  'check-firmware-update': entry<void>({
    event: AnalyticsEvent.PrinterCheckForFirmwareUpdate,
    request: () => ask('requestCheckForFirmwareUpdate', {}),
    // The effect is that the check is running, not that it has found anything.
    hasEffect: ({ firmwareUpdateAvailability }) => firmwareUpdateAvailability?.isCheckInProgress === true,
    isRepeatable: true,
  }),

  /** Answers a question for which the printer waits. */
  'resolve-notification': entry<NotificationAnswer>({
    event: AnalyticsEvent.PrinterResolveNotification,
    request: ({ key, resolution }) => ask('requestResolveActiveNotification', { id: key, resolution }),
    hasEffect: isNotificationGone,
    isRepeatable: true,
    alreadySo: ['RESOLUTION_TOKEN_NOT_FOUND', 'REQUESTED_DATA_NOT_FOUND'],
  }),

  'dismiss-warning': entry<NotificationAnswer>({
    event: AnalyticsEvent.PrinterResolveNotification,
    operation: 'resolve-notification',
    // Its `operation` also names the line in `runCommand`, so dismissals and answers to
    // notifications of one printer wait for each other.
    request: ({ key }) => ask('requestDismissWarning', { warningKey: key }),
    hasEffect: isNotificationGone,
    isRepeatable: true,
    alreadySo: ['REQUESTED_DATA_NOT_FOUND'],
  }),
};

export type CommandName = keyof typeof COMMANDS;
/**
 * Reads the variable back out of the entry, so that callers of `runCommand` must pass what the
 * named command takes, such as a string for `pause`.
 */
export type CommandVariable<Name extends CommandName> =
  (typeof COMMANDS)[Name] extends CommandEntry<infer Variable> ? Variable : never;
