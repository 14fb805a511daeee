import { create, type MessageInitShape } from '@bufbuild/protobuf';

import { BuildPlatformState } from '../../protocol/velmarin/devlane/shared/v1/build_platform_state_pb';
import { type Job, JobSchema } from '../../protocol/velmarin/devlane/shared/v1/job_pb';
import { type Print, PrintSchema } from '../../protocol/velmarin/devlane/shared/v1/print_pb';
import {
  type PrintQueueItem,
  PrintQueueItemSchema,
} from '../../protocol/velmarin/devlane/shared/v1/print_queue_item_pb';
import { PrintStatusType } from '../../protocol/velmarin/devlane/shared/v1/print_status_types_pb';
import type { StatePrint } from '../../protocol/velmarin/devlane/shared/v1/state_print_pb';
import {
  type PhysicalStatus,
  PhysicalStatus_StatusFlags_TankMixer as TankMixer,
  PhysicalStatusSchema,
} from '../../protocol/velmarin/devlane/tavocielo/v1/physical_status_pb';
import {
  type Status,
  Status_UserFacingState,
  StatusSchema,
} from '../../protocol/velmarin/devlane/tavocielo/v1/status_pb';
import type { SkyhubPrinter } from '../../skyhub/printers';
import type { SkyhubPrintRun } from '../../skyhub/prints';

/* Data for tests: a plain, healthy example of each record, with what a test is about laid over it. */

/** A printer in the REST list: a realtime-capable one that is ready to print. */
export function makePrinter(overrides: Partial<SkyhubPrinter> = {}): SkyhubPrinter {
  return {
    serial: 'CloudyOtter',
    alias: 'Cloudy Otter',
    machine_type_id: 'CIEL-1-0',
    firmware_version: '1.18.0',
    group: { id: 'group-1', name: 'Workshop' },
    printer_status: { status: 'IDLE', ready_to_print: 'READY_TO_PRINT_READY' },
    ...overrides,
  };
}

/** A printer that is known by its REST record alone, in the middle of a print. */
export function makeRestPrinter(
  status: Partial<NonNullable<SkyhubPrinter['printer_status']>> = {},
  overrides: Partial<SkyhubPrinter> = {},
): SkyhubPrinter {
  return makePrinter({
    serial: 'BraveHeron',
    alias: 'Brave Heron',
    machine_type_id: 'BRIO-1-0',
    printer_status: { status: 'PRINTING', current_print_run: makePrintRun(), ...status },
    ...overrides,
  });
}

export function makePrintRun(overrides: Partial<SkyhubPrintRun> = {}): SkyhubPrintRun {
  return {
    guid: 'run-1',
    status: 'PRINTING',
    name: 'Bracket',
    material: 'VMEVGR05',
    layer_count: 200,
    currently_printing_layer: 49,
    elapsed_duration_ms: 30_000,
    estimated_time_remaining_ms: 90_000,
    ...overrides,
  };
}

/** What a realtime printer says of itself: by default that it is idle and ready. */
export function makeStatus(init: MessageInitShape<typeof StatusSchema> = {}): Status {
  return create(StatusSchema, {
    userFacingState: Status_UserFacingState.READY,
    state: { case: 'stateIdle', value: { substate: { case: 'substateReadyToPrint', value: {} } } },
    ...init,
  });
}

/** The status of a realtime printer that works on a print. */
export function makePrintingStatus(
  print: MessageInitShape<typeof PrintSchema> = {},
  userFacingState: Status_UserFacingState = Status_UserFacingState.PRINTING,
): Status {
  const activePrint = makePrint({ status: PrintStatusType.PRINTING, ...print });
  const { guid, jobGuid } = activePrint;
  const substate = { case: PRINT_SUBSTATES[userFacingState] ?? 'substatePrint', value: {} } as StatePrint['substate'];
  const value = { substate, guid, jobGuid, activePrint };
  return makeStatus({ userFacingState, state: { case: 'statePrint', value } });
}

const PRINT_SUBSTATES: { [State in Status_UserFacingState]?: StatePrint['substate']['case'] } = {
  [Status_UserFacingState.PREPRINT]: 'substatePreprint',
  [Status_UserFacingState.PAUSING]: 'substatePausing',
  [Status_UserFacingState.PAUSED]: 'substatePaused',
  [Status_UserFacingState.ABORTING]: 'substateAborting',
};

export function makePrint(init: MessageInitShape<typeof PrintSchema> = {}): Print {
  return create(PrintSchema, { guid: 'print-1', jobGuid: 'job-1', status: PrintStatusType.FINISHED, ...init });
}

export function makeJob(init: MessageInitShape<typeof JobSchema> = {}): Job {
  return create(JobSchema, {
    guid: 'job-1',
    name: 'Bracket',
    materialCode: 'VMEVGR05',
    volumeML: 42,
    layerCount: 200,
    layerThicknessMm: 0.1,
    totalPrintTimeEstimatedMs: 7_200_000,
    ...init,
  });
}

export function makeQueueItem(
  jobGuid = 'job-1',
  issues?: QueueItemIssues,
  queueItemGuid = `item-${jobGuid}`,
): PrintQueueItem {
  const compatibility = issues && { canStart: true, issues };
  return create(PrintQueueItemSchema, { queueItemGuid, jobReadiness: { jobGuid, compatibility } });
}

type QueueItemIssues = { errorCode: number; severity: number; details?: string }[];

/** A Tavo Cielo with a clean platform, a closed cover, a tank and one full cartridge. */
export function makePhysicalStatus(init: MessageInitShape<typeof PhysicalStatusSchema> = {}): PhysicalStatus {
  return create(PhysicalStatusSchema, {
    buildPlatform: BuildPlatformState.CLEAN,
    coverClosed: true,
    tankLatched: true,
    tank: { case: 'tankInserted', value: { tankType: { name: 'V1' }, numLayersPrinted: 1200 } },
    statusFlags: { tankMixer: TankMixer.PRESENT, cartridges: [{ allChecksPass: true, consumablePresent: true }] },
    cartridges: [
      {
        cartridge: {
          case: 'cartridgeInserted',
          value: {
            materialCode: 'VMEVGR05',
            measuredVolumeML: 1000,
            originalVolumeML: 1000,
            estimatedVolumeDispensedML: 0,
          },
        },
      },
    ],
    ...init,
  } as MessageInitShape<typeof PhysicalStatusSchema>);
}
