import { create } from '@bufbuild/protobuf';
import { timestampFromMs } from '@bufbuild/protobuf/wkt';
import type { BroadcastKey } from '../../src/realtime/services/modelServices';
import type { DevlaneModelId } from '../../src/realtime/services/subjects';
import { BuildPlatformState } from '../../src/protocol/velmarin/devlane/shared/v1/build_platform_state_pb';
import type { Job } from '../../src/protocol/velmarin/devlane/shared/v1/job_pb';
import { PrintSchema, type Print } from '../../src/protocol/velmarin/devlane/shared/v1/print_pb';
import { PrintStatusType } from '../../src/protocol/velmarin/devlane/shared/v1/print_status_types_pb';
import type { ResolvableNotificationEvent } from '../../src/protocol/velmarin/devlane/shared/v1/resolvable_notification_event_pb';
import { PhysicalStatus_StatusFlags_TankMixer as TankMixer } from '../../src/protocol/velmarin/devlane/tavocielo/v1/physical_status_pb';
import { FILM_NAME, libraryJobs, MEDIA_BUCKET, PHOTO_NAME } from './jobLibrary';

export type Activity =
  | 'initializing'
  | 'idle'
  | 'preprint'
  | 'printing'
  | 'pausing'
  | 'paused'
  | 'aborting'
  | 'finished'
  | 'error'
  | 'maintenance'
  | 'updating';

type MachineKind = {
  serial: string;
  alias: string;
  machineTypeId: string;
  /** Null for a printer that only the REST service knows. */
  model: DevlaneModelId | null;
  /** Shell colour of a special edition. */
  shellColour?: string;
};

type Firmware = {
  version: string;
  /** The update that the printer has found. */
  offered: string | null;
  /** How much longer it looks for one; 0 when it does not. */
  checkTicks: number;
  lastCheckedAt: number | null;
  /** Share of the installation that is done. */
  progress: number;
};

export type Cartridge = { materialCode: string; originalMl: number; leftMl: number };

/** In what a printer says less than others, or something else. */
export type Habits = {
  /** Its status goes on naming the print that has ended, until it is idle again. */
  keepsPrint?: boolean;
  /** Its history does not tell of anything new yet. */
  isHistoryLate?: boolean;
  /** By how much these come later than what belongs to them, such as the status after the physical status. */
  latenessMs?: { [Key in BroadcastKey]?: number };
  /** It sends no list in which nothing has ever been. */
  omitsEmptyLists?: boolean;
  /** What stands beside "idle", where others say whether they are ready: nothing, or what no app knows yet. */
  readiness?: 'none' | 'unknown';
};

/** A simulated printer: what it is, what it holds and what it does. Its functions change it in place. */
export type Machine = MachineKind & {
  activity: Activity;
  /** The activity in which its time stands still, so that a picture or a test finds it unchanged. */
  held: Activity | null;
  ticksInActivity: number;
  /** The run that is in the printer now. */
  print: Print | null;
  /** The run that has ended last, also when it was deleted from the history. */
  endedPrint: Print | null;
  jobs: Job[];
  queue: { guid: string; jobGuid: string }[];
  /** Newest first. */
  history: Print[];
  favourites: string[];
  resolutionRequests: ResolvableNotificationEvent[];
  warnings: ResolvableNotificationEvent[];
  buildPlatform: BuildPlatformState;
  tankMixer: TankMixer;
  coverClosed: boolean;
  cartridges: (Cartridge | null)[];
  firmware: Firmware;
  cameraEnabled: boolean;
  /** Somebody stands beside it, who empties the platform and starts the next job, for ever. */
  isAttended: boolean;
  lastPingedAt: number | 'now';
  habits: Habits;
  guidCount: number;
};

const PREPRINT_TICKS = 4;
const CHANGE_TICKS = 2;
export const FIRMWARE_CHECK_TICKS = 3;
const UPDATE_STEP = 0.1;
const EMPTYING_TICKS = 60;

export const newestFirmware = ({ model }: MachineKind) => (model === 'tavonook' ? '0.12.0-0' : '1.20.1-0');

const installedFirmware = (version: string): Firmware => ({
  version,
  offered: null,
  checkTicks: 0,
  lastCheckedAt: null,
  progress: 0,
});

const slotCount = ({ machineTypeId }: MachineKind) => (machineTypeId.startsWith('CIMX') ? 2 : 1);

const resinCartridge = (leftMl: number): Cartridge => ({ materialCode: 'VMEVGR05', originalMl: 1000, leftMl });

export function createMachine(kind: MachineKind, start: Partial<Machine> = {}): Machine {
  return {
    ...kind,
    activity: 'idle',
    held: null,
    ticksInActivity: 0,
    print: null,
    endedPrint: null,
    jobs: libraryJobs(),
    queue: [],
    history: [],
    favourites: [],
    resolutionRequests: [],
    warnings: [],
    buildPlatform: BuildPlatformState.CLEAN,
    tankMixer: TankMixer.PRESENT,
    coverClosed: true,
    cartridges: [640, 980].slice(0, slotCount(kind)).map(resinCartridge),
    firmware: installedFirmware(kind.model === 'tavonook' ? '0.11.2-0' : '1.19.0-0'),
    cameraEnabled: true,
    isAttended: false,
    lastPingedAt: 'now',
    habits: {},
    guidCount: 0,
    ...start,
  };
}

export function newGuid(machine: Machine, kind: string): string {
  machine.guidCount += 1;
  return `${kind}-${machine.serial}-${machine.guidCount}`;
}

export function enter(machine: Machine, activity: Activity) {
  machine.activity = activity;
  machine.ticksInActivity = 0;
  machine.held = null;
  const status = PRINT_STATUS[activity];
  if (machine.print && status) machine.print.status = status;
}

const PRINT_STATUS: Partial<Record<Activity, PrintStatusType>> = {
  preprint: PrintStatusType.PREPRINT,
  printing: PrintStatusType.PRINTING,
  pausing: PrintStatusType.PAUSING,
  paused: PrintStatusType.PAUSED,
  aborting: PrintStatusType.ABORTING,
};

/** Idle, with nothing that the user has to confirm or mend first. */
export function readiness(machine: Machine): 'ready' | 'needsConfirmation' | 'notReady' {
  const { buildPlatform, coverClosed, cartridges, tankMixer } = machine;
  const isPlatformUsable =
    buildPlatform !== BuildPlatformState.MISSING && buildPlatform !== BuildPlatformState.REMOVE_PARTS;
  if (!isPlatformUsable || !coverClosed || cartridges.every((cartridge) => cartridge === null)) return 'notReady';
  if (buildPlatform !== BuildPlatformState.CLEAN || tankMixer !== TankMixer.PRESENT) return 'needsConfirmation';
  return 'ready';
}

export const findJob = (machine: Machine, guid: string) => machine.jobs.find((job) => job.guid === guid);

export function beginPrint(machine: Machine, job: Job, now = Date.now()): Print {
  machine.print = create(PrintSchema, {
    guid: newGuid(machine, 'print'),
    jobGuid: job.guid,
    printStartDate: timestampFromMs(now),
    totalPrintTimeEstimatedMs: job.totalPrintTimeEstimatedMs,
    assets: job.assets,
  });
  setProgress(machine, 0);
  enter(machine, 'preprint');
  return machine.print;
}

/** Puts the print at this share of its time. */
export function setProgress({ print, jobs }: Machine, share: number) {
  const job = jobs.find(({ guid }) => guid === print?.jobGuid);
  if (!print || !job) return;
  const totalMs = print.totalPrintTimeEstimatedMs;
  const layerMs = totalMs / job.layerCount;
  print.printTimeElapsedMs = totalMs * share;
  print.printTimeRemainingMs = totalMs * (1 - share);
  print.totalLayerTimeEstimatedMs = layerMs;
  print.layerTimeElapsedMs = print.printTimeElapsedMs % layerMs;
  const layer = Math.min(job.layerCount - 1, Math.floor(share * job.layerCount));
  print.currentlyPrintingLayerState = { case: 'currentlyPrintingLayer', value: layer };
}

/** Moves the run into the history. What hangs on the platform has to be taken off. */
export function endPrint(machine: Machine, status: PrintStatusType, now = Date.now()) {
  const { print } = machine;
  if (!print) return;
  print.status = status;
  print.printFinishedDate = timestampFromMs(now);
  if (status === PrintStatusType.FINISHED) {
    print.currentlyPrintingLayerState = {
      case: 'notCurrentlyPrintingLayer',
      value: {},
    } as Print['currentlyPrintingLayerState'];
    setElapsedToTotal(print);
  }
  print.assets = [...print.assets, ...recordingsOf(print)];
  machine.history = [print, ...machine.history];
  machine.endedPrint = print;
  machine.print = null;
  machine.resolutionRequests = [];
  machine.buildPlatform = BuildPlatformState.REMOVE_PARTS;
  enter(machine, 'finished');
}

/** A photo of what has become whole, and a film of all that was printed until then. Brackets are printed without one. */
function recordingsOf({ status, jobGuid }: Print): Print['assets'] {
  const hasPhoto = status === PrintStatusType.FINISHED;
  const hasFilm = status !== PrintStatusType.ERROR && jobGuid !== 'bracket';
  const recordings = [
    hasPhoto && { name: PHOTO_NAME, kind: { case: 'kindPhoto', value: {} } as const },
    hasFilm && { name: FILM_NAME, kind: { case: 'kindVideo', value: {} } as const },
  ].filter((recording) => recording !== false);
  const assets = recordings.map(({ name, kind }) => ({ reference: { bucket: MEDIA_BUCKET, name }, kind }));
  return create(PrintSchema, { assets }).assets;
}

function setElapsedToTotal(print: Print) {
  print.printTimeElapsedMs = print.totalPrintTimeEstimatedMs;
  print.printTimeRemainingMs = 0;
}

function advancePrint(machine: Machine, printMs: number) {
  const { print } = machine;
  if (!print) return;
  const elapsedMs = print.printTimeElapsedMs + printMs;
  const share = elapsedMs / print.totalPrintTimeEstimatedMs;
  if (share >= 1) {
    endPrint(machine, PrintStatusType.FINISHED);
    return;
  }
  const cartridge = machine.cartridges.find((candidate) => candidate !== null);
  const volumeMl = findJob(machine, print.jobGuid)?.volumeML ?? 0;
  if (cartridge)
    cartridge.leftMl = Math.max(0, cartridge.leftMl - (volumeMl * printMs) / print.totalPrintTimeEstimatedMs);
  setProgress(machine, share);
}

function startNextInQueue(machine: Machine) {
  const next = machine.queue.shift();
  const job = next && findJob(machine, next.jobGuid);
  if (!next || !job) return;
  machine.queue.push(next);
  beginPrint(machine, job);
}

function lookForFirmware(machine: Machine) {
  const { firmware } = machine;
  firmware.checkTicks -= 1;
  if (firmware.checkTicks > 0) return;
  const newest = newestFirmware(machine);
  firmware.offered = firmware.version === newest ? null : newest;
  firmware.lastCheckedAt = Date.now();
}

/**
 * One step of the printer's own time, in which a running print gets ahead by `printMs`. Gives false when the printer has
 * nothing new to say.
 */
export function tick(machine: Machine, printMs: number): boolean {
  const { activity, firmware } = machine;
  const isLooking = firmware.checkTicks > 0;
  if (isLooking) lookForFirmware(machine);
  if (machine.held === activity) return isLooking;
  machine.ticksInActivity += 1;
  const hasWaited = (ticks: number) => machine.ticksInActivity >= ticks;

  if (activity === 'preprint' && hasWaited(PREPRINT_TICKS)) enter(machine, 'printing');
  else if (activity === 'printing') advancePrint(machine, printMs);
  else if (activity === 'pausing' && hasWaited(CHANGE_TICKS)) enter(machine, 'paused');
  else if (activity === 'aborting' && hasWaited(CHANGE_TICKS)) endPrint(machine, PrintStatusType.ABORTED);
  else if (activity === 'initializing' && hasWaited(PREPRINT_TICKS)) enter(machine, 'idle');
  else if (activity === 'updating') {
    firmware.progress = Math.min(1, firmware.progress + UPDATE_STEP);
    if (firmware.progress === 1) {
      machine.firmware = installedFirmware(firmware.offered ?? firmware.version);
      enter(machine, 'initializing');
    }
  } else if (activity === 'finished' && machine.isAttended && hasWaited(EMPTYING_TICKS)) {
    machine.buildPlatform = BuildPlatformState.CLEAN;
    enter(machine, 'idle');
    startNextInQueue(machine);
  }
  const isMoving = activity === 'updating' || (activity === 'printing' && printMs > 0);
  return isLooking || isMoving || machine.activity !== activity;
}
