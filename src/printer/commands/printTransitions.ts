import { useMemo } from 'react';
import { useStore } from 'zustand';
import { createStore } from 'zustand/vanilla';

import type {
  NormalizedActivePrint,
  NormalizedStatus,
  NormalizedSuggestedPrint,
  PrinterState,
} from '../model/normalizedStatus';

export type PrintTransitionKind = 'starting' | 'pausing' | 'aborting';

/** What the user has just told a printer to do, shown until the printer itself says more. */
export interface PrintTransitionRequest {
  readonly id: number;
  readonly kind: PrintTransitionKind;
  /** Stands in for the active print of a start until the printer reports it. */
  readonly print?: NormalizedActivePrint;
}

export const TRANSITION_TIMEOUT_MS = 30_000;
export const START_TIMEOUT_MS = 90_000;

const RUNNING_STATES: ReadonlySet<PrinterState> = new Set(['printing', 'pausing', 'aborting']);
/** The printer has not yet taken up a newly started print. */
const NOT_YET_STARTED_STATES: ReadonlySet<PrinterState> = new Set(['ready', 'finished', 'unknown', 'preprint']);
const NOT_YET_ABORTED_STATES: ReadonlySet<PrinterState> = new Set(['printing', 'pausing', 'paused']);

const TRANSITION_STATUS = {
  starting: { state: 'preprint', labelKey: 'PREPRINT' },
  pausing: { state: 'pausing', labelKey: 'PAUSING' },
  aborting: { state: 'aborting', labelKey: 'ABORTING' },
} as const satisfies Record<PrintTransitionKind, Omit<NormalizedStatus, 'online'>>;

export function isActivelyRunning(state: PrinterState): boolean {
  return RUNNING_STATES.has(state);
}

/** The reported state has caught up with the transition. */
export function isTransitionSettled(kind: PrintTransitionKind, state: PrinterState): boolean {
  switch (kind) {
    case 'starting':
      return !NOT_YET_STARTED_STATES.has(state);
    case 'pausing':
      return state !== 'printing';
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

export function startingPrintFor(job: NormalizedSuggestedPrint): NormalizedActivePrint {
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

const requests = createStore<Requests>(() => ({}));
const timers = new Map<string, ReturnType<typeof setTimeout>>();
let lastId = 0;

/**
 * Gives the id by which this transition, and no later one of the same printer, can be taken back. `onExpired` runs when
 * the printer never came to show it.
 */
export function beginPrintTransition(
  serial: string,
  kind: PrintTransitionKind,
  job?: NormalizedSuggestedPrint | null,
  onExpired?: () => void,
): number {
  lastId += 1;
  const id = lastId;
  const print = kind === 'starting' && job ? startingPrintFor(job) : undefined;
  requests.setState({ [serial]: { id, kind, ...(print && { print }) } });
  clearTimeout(timers.get(serial));
  const lifetimeMs = kind === 'starting' ? START_TIMEOUT_MS : TRANSITION_TIMEOUT_MS;
  const expire = () => {
    clearPrintTransition(serial, id);
    onExpired?.();
  };
  timers.set(serial, setTimeout(expire, lifetimeMs));
  return id;
}

export function clearPrintTransition(serial: string, id: number): void {
  const { [serial]: request, ...others } = requests.getState();
  if (request?.id !== id) return;
  clearTimeout(timers.get(serial));
  timers.delete(serial);
  requests.setState(others, true);
}

export function resetPrintTransitions(): void {
  timers.forEach((timer) => clearTimeout(timer));
  timers.clear();
  requests.setState({}, true);
}

export function usePrintTransition(serial: string): PrintTransitionRequest | null {
  return useStore(requests, (all) => all[serial] ?? null);
}

/** For the screen that sends the command: `begin` before it, `clear` with the id that `begin` gave when it failed. */
export function usePrintTransitionRequest(serial: string) {
  return useMemo(
    () => ({
      begin: (kind: PrintTransitionKind, job?: NormalizedSuggestedPrint | null, onExpired?: () => void) =>
        beginPrintTransition(serial, kind, job, onExpired),
      clear: (id: number) => clearPrintTransition(serial, id),
    }),
    [serial],
  );
}
