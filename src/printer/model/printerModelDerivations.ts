import { isActivelyRunning } from '../commands/printTransitions';
import {
  labelToState,
  type NormalizedBuildPlatform,
  type NormalizedStatus,
  type PrinterReadiness,
  type PrinterState,
  type PrintQueueState,
  type StatusLabel,
  type TankMixerState,
} from './normalizedStatus';
import { printerHasStaleRestSnapshot, type RealtimeCapabilityStatus } from '../catalogue/printerTypes';
import type { SkyhubPrinter } from '../../skyhub/printers';
import { SkyhubCameraStatusValues } from './wireTexts';

/** Where a printer's status comes from: its REST record, its own messages, or nowhere yet. */
export type StatusSource = 'skyhub' | 'nats' | 'none';

/** How sure the shown status is, by its age. */
export type PrinterLiveness = 'live' | 'cached' | 'stale' | 'unknown';

/**
 * Why a printer is offline: `printer` when the cloud is reached and the printer is not, `network` when this network
 * blocks the way to the cloud, `connection` when the cloud cannot be reached. Only the first says something of the printer.
 */
export type OfflineCause = 'network' | 'printer' | 'connection';

export type LiveStreamUnavailableReason = 'printerOff' | 'unsupported' | 'cameraOff' | 'cameraUnavailable';

export interface ActionCapabilities {
  /** The way to the printer is open, so it takes commands now. What it does decides which of them a screen offers. */
  readonly canCommand: boolean;
  readonly canUpdateFirmware: boolean;
  readonly canLiveStream: boolean;
  /** Null exactly when `canLiveStream` is true. */
  readonly liveStreamUnavailable: LiveStreamUnavailableReason | null;
  /** Through the cloud. */
  readonly canPhotoOnDemand: boolean;
  /** From the printer itself. */
  readonly canTakePhoto: boolean;
}

const LIVE_LIMIT_MS = 30_000;
const CACHED_LIMIT_MS = 120_000;

const LIVE_VIEW_CAPABILITY = 'PROTOCOL_METHOD_LIVE_VIEW_START';
const PHOTO_CAPABILITY = 'PROTOCOL_METHOD_CAPTURE_PHOTO';

const NEVER_ASKS_FOR_CONFIRMATION: ReadonlySet<PrinterState> = new Set([
  'printing',
  'pausing',
  'paused',
  'aborting',
  'finished',
  'offline',
  'error',
  'updating',
  'initializing',
  'maintenance',
]);

const IDLE_STATES: ReadonlySet<PrinterState> = new Set(['ready', 'not_ready', 'needs_confirmation', 'needs_update']);
const RESTING_PRINT_STATES: ReadonlySet<PrinterState> = new Set(['preprint', 'paused', 'finished']);

export function computeSource(usesRestStatus: boolean, hasRealtimeStatus: boolean): StatusSource {
  if (usesRestStatus) return 'skyhub';
  return hasRealtimeStatus ? 'nats' : 'none';
}

export function computeLiveness(
  source: StatusSource,
  lastUpdatedAt: Date | null,
  now: number = Date.now(),
): PrinterLiveness {
  if (source === 'none' || !lastUpdatedAt) return 'unknown';
  const ageMs = now - lastUpdatedAt.getTime();
  if (ageMs < LIVE_LIMIT_MS) return 'live';
  return ageMs < CACHED_LIMIT_MS ? 'cached' : 'stale';
}

/**
 * What is shown of a printer may no longer be true. A printer tells what changes: one that is at work has always
 * something to tell, an idle one may be silent for hours.
 */
export function computeIsOld(
  source: StatusSource,
  liveness: PrinterLiveness,
  state: PrinterState,
  isRealtimeConnected: boolean,
): boolean {
  if (source === 'none' || liveness === 'unknown') return false;
  if (source === 'skyhub') return liveness === 'stale';
  return !isRealtimeConnected || (liveness === 'stale' && isActivelyRunning(state));
}

export function computeQueueState(queue: readonly unknown[] | null, areJobsKnown: boolean): PrintQueueState {
  if (queue?.length === 0) return 'empty';
  return queue && areJobsKnown ? 'filled' : 'unknown';
}

export function computeOfflineCause(
  state: PrinterState,
  arePortsBlocked: boolean,
  isConnectBlocked: boolean,
  isCloudReached: boolean,
): OfflineCause | null {
  if (state !== 'offline') return null;
  if (arePortsBlocked && isConnectBlocked) return 'network';
  return isCloudReached ? 'printer' : 'connection';
}

export function computeIsLoadingLiveData(
  source: StatusSource,
  isRealtimeConnected: boolean,
  hasConnectionError: boolean,
  isDegraded: boolean,
): boolean {
  return source === 'nats' && !isRealtimeConnected && !hasConnectionError && !isDegraded;
}

export function computeIsInitialLoading(
  hasRealtimeContext: boolean,
  hasRealtimeStatus: boolean,
  hasConnectionError: boolean,
  isDegraded: boolean,
): boolean {
  return hasRealtimeContext && !hasRealtimeStatus && !hasConnectionError && !isDegraded;
}

export function computeIsLoadingPhysicalStatus(
  source: StatusSource,
  hasPhysicalStatus: boolean,
  isDegraded: boolean,
): boolean {
  return source === 'nats' && !hasPhysicalStatus && !isDegraded;
}

/** True until the history holds the print that has just ended. */
export function computeIsLoadingFinishedPrint(
  state: PrinterState,
  isHistoryKnown: boolean,
  newestPrintGuid: string | null,
  lastSeenPrintGuid: string | null,
  isDegraded: boolean,
): boolean {
  if (state !== 'finished' || isDegraded) return false;
  if (!isHistoryKnown) return true;
  return lastSeenPrintGuid !== null && newestPrintGuid !== lastSeenPrintGuid;
}

/** Asks for what has to be confirmed before the next print. The state stays: a ready printer is still ready. */
export function refineConfirmationStatus(
  status: NormalizedStatus,
  buildPlatform: NormalizedBuildPlatform | null,
  mixerState: TankMixerState | null,
  readiness: PrinterReadiness | null,
): NormalizedStatus {
  if (NEVER_ASKS_FOR_CONFIRMATION.has(status.state)) return status;
  const labelKey = confirmationLabel(buildPlatform, mixerState, readiness);
  return labelKey ? { ...status, labelKey } : status;
}

/** What the user has to confirm before the next print; null where that is nothing. */
export function confirmationLabel(
  buildPlatform: NormalizedBuildPlatform | null,
  mixerState: TankMixerState | null,
  readiness: PrinterReadiness | null,
): StatusLabel | null {
  const asksForPlatform = buildPlatform === 'needs_confirmation' || buildPlatform === 'dirty';
  const asksForTank = mixerState === 'needs_confirmation' || mixerState === 'missing';
  if (asksForPlatform && asksForTank) return 'CONFIRM IN APP';
  if (asksForPlatform) return 'CONFIRM BUILD PLATFORM';
  if (asksForTank) return 'CONFIRM TANK';
  return readiness === 'needs_confirmation' ? 'CONFIRM ON PRINTER' : null;
}

export function refineCoverStatus(status: NormalizedStatus, coverClosed: boolean | null): NormalizedStatus {
  return coverClosed === false ? withDemand(status, 'COVER OPEN') : status;
}

export function refineNeedsUpdateStatus(
  status: NormalizedStatus,
  capability: RealtimeCapabilityStatus,
): NormalizedStatus {
  return capability === 'needs_update' && status.state !== 'paused' ? withDemand(status, 'NEEDS UPDATE') : status;
}

/** An idle printer has nothing better to tell. With a print the state stays, since screens show the print by it. */
function withDemand(status: NormalizedStatus, labelKey: 'COVER OPEN' | 'NEEDS UPDATE'): NormalizedStatus {
  if (IDLE_STATES.has(status.state)) return { ...status, state: labelToState(labelKey), labelKey };
  return RESTING_PRINT_STATES.has(status.state) ? { ...status, labelKey } : status;
}

export interface ActionCapabilitiesInput {
  state: PrinterState | null;
  printer: SkyhubPrinter | null;
  supportsRealtime: boolean;
  isRealtimeConnected: boolean;
  supportsFirmwareUpdateCommand?: boolean;
  /** The printer's own camera setting; null while it is not known. */
  isCameraEnabled?: boolean | null;
  supportsTakePhoto?: boolean;
}

export function computeActionCapabilities({
  state,
  printer,
  supportsRealtime,
  isRealtimeConnected,
  supportsFirmwareUpdateCommand = false,
  isCameraEnabled = null,
  supportsTakePhoto = false,
}: ActionCapabilitiesInput): ActionCapabilities {
  const canCommand = supportsRealtime && isRealtimeConnected;
  const isOn = state !== null && state !== 'unknown' && state !== 'offline';
  const capabilities = printer?.printer_status?.skyhub_capabilities ?? [];
  const isCameraUsable = isCameraEnabled ?? printer?.printer_status?.camera_status === SkyhubCameraStatusValues.ENABLED;
  const liveStreamUnavailable = isOn ? whyNoLiveStream(printer, capabilities, isCameraEnabled) : 'printerOff';
  return {
    canCommand,
    canUpdateFirmware: canCommand && supportsFirmwareUpdateCommand,
    canLiveStream: liveStreamUnavailable === null,
    liveStreamUnavailable,
    canPhotoOnDemand: isOn && isCameraUsable && capabilities.includes(PHOTO_CAPABILITY),
    canTakePhoto: canCommand && isOn && supportsTakePhoto && isCameraEnabled !== false,
  };
}

function whyNoLiveStream(
  printer: SkyhubPrinter | null,
  capabilities: readonly string[],
  isCameraEnabled: boolean | null,
): LiveStreamUnavailableReason | null {
  const isRestStale = printerHasStaleRestSnapshot(printer);
  if (!isRestStale && !capabilities.includes(LIVE_VIEW_CAPABILITY)) return 'unsupported';
  if (isCameraEnabled !== null) return isCameraEnabled ? null : 'cameraOff';
  if (isRestStale) return null;
  switch (printer?.printer_status?.camera_status) {
    case SkyhubCameraStatusValues.ENABLED:
      return null;
    case SkyhubCameraStatusValues.DISABLED:
      return 'cameraOff';
    default:
      return 'cameraUnavailable';
  }
}
