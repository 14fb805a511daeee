import { create } from '@bufbuild/protobuf';
import { timestampFromMs } from '@bufbuild/protobuf/wkt';
import { BuildPlatformState } from '../../src/protocol/velmarin/devlane/shared/v1/build_platform_state_pb';
import { PrintStatusType } from '../../src/protocol/velmarin/devlane/shared/v1/print_status_types_pb';
import {
  ResolvableNotificationEventSchema,
  type ResolvableNotificationEvent,
} from '../../src/protocol/velmarin/devlane/shared/v1/resolvable_notification_event_pb';
import { Resolution } from '../../src/protocol/velmarin/devlane/shared/v1/resolution_pb';
import { PhysicalStatus_StatusFlags_TankMixer as TankMixer } from '../../src/protocol/velmarin/devlane/tavocielo/v1/physical_status_pb';
import type { JobGuid } from './jobLibrary';
import {
  beginPrint,
  endPrint,
  enter,
  findJob,
  newestFirmware,
  newGuid,
  setProgress,
  type Activity,
  type Machine,
} from './machine';

const HOUR_MS = 3_600_000;

/** A print of this job that began when its progress says, in the given activity. */
export function printing(machine: Machine, jobGuid: JobGuid, share: number, activity: Activity = 'printing') {
  const job = findJob(machine, jobGuid)!;
  beginPrint(machine, job, Date.now() - share * job.totalPrintTimeEstimatedMs);
  setProgress(machine, share);
  enter(machine, activity);
}

/** Earlier prints, the first named the newest. They have ended in these ways, in turn. */
export function printedBefore(machine: Machine, jobs: readonly JobGuid[], endings = [PrintStatusType.FINISHED]) {
  for (let place = jobs.length; place > 0; place -= 1) {
    // the further back, the longer between two
    const endedAt = Date.now() - place * Math.min(place, 10) * 7 * HOUR_MS;
    const job = findJob(machine, jobs[place - 1]!)!;
    beginPrint(machine, job, endedAt - job.totalPrintTimeEstimatedMs);
    setProgress(machine, 0.6);
    endPrint(machine, endings[(place - 1) % endings.length]!, endedAt);
  }
  machine.buildPlatform = BuildPlatformState.CLEAN;
  enter(machine, 'idle');
}

export function queue(machine: Machine, jobs: readonly JobGuid[]) {
  machine.queue = jobs.map((jobGuid) => ({ guid: newGuid(machine, 'queued'), jobGuid }));
}

type Notice = { title: string; message: string; errorCode?: number; options?: Resolution[]; confirmation?: string };

function notice(
  machine: Machine,
  { title, message, errorCode = 0, options = [], confirmation }: Notice,
): ResolvableNotificationEvent {
  return create(ResolvableNotificationEventSchema, {
    notificationEvent: {
      id: newGuid(machine, 'notice'),
      title,
      message,
      errorCode,
      timestamp: timestampFromMs(Date.now()),
      confirmationMessage: confirmation
        ? { case: 'confirmationMessageAvailable', value: confirmation }
        : { case: 'confirmationMessageNotAvailable', value: {} },
    },
    options,
  });
}

const cartridgeEmpty = (machine: Machine) =>
  notice(machine, {
    title: 'Cartridge empty',
    message: 'Insert a full cartridge of Everyday Grey V5 to go on printing.',
    errorCode: 0x08060004,
    options: [Resolution.CONTINUE, Resolution.SKIP, Resolution.ABORT],
    confirmation: 'The print may fail when it runs out of resin.',
  });

const resinLow = (machine: Machine) =>
  notice(machine, {
    title: 'Resin is running low',
    message: 'About 40 ml are left in the cartridge.',
    options: [Resolution.OK],
  });

type SceneStep = (machine: Machine) => void;

/**
 * States to look at and to test, each set up from a printer that is idle, clean and has nothing to do. Where there are
 * two steps, the printer speaks after the first: an app that never saw a print run does not know what has ended.
 */
export const SCENES = {
  ready: () => {},
  readyWithQueue: (machine) => queue(machine, ['gear', 'lattice', 'rook']),
  needsConfirmation: (machine) => {
    queue(machine, ['gear']);
    machine.buildPlatform = BuildPlatformState.UNCONFIRMED;
  },
  tankMixerMissing: (machine) => {
    machine.tankMixer = TankMixer.MISSING;
  },
  notReady: (machine) => {
    queue(machine, ['gear']);
    machine.cartridges = machine.cartridges.map(() => null);
  },
  coverOpen: (machine) => {
    machine.coverClosed = false;
  },
  preprint: (machine) => printing(machine, 'gear', 0, 'preprint'),
  /** So early that it has neither counted nor estimated anything. */
  preparing: (machine) => {
    printing(machine, 'gear', 0, 'preprint');
    Object.assign(machine.print!, { printTimeRemainingMs: 0, totalLayerTimeEstimatedMs: 0 });
  },
  printing: (machine) => printing(machine, 'gear', 0.42),
  pausing: (machine) => printing(machine, 'gear', 0.42, 'pausing'),
  paused: (machine) => printing(machine, 'gear', 0.42, 'paused'),
  aborting: (machine) => printing(machine, 'gear', 0.42, 'aborting'),
  pausedCoverOpen: (machine) => {
    printing(machine, 'gear', 0.42, 'paused');
    machine.coverClosed = false;
  },
  resolutionRequest: (machine) => {
    printing(machine, 'lattice', 0.42, 'paused');
    machine.resolutionRequests = [cartridgeEmpty(machine)];
  },
  printingWithWarning: (machine) => {
    printing(machine, 'gear', 0.42);
    machine.warnings = [resinLow(machine)];
  },
  finished: [(machine) => printing(machine, 'rook', 0.99), (machine) => endPrint(machine, PrintStatusType.FINISHED)],
  aborted: [(machine) => printing(machine, 'rook', 0.5), (machine) => endPrint(machine, PrintStatusType.ABORTED)],
  failed: [
    (machine) => {
      queue(machine, ['gear']);
      printing(machine, 'rook', 0.7);
    },
    (machine) => endPrint(machine, PrintStatusType.ERROR),
  ],
  error: (machine) => {
    enter(machine, 'error');
    machine.warnings = [
      notice(machine, {
        title: 'Motor blocked',
        message: 'Switch the printer off and on again.',
        errorCode: 0x0801000b,
      }),
    ];
  },
  maintenance: (machine) => enter(machine, 'maintenance'),
  updateOffered: (machine) => {
    machine.firmware.offered = newestFirmware(machine);
  },
  updating: (machine) => {
    machine.firmware = { ...machine.firmware, offered: newestFirmware(machine), progress: 0.3 };
    enter(machine, 'updating');
  },
  initializing: (machine) => enter(machine, 'initializing'),
} satisfies Record<string, SceneStep | SceneStep[]>;

export type SceneName = keyof typeof SCENES;

export function setScene(machine: Machine, name: SceneName, afterStep = () => {}) {
  const steps: SceneStep | SceneStep[] | undefined = SCENES[name];
  if (!steps) throw new Error(`No scene ${name}; there are ${Object.keys(SCENES).join(', ')}`);
  for (const step of [steps].flat()) {
    step(machine);
    afterStep();
  }
}
