import type { TFunction } from 'i18next';

import {
  formatDateShort,
  formatDuration,
  formatFullName,
  formatLayerThicknessMm,
  formatVolumeMl,
} from '../../i18n/format';
import { knownDate, knownNumber } from '../../lib/knownNumber';
import { resolveMaterialDisplayName } from '../../printer/catalogue/materials';
import { displayLayer, printProgressPct } from '../../printer/model/normalizedStatus';
import { normalizeStatusFromNats } from '../../printer/model/normalizeNats';
import { natsDate, natsPrintState, natsRawLayer, natsUserDisplayName } from '../../printer/model/normalizeNatsPrints';
import type { Job } from '../../protocol/velmarin/devlane/shared/v1/job_pb';
import type { Print } from '../../protocol/velmarin/devlane/shared/v1/print_pb';
import { PrintStatusType } from '../../protocol/velmarin/devlane/shared/v1/print_status_types_pb';
import type { NatsStatus } from '../../realtime/broadcasts/dataStore';
import type { PrinterGroup } from '../../skyhub/groups';
import type { SkyhubPrintRun } from '../../skyhub/prints';

export type PrintDetailState = 'printing' | 'queued' | 'finished' | 'error' | 'aborted' | 'paused' | 'unknown';

export interface PrintPart {
  guid: string;
  name: string;
  volumeMl: number | null;
}

/** All that the details show of a print, whatever told of it. Texts are ready to be shown; null hides their row. */
export interface PrintDetailData {
  name: string;
  /** These three are addresses, of prints that the service remembers. */
  imageUrl: string | null;
  postPrintPhotoUrl: string | null;
  timelapseVideoUrl: string | null;
  /** Also while the video itself is not here yet. */
  hasTimelapse: boolean;
  state: PrintDetailState;
  /** From 0 to 100. */
  progress: number;
  /** Counted from 1; 0 while no layer is known. */
  currentLayer: number;
  totalLayers: number;
  /** As estimated. */
  totalDurationMs: number | null;
  elapsedMs: number | null;
  remainingMs: number | null;
  finishedDateDisplay: string | null;
  printer: string | null;
  printerGroup: string | null;
  durationDisplay: string;
  materialDisplay: string | null;
  volumeDisplay: string | null;
  layerThicknessDisplay: string | null;
  userName: string | null;
  jobLabel: string | null;
  printSettingsName: string | null;
  parts: readonly PrintPart[];
}

const SKYHUB_STATES: ReadonlyMap<string, PrintDetailState> = new Map([
  ['PRINTING', 'printing'],
  ['PREPRINT', 'queued'],
  ['QUEUED', 'queued'],
  ['FINISHED', 'finished'],
  ['CHAMBER_COOLING', 'finished'],
  ['PYXA_COOLING', 'finished'],
  ['ERROR', 'error'],
  ['ABORTED', 'aborted'],
  ['ABORTING', 'aborted'],
  ['PAUSED', 'paused'],
  // until its user has answered
  ['WAITING_FOR_RESOLUTION', 'paused'],
]);

function stateFromSkyhubStatus(status: string | null | undefined): PrintDetailState {
  return SKYHUB_STATES.get(status ?? '') ?? 'unknown';
}

/** The print is over. */
export function isTerminalState(state: PrintDetailState): boolean {
  return state === 'finished' || hasFailed(state);
}

function hasFailed(state: PrintDetailState): boolean {
  return state === 'aborted' || state === 'error';
}

/** From the record of the service. */
export function fromSkyhub(run: SkyhubPrintRun, t: TFunction): PrintDetailData {
  const elapsedMs = knownNumber(run.elapsed_duration_ms);
  const totalDurationMs = knownNumber(run.estimated_duration_ms);
  const totalLayers = run.layer_count ?? 0;
  const finishedAt = run.print_finished_at ? knownDate(new Date(run.print_finished_at)) : null;
  const user = run.user;
  return {
    name: run.name || t('printDetail.untitledPrint'),
    imageUrl: run.print_thumbnail?.thumbnail || null,
    postPrintPhotoUrl: run.post_print_photo_url || null,
    timelapseVideoUrl: run.timelapse_video_url || null,
    hasTimelapse: Boolean(run.timelapse_video_url),
    state: stateFromSkyhubStatus(run.status),
    progress: printProgressPct(elapsedMs, run.estimated_time_remaining_ms, run.currently_printing_layer, totalLayers),
    currentLayer: displayLayer(run.currently_printing_layer),
    totalLayers,
    totalDurationMs,
    elapsedMs,
    remainingMs: knownNumber(run.estimated_time_remaining_ms) ?? difference(totalDurationMs, elapsedMs),
    finishedDateDisplay: finishedAt && formatDateShort(finishedAt),
    printer: run.printer || null,
    printerGroup: run.group?.name || run.cloud_queue_item?.cloud_queue?.name || null,
    durationDisplay: elapsedMs === null ? formatDuration(totalDurationMs) : durationOf(elapsedMs, totalDurationMs, t),
    materialDisplay: resolveMaterialDisplayName(run.material, run.material_name),
    volumeDisplay: volume(run.volume_ml),
    layerThicknessDisplay: thickness(run.layer_thickness_mm),
    userName: (user && (formatFullName(user.first_name, user.last_name) || user.username)) || null,
    jobLabel: run.user_custom_label || null,
    printSettingsName: run.print_settings_name || null,
    parts: (run.parts ?? []).map((part, index) => ({
      guid: part.guid || String(index),
      name: part.display_name || part.name || partDefault(index, t),
      volumeMl: knownNumber(part.volume_ml),
    })),
  };
}

export interface NatsPrintInput {
  job: Job;
  /** Null for a job that has not run. */
  print: Print | null;
  liveStatus: NatsStatus | null;
  printerName: string | null;
  hasTimelapse?: boolean;
  t: TFunction;
}

/** From what the printer itself tells of the job and of one print of it. */
export function fromNats({ job, print, liveStatus, printerName, hasTimelapse = false, t }: NatsPrintInput) {
  const live = livePrintOf(liveStatus, print);
  const latest = live ?? print;
  const totalLayers = job.layerCount;
  const rawLayer = natsRawLayer(latest);
  const totalDurationMs =
    knownNumber(print?.totalPrintTimeEstimatedMs) || knownNumber(job.totalPrintTimeEstimatedMs) || null;
  // Before the first layer a printer has neither counted nor estimated anything.
  const hasBegun = live !== null && (live.printTimeRemainingMs > 0 || live.printTimeElapsedMs > 0);
  const liveRemainingMs = hasBegun ? knownNumber(live.printTimeRemainingMs) : null;
  const elapsedMs =
    (liveRemainingMs === null ? null : difference(totalDurationMs, liveRemainingMs)) ??
    knownNumber(latest?.printTimeElapsedMs);
  const finishedAt = natsDate(print?.printFinishedDate);
  return {
    name: job.name || job.userCustomLabel || t('printDetail.untitledPrint'),
    // its pictures lie in the printer's own store
    imageUrl: null,
    postPrintPhotoUrl: null,
    timelapseVideoUrl: null,
    hasTimelapse,
    state: live ? liveState(liveStatus) : natsState(print),
    progress: printProgressPct(latest?.printTimeElapsedMs, latest?.printTimeRemainingMs, rawLayer, totalLayers),
    currentLayer: displayLayer(rawLayer),
    totalLayers,
    totalDurationMs,
    elapsedMs,
    remainingMs: liveRemainingMs ?? difference(totalDurationMs, elapsedMs),
    finishedDateDisplay: finishedAt && formatDateShort(finishedAt),
    printer: printerName,
    printerGroup: null,
    durationDisplay:
      elapsedMs === null || totalDurationMs === null
        ? formatDuration(totalDurationMs)
        : durationOf(elapsedMs, totalDurationMs, t),
    materialDisplay: resolveMaterialDisplayName(job.materialCode, job.materialName),
    volumeDisplay: volume(job.volumeML),
    layerThicknessDisplay: thickness(job.layerThicknessMm),
    userName: natsUserDisplayName(job.user) ?? (job.user?.username || null),
    jobLabel: job.userCustomLabel || null,
    printSettingsName: null,
    parts: job.models.map((model, index) => ({
      guid: model.guid || String(index),
      name: model.displayName || model.name || partDefault(index, t),
      volumeMl: null,
    })),
  } satisfies PrintDetailData;
}

/** What the printer says of this print while it works on it, be it paused or not. */
function livePrintOf(status: NatsStatus | null, print: Print | null): Print | null {
  const working = natsPrintState(status);
  return print && working?.guid === print.guid ? (working.activePrint ?? null) : null;
}

/** By the same word as the printer itself, whose status the user has just read. */
function liveState(status: NatsStatus | null): PrintDetailState {
  return normalizeStatusFromNats(status)?.state === 'paused' ? 'paused' : 'printing';
}

function natsState(print: Print | null): PrintDetailState {
  switch (print?.status) {
    case undefined:
      return 'queued';
    case PrintStatusType.ABORTED:
      return 'aborted';
    case PrintStatusType.ERROR:
      return 'error';
    case PrintStatusType.PAUSED:
      return 'paused';
    case PrintStatusType.FINISHED:
      return 'finished';
    default:
      return 'printing';
  }
}

/** Who belongs to one group, or is alone in it, is told nothing by these rows. Without the groups both are shown. */
export function computePrintInfoVisibility(
  groups: readonly PrinterGroup[] | undefined,
  groupId: string | number | null | undefined,
): { showGroup: boolean; showUser: boolean } {
  if (!groups) return { showGroup: true, showUser: true };
  const group = groupId == null ? undefined : groups.find(({ id }) => id === String(groupId));
  return { showGroup: groups.length > 1, showUser: !group || (group.memberships?.length ?? 0) > 1 };
}

function difference(total: number | null, part: number | null): number | null {
  return total === null || part === null ? null : Math.max(0, total - part);
}

function durationOf(elapsedMs: number, estimatedMs: number | null, t: TFunction): string {
  return t('printDetail.durationOf', { elapsed: formatDuration(elapsedMs), estimated: formatDuration(estimatedMs) });
}

function volume(ml: number | null | undefined): string | null {
  const known = knownNumber(ml);
  return known === null ? null : formatVolumeMl(known, 1);
}

function thickness(mm: number | null | undefined): string | null {
  const known = knownNumber(mm);
  return known ? formatLayerThicknessMm(known) : null;
}

const partDefault = (index: number, t: TFunction) => t('printDetail.partDefault', { index: index + 1 });
