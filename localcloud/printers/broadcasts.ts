/*
 * Translates the present state of a machine into the messages that a printer broadcasts, one entry
 * per broadcast name. contentsOf builds the whole set anew on each call; the helpers above it work
 * out the nested parts, and the remaining values are copied from the machine or fixed. The idle
 * state depends on readiness, and the queue entries on startIssues, so both follow the machine
 * without being stored. Nothing here assigns to the machine, but lists such as its jobs and
 * history are handed over as they are, not cloned.
 */
import type { DescMessage, MessageInitShape } from '@bufbuild/protobuf';
import { timestampFromMs } from '@bufbuild/protobuf/wkt';
import type { CartridgeMaybeInsertedSchema } from '../../src/protocol/velmarin/devlane/shared/v1/cartridge_maybe_inserted_pb';
import type { Job } from '../../src/protocol/velmarin/devlane/shared/v1/job_pb';
import { FeatureLevel } from '../../src/protocol/velmarin/devlane/shared/v1/feature_level_pb';
import { Feature } from '../../src/protocol/velmarin/devlane/shared/v1/feature_pb';
import type { PhysicalStatusSchema } from '../../src/protocol/velmarin/devlane/tavocielo/v1/physical_status_pb';
import {
  Status_UserFacingState as UserFacingState,
  type StatusSchema,
} from '../../src/protocol/velmarin/devlane/tavocielo/v1/status_pb';
import { broadcastMeta as cieloBroadcasts } from '../../src/realtime/services/tavocieloService';
import { broadcastMeta as nookBroadcasts } from '../../src/realtime/services/tavonookService';
import { startIssues } from './compatibility';
import { findJob, readiness, type Activity, type Cartridge, type Machine } from './machine';

/**
 * Both models' tables are merged, so one set of contents can serve either.
 */
type Tables = typeof cieloBroadcasts & typeof nookBroadcasts;
/**
 * Ties each broadcast name to the initial form of its own schema, so a misspelt name or a field of
 * the wrong type does not compile. The keys are optional, which lets a broadcast be left out.
 */
export type Contents = {
  [Key in keyof Tables]?: Tables[Key] extends { schema: infer Schema extends DescMessage }
    ? MessageInitShape<Schema>
    : never;
};

/**
 * Idle is excluded because it has no single counterpart: status picks READY or NOT_READY for it. A
 * new activity fails to compile until it gets an entry here.
 */
const STATES: Record<Exclude<Activity, 'idle'>, UserFacingState> = {
  initializing: UserFacingState.INITIALIZING,
  preprint: UserFacingState.PREPRINT,
  printing: UserFacingState.PRINTING,
  pausing: UserFacingState.PAUSING,
  paused: UserFacingState.PAUSED,
  aborting: UserFacingState.ABORTING,
  finished: UserFacingState.FINISHED,
  error: UserFacingState.ERROR,
  maintenance: UserFacingState.MAINTENANCE,
  updating: UserFacingState.UPDATING,
};

/**
 * The activities that belong to a running print, with the substate arm for each. stateOf also uses
 * the keys as its test for whether an activity is one of them.
 */
const PRINT_ARMS = {
  preprint: 'substatePreprint',
  printing: 'substatePrint',
  pausing: 'substatePausing',
  paused: 'substatePaused',
  aborting: 'substateAborting',
} as const;

/**
 * Keyed by the answers of readiness, which stateOf looks up directly.
 */
const IDLE_ARMS = {
  ready: 'substateReadyToPrint',
  needsConfirmation: 'substateNeedsUserConfirmationToPrint',
  notReady: 'substateNotReadyToPrint',
} as const;

type StatusInit = MessageInitShape<typeof StatusSchema>;

/**
 * Picks the one arm of the state that fits the activity. Print activities come first, then the
 * special states, and whatever is left ends in the idle arm, including "finished": its
 * userFacingState says FINISHED while this part reports what readiness finds.
 */
function stateOf(machine: Machine): StatusInit['state'] {
  const { activity, print } = machine;
  // Both conditions are needed, since the arm carries the print's guids: without a print there is
  // nothing to fill them with.
  if (print && activity in PRINT_ARMS) {
    // The "in" test does not narrow the type of activity, hence the cast.
    const substate = { case: PRINT_ARMS[activity as keyof typeof PRINT_ARMS], value: {} };
    return {
      case: 'statePrint',
      value: { substate, guid: print.guid, jobGuid: print.jobGuid, activePrint: print },
    };
  }
  if (activity === 'updating')
    return {
      case: 'stateFirmwareUpdate',
      value: { substate: { case: 'substateInstalling', value: {} }, progress: machine.firmware.progress },
    };
  if (activity === 'maintenance')
    return { case: 'stateLeveling', value: { substate: { case: 'substateLeveling', value: {} } } };
  if (activity === 'initializing') return { case: 'stateInitializing', value: {} };
  if (activity === 'error') return { case: 'stateError', value: {} };
  // The substate separates a printer that is ready, one that still needs the user's confirmation
  // and one that is not ready.
  return { case: 'stateIdle', value: { substate: { case: IDLE_ARMS[readiness(machine)], value: {} } } };
}

function status(machine: Machine): StatusInit {
  // Only two user facing states exist for idle here, so "needsConfirmation" is shown as READY; the
  // finer difference is left to the substate from stateOf.
  const idleState = readiness(machine) === 'notReady' ? UserFacingState.NOT_READY : UserFacingState.READY;
  return {
    userFacingState: machine.activity === 'idle' ? idleState : STATES[machine.activity],
    state: stateOf(machine),
  };
}

function cartridgeSlot(cartridge: Cartridge | null): MessageInitShape<typeof CartridgeMaybeInsertedSchema> {
  // An empty slot is a message of its own, not a gap, so the list keeps one entry per slot and the
  // positions stay right.
  if (!cartridge) return { cartridge: { case: 'cartridgeNotInserted', value: {} } };
  const { materialCode, originalMl, leftMl } = cartridge;
  // The dispensed volume is derived and not stored: a cartridge that began with 1000 mL and has
  // 640 left reports 360.
  const value = {
    materialCode,
    originalVolumeML: originalMl,
    measuredVolumeML: leftMl,
    estimatedVolumeDispensedML: originalMl - leftMl,
  };
  return { cartridge: { case: 'cartridgeInserted', value } };
}

/**
 * Describes the tank, the cartridges and the platform. The tank has no resin of its own in the
 * machine: the first loaded cartridge stands for it, with a fixed code when no slot is filled. A
 * second cartridge of another material therefore fails resinMatchesTankResin and makes the
 * aggregate report mixed resin.
 */
function physicalStatus(machine: Machine): MessageInitShape<typeof PhysicalStatusSchema> {
  const { cartridges, buildPlatform, coverClosed, tankMixer } = machine;
  // Slots may be null. The short list serves the questions about materials, while the flags below
  // go over the full list to keep the slot order.
  const loaded = cartridges.filter((cartridge) => cartridge !== null);
  // A set counts each material once, so two cartridges of the same resin are not mixed.
  const materials = new Set(loaded.map(({ materialCode }) => materialCode));
  return {
    tank: {
      case: 'tankInserted',
      value: {
        lastResinUsed: { case: 'lastResinUsedPresent', value: { materialCode: loaded[0]?.materialCode ?? 'VMEVGR05' } },
        tankType: { kind: 'TANK_TYPE_V2', name: 'V2' },
        numLayersPrinted: 18_240,
      },
    },
    resinTarget: { temperature: { case: 'temperatureTargetC', value: 35 } },
    statusFlags: {
      tank: { allChecksPass: true, withinLifetime: true, resinMatchesPrinterCapabilities: true },
      cartridges: cartridges.map((cartridge) => ({
        allChecksPass: cartridge !== null && cartridge.leftMl > 0,
        consumablePresent: cartridge !== null,
        resinMatchesPrinterCapabilities: cartridge !== null,
        resinMatchesTankResin: cartridge?.materialCode === loaded[0]?.materialCode,
      })),
      aggregate: { isMixedResin: materials.size > 1, anyCartridgesPresent: loaded.length > 0 },
      tankMixer,
    },
    cartridges: cartridges.map(cartridgeSlot),
    buildPlatform,
    coverClosed,
    tankLatched: true,
  };
}

/**
 * Judges each waiting job against the machine as it is now. While a print runs, the entry of a
 * known job cannot start, since startIssues then reports a blocking issue.
 */
function queueItem(machine: Machine, { guid, jobGuid }: Machine['queue'][number]) {
  const job: Job | undefined = findJob(machine, jobGuid);
  const issues = job ? startIssues(machine, job) : [];
  // Only blocking issues count. Too little resin is listed among the issues but leaves canStart
  // true.
  const canStart = !issues.some(({ isBlocking }) => isBlocking);
  return {
    queueItemGuid: guid,
    jobReadiness: { jobGuid, compatibility: { canStart, issues: issues.map(({ issue }) => issue) } },
  };
}

/** The content of every broadcast as the printer is now. What is left out has not been said yet. */
export function contentsOf(machine: Machine): Contents {
  const { cameraEnabled, firmware, resolutionRequests, warnings } = machine;
  const supported = [Feature.FIRMWARE_UPDATE, Feature.JOB_READINESS, Feature.SETTINGS, Feature.TAKE_PHOTO];
  // The timeout is ten minutes in milliseconds.
  const camera = { cameraEnabled, endOfPrintPictureEnabled: true, cameraStreamTimeoutMs: 600_000 };
  // Some entries depend on what is absent: without open questions or warnings the notification
  // message is sent empty, lastChecked is left undefined until a check has a time, and a missing
  // offer becomes an empty version. A check counts as in progress while checkTicks is above 0.
  return {
    statusUpdated: { status: status(machine) } as Contents['statusUpdated'],
    physicalStatusUpdated: { physicalStatus: physicalStatus(machine) } as Contents['physicalStatusUpdated'],
    resinTemperatureUpdated: { temperatureC: 34.6 },
    resinVolumeUpdated: { volumeML: 180 },
    printQueueUpdated: { queue: machine.queue.map((item) => queueItem(machine, item)) },
    jobDownloadsUpdated: { downloads: [] },
    favoritesUpdated: { favoriteJobGuids: machine.favourites },
    jobsUpdated: { jobs: machine.jobs },
    printHistoryUpdated: { history: machine.history },
    activeNotificationEventsUpdated:
      resolutionRequests.length + warnings.length > 0
        ? { activeNotificationEvents: { resolutionRequests, warnings } }
        : {},
    deviceAppearanceUpdated: {
      deviceAppearance: { isVanguardEdition: Boolean(machine.shellColour), shellColorHex: machine.shellColour ?? '' },
    },
    deviceInfoUpdated: {
      deviceInfo: {
        machineTypeId: machine.machineTypeId,
        deviceSerial: machine.serial,
        deviceAlias: machine.alias,
        defaultDeviceAlias: machine.serial,
      },
    },
    firmwareInfoUpdated: { firmwareInfo: { version: firmware.version, buildType: 'release' } },
    firmwareUpdateAvailabilityChanged: {
      firmwareUpdateAvailability: {
        version: firmware.offered ?? '',
        sizeBytes: 734_003_200n,
        isCheckInProgress: firmware.checkTicks > 0,
        lastChecked: firmware.lastCheckedAt === null ? undefined : timestampFromMs(firmware.lastCheckedAt),
      },
    },
    featuresSupported: {
      supportedFeatures: supported.map((feature) => ({ feature, deviceLevel: FeatureLevel.NEW })),
    },
    networkConfigurationUpdated: { networkConfiguration: { wifiEnabled: true } },
    settingsAudioUpdated: { audio: { volume: 0.6 } },
    settingsAvailableRegionsUpdated: { availableRegions: { regions: [{ name: 'Germany', regionCode: 'DE' }] } },
    settingsCameraUpdated: { camera } as Contents['settingsCameraUpdated'],
    settingsCustomCleaningSheetsUpdated: { customCleaningSheets: {} },
    settingsFirmwareUpdateUpdated: { firmwareUpdate: { autoUpdate: false } },
    settingsFitTuningUpdated: { fitTuning: {} },
    settingsLanguageUpdated: { language: { languageCode: 'en' } },
    settingsLevelingUpdated: { leveling: { levelingCheckEnabled: true } },
    settingsLocationUpdated: { location: { regionCode: 'DE' } },
    settingsOnboardingUpdated: { onboarding: { isCompleted: true } },
    settingsPowerSavingUpdated: { powerSaving: { sleepTimerS: 1800 } },
    settingsPreheatUpdated: { preheat: { preheatingEnabled: true } },
    settingsPrintQueueUpdated: { printQueue: {} },
    settingsPrivacyUpdated: { privacy: { remotePrintEnabled: true } },
  };
}

/**
 * A function and not a constant, so each broadcast gets the time at which it is called.
 */
export const attributesNow = () => ({ timestamp: timestampFromMs(Date.now()) });
