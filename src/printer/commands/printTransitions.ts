import { useStore } from 'zustand';
import { createStore } from 'zustand/vanilla';

import { normalizeSerial } from '../../realtime/services/subjects';
import type {
  NormalizedActivePrint,
  NormalizedStatus,
  NormalizedSuggestedPrint,
  PrinterState,
} from '../model/normalizedStatus';

export type PrintTransitionKind = 'starting' | 'pausing' | 'resuming' | 'aborting';

/** What the user has just told a printer to do, shown until the printer itself says more. */
export interface PrintTransitionRequest {
  readonly id: number;
  readonly kind: PrintTransitionKind;
  /** Stands in for the active print of a start until the printer reports it. */
  readonly print?: NormalizedActivePrint;
}

const TRANSITION_TIMEOUT_MS = 30_000;
export const START_TIMEOUT_MS = 90_000;

const RUNNING_STATES: ReadonlySet<PrinterState> = new Set(['printing', 'pausing', 'aborting']);
/** The printer has not yet taken up a newly started print. */
const NOT_YET_STARTED_STATES: ReadonlySet<PrinterState> = new Set(['ready', 'finished', 'unknown', 'preprint']);
const NOT_YET_ABORTED_STATES: ReadonlySet<PrinterState> = new Set(['printing', 'pausing', 'paused']);

const TRANSITION_STATUS = {
  starting: { state: 'preprint', labelKey: 'PREPRINT' },
  pausing: { state: 'pausing', labelKey: 'PAUSING' },
  resuming: { state: 'paused', labelKey: 'RESUMING' },
  aborting: { state: 'aborting', labelKey: 'ABORTING' },
} as const satisfies Record<PrintTransitionKind, Omit<NormalizedStatus, 'online'>>;

export function isActivelyRunning(state: PrinterState): boolean {
  return RUNNING_STATES.has(state);
}

/** The reported state has caught up with the transition. */
function isTransitionSettled(kind: PrintTransitionKind, state: PrinterState): boolean {
  switch (kind) {
    case 'starting':
      return !NOT_YET_STARTED_STATES.has(state);
    case 'pausing':
      return state !== 'printing';
    case 'resuming':
      return state !== 'paused';
    case 'aborting':
      return !NOT_YET_ABORTED_STATES.has(state);
  }
}

export function isTransitionDone(
  { kind }: PrintTransitionRequest,
  state: PrinterState,
  hasActivePrint: boolean,
): boolean {
  return isTransitionSettled(kind, state) || (kind === 'starting' && hasActivePrint);
}

export function refinePrintTransition(
  status: NormalizedStatus,
  kind: PrintTransitionKind | null | undefined,
): NormalizedStatus {
  return !kind || isTransitionSettled(kind, status.state) ? status : { ...status, ...TRANSITION_STATUS[kind] };
}

function startingPrintFor(job: NormalizedSuggestedPrint): NormalizedActivePrint {
  return {
    ...job,
    totalLayers: job.totalLayers ?? 0,
    remainingTimeMs: job.totalDurationMs,
    currentLayer: 0,
    progressPct: 0,
    outcome: null,
    guid: null,
    elapsedTimeMs: null,
    layerTimeElapsedMs: null,
    totalLayerTimeEstimatedMs: null,
    startedAt: null,
    thumbnailUri: null,
  };
}

type Requests = Readonly<Record<string, PrintTransitionRequest>>;

/** By the printer's serial as the broker writes it. */
const requests = createStore<Requests>(() => ({}));
const ends = new Map<string, (isExpired: boolean) => void>();
let lastId = 0;

/**
 * Gives the id by which this transition, and no later one of the same printer, can be taken back. `onEnd` hears when it
 * ends, and whether that is because the printer never came to show it.
 */
export function beginPrintTransition(
  serial: string,
  kind: PrintTransitionKind,
  job?: NormalizedSuggestedPrint | null,
  onEnd?: (isExpired: boolean) => void,
): number {
  const natsSerial = normalizeSerial(serial);
  ends.get(natsSerial)?.(false);
  lastId += 1;
  const print = kind === 'starting' && job ? startingPrintFor(job) : undefined;
  requests.setState({ [natsSerial]: { id: lastId, kind, ...(print && { print }) } });
  const end = (isExpired: boolean) => {
    clearTimeout(timer);
    ends.delete(natsSerial);
    const { [natsSerial]: _, ...others } = requests.getState();
    requests.setState(others, true);
    onEnd?.(isExpired);
  };
  const timer = setTimeout(() => end(true), kind === 'starting' ? START_TIMEOUT_MS : TRANSITION_TIMEOUT_MS);
  ends.set(natsSerial, end);
  return lastId;
}

export function clearPrintTransition(serial: string, id: number): void {
  const natsSerial = normalizeSerial(serial);
  if (requests.getState()[natsSerial]?.id === id) ends.get(natsSerial)?.(false);
}

export function resetPrintTransitions(): void {
  ends.forEach((end) => end(false));
}

export function usePrintTransition(serial: string): PrintTransitionRequest | null {
  return useStore(requests, (all) => all[normalizeSerial(serial)] ?? null);
}
