/*
 * Defines the common vocabulary for printers, prints and consumables, whatever source they were
 * read from, with the small pure functions that interpret it. A status runs from label to state to
 * category: the label is the finest level, and two constant tables give the other two. Further
 * functions work out the shown layer, the progress, the result of a print and the reason why a job
 * cannot start. Throughout the types, null mostly stands for a value that the source did not tell.
 * The tables are only read, so calls do not affect one another.
 */
import { knownNumber } from '../../lib/knownNumber';
import type { Resolution } from '../../protocol/velmarin/devlane/shared/v1/resolution_pb';
import type { PrinterTypeInfo } from '../catalogue/printerTypes';

/**
 * A new state also needs an entry in STATE_CATEGORIES, or the code does not compile. No label
 * leads to "unknown".
 */
export type PrinterState =
  | 'printing'
  | 'pausing'
  | 'aborting'
  | 'preprint'
  | 'ready'
  | 'not_ready'
  | 'needs_confirmation'
  | 'needs_update'
  | 'maintenance'
  | 'finished'
  | 'paused'
  | 'updating'
  | 'initializing'
  | 'error'
  | 'offline'
  | 'unknown';

export type StatusCategory = 'printing' | 'ready' | 'attention' | 'error' | 'offline';

/**
 * The one list of labels; the label type, the states and the translation keys are all derived from
 * it. `as const satisfies` checks each entry yet keeps the literal texts, which a plain type
 * annotation would widen. Several labels may share a state: RESUMING still counts as paused, and
 * COVER OPEN as not_ready.
 */
const STATUS_LABELS = {
  PRINTING: { state: 'printing', i18nKey: 'printerView.statusPrinting' },
  'READY TO PRINT': { state: 'ready', i18nKey: 'printerView.statusReadyToPrint' },
  'NOT READY': { state: 'not_ready', i18nKey: 'printerView.statusNotReady' },
  IDLE: { state: 'not_ready', i18nKey: 'printerView.statusIdle' },
  'COVER OPEN': { state: 'not_ready', i18nKey: 'printerView.statusCoverOpen' },
  'CONFIRM BUILD PLATFORM': { state: 'needs_confirmation', i18nKey: 'printerView.statusConfirmBuildPlatform' },
  'CONFIRM TANK': { state: 'needs_confirmation', i18nKey: 'printerView.statusConfirmTank' },
  'CONFIRM IN APP': { state: 'needs_confirmation', i18nKey: 'printerView.statusConfirmInApp' },
  'CONFIRM ON PRINTER': { state: 'needs_confirmation', i18nKey: 'printerView.statusConfirmOnPrinter' },
  PREPRINT: { state: 'preprint', i18nKey: 'printerView.statusPreprint' },
  FINISHED: { state: 'finished', i18nKey: 'printerView.statusFinished' },
  PAUSED: { state: 'paused', i18nKey: 'printerView.statusPaused' },
  PAUSING: { state: 'pausing', i18nKey: 'printerView.statusPausing' },
  RESUMING: { state: 'paused', i18nKey: 'printerView.statusResuming' },
  'CHECK PRINTER': { state: 'error', i18nKey: 'printerView.statusCheckPrinter' },
  MAINTENANCE: { state: 'maintenance', i18nKey: 'printerView.statusMaintenance' },
  UPDATING: { state: 'updating', i18nKey: 'printerView.statusUpdating' },
  'NEEDS UPDATE': { state: 'needs_update', i18nKey: 'printerView.statusNeedsUpdate' },
  ABORTING: { state: 'aborting', i18nKey: 'printerView.statusAborting' },
  INITIALIZING: { state: 'initializing', i18nKey: 'printerView.statusInitializing' },
  OFFLINE: { state: 'offline', i18nKey: 'printerView.statusOffline' },
} as const satisfies Record<string, { state: PrinterState; i18nKey: string }>;

export type StatusLabel = keyof typeof STATUS_LABELS;
/**
 * The union of the translation keys used above, so that a new label extends it by itself.
 */
type StatusLabelI18nKey = (typeof STATUS_LABELS)[StatusLabel]['i18nKey'];

/**
 * Pausing, aborting and preparing count as printing, because the printer is busy with a job;
 * paused and finished ask for attention.
 */
const STATE_CATEGORIES: Readonly<Record<PrinterState, StatusCategory>> = {
  printing: 'printing',
  pausing: 'printing',
  aborting: 'printing',
  preprint: 'printing',
  ready: 'ready',
  not_ready: 'attention',
  needs_confirmation: 'attention',
  needs_update: 'attention',
  maintenance: 'attention',
  finished: 'attention',
  paused: 'attention',
  updating: 'attention',
  initializing: 'attention',
  error: 'error',
  offline: 'offline',
  unknown: 'offline',
};

export interface NormalizedStatus {
  readonly state: PrinterState;
  /**
   * Finer than `state`: IDLE and NOT READY are both not_ready but have texts of their own.
   */
  readonly labelKey: StatusLabel;
  /** The printer reported a usable status. */
  readonly online: boolean;
}

/**
 * Handed out as one shared object, and frozen so that no holder can change it for the others.
 */
export const OFFLINE_STATUS: NormalizedStatus = Object.freeze({ state: 'offline', labelKey: 'OFFLINE', online: false });

export interface NormalizedReported {
  readonly status: NormalizedStatus;
  readonly notificationEvents: readonly NormalizedNotificationEvent[];
  readonly activePrint: NormalizedActivePrint | null;
  /** Only the filled ones. Those that are missing are empty, as far as `areCartridgesKnown`. */
  readonly cartridgeSlots: readonly NormalizedCartridgeSlot[];
  /**
   * False means that the printer told nothing about cartridges; an empty slot list then does not
   * mean that none is inserted.
   */
  readonly areCartridgesKnown: boolean;
  /** Null where none is inserted, and while `isTankKnown` is false. */
  readonly tank: NormalizedTank | null;
  /**
   * Needed to read a null `tank`: with true no tank is inserted, with false nothing is known.
   */
  readonly isTankKnown: boolean;
  /**
   * Null where the printer told nothing or does not support the report, unlike "unknown", which
   * stands for a report that was not understood.
   */
  readonly buildPlatform: NormalizedBuildPlatform | null;
}

/**
 * What can be shown of a job at any stage, whether suggested, queued, running or ended. Null is an
 * unknown value.
 */
export interface JobDisplay {
  readonly name: string;
  readonly material: string | null;
  readonly quantityMl: number | null;
  readonly userDisplayName: string | null;
  readonly username: string | null;
  readonly layerThicknessMm: number | null;
  readonly totalLayers: number | null;
  readonly totalDurationMs: number | null;
  readonly modelsCount: number | null;
  readonly printSettingsName: string | null;
}

export type PrintOutcome =
  'preprint' | 'printing' | 'pausing' | 'paused' | 'aborting' | 'aborted' | 'finished' | 'error';

export interface NormalizedActivePrint extends JobDisplay {
  readonly outcome: PrintOutcome | null;
  /** Guid of the print run, which pause, resume and abort name. */
  readonly guid: string | null;
  /**
   * Null for a print read from Skyhub, which is identified by `guid` alone.
   */
  readonly jobGuid: string | null;
  /** Counted from 1; 0 while no layer is known. */
  readonly currentLayer: number;
  /**
   * Narrowed from JobDisplay to a plain number; the Skyhub normalizer uses 0 for an unknown count,
   * so guard before dividing.
   */
  readonly totalLayers: number;
  /**
   * In percent from 0 to 100, not a fraction as with `fillFraction`.
   */
  readonly progressPct: number;
  readonly remainingTimeMs: number | null;
  readonly elapsedTimeMs: number | null;
  readonly layerTimeElapsedMs: number | null;
  readonly totalLayerTimeEstimatedMs: number | null;
  readonly startedAt: Date | null;
  readonly thumbnailUri: string | null;
  /** The model, where `thumbnailUri` is a photo: those are kept for a while only. */
  readonly modelUri?: string | null;
}

/**
 * A new reason must also be added to START_BLOCK_PRIORITIES. The compiler does not demand it, and
 * primaryStartBlockReason would never return a reason that is absent there.
 */
export type StartBlockReason =
  | 'printerNotReady'
  | 'materialMismatch'
  | 'buildZoneMismatch'
  | 'buildZoneMissing'
  | 'insufficientMaterial'
  | 'printerBusy'
  | 'printerAlreadyPrinting';

export interface MaterialMismatchNames {
  readonly loadedName: string | null;
  readonly requiredName: string | null;
}

/** The verdict on one queued job. */
export interface StartBlock {
  /** Undefined while nothing is known. */
  readonly canStart: boolean | undefined;
  readonly reason: StartBlockReason | null;
  readonly warning: StartBlockReason | null;
  readonly materialMismatch: MaterialMismatchNames | null;
}

export interface NormalizedNextPrint extends JobDisplay {
  readonly jobGuid: string;
  readonly queueItemGuid: string | undefined;
  readonly canStart: boolean | undefined;
  readonly startBlockReason: StartBlockReason | null;
  readonly startBlockWarning: StartBlockReason | null;
  readonly materialMismatch: MaterialMismatchNames | null;
  /**
   * Typed as null alone, so a queued job cannot carry a picture; it still has the field that
   * running and ended prints have.
   */
  readonly thumbnailUri: null;
}

/**
 * The same spelling as on the wire, which lets skyhubSuccessVote pass the text on after comparing
 * it. No vote is null.
 */
export type PrintSuccessVote = 'SUCCESS' | 'FAILURE';

/** A print that has ended, in whatever way. */
export interface NormalizedLastPrint extends JobDisplay {
  /**
   * Just the ends out of PrintOutcome; states in which the print still goes on are ruled out by
   * the type.
   */
  readonly outcome: 'finished' | 'aborted' | 'error';
  readonly guid: string | null;
  readonly jobGuid: string | null;
  readonly successVote: PrintSuccessVote | null;
  readonly totalLayers: number;
  /** The layer at which it ended, counted from 1; 0 while that is not known. */
  readonly currentLayer: number;
  readonly progressPct: number;
  readonly startedAt: Date | null;
  readonly finishedAt: Date | null;
  readonly elapsedMs: number | null;
  readonly thumbnailUri: string | null;
  readonly modelUri?: string | null;
}

/**
 * Narrows the outcome so that code taking this type need not handle aborted or failed prints.
 */
export interface NormalizedFinishedPrint extends NormalizedLastPrint {
  readonly outcome: 'finished';
}

/** "unknown" until the printer has told both its queue and the jobs in it. */
export type PrintQueueState = 'unknown' | 'empty' | 'filled';

export interface NormalizedSuggestedPrint extends JobDisplay {
  readonly jobGuid: string;
}

export interface NormalizedCartridgeSlot {
  /** Counts empty slots too. */
  readonly index: number;
  /**
   * Null when it cannot be worked out; `fillFraction` has no null and is 0 then.
   */
  readonly remainingMl: number | null;
  /** From 0 to 1. */
  readonly fillFraction: number;
  readonly materialName: string;
  readonly materialCode: string | null;
  readonly isEmpty: boolean;
  readonly isPump: boolean;
  /**
   * For this and the three checks below, null means not told and differs from false. Slots read
   * from Skyhub have null in all four.
   */
  readonly present: boolean | null;
  readonly checksPass: boolean | null;
  readonly matchesCapabilities: boolean | null;
  readonly matchesTank: boolean | null;
  readonly lockedOut: boolean;
}

/**
 * "unknown" also covers a text that has no entry in the reader's table.
 */
export type TankMixerState = 'present' | 'missing' | 'needs_confirmation' | 'unknown';

export interface NormalizedTank {
  readonly tankTypeName: string | null;
  readonly numLayersPrinted: number | null;
  readonly withinLifetime: boolean | null;
  readonly targetTempC: number | null;
  readonly materialCode: string | null;
  readonly latched: boolean | null;
  readonly checksPass: boolean | null;
  readonly matchesCapabilities: boolean | null;
  readonly mixerState: TankMixerState;
}

/**
 * Where a field allows null as well, null means that there is no report. Skyhub records do not
 * lead to "remove_parts".
 */
export type NormalizedBuildPlatform = 'clean' | 'dirty' | 'remove_parts' | 'missing' | 'needs_confirmation' | 'unknown';

/** The powder of a powder-bed printer. */
export interface NormalizedHopper {
  /** In kilograms. */
  readonly massAmount: number;
  /** From 0 to 1. */
  readonly fillFraction: number;
  readonly materialName: string | null;
}

export type NormalizedBuildChamber = 'present' | 'missing' | 'unknown';

export type NormalizedPumpState =
  'not_present' | 'only_inserted' | 'only_connected' | 'present' | 'firmware_update' | 'error' | 'unknown';

export type PrinterReadiness = 'ready' | 'needs_confirmation' | 'not_ready';

/** What a printer that is known by its REST record alone waits for in the middle of a print. */
export type SkyhubHold =
  { readonly kind: 'paused' } | { readonly kind: 'resolution'; readonly resolutionType: string | null };

export interface NormalizedNotificationEvent {
  /** Unique among the printer's open events, and the same as long as the event is open. */
  readonly key: string;
  /**
   * A hold that needs a resolution becomes "resolutionRequest", a plain pause "notification".
   */
  readonly type: 'resolutionRequest' | 'notification';
  readonly title: string;
  readonly message: string;
  readonly errorCode: number | null;
  readonly isError: boolean;
  readonly infoUrl: string | null;
  readonly confirmationMessage: string | null;
  readonly isDebris: boolean;
  /** The answers that the printer accepts, in its order. Absent and empty mean the same. */
  readonly options?: readonly Resolution[];
  /**
   * Set for events derived from a REST record, where it takes the place of title, message and
   * options.
   */
  readonly skyhubHold?: SkyhubHold;
}

export interface NormalizedDeviceInfo {
  readonly displayName: string;
  readonly alias: string | null;
  readonly serial: string;
  readonly printerTypeInfo: PrinterTypeInfo | null;
}

export interface NormalizedAppearance {
  readonly vanguardEdition: boolean;
  /** "#RRGGBB" in upper case. */
  readonly shellColorHex: string | null;
}

export interface FirmwareUpdateProgress {
  readonly targetVersion: string | null;
  readonly progressPct: number;
}

export interface ConsumableAggregate {
  readonly openMaterialMode: boolean;
  readonly mixedResin: boolean;
}

export type PrintResult = 'successful' | 'completed' | 'failed' | 'aborted';

/**
 * The parameter type admits listed labels only, so the lookup needs no fallback. Check free text
 * with statusLabelI18nKey instead.
 */
export function labelToState(label: StatusLabel): PrinterState {
  return STATUS_LABELS[label].state;
}

/** Undefined for a text that is no status label; callers then show the text itself. */
export function statusLabelI18nKey(label: string): StatusLabelI18nKey | undefined {
  // Asks for own keys, since a plain index would also find inherited names such as "toString".
  // Only after this check does the cast hold.
  return Object.hasOwn(STATUS_LABELS, label) ? STATUS_LABELS[label as StatusLabel].i18nKey : undefined;
}

export function statusCategory(state: PrinterState): StatusCategory {
  return STATE_CATEGORIES[state];
}

/**
 * An unknown number becomes 0, so that callers can use the result as a width or a text without a
 * further check.
 */
export function clampPercent(percent: number): number {
  return Math.min(100, Math.max(0, knownNumber(percent) ?? 0));
}

/** Printers count layers from 0, people from 1. */
export function displayLayer(rawLayer: number | null | undefined): number {
  // Raw 0 is shown as 1 and raw 199 as 200. A negative or missing layer gives 0, which stands for
  // no layer.
  return rawLayer != null && rawLayer >= 0 ? rawLayer + 1 : 0;
}

/**
 * Prefers time over layers, as layers need not take equally long. Elapsed 30000 and remaining
 * 90000 give 30000 / 120000, or 25 percent.
 */
export function printProgressPct(
  elapsedMs: number | null | undefined,
  remainingMs: number | null | undefined,
  rawLayer: number | null | undefined,
  totalLayers: number | null | undefined,
): number {
  const elapsed = knownNumber(elapsedMs) ?? 0;
  const remaining = knownNumber(remainingMs) ?? 0;
  // Both times must be positive. With a remaining time of 0 or unknown, the quotient would be 100
  // percent as soon as any time had passed.
  if (elapsed > 0 && remaining > 0) return clampPercent((elapsed / (elapsed + remaining)) * 100);
  // Divides the raw layer, not the shown one: the last of 200 layers has raw number 199 and gives
  // 99.5 percent, so the bar is not full while it prints. A total of 0 is excluded to avoid
  // dividing by zero.
  if (totalLayers != null && totalLayers > 0) return clampPercent((Math.max(0, rawLayer ?? 0) / totalLayers) * 100);
  return 0;
}

/**
 * The status is checked before the vote, so a vote cannot turn an aborted or failed print into a
 * success. Without a vote a finished print is only "completed", which leaves open whether it
 * turned out well.
 */
export function printResultFrom(
  statusName: string | null | undefined,
  vote: PrintSuccessVote | null | undefined,
): PrintResult | null {
  if (statusName === 'ABORTED') return 'aborted';
  if (statusName === 'ERROR') return 'failed';
  // Any other status, a missing one included, means that there is no result to tell yet.
  if (statusName !== 'FINISHED') return null;
  if (vote === 'SUCCESS') return 'successful';
  return vote === 'FAILURE' ? 'failed' : 'completed';
}

/**
 * The middle part of the code, 14942208 in decimal; the reasons below are numbered from 1 within
 * it.
 */
const JOB_COMPATIBILITY_GROUP = 0xe40000;

const JOB_COMPATIBILITY_REASONS: ReadonlyMap<number, StartBlockReason> = new Map([
  [JOB_COMPATIBILITY_GROUP + 1, 'printerAlreadyPrinting'],
  [JOB_COMPATIBILITY_GROUP + 2, 'printerBusy'],
  [JOB_COMPATIBILITY_GROUP + 3, 'materialMismatch'],
  [JOB_COMPATIBILITY_GROUP + 4, 'insufficientMaterial'],
  [JOB_COMPATIBILITY_GROUP + 5, 'buildZoneMismatch'],
  [JOB_COMPATIBILITY_GROUP + 6, 'buildZoneMissing'],
]);

/**
 * The mask keeps the lower 24 bits: 0x1e40003 becomes 0xe40003, which is materialMismatch. It also
 * works for codes above the signed 32-bit range, because the bitwise operator wraps them first and
 * the kept bits stay the same. A code outside the table gives null.
 */
export function jobCompatibilityReason(errorCode: number | null | undefined): StartBlockReason | null {
  if (errorCode == null) return null;
  // The top byte names the part of the printer that raised the code, not what is wrong.
  return JOB_COMPATIBILITY_REASONS.get(errorCode & 0xffffff) ?? null;
}

/**
 * The order is the ranking that primaryStartBlockReason follows, so moving an entry changes what
 * users are told.
 */
const START_BLOCK_PRIORITIES: readonly StartBlockReason[] = [
  'printerNotReady',
  'materialMismatch',
  'buildZoneMismatch',
  'buildZoneMissing',
  'insufficientMaterial',
  'printerBusy',
  'printerAlreadyPrinting',
];

/** The one reason to tell the user, most important first. */
export function primaryStartBlockReason(reasons: readonly StartBlockReason[]): StartBlockReason | null {
  // Walks the ranking and not the input, so the order and duplicates of `reasons` make no
  // difference. For printerBusy with insufficientMaterial it returns insufficientMaterial; an
  // empty list gives null.
  return START_BLOCK_PRIORITIES.find((reason) => reasons.includes(reason)) ?? null;
}
