import { randomUUID } from 'node:crypto';
import { timestampDate } from '@bufbuild/protobuf/wkt';
import type { Print } from '../../src/protocol/velmarin/devlane/shared/v1/print_pb';
import type { PrinterFirmwares } from '../../src/skyhub/firmwares';
import type { SkyhubPrinter } from '../../src/skyhub/printers';
import type { SkyhubPrintRun } from '../../src/skyhub/prints';
import {
  SkyhubBuildPlatformContents as Platform,
  SkyhubCameraStatusValues as Camera,
  SkyhubConsumableType,
  SkyhubTankMixerState,
} from '../../src/printer/model/wireTexts';
import { BuildPlatformState } from '../../src/protocol/velmarin/devlane/shared/v1/build_platform_state_pb';
import type { Sent } from '../skyhub/printers';
import { PrintStatusType } from '../../src/protocol/velmarin/devlane/shared/v1/print_status_types_pb';
import { FILM_NAME, type JobGuid, PHOTO_NAME, thumbnailName } from './jobLibrary';
import { findJob, newestFirmware, readiness, type Activity, type Machine } from './machine';

const STATUS: Record<Activity, string> = {
  initializing: 'INITIALIZING',
  idle: 'IDLE',
  preprint: 'STARTED',
  printing: 'PRINTING',
  pausing: 'PRINTING',
  paused: 'PRINTING',
  aborting: 'ABORTING',
  finished: 'FINISHED',
  error: 'ERROR',
  maintenance: 'CHAMBER_COOLING',
  updating: 'FIRMWARE_UPDATE',
};

const READY = {
  ready: 'READY_TO_PRINT_READY',
  needsConfirmation: 'READY_TO_PRINT_NEEDS_CONFIRMATION',
  notReady: 'READY_TO_PRINT_NOT_READY',
} as const;

const PLATFORM: Record<BuildPlatformState, string> = {
  [BuildPlatformState.UNSPECIFIED]: Platform.NotSupported,
  [BuildPlatformState.MISSING]: Platform.Missing,
  [BuildPlatformState.CLEAN]: Platform.ConfirmedClear,
  [BuildPlatformState.DIRTY]: Platform.ConfirmedDirty,
  [BuildPlatformState.UNCONFIRMED]: Platform.Unconfirmed,
  [BuildPlatformState.REMOVE_PARTS]: Platform.PostPrint,
};

const hasAborted = ({ activity, history }: Machine) =>
  activity === 'finished' && history[0]?.status === PrintStatusType.ABORTED;

/** One run of a print as the REST service tells of it. The addresses of its pictures are signed anew each time. */
export function printRunRecord(machine: Machine, print: Print, origin: string): Sent<SkyhubPrintRun> | null {
  const job = findJob(machine, print.jobGuid);
  if (!job) return null;
  const signed = (path: string) => `${origin}/${path}?signature=${randomUUID()}`;
  const layer = print.currentlyPrintingLayerState;
  const asked = print === machine.print ? machine.resolutionRequests[0] : undefined;
  const runStatus = asked ? 'WAITING_FOR_RESOLUTION' : machine.activity === 'paused' ? 'PAUSED' : 'PRINTING';
  const [firstName = null, lastName = null] = job.user?.names[0]?.formalityDefaultLengthDefault.split(' ') ?? [];
  const has = (recording: 'kindPhoto' | 'kindVideo') => print.assets.some(({ kind }) => kind.case === recording);
  return {
    status: print === machine.print ? runStatus : PrintStatusType[print.status],
    message: asked ? 'CARTRIDGE_EMPTY' : '',
    guid: print.guid,
    name: job.name,
    printer: machine.serial,
    layer_count: job.layerCount,
    currently_printing_layer: layer.case === 'currentlyPrintingLayer' ? layer.value : null,
    elapsed_duration_ms: print.printTimeElapsedMs,
    estimated_time_remaining_ms: print.printTimeRemainingMs,
    estimated_duration_ms: print.totalPrintTimeEstimatedMs,
    print_started_at: print.printStartDate ? timestampDate(print.printStartDate).toISOString() : null,
    print_finished_at: print.printFinishedDate ? timestampDate(print.printFinishedDate).toISOString() : null,
    post_print_photo_url: has('kindPhoto') ? signed(`pictures/${PHOTO_NAME}`) : null,
    timelapse_video_url: has('kindVideo') ? signed(`videos/${FILM_NAME}`) : null,
    print_thumbnail: { thumbnail: signed(`pictures/${thumbnailName(job.guid as JobGuid)}`) },
    material: job.materialCode,
    volume_ml: job.volumeML,
    layer_thickness_mm: job.layerThicknessMm,
    user: { first_name: firstName, last_name: lastName, username: job.user?.username ?? null },
    parts: job.models.map(({ guid, displayName }) => ({ guid, display_name: displayName })),
    print_settings_name: job.printSettingsName,
    print_run_success: { print_run_success: successVote(print) },
  };
}

function successVote({ userSuccessVote: vote }: Print): 'SUCCESS' | 'FAILURE' | null {
  if (vote.case !== 'userSuccessVotePresent') return null;
  return vote.value ? 'SUCCESS' : 'FAILURE';
}

function currentPrintRun(machine: Machine, origin: string) {
  const print = machine.print ?? machine.history[0];
  return print ? printRunRecord(machine, print, origin) : null;
}

/** The printer as the REST service tells of it. */
export function restRecord(machine: Machine, origin: string): Sent<SkyhubPrinter> {
  const pingedAt = machine.lastPingedAt === 'now' ? Date.now() : machine.lastPingedAt;
  return {
    serial: machine.serial,
    alias: machine.alias,
    user_facing_name: machine.alias,
    machine_type_id: machine.machineTypeId,
    firmware_version: machine.firmware.version,
    location: 'Workshop',
    printer_status: {
      status: hasAborted(machine) ? 'ABORTED' : STATUS[machine.activity],
      ready_to_print: READY[readiness(machine)],
      last_pinged_at: new Date(pingedAt).toISOString(),
      build_platform_contents: PLATFORM[machine.buildPlatform],
      tank_mixer_state: SkyhubTankMixerState.Present,
      printer_capabilities: [],
      // the camera of a printer without a realtime link gives single photos
      skyhub_capabilities: [
        ...(machine.model ? ['PROTOCOL_METHOD_LIVE_VIEW_START'] : []),
        'PROTOCOL_METHOD_CAPTURE_PHOTO',
      ],
      camera_status: machine.cameraEnabled ? Camera.ENABLED : Camera.DISABLED,
      current_print_run: currentPrintRun(machine, origin),
    },
    cartridge_status: machine.cartridges.map((cartridge) => ({
      cartridge: cartridge && {
        initial_volume_ml: cartridge.originalMl,
        volume_dispensed_ml: cartridge.originalMl - cartridge.leftMl,
        material: cartridge.materialCode,
        is_empty: cartridge.leftMl <= 0,
        consumable_type: SkyhubConsumableType.Cartridge,
      },
    })),
    tank_status: { tank: { material: 'VMEVGR05', tank_type: 'TANK_TYPE_KALVET_V3_1', layers_printed: 9120 } },
  };
}

/** The id of a firmware is its version, as far as anybody can tell. */
export function firmwareRecord(machine: Machine): Sent<PrinterFirmwares> {
  const newest = newestFirmware(machine);
  return {
    serial: machine.serial,
    firmware_uuid: machine.firmware.version,
    latest_firmwares: [{ firmware_uuid: newest, firmware_name: newest }],
  };
}
