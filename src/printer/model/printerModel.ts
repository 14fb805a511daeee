/*
 * Merges a printer's REST record, its realtime data, the state of its link and a pending
 * transition into one read-only model. The builder first updates its memory of the latest print,
 * then picks the source that speaks for the printer, normalizes what that source reports and
 * refines the status step by step. Flags, prints and permitted actions are derived from the
 * result. The builder holds state between calls: the last model, the last results read from the
 * collections and the prints seen per serial. It therefore has to be kept and fed each new input
 * in order.
 */
import { knownDate } from '../../lib/knownNumber';
import { Feature } from '../../protocol/velmarin/devlane/shared/v1/feature_pb';
import type { DeviceInfo } from '../../protocol/velmarin/devlane/shared/v1/device_info_pb';
import type { Job } from '../../protocol/velmarin/devlane/shared/v1/job_pb';
import type { Print } from '../../protocol/velmarin/devlane/shared/v1/print_pb';
import type { NatsDataState, NatsPhysicalStatus } from '../../realtime/broadcasts/dataStore';
import { EMPTY_LIST } from '../../realtime/broadcasts/jobCollections';
import { resolveAvailableFirmwareVersion, supportsFirmwareUpdateRpc } from '../catalogue/firmwareVersion';
import { keepLast, reuseEqual } from './keepIdentity';
import { followLatestPrint, type LatestPrint, printAtWork } from './latestPrint';
import {
  normalizeAppearanceFromNats,
  normalizeDeviceInfoFromNats,
  normalizeFirmwareUpdateFromNats,
  normalizeReadinessFromNats,
  normalizeReportedFromNats,
} from './normalizeNats';
import { hasEnded, normalizeLastPrintFromNats, normalizeNextPrintFromNats } from './normalizeNatsPrints';
import {
  normalizeConsumableAggregateFromNats,
  normalizeCoverClosedFromNats,
  normalizePumpStateFromNats,
} from './normalizeNatsConsumables';
import type {
  ConsumableAggregate,
  FirmwareUpdateProgress,
  NormalizedAppearance,
  NormalizedBuildChamber,
  NormalizedDeviceInfo,
  NormalizedFinishedPrint,
  NormalizedHopper,
  NormalizedLastPrint,
  NormalizedNextPrint,
  NormalizedPumpState,
  NormalizedReported,
  NormalizedStatus,
  PrinterReadiness,
  PrintQueueState,
} from './normalizedStatus';
import {
  normalizeDeviceInfoFromSkyhub,
  normalizeLastPrintFromSkyhub,
  normalizeReportedFromSkyhub,
} from './normalizeSkyhub';
import {
  type ActionCapabilities,
  computeActionCapabilities,
  computeIsInitialLoading,
  computeIsLoadingFinishedPrint,
  computeIsLoadingLiveData,
  computeIsLoadingPhysicalStatus,
  computeIsOld,
  computeLiveness,
  computeOfflineCause,
  computeQueueState,
  computeSource,
  type OfflineCause,
  type PrinterLiveness,
  refineConfirmationStatus,
  refineCoverStatus,
  refineNeedsUpdateStatus,
  type StatusSource,
} from './printerModelDerivations';
import {
  getBiocompatibleDisplayName,
  getPrinterTypeInfo,
  getRealtimeCapabilityStatus,
  printerSupportsRealtime,
  printerSupportsTankMixer,
  printerUsesRestStatus,
  type RealtimeCapabilityStatus,
} from '../catalogue/printerTypes';
import { isTransitionDone, type PrintTransitionRequest, refinePrintTransition } from '../commands/printTransitions';
import type { SkyhubPrinter } from '../../skyhub/printers';

interface PrinterFirmwareState {
  /**
   * The version in force: the printer's own beside a status, or the record's when old firmware
   * keeps the printer silent. Null when neither applies.
   */
  readonly currentVersion: string | null;
  readonly availableVersion: string | null;
  /** The installed version is too old for this app. */
  readonly isUpdateRequired: boolean;
  /**
   * False also when no status has come, since an offer is then ignored.
   */
  readonly isCheckInProgress: boolean;
  readonly updateInProgress: FirmwareUpdateProgress | null;
}

/** All that is known about one printer, whatever it speaks. Every printer screen reads this and nothing below it. */
export interface PrinterModel extends NormalizedReported, ConsumableAggregate {
  readonly serial: string;
  readonly supportsRealtime: boolean;
  readonly supportsTankMixer: boolean;
  /**
   * True only with a connected link whose subscription has not failed.
   */
  readonly isRealtimeConnected: boolean;
  readonly isLoadingLiveData: boolean;
  readonly isInitialLoading: boolean;
  /**
   * Some streams are missing although the subscription itself has not failed. Never true for a
   * printer that is known by its record because of old firmware.
   */
  readonly isDegraded: boolean;
  readonly offlineCause: OfflineCause | null;
  readonly isLoadingPhysicalStatus: boolean;
  readonly isLoadingFinishedPrint: boolean;
  /** The printer has no print to show, and is about to say whether one comes next. */
  readonly isLoadingNextPrint: boolean;
  readonly source: StatusSource;
  readonly liveness: PrinterLiveness;
  /**
   * The time of the status for a realtime source, the last ping for the REST record, and null when
   * there is no source.
   */
  readonly lastUpdatedAt: Date | null;
  /** What is shown may no longer be true, and is shown with the age that `lastUpdatedAt` gives. */
  readonly isOld: boolean;
  /**
   * Null unless the printer's own status is the source; the REST record does not tell it.
   */
  readonly readiness: PrinterReadiness | null;
  readonly coverClosed: boolean | null;
  readonly deviceInfo: NormalizedDeviceInfo;
  readonly appearance: NormalizedAppearance | null;
  readonly nextPrint: NormalizedNextPrint | null;
  /** The print that has just ended, as long as the printer has not gone on to something else. */
  readonly lastPrint: NormalizedLastPrint | null;
  /** The same, when a realtime printer brought it to its end. The user can say whether it is good. */
  readonly finishedPrint: NormalizedFinishedPrint | null;
  readonly queueState: PrintQueueState;
  /**
   * Empty slots included. Taken from the physical status, else from the printer type, else from
   * the number of cartridges reported.
   */
  readonly numCartridgeSlots: number;
  readonly pumpState: NormalizedPumpState | null;
  /** No printer reports these three yet; their cards show nothing for null. */
  readonly hopper: NormalizedHopper | 'unknown' | null;
  readonly bedTemperatureC: number | 'unknown' | null;
  readonly buildChamber: NormalizedBuildChamber | null;
  readonly heroThumbnailUri: null;
  readonly firmware: PrinterFirmwareState;
  readonly actions: ActionCapabilities;
  /**
   * The inputs as they came in, for what the normalized fields leave out.
   */
  readonly raw: {
    readonly skyhub: SkyhubPrinter | null;
    readonly nats: { readonly physicalStatus: NatsPhysicalStatus | null; readonly deviceInfo: DeviceInfo | null };
  };
}

/**
 * Names just the parts of the store that the model depends on. A new field has to be added here
 * before the builder can read it.
 */
export type PrinterRealtimeData = Pick<
  NatsDataState,
  | 'status'
  | 'statusUpdatedAt'
  | 'physicalStatus'
  | 'deviceInfo'
  | 'deviceAppearance'
  | 'cameraSettings'
  | 'supportedFeatures'
  | 'firmwareInfo'
  | 'firmwareUpdateAvailability'
  | 'notificationEvents'
  | 'jobs'
  | 'printQueue'
  | 'printHistory'
  | 'subscriptionError'
  | 'streamsMissing'
>;

export interface PrinterModelInput {
  serial: string;
  /** The printer's record in the REST list. */
  printer: SkyhubPrinter | null;
  /** By default now. A record that is old itself does not show that the printer fell silent since. */
  printerLoadedAt?: number;
  data: PrinterRealtimeData;
  /** Null where the printer has no realtime link. */
  link: { isConnected: boolean } | null;
  /**
   * Null when the user has asked for nothing. The caller drops it once the builder answers
   * `isTransitionDone`; the builder itself does not store it.
   */
  transition: PrintTransitionRequest | null;
  /** What the printer may still call itself, although the service knows better. */
  formerAlias?: string | null;
}

interface BuiltPrinterModel {
  model: PrinterModel;
  /** The printer has caught up with the transition, which can go. */
  isTransitionDone: boolean;
}

/**
 * Gives a function that turns what is known about a printer into its model. It keeps the identity of all that has not
 * changed since the model before, and does not walk through jobs, queue and history again when only the status changed.
 */
export function createPrinterModelBuilder(
  clock: () => number = Date.now,
  seenPrints = new Map<string, LatestPrint>(),
): (input: PrinterModelInput) => BuiltPrinterModel {
  // Created outside the returned function so that they last from one input to the next. With the
  // same lists and arguments they give the earlier result without another search.
  const collections = {
    findJob: keepLast(findJob),
    nextPrint: keepLast(normalizeNextPrintFromNats),
    lastPrint: keepLast(normalizeLastPrintFromNats),
  };
  let previous: PrinterModel | null = null;

  return (input) => {
    const { serial, data } = input;
    // Has to run for each input, also while nothing has ended. The print noted now is what a later
    // finished status is checked against; a skipped input could make an older print look like the
    // one that just ended.
    const latestPrint = followLatestPrint(seenPrints.get(serial) ?? null, data.status, data.printHistory);
    if (latestPrint) seenPrints.set(serial, latestPrint);
    const built = buildPrinterModel(input, collections, latestPrint, clock());
    // Compares with the last model and keeps its objects wherever the content is equal, so readers
    // that compare by identity see a change only where there is one.
    previous = reuseEqual(previous, built.model);
    return { ...built, model: previous };
  };
}

/**
 * The readers have the same signatures as the plain functions, so `buildPrinterModel` does not
 * depend on how results are kept.
 */
interface CollectionReaders {
  findJob: typeof findJob;
  nextPrint: typeof normalizeNextPrintFromNats;
  lastPrint: typeof normalizeLastPrintFromNats;
}

/**
 * Keeps no state of its own: memory and time are handed in, so that all ages in one model are
 * measured from the same instant.
 */
function buildPrinterModel(
  input: PrinterModelInput,
  collections: CollectionReaders,
  latestPrint: LatestPrint | null,
  now: number,
): BuiltPrinterModel {
  const { serial, printer, printerLoadedAt = now, data, link, transition } = input;
  const { status, physicalStatus, subscriptionError: hasConnectionError } = data;
  // A shared empty list rather than a new one each time, since a new list would count as a changed
  // argument for the kept readers.
  const jobs = data.jobs ?? EMPTY_LIST;

  const supportsRealtime = printerSupportsRealtime(printer);
  const isRealtimeConnected = link !== null && link.isConnected && !hasConnectionError;
  // Old firmware may have no live link at all, though the service hears the printer.
  const isToldByRecord = status === null && getRealtimeCapabilityStatus(printer) === 'needs_update';
  // The record speaks for types that are read over REST, even if a status exists, and for silent
  // printers with old firmware. Otherwise a status makes the source `nats`.
  const source = computeSource(printerUsesRestStatus(printer) || isToldByRecord, status !== null);
  const isDegraded = data.streamsMissing && !hasConnectionError && !isToldByRecord;
  const lastUpdatedAt = lastUpdateOf(source, input);

  // Found once and used for both the job lookup and the report, so that the job and the active
  // print belong together.
  const atWork = printAtWork(status, latestPrint);
  // The source `none` takes the second branch too and is normalized from a null status. The load
  // time goes in with the record because its ping has to be judged by when the record was read.
  const reported =
    source === 'skyhub'
      ? normalizeReportedFromSkyhub(printer, printerLoadedAt)
      : reportedByNats(data, atWork, collections.findJob(jobs, atWork?.jobGuid));
  const readiness = source === 'nats' ? normalizeReadinessFromNats(status) : null;
  const coverClosed = normalizeCoverClosedFromNats(physicalStatus);
  // Without a status the stored firmware info is ignored, as it may be outdated. An empty or
  // missing version becomes null.
  const currentVersion = (isToldByRecord ? printer?.firmware_version : status && data.firmwareInfo?.version) || null;
  const capability = realtimeCapability(printer, currentVersion);
  const firmware = firmwareStateOf(data, currentVersion, capability);
  const ownStatus = refinedStatus(source, reported, readiness, coverClosed, capability);
  // A finished printer may still name its last print, which is not the one that was started.
  const hasNewPrint = reported.activePrint !== null && ownStatus.state !== 'finished';
  // Judged by the printer's own status, not by the shown one. The shown status is already coloured
  // by the transition and could not tell whether the printer has really followed.
  const pending = transition && !isTransitionDone(transition, ownStatus.state, hasNewPrint) ? transition : null;
  const shownStatus = refinePrintTransition(ownStatus, pending?.kind);
  const { state } = shownStatus;

  const deviceInfo = deviceInfoOf(input);
  // The history has the newest print first; the steps below rely on that order.
  const newestPrint = data.printHistory?.[0] ?? null;
  // An empty history is an answer in itself. One with records also needs the jobs, because the
  // last print is read from both.
  const isHistoryKnown = data.printHistory !== null && (newestPrint === null || data.jobs !== null);
  // Null when the history is empty or its newest print is still running, so only a confirmed end
  // counts.
  const newestEnd = (hasEnded(newestPrint) && newestPrint.guid) || null;
  // The print that was seen at work and has no known end. For example, with `new` seen and `old`
  // on top of the history this is `new`, and the model has to wait.
  const unendedGuid = latestPrint?.ended ? null : (latestPrint?.guid ?? null);
  const isLoadingFinishedPrint =
    source !== 'skyhub' && computeIsLoadingFinishedPrint(state, isHistoryKnown, newestEnd, unendedGuid, isDegraded);
  // A function, so that the jobs are searched only when the printer is finished and the history
  // has caught up.
  const endedPrint = () =>
    source === 'skyhub'
      ? normalizeLastPrintFromSkyhub(printer)
      : keptRecord(collections.lastPrint(latestPrint?.ended, jobs), newestPrint);
  // Tied to the shown state: when the printer goes on, or a start is pending, the last print
  // disappears even if the history still holds it.
  const lastPrint = state === 'finished' && !isLoadingFinishedPrint ? endedPrint() : null;
  // A pending start brings its own print, which covers the old one that a finished printer may
  // still name.
  const activePrint = pending?.print ?? reported.activePrint;
  const queueState = computeQueueState(data.printQueue, data.jobs !== null);
  const liveness = computeLiveness(source, lastUpdatedAt, now);

  const model: PrinterModel = {
    serial,
    supportsRealtime,
    supportsTankMixer: printerSupportsTankMixer(printer) && source !== 'skyhub',
    isRealtimeConnected,
    isLoadingLiveData: computeIsLoadingLiveData(source, isRealtimeConnected, hasConnectionError, isDegraded),
    isInitialLoading:
      source !== 'skyhub' && computeIsInitialLoading(link !== null, status !== null, hasConnectionError, isDegraded),
    isDegraded,
    offlineCause: computeOfflineCause(state, false, false, true),
    isLoadingPhysicalStatus: computeIsLoadingPhysicalStatus(source, physicalStatus !== null, isDegraded),
    isLoadingFinishedPrint,
    isLoadingNextPrint:
      queueState === 'unknown' &&
      !activePrint &&
      !lastPrint &&
      shownStatus.online &&
      isRealtimeConnected &&
      !isDegraded,
    source,
    liveness,
    lastUpdatedAt,
    isOld: computeIsOld(source, liveness, state, isRealtimeConnected),
    status: shownStatus,
    readiness,
    coverClosed,
    notificationEvents: reported.notificationEvents,
    deviceInfo,
    appearance: normalizeAppearanceFromNats(data.deviceAppearance),
    activePrint,
    nextPrint: source === 'nats' ? collections.nextPrint(data.printQueue ?? EMPTY_LIST, jobs, readiness) : null,
    lastPrint,
    finishedPrint: source === 'nats' && lastPrint && isFinished(lastPrint) ? lastPrint : null,
    queueState,
    cartridgeSlots: reported.cartridgeSlots,
    areCartridgesKnown: reported.areCartridgesKnown,
    numCartridgeSlots:
      physicalStatus?.cartridges.length ??
      deviceInfo.printerTypeInfo?.cartridgeSlotCount ??
      reported.cartridgeSlots.length,
    ...normalizeConsumableAggregateFromNats(physicalStatus),
    pumpState: normalizePumpStateFromNats(physicalStatus),
    tank: reported.tank,
    isTankKnown: reported.isTankKnown,
    buildPlatform: reported.buildPlatform,
    hopper: null,
    bedTemperatureC: null,
    buildChamber: null,
    heroThumbnailUri: null,
    firmware,
    actions: computeActionCapabilities({
      state,
      printer,
      supportsRealtime,
      isRealtimeConnected,
      supportsFirmwareUpdateCommand: supportsFirmwareUpdateRpc(
        deviceInfo.printerTypeInfo?.canonicalId,
        firmware.currentVersion,
      ),
      isCameraEnabled: data.cameraSettings?.cameraEnabled ?? null,
      supportsTakePhoto: data.supportedFeatures?.includes(Feature.TAKE_PHOTO) ?? false,
    }),
    raw: { skyhub: printer, nats: { physicalStatus, deviceInfo: data.deviceInfo } },
  };
  // False without a transition, so the caller is never told to drop a request that does not exist.
  return { model, isTransitionDone: transition !== null && pending === null };
}

/** Somebody may have deleted the print from the history: it can be neither opened nor judged any more. */
function keptRecord(print: NormalizedLastPrint | null, newest: Print | null): NormalizedLastPrint | null {
  // With `new` remembered and only `old` left on top, the result is `new` with a null guid. An
  // empty history has the same effect. The print is copied, not changed, because the reader may
  // hand out the same object again.
  return print && print.guid !== newest?.guid ? { ...print, guid: null } : print;
}

/**
 * Narrows the type as well, so `finishedPrint` can hold nothing but a print with the outcome
 * `finished`.
 */
function isFinished(print: NormalizedLastPrint): print is NormalizedFinishedPrint {
  return print.outcome === 'finished';
}

/**
 * Gives null both for a missing guid and for a job that is not in the list, which can happen while
 * the jobs are still on their way.
 */
function findJob(jobs: readonly Job[], guid: string | undefined): Job | null {
  return (guid && jobs.find((job) => job.guid === guid)) || null;
}

/**
 * Each source has its own sign of life, and the two must not be mixed. A realtime status time says
 * nothing about the age of a REST record, and liveness is computed from this value.
 */
function lastUpdateOf(source: StatusSource, { printer, data }: PrinterModelInput): Date | null {
  if (source === 'nats') return data.statusUpdatedAt;
  const lastPing = source === 'skyhub' ? printer?.printer_status?.last_pinged_at : null;
  return lastPing ? knownDate(new Date(lastPing)) : null;
}

function reportedByNats(
  data: PrinterRealtimeData,
  atWork: ReturnType<typeof printAtWork>,
  job: Job | null,
): NormalizedReported {
  // Without a print at work, the active print and the guid are null. The connection error is
  // passed on because it makes the printer offline even when an earlier status is still there.
  return normalizeReportedFromNats({
    status: data.status,
    physicalStatus: data.physicalStatus,
    notificationEvents: data.notificationEvents,
    activePrint: atWork?.activePrint ?? null,
    job,
    printGuid: atWork?.guid || null,
    hasConnectionError: data.subscriptionError,
  });
}

/** Each step may overrule the one before. */
export function refinedStatus(
  source: StatusSource,
  { status, buildPlatform, tank }: Pick<NormalizedReported, 'status' | 'buildPlatform' | 'tank'>,
  readiness: PrinterReadiness | null,
  coverClosed: boolean | null,
  capability: RealtimeCapabilityStatus,
): NormalizedStatus {
  // The REST record skips the question of confirmation, which rests on the readiness that only a
  // realtime status gives.
  const confirmed =
    source === 'skyhub' ? status : refineConfirmationStatus(status, buildPlatform, tank?.mixerState ?? null, readiness);
  // The inner call runs first, so the demand for an update has the last word: an open cover on
  // outdated firmware ends as NEEDS UPDATE, not COVER OPEN.
  return refineNeedsUpdateStatus(refineCoverStatus(confirmed, coverClosed), capability);
}

/** The REST record learns of new firmware up to an hour after the printer has installed it. */
function realtimeCapability(printer: SkyhubPrinter | null, ownVersion: string | null): RealtimeCapabilityStatus {
  // If the record says 1.16.9 and the printer reports 1.18.0, the check runs on a copy with
  // 1.18.0. Without a version of its own, the record is judged as it is.
  return getRealtimeCapabilityStatus(printer && ownVersion ? { ...printer, firmware_version: ownVersion } : printer);
}

/**
 * Prefers what the printer says about itself, then the record, then the bare serial. A name that
 * equals the former alias moves behind the record but is still used if there is no record to
 * replace it.
 */
function deviceInfoOf({ serial, printer, data, formerAlias }: PrinterModelInput): NormalizedDeviceInfo {
  const unknown = { displayName: serial, alias: null, serial, printerTypeInfo: null };
  const own = normalizeDeviceInfoFromNats(data.deviceInfo, serial);
  // The null check matters: without it, a printer with no alias and a `formerAlias` of null would
  // count as renamed.
  const isRenamed = own !== null && own.alias !== null && own.alias === formerAlias;
  const deviceInfo = (isRenamed ? null : own) ?? normalizeDeviceInfoFromSkyhub(printer, serial) ?? own ?? unknown;
  const machineTypeId = printer?.machine_type_id;
  const typeInfo = deviceInfo.printerTypeInfo ?? getPrinterTypeInfo(machineTypeId);
  const medicalName = getBiocompatibleDisplayName(machineTypeId, printer?.printer_status?.printer_capabilities);
  // Replaces the name in a copy, so the type info that was looked up keeps its usual name for
  // other printers.
  const printerTypeInfo = typeInfo && medicalName ? { ...typeInfo, displayName: medicalName } : typeInfo;
  return { ...deviceInfo, printerTypeInfo };
}

/** Without a status there is no saying whether the kept versions are still the printer's. */
function firmwareStateOf(
  data: PrinterRealtimeData,
  currentVersion: string | null,
  capability: RealtimeCapabilityStatus,
): PrinterFirmwareState {
  // An offer counts only beside a status. Without one, all fields that depend on it fall back to
  // null or false.
  const offer = data.status ? data.firmwareUpdateAvailability : null;
  return {
    currentVersion,
    isUpdateRequired: capability === 'needs_update',
    availableVersion: resolveAvailableFirmwareVersion(currentVersion, offer?.version),
    isCheckInProgress: offer?.isCheckInProgress ?? false,
    updateInProgress: normalizeFirmwareUpdateFromNats(data.status, offer?.version),
  };
}
