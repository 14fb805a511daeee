import { onFirstUse } from '../../lib/onFirstUse';
import type { ActiveNotificationEvents } from '../../protocol/velmarin/devlane/shared/v1/active_notification_events_pb';
import type { DeviceInfo } from '../../protocol/velmarin/devlane/shared/v1/device_info_pb';
import type { Job } from '../../protocol/velmarin/devlane/shared/v1/job_pb';
import { NotificationEvent_Category } from '../../protocol/velmarin/devlane/shared/v1/notification_event_pb';
import type { Print } from '../../protocol/velmarin/devlane/shared/v1/print_pb';
import type { ResolvableNotificationEvent } from '../../protocol/velmarin/devlane/shared/v1/resolvable_notification_event_pb';
import { Status_UserFacingState as UserFacingState } from '../../protocol/velmarin/devlane/tavocielo/v1/status_pb';
import type { DeviceAppearance } from '../../protocol/velmarin/devlane/tavonook/v1/device_appearance_pb';
import type { NatsPhysicalStatus, NatsStatus } from '../../realtime/broadcasts/dataStore';
import {
  areCartridgesKnownFromNats,
  normalizeBuildPlatformFromNats,
  normalizeCartridgesFromNats,
  normalizeTankFromNats,
} from './normalizeNatsConsumables';
import {
  clampPercent,
  type FirmwareUpdateProgress,
  labelToState,
  type NormalizedAppearance,
  type NormalizedDeviceInfo,
  type NormalizedNotificationEvent,
  type NormalizedReported,
  type NormalizedStatus,
  OFFLINE_STATUS,
  type PrinterReadiness,
  type StatusLabel,
} from './normalizedStatus';
import { getPrinterTypeInfo } from '../catalogue/printerTypes';
import { normalizeActivePrintFromNats } from './normalizeNatsPrints';

type Maybe<T> = T | null | undefined;

export interface NatsReportedInput {
  status: NatsStatus | null;
  physicalStatus: NatsPhysicalStatus | null;
  notificationEvents: ActiveNotificationEvents | null;
  /** The print that the status tells of, the job that it names and its guid. */
  activePrint: Print | null;
  job: Job | null;
  printGuid: string | null;
  hasConnectionError: boolean;
}

/** Both models number their states alike. */
const userFacingLabels = onFirstUse(
  () =>
    new Map<number, StatusLabel>([
      [UserFacingState.PRINTING, 'PRINTING'],
      [UserFacingState.READY, 'READY TO PRINT'],
      [UserFacingState.NOT_READY, 'NOT READY'],
      [UserFacingState.PREPRINT, 'PREPRINT'],
      [UserFacingState.FINISHED, 'FINISHED'],
      [UserFacingState.PAUSED, 'PAUSED'],
      [UserFacingState.PAUSING, 'PAUSING'],
      [UserFacingState.ERROR, 'CHECK PRINTER'],
      [UserFacingState.MAINTENANCE, 'MAINTENANCE'],
      [UserFacingState.UPDATING, 'UPDATING'],
      [UserFacingState.ABORTING, 'ABORTING'],
      [UserFacingState.INITIALIZING, 'INITIALIZING'],
    ]),
);

/** Every other state is a maintenance routine, such as a calibration, the cleaning or a motor move. */
const REGULAR_STATE_CASES: ReadonlySet<string> = new Set<NatsStatus['state']['case'] & string>([
  'stateInitializing',
  'stateError',
  'stateFirmwareUpdate',
  'stateLogUpload',
  'stateIdle',
  'statePrint',
]);

const SHELL_COLOR = /^#[0-9A-F]{6}$/;

const NO_EVENTS: readonly NormalizedNotificationEvent[] = [];

export function normalizeReportedFromNats(input: NatsReportedInput): NormalizedReported {
  const status = (input.hasConnectionError ? null : normalizeStatusFromNats(input.status)) ?? OFFLINE_STATUS;
  return {
    status,
    notificationEvents: reportedEvents(input, status.online),
    activePrint: normalizeActivePrintFromNats(input.activePrint, input.job, input.printGuid),
    cartridgeSlots: normalizeCartridgesFromNats(input.physicalStatus),
    areCartridgesKnown: areCartridgesKnownFromNats(input.physicalStatus),
    tank: normalizeTankFromNats(input.physicalStatus),
    isTankKnown: input.physicalStatus?.tank.case !== undefined,
    buildPlatform: normalizeBuildPlatformFromNats(input.physicalStatus),
  };
}

function reportedEvents(input: NatsReportedInput, isOnline: boolean): readonly NormalizedNotificationEvent[] {
  // Events may arrive before the first status; only a printer that is known to be offline has none.
  const isKnownOffline = !isOnline && (input.status !== null || input.hasConnectionError);
  if (isKnownOffline) return NO_EVENTS;
  return normalizeNotificationEventsFromNats(input.notificationEvents, isMaintenanceRoutineActive(input.status));
}

export function normalizeStatusFromNats(status: Maybe<NatsStatus>): NormalizedStatus | null {
  if (!status) return null;
  if (status.userFacingState === UserFacingState.UNSPECIFIED) return OFFLINE_STATUS;
  const labelKey = userFacingLabels().get(status.userFacingState) ?? 'OFFLINE';
  return { state: labelToState(labelKey), labelKey, online: true };
}

/** After every end of a print, whether it went well or not. */
export function isFinished(status: Maybe<NatsStatus>): boolean {
  return status?.userFacingState === UserFacingState.FINISHED;
}

function isMaintenanceRoutineActive(status: Maybe<NatsStatus>): boolean {
  const stateCase = status?.state.case;
  return stateCase !== undefined && !REGULAR_STATE_CASES.has(stateCase);
}

export function normalizeNotificationEventsFromNats(
  events: Maybe<ActiveNotificationEvents>,
  dropResolutionRequests = false,
): readonly NormalizedNotificationEvent[] {
  if (!events) return NO_EVENTS;
  const resolutionRequests = dropResolutionRequests ? [] : events.resolutionRequests;
  return [
    ...resolutionRequests.flatMap((event) => notificationEventOf(event, 'resolutionRequest')),
    ...events.warnings.flatMap((event) => notificationEventOf(event, 'notification')),
  ];
}

function notificationEventOf(
  { notificationEvent: event, options }: ResolvableNotificationEvent,
  type: NormalizedNotificationEvent['type'],
): NormalizedNotificationEvent[] {
  if (!event?.id) return [];
  const { infoUrl, confirmationMessage } = event;
  return [
    {
      key: event.id,
      type,
      title: event.title,
      message: event.message,
      errorCode: event.errorCode,
      isError: event.errorCode !== 0,
      infoUrl: infoUrl.case === 'infoUrlAvailable' ? infoUrl.value : null,
      confirmationMessage:
        confirmationMessage.case === 'confirmationMessageAvailable' ? confirmationMessage.value : null,
      isDebris: event.categories.includes(NotificationEvent_Category.DEBRIS),
      ...(options.length > 0 && { options }),
    },
  ];
}

export function normalizeReadinessFromNats(status: Maybe<NatsStatus>): PrinterReadiness | null {
  if (status?.state.case !== 'stateIdle') return null;
  switch (status.state.value.substate.case) {
    case 'substateReadyToPrint':
      return 'ready';
    case 'substateNeedsUserConfirmationToPrint':
      return 'needs_confirmation';
    case 'substateNotReadyToPrint':
      return 'not_ready';
    default:
      // Not every printer says more than that it is idle.
      return readinessByName(status);
  }
}

function readinessByName({ userFacingState }: NatsStatus): PrinterReadiness | null {
  if (userFacingState === UserFacingState.READY) return 'ready';
  return userFacingState === UserFacingState.NOT_READY ? 'not_ready' : null;
}

export function normalizeFirmwareUpdateFromNats(
  status: Maybe<NatsStatus>,
  availableVersion: Maybe<string>,
): FirmwareUpdateProgress | null {
  if (status?.state.case !== 'stateFirmwareUpdate') return null;
  return {
    targetVersion: availableVersion || null,
    progressPct: Math.round(clampPercent(status.state.value.progress * 100)),
  };
}

export function normalizeDeviceInfoFromNats(
  deviceInfo: Maybe<DeviceInfo>,
  serial: string,
): NormalizedDeviceInfo | null {
  if (!deviceInfo) return null;
  return {
    displayName: deviceInfo.deviceAlias || deviceInfo.defaultDeviceAlias || serial,
    alias: deviceInfo.deviceAlias || null,
    serial,
    printerTypeInfo: getPrinterTypeInfo(deviceInfo.machineTypeId),
  };
}

export function normalizeAppearanceFromNats(appearance: Maybe<DeviceAppearance>): NormalizedAppearance | null {
  if (!appearance) return null;
  const color = appearance.shellColorHex.trim().toUpperCase();
  return { vanguardEdition: appearance.isVanguardEdition, shellColorHex: SHELL_COLOR.test(color) ? color : null };
}
