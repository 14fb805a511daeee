/*
 * Turns the print, job and queue messages of a printer into the shapes the app shows for the
 * active, next, last and suggested print. A print refers to its job by guid, so the display fields
 * come from a job that is passed in or looked up in the job list, and empty fields stand in when
 * it is not found. For the next print, the readiness of the printer and the compatibility issues
 * of the queue entry together decide whether it can start and which reason to show. Helpers for
 * layers, dates, votes and user names turn unset protobuf values into null.
 */
import { type Timestamp, timestampDate } from '@bufbuild/protobuf/wkt';

import { knownDate, knownNumber } from '../../lib/knownNumber';
import { onFirstUse } from '../../lib/onFirstUse';
import {
  type JobCompatibilityIssue,
  JobCompatibilitySeverity,
} from '../../protocol/velmarin/devlane/shared/v1/job_compatibility_pb';
import type { Job } from '../../protocol/velmarin/devlane/shared/v1/job_pb';
import type { Print } from '../../protocol/velmarin/devlane/shared/v1/print_pb';
import type { PrintQueueItem } from '../../protocol/velmarin/devlane/shared/v1/print_queue_item_pb';
import { PrintStatusType } from '../../protocol/velmarin/devlane/shared/v1/print_status_types_pb';
import type { User } from '../../protocol/velmarin/devlane/shared/v1/user_pb';
import type { NatsStatus } from '../../realtime/broadcasts/dataStore';
import { resolveMaterialCodeName, resolveMaterialDisplayName } from '../catalogue/materials';
import {
  displayLayer,
  type JobDisplay,
  jobCompatibilityReason,
  type MaterialMismatchNames,
  type NormalizedActivePrint,
  type NormalizedLastPrint,
  type NormalizedNextPrint,
  type NormalizedSuggestedPrint,
  primaryStartBlockReason,
  type PrinterReadiness,
  type PrintOutcome,
  type PrintResult,
  type PrintSuccessVote,
  printProgressPct,
  printResultFrom,
  type StartBlock,
  type StartBlockReason,
} from './normalizedStatus';

type Maybe<T> = T | null | undefined;

/**
 * UNSPECIFIED and numbers unknown to this app have no entry, so a lookup gives undefined. Each
 * reader below decides for itself what that means.
 */
const printOutcomes = onFirstUse(
  () =>
    new Map<number, PrintOutcome>([
      [PrintStatusType.PREPRINT, 'preprint'],
      [PrintStatusType.PRINTING, 'printing'],
      [PrintStatusType.PAUSING, 'pausing'],
      [PrintStatusType.PAUSED, 'paused'],
      [PrintStatusType.ABORTING, 'aborting'],
      [PrintStatusType.ABORTED, 'aborted'],
      [PrintStatusType.FINISHED, 'finished'],
      [PrintStatusType.ERROR, 'error'],
    ]),
);

/** Older firmware reports the wrong material by this bare code. */
const BARE_MATERIAL_MISMATCH_CODE = 323;

/**
 * Gives a print without a job the same fields as one with a job. This one object is handed out to
 * each such caller, so spread it and don't write to it.
 */
const NO_JOB: JobDisplay = {
  name: '',
  material: null,
  quantityMl: null,
  userDisplayName: null,
  username: null,
  layerThicknessMm: null,
  totalLayers: null,
  totalDurationMs: null,
  modelsCount: null,
  printSettingsName: null,
};

function normalizeJobDisplayFromNats(job: Maybe<Job>): JobDisplay {
  if (!job) return NO_JOB;
  // Protobuf strings that were not set read as '', so `||` rather than `??` is what moves on to
  // the custom label or to null.
  return {
    name: job.name || job.userCustomLabel,
    material: resolveMaterialDisplayName(job.materialCode, job.materialName),
    quantityMl: knownNumber(job.volumeML),
    userDisplayName: natsUserDisplayName(job.user),
    username: job.user?.username || null,
    layerThicknessMm: knownNumber(job.layerThicknessMm),
    totalLayers: job.layerCount,
    totalDurationMs: knownNumber(job.totalPrintTimeEstimatedMs),
    modelsCount: job.models.length,
    printSettingsName: job.printSettingsName || null,
  };
}

/**
 * Returns the first name that is not blank after trimming: '  ' followed by 'Ada ' gives 'Ada'.
 * With no user, no names or only blank ones it is null.
 */
export function natsUserDisplayName(user: Maybe<User>): string | null {
  const names = user?.names.map((name) => name.formalityDefaultLengthDefault.trim());
  return names?.find((name) => name !== '') ?? null;
}

export function normalizeActivePrintFromNats(
  print: Maybe<Print>,
  job?: Maybe<Job>,
  printGuid?: Maybe<string>,
): NormalizedActivePrint | null {
  if (!print) return null;
  const rawLayer = natsRawLayer(print);
  // 0 stands for an unknown number of layers. It replaces the null of NO_JOB below, because it is
  // written after the spread.
  const totalLayers = job?.layerCount ?? 0;
  // Zeros are treated differently on purpose of the type: a remaining time of 0 is kept, while an
  // elapsed time or layer estimate of 0 becomes null through `|| null`. The guid of a passed job
  // wins over the one in the print.
  return {
    ...normalizeJobDisplayFromNats(job),
    outcome: printOutcomes().get(print.status) ?? null,
    guid: printGuid || null,
    jobGuid: (job ? job.guid : print.jobGuid) || null,
    currentLayer: displayLayer(rawLayer),
    totalLayers,
    progressPct: printProgressPct(print.printTimeElapsedMs, print.printTimeRemainingMs, rawLayer, totalLayers),
    remainingTimeMs: knownNumber(print.printTimeRemainingMs),
    elapsedTimeMs: knownNumber(print.printTimeElapsedMs) || null,
    layerTimeElapsedMs: knownNumber(print.layerTimeElapsedMs),
    totalLayerTimeEstimatedMs: knownNumber(print.totalLayerTimeEstimatedMs) || null,
    startedAt: natsDate(print.printStartDate),
    thumbnailUri: null,
  };
}

/** What the printer tells of the print that it works on; null while there is none. */
export function natsPrintState(status: Maybe<NatsStatus>) {
  // The state is a oneof, so a status in another case carries no print even when it is otherwise
  // complete.
  return status?.state.case === 'statePrint' ? status.state.value : null;
}

/** Counted from 0; null while the print is between layers. */
export function natsRawLayer(print: Maybe<Print>): number | null {
  const layer = print?.currentlyPrintingLayerState;
  return layer?.case === 'currentlyPrintingLayer' ? layer.value : null;
}

/**
 * Seconds are a bigint, and 0n is falsy like 0, so a timestamp with both parts zero counts as
 * unset.
 */
export function natsDate(timestamp: Timestamp | undefined): Date | null {
  // A printer that leaves the time empty would otherwise have printed in 1970.
  return timestamp && (timestamp.seconds || timestamp.nanos) ? knownDate(timestampDate(timestamp)) : null;
}

/** The first job of the print queue. Its record may still be missing from the job list. */
export function normalizeNextPrintFromNats(
  queue: readonly PrintQueueItem[],
  jobs: readonly Job[],
  readiness: PrinterReadiness | null,
): NormalizedNextPrint | null {
  // Entries without a job guid are skipped, so the result may come from a later place than the
  // head of the queue.
  const item = queue.find(({ jobReadiness }) => jobReadiness?.jobGuid);
  const jobGuid = item?.jobReadiness?.jobGuid;
  if (!item || !jobGuid) return null;
  // A job missing from the list still gives a next print, with its guid and start state but an
  // empty name and null details.
  const job = jobs.find(({ guid }) => guid === jobGuid) ?? null;
  const { canStart, reason, warning, materialMismatch } = queueItemStartBlock(item, job, readiness);
  return {
    ...normalizeJobDisplayFromNats(job),
    jobGuid,
    queueItemGuid: item.queueItemGuid || undefined,
    canStart,
    startBlockReason: reason,
    startBlockWarning: warning,
    materialMismatch,
    thumbnailUri: null,
  };
}

/**
 * Combines two sources: the entry's compatibility, which may be absent, and the printer's
 * readiness. `reason` explains a block, while `warning` is informative and has no effect on
 * canStart.
 */
export function queueItemStartBlock(
  item: PrintQueueItem,
  job: Maybe<Job>,
  readiness: Maybe<PrinterReadiness>,
): StartBlock {
  const isNotReady = readiness === 'not_ready';
  // A printer that is busy, updating or in need of help reports no readiness at all.
  const takesStarts = readiness === 'ready' || readiness === 'needs_confirmation';
  const compatibility = item.jobReadiness?.compatibility;
  // Without compatibility nothing proves that the job fits, so canStart is undefined (not known)
  // for a printer that takes starts, and false for one that doesn't.
  if (!compatibility) {
    return {
      canStart: takesStarts ? undefined : false,
      reason: isNotReady ? 'printerNotReady' : null,
      warning: null,
      materialMismatch: null,
    };
  }
  const errors = compatibility.issues.filter(({ severity }) => severity === JobCompatibilitySeverity.ERROR);
  const warnings = compatibility.issues.filter(({ severity }) => severity === JobCompatibilitySeverity.WARNING);
  // A missing readiness adds no reason here. A busy printer therefore gets canStart false without
  // 'printerNotReady', and callers can't rely on a reason being there for each block.
  const reason = primaryStartBlockReason([...reasonsOf(errors), ...(isNotReady ? ['printerNotReady' as const] : [])]);
  return {
    // An error blocks even when its code says nothing to this app.
    canStart: compatibility.canStart && takesStarts && errors.length === 0,
    reason,
    warning: primaryStartBlockReason(reasonsOf(warnings)),
    materialMismatch: reason === 'materialMismatch' ? materialMismatchNames(errors, job) : null,
  };
}

/**
 * A code without a known reason gives null, which becomes an empty list and drops out of the
 * result.
 */
function reasonsOf(issues: readonly JobCompatibilityIssue[]): StartBlockReason[] {
  return issues.flatMap((issue) => issueReason(issue) ?? []);
}

/**
 * The shared code table is asked first; the bare code is a fallback for when it has no answer.
 */
function issueReason({ errorCode }: JobCompatibilityIssue): StartBlockReason | null {
  return jobCompatibilityReason(errorCode) ?? (errorCode === BARE_MATERIAL_MISMATCH_CODE ? 'materialMismatch' : null);
}

/** The printer writes the loaded and the required material code into the issue's text, each in parentheses. */
function materialMismatchNames(errors: readonly JobCompatibilityIssue[], job: Maybe<Job>): MaterialMismatchNames {
  const details = errors.find((issue) => issueReason(issue) === 'materialMismatch')?.details ?? '';
  // Takes the text inside the first two pairs of parentheses: 'loaded (A), needs (B)' gives A and
  // B. Without any pair both are undefined, and order alone tells loaded from required.
  const [loadedCode, requiredCode] = Array.from(details.matchAll(/\(([^)]*)\)/g), ([, code]) => code);
  // The job's own material code is preferred for the required name, and the code from the text
  // serves when the job is missing or has none.
  return {
    loadedName: resolveMaterialCodeName(loadedCode) || null,
    requiredName: resolveMaterialCodeName(job?.materialCode || requiredCode) || null,
  };
}

/** The entry that holds the job: the first one, or the `named` one, whose place no other takes. */
export function queueItemGuidForJob(
  queue: readonly PrintQueueItem[],
  jobGuid: Maybe<string>,
  named?: string,
): string | undefined {
  // Needed before the search: an undefined guid would equal the undefined guid of an entry that
  // has no readiness, and so match the wrong entry.
  if (!jobGuid) return undefined;
  const holdsJob = ({ queueItemGuid, jobReadiness }: PrintQueueItem) =>
    jobReadiness?.jobGuid === jobGuid && (named === undefined || queueItemGuid === named);
  // When `named` is given but holds another job or has left the queue, the result is undefined,
  // even if the job stands elsewhere in the queue.
  return queue.find(holdsJob)?.queueItemGuid || undefined;
}

const ENDS: ReadonlySet<PrintOutcome> = new Set<PrintOutcome>(['finished', 'aborted', 'error']);

/** For an entry of the history, which can also hold a print that still goes on. */
export function hasEnded(print: Maybe<Print>): print is Print {
  if (!print) return false;
  const outcome = printOutcomes().get(print.status);
  // A status with a known outcome decides alone, so a 'printing' entry has not ended even if it
  // carries a finish date. The date counts only when the status is not in the map.
  return outcome ? ENDS.has(outcome) : natsDate(print.printFinishedDate) !== null;
}

/** Takes the newest print of the history. */
export function normalizeLastPrintFromNats(print: Maybe<Print>, jobs: readonly Job[]): NormalizedLastPrint | null {
  const outcome = printOutcomes().get(print?.status ?? PrintStatusType.UNSPECIFIED);
  if (!print) return null;
  // Stricter than hasEnded: a print with an unlisted status and a finish date has ended there, but
  // gives null here, since there is no outcome to show.
  if (outcome !== 'finished' && outcome !== 'aborted' && outcome !== 'error') return null;
  const job = print.jobGuid ? jobs.find(({ guid }) => guid === print.jobGuid) : null;
  const totalLayers = job?.layerCount ?? 0;
  // A finished print is shown as complete whatever layer it last reported: 100 percent, and the
  // job's last layer. Without the job both layer numbers are 0. An aborted or failed print keeps
  // the progress that it reached.
  const isFinished = outcome === 'finished';
  // Kept in a variable because its totalDurationMs is also the fallback below, when the print has
  // no estimate of its own.
  const display = normalizeJobDisplayFromNats(job);
  const rawLayer = natsRawLayer(print);
  return {
    ...display,
    outcome,
    guid: print.guid || null,
    jobGuid: print.jobGuid || null,
    successVote: natsPrintSuccessVote(print),
    totalLayers,
    currentLayer: isFinished ? totalLayers : displayLayer(rawLayer),
    progressPct: isFinished
      ? 100
      : printProgressPct(print.printTimeElapsedMs, print.printTimeRemainingMs, rawLayer, totalLayers),
    startedAt: natsDate(print.printStartDate),
    finishedAt: natsDate(print.printFinishedDate),
    elapsedMs: knownNumber(print.printTimeElapsedMs) || null,
    totalDurationMs: knownNumber(print.totalPrintTimeEstimatedMs) || display.totalDurationMs || null,
    thumbnailUri: null,
  };
}

export function natsPrintSuccessVote(print: Maybe<Print>): PrintSuccessVote | null {
  const vote = print?.userSuccessVote;
  // The vote is a boolean in a oneof, so the case has to be checked first. Otherwise a print
  // without a vote could not be told from one voted a failure.
  if (vote?.case !== 'userSuccessVotePresent') return null;
  return vote.value ? 'SUCCESS' : 'FAILURE';
}

/** `vote` is what the user has just said, before the printer knows it. */
export function natsPrintResult(print: Maybe<Print>, vote?: Maybe<PrintSuccessVote>): PrintResult | null {
  // A fresh vote wins over the stored one, and null or undefined falls back to it. Indexing the
  // numeric enum by its value gives the name of the status, which is the form printResultFrom
  // takes.
  return print ? printResultFrom(PrintStatusType[print.status], vote ?? natsPrintSuccessVote(print)) : null;
}

export function normalizeSuggestedPrintFromNats(job: Job): NormalizedSuggestedPrint {
  return { ...normalizeJobDisplayFromNats(job), jobGuid: job.guid };
}
