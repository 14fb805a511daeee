/*
 * Turns one printer record from the Skyhub REST service into the shapes shared in
 * normalizedStatus: status, open events, running print, last print and device info. The status is
 * settled first, and normalizeReportedFromSkyhub lets it decide whether events and a running print
 * are shown at all. A hold found in the print run feeds both the status and the event list, so the
 * two agree. Running and ended prints share the same helpers for job texts, progress and pictures.
 * Nothing is stored between calls; the only outside input is the clock, which most callers may
 * pass in as `now`.
 */
import { formatFullName } from '../../i18n/format';
import { knownDate, knownNumber } from '../../lib/knownNumber';
import { resolveMaterialDisplayName } from '../catalogue/materials';
import {
  displayLayer,
  labelToState,
  type NormalizedActivePrint,
  type NormalizedDeviceInfo,
  type NormalizedLastPrint,
  type NormalizedNotificationEvent,
  type NormalizedReported,
  type NormalizedStatus,
  OFFLINE_STATUS,
  type PrintResult,
  type PrintSuccessVote,
  printProgressPct,
  printResultFrom,
  type SkyhubHold,
  type StatusCategory,
  statusCategory,
  type StatusLabel,
} from './normalizedStatus';
import { getPrinterTypeInfo, printerUsesRestStatus } from '../catalogue/printerTypes';
import type { SkyhubPrinter } from '../../skyhub/printers';
import type { SkyhubPrintRun } from '../../skyhub/prints';
import {
  normalizeCartridgesFromSkyhub,
  normalizeTankFromSkyhub,
  normalizeBuildPlatformFromSkyhub,
} from './normalizeSkyhubConsumables';

type MaybePrinter = SkyhubPrinter | null | undefined;

/** A printer that the cloud has not heard from for longer counts as offline, whatever its record says. */
const REST_OFFLINE_AFTER_MS = 300_000;

/**
 * Statuses that mean no usable connection. They are caught before labelOf, so the result has
 * `online` false and not just an offline label.
 */
const OFFLINE_STATUSES: ReadonlySet<string> = new Set(['UNKNOWN', 'OFFLINE', 'CONN_ERR', 'SERVER_ERR']);

/**
 * Statuses whose label follows from the text alone. IDLE and PRIMED are absent because labelOf
 * needs further fields for them; any other text that is absent ends as OFFLINE there.
 */
const STATUS_LABELS: ReadonlyMap<string, StatusLabel> = new Map<string, StatusLabel>([
  ['PRINTING', 'PRINTING'],
  ['READY', 'READY TO PRINT'],
  ['READY_TO_PRINT', 'READY TO PRINT'],
  ['NOT_PRIMED', 'NOT READY'],
  ['STARTED', 'PREPRINT'],
  ['DOWNLOADING', 'PREPRINT'],
  ['DOWNLOAD_FINISHED', 'PREPRINT'],
  ['SLICING', 'PREPRINT'],
  ['PAUSED', 'PAUSED'],
  ['ABORTING', 'ABORTING'],
  ['INITIALIZING', 'INITIALIZING'],
  ['FIRMWARE_UPDATE', 'UPDATING'],
  ['PYXA_COOLING', 'MAINTENANCE'],
  ['CHAMBER_COOLING', 'MAINTENANCE'],
  ['FINISHED', 'FINISHED'],
  ['SUCCESS', 'FINISHED'],
  ['MARKED_AS_COMPLETE', 'FINISHED'],
  ['ABORTED', 'FINISHED'],
  ['HARVESTING', 'FINISHED'],
  ['ERROR', 'CHECK PRINTER'],
  ['CHECK_PRINTER', 'CHECK PRINTER'],
  ['DOWNLOAD_FAILED', 'CHECK PRINTER'],
]);

/**
 * One shared empty list, so that repeated calls without events return the same reference.
 */
const NO_EVENTS: readonly NormalizedNotificationEvent[] = [];

/**
 * A missing printer gives the same shape as an offline one. `now` is handed down so that a test or
 * a batch of printers can use one fixed time.
 */
export function normalizeReportedFromSkyhub(printer: MaybePrinter, now: number = Date.now()): NormalizedReported {
  const status = normalizeStatusFromSkyhub(printer, now) ?? OFFLINE_STATUS;
  return {
    status,
    notificationEvents: status.online ? normalizeNotificationEventsFromSkyhub(printer) : NO_EVENTS,
    activePrint: status.online ? normalizeActivePrintFromSkyhub(printer) : null,
    // An offline printer still shows the consumables that it had last.
    cartridgeSlots: normalizeCartridgesFromSkyhub(printer),
    areCartridgesKnown: printer?.cartridge_status != null,
    tank: normalizeTankFromSkyhub(printer),
    isTankKnown: printer?.tank_status != null,
    buildPlatform: normalizeBuildPlatformFromSkyhub(printer),
  };
}

/**
 * Null means that there is no record at all, which leaves the fallback to the caller. The checks
 * run in order of strength: silence beats everything, then a hold, then the printer's own status.
 */
export function normalizeStatusFromSkyhub(printer: MaybePrinter, now: number = Date.now()): NormalizedStatus | null {
  if (!printer) return null;
  if (isSilent(printer, now)) return OFFLINE_STATUS;
  // This has to come before labelOf: the printer's own status is still PRINTING during a hold and
  // would be labelled so.
  if (holdOf(printer)) return { state: 'paused', labelKey: 'PAUSED', online: true };
  const status = printer.printer_status?.status;
  if (!status || OFFLINE_STATUSES.has(status)) return OFFLINE_STATUS;
  const labelKey = labelOf(printer, status);
  return { state: labelToState(labelKey), labelKey, online: true };
}

/**
 * A printer without a ping time is not taken for silent, but one whose ping time cannot be parsed
 * is. An age of exactly 300000 ms still passes and 300001 ms does not; a ping slightly in the
 * future gives a negative age and passes too.
 */
function isSilent(printer: SkyhubPrinter, now: number): boolean {
  const lastPing = printer.printer_status?.last_pinged_at;
  if (!lastPing) return false;
  const age = now - Date.parse(lastPing);
  return Number.isNaN(age) || age > REST_OFFLINE_AFTER_MS;
}

/** A printer that waits in the middle of a print still calls itself printing; only its print run tells. */
function holdOf(printer: SkyhubPrinter): SkyhubHold | null {
  const run = printer.printer_status?.current_print_run;
  if (printer.printer_status?.status !== 'PRINTING') return null;
  // The run's message serves as the resolution type here; an empty one becomes null.
  if (run?.status === 'WAITING_FOR_RESOLUTION') return { kind: 'resolution', resolutionType: run.message || null };
  return run?.status === 'PAUSED' ? { kind: 'paused' } : null;
}

/**
 * Expects a status that has already passed the OFFLINE_STATUSES check. IDLE and PRIMED are refined
 * by `ready_to_print`, the rest is looked up.
 */
function labelOf(printer: SkyhubPrinter, status: string): StatusLabel {
  const readyToPrint = printer.printer_status?.ready_to_print;
  if (status === 'IDLE') {
    if (readyToPrint === 'READY_TO_PRINT_READY') return 'READY TO PRINT';
    if (readyToPrint === 'READY_TO_PRINT_NEEDS_CONFIRMATION') return 'CONFIRM ON PRINTER';
    // Without a clear readiness the printer type decides the wording. Both labels lead to the
    // state not_ready, so only the shown text differs.
    return printerUsesRestStatus(printer) ? 'IDLE' : 'NOT READY';
  }
  if (status === 'PRIMED') {
    // A run that is already printing outweighs PRIMED. normalizeActivePrintFromSkyhub accepts the
    // same case, so label and running print appear together.
    if (printer.printer_status?.current_print_run?.status === 'PRINTING') return 'PRINTING';
    if (readyToPrint === 'READY_TO_PRINT_NEEDS_CONFIRMATION') return 'CONFIRM ON PRINTER';
    // The default is the reverse of that for IDLE: a primed printer counts as ready unless it says
    // that it is not.
    return readyToPrint === 'READY_TO_PRINT_NOT_READY' ? 'NOT READY' : 'READY TO PRINT';
  }
  return STATUS_LABELS.get(status) ?? 'OFFLINE';
}

/**
 * Gives one event while the print is on hold, otherwise none.
 */
function normalizeNotificationEventsFromSkyhub(printer: MaybePrinter): readonly NormalizedNotificationEvent[] {
  const skyhubHold = printer ? holdOf(printer) : null;
  const run = printer?.printer_status?.current_print_run;
  if (!skyhubHold || !run) return NO_EVENTS;
  // The key joins the run and the kind of hold, as in "skyhub:a1:paused" for guid a1. It stays the
  // same while that hold lasts and changes when a pause turns into a request for a resolution. The
  // texts are empty because `skyhubHold` carries what there is to tell.
  return [
    {
      key: `skyhub:${run.guid ?? ''}:${skyhubHold.kind}`,
      type: skyhubHold.kind === 'resolution' ? 'resolutionRequest' : 'notification',
      title: '',
      message: '',
      errorCode: null,
      isError: false,
      infoUrl: null,
      confirmationMessage: null,
      isDebris: false,
      options: [],
      skyhubHold,
    },
  ];
}

/**
 * Either the printer or its run may say PRINTING. A run on hold therefore still counts as active,
 * since the printer goes on calling itself printing.
 */
export function normalizeActivePrintFromSkyhub(printer: MaybePrinter): NormalizedActivePrint | null {
  const run = printer?.printer_status?.current_print_run;
  if (!run || (printer?.printer_status?.status !== 'PRINTING' && run.status !== 'PRINTING')) return null;
  // The outcome stays "printing" during a hold too; the hold shows in the status and the events.
  // An elapsed time of 0 becomes null, while the remaining time has no such step.
  return {
    ...jobDisplayOf(run),
    ...progressOf(run),
    outcome: 'printing',
    guid: run.guid || null,
    jobGuid: null,
    remainingTimeMs: knownNumber(run.estimated_time_remaining_ms),
    elapsedTimeMs: knownNumber(run.elapsed_duration_ms) || null,
    layerTimeElapsedMs: null,
    totalLayerTimeEstimatedMs: null,
    startedAt: dateOf(run.print_started_at),
    ...picturesOf(run),
  };
}

/** For a printer that calls itself finished, which it does after every end. */
export function normalizeLastPrintFromSkyhub(printer: MaybePrinter): NormalizedLastPrint | null {
  if (!printer?.printer_status) return null;
  const { status, current_print_run } = printer.printer_status;
  // Without a run the result is still a record, with an empty name and unknown values, and its
  // outcome rests on the printer's status alone.
  const run = current_print_run ?? {};
  const outcome = endOutcomeOf(status, run.status);
  const display = jobDisplayOf(run);
  const isFinished = outcome === 'finished';
  // A finished print is shown as complete whatever layer was reported last: with 200 layers it
  // gets layer 200 and 100 percent. An aborted or failed one keeps the point it had reached.
  return {
    ...display,
    ...(isFinished ? { currentLayer: display.totalLayers, progressPct: 100 } : progressOf(run)),
    outcome,
    guid: run.guid || null,
    jobGuid: null,
    successVote: skyhubSuccessVote(run),
    startedAt: dateOf(run.print_started_at),
    finishedAt: dateOf(run.print_finished_at),
    elapsedMs: knownNumber(run.elapsed_duration_ms) || null,
    ...picturesOf(run),
  };
}

/**
 * An error in the run wins over an abort told by the printer. Everything else counts as finished,
 * so call this only for a print that has ended.
 */
function endOutcomeOf(status: string | null | undefined, runStatus: string | null | undefined) {
  if (runStatus === 'ERROR') return 'error';
  return status === 'ABORTED' || runStatus === 'ABORTED' ? 'aborted' : 'finished';
}

/**
 * `totalLayers` falls back to 0 and not to null, because running and ended prints both require a
 * number. An empty parts list counts as 0 models, an absent one as null.
 */
function jobDisplayOf(run: SkyhubPrintRun) {
  return {
    name: run.name || run.user_custom_label || '',
    material: resolveMaterialDisplayName(run.material, run.material_name),
    quantityMl: knownNumber(run.volume_ml),
    userDisplayName: formatFullName(run.user?.first_name, run.user?.last_name) || null,
    username: run.user?.username || null,
    layerThicknessMm: knownNumber(run.layer_thickness_mm),
    totalLayers: knownNumber(run.layer_count) ?? 0,
    totalDurationMs: knownNumber(run.estimated_duration_ms),
    modelsCount: run.parts?.length ?? null,
    printSettingsName: run.print_settings_name || null,
  };
}

/**
 * The shown layer counts from 1, but the percentage needs the raw one. Raw layer 49 of 200 is
 * shown as 50 and, where the times do not settle it, gives 24.5 percent.
 */
function progressOf(run: SkyhubPrintRun) {
  const rawLayer = knownNumber(run.currently_printing_layer);
  return {
    currentLayer: displayLayer(rawLayer),
    progressPct: printProgressPct(
      run.elapsed_duration_ms,
      run.estimated_time_remaining_ms,
      rawLayer,
      knownNumber(run.layer_count),
    ),
  };
}

/**
 * A photo takes the place of the thumbnail and moves the model picture to `modelUri`. Without a
 * photo the model is the thumbnail and `modelUri` is left out.
 */
function picturesOf({ post_print_photo_url: photo, print_thumbnail }: SkyhubPrintRun) {
  const model = print_thumbnail?.thumbnail || null;
  return photo ? { thumbnailUri: photo, modelUri: model } : { thumbnailUri: model };
}

/**
 * Unparseable text makes an invalid Date without throwing, which is why the result goes through
 * knownDate.
 */
function dateOf(text: string | null | undefined): Date | null {
  return text ? knownDate(new Date(text)) : null;
}

export function normalizeDeviceInfoFromSkyhub(
  printer: MaybePrinter,
  fallbackSerial: string,
): NormalizedDeviceInfo | null {
  if (!printer) return null;
  // Names use `||`, so an empty string falls through to the next candidate; `alias` uses `??` and
  // keeps an empty string.
  return {
    displayName: printer.user_facing_name || printer.alias || printer.serial || fallbackSerial,
    alias: printer.alias ?? null,
    serial: printer.serial || fallbackSerial,
    printerTypeInfo: getPrinterTypeInfo(printer.machine_type_id),
  };
}

/**
 * Always judges by the current time. A missing printer falls into the offline category.
 */
export function getPrinterStatusCategory(printer: MaybePrinter): StatusCategory {
  return statusCategory(normalizeStatusFromSkyhub(printer)?.state ?? 'offline');
}

/** The part of a finished print run that tells how the print ended. */
interface SkyhubPrintOutcome {
  status?: string | null;
  print_run_success?: { print_run_success?: string | null } | null;
}

/** `vote` is what the user has just said, before the service knows it. */
export function skyhubPrintResult(
  run: SkyhubPrintOutcome | null | undefined,
  vote?: PrintSuccessVote | null,
): PrintResult | null {
  // The fresh vote wins over the stored one; null and undefined both fall back to the stored vote.
  return printResultFrom(run?.status, vote ?? skyhubSuccessVote(run));
}

/**
 * Any text other than the two known votes counts as no vote.
 */
export function skyhubSuccessVote(run: SkyhubPrintOutcome | null | undefined): PrintSuccessVote | null {
  const vote = run?.print_run_success?.print_run_success;
  return vote === 'SUCCESS' || vote === 'FAILURE' ? vote : null;
}
