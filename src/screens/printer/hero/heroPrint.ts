import type { PrinterState, PrintOutcome } from '../../../printer/model/normalizedStatus';
import type { PrinterModel } from '../../../printer/model/printerModel';
import type { OfflineCause } from '../../../printer/model/printerModelDerivations';
import type { HeroSuggestion } from '../suggested/useSuggestions';

/**
 * What the hero shows: the print that runs, else the one that has just ended, else the next one. Without a print it is
 * `empty` for a printer that is offline and `none` for any other.
 */
type HeroMode = 'printing' | 'ended' | 'upcoming' | 'empty' | 'none';

/** The printer's state as far as it says something about the shown print, or how that ended too early. */
export type HeroState = PrinterState | 'aborted' | 'failed' | 'suggested' | null;

export interface HeroPrint {
  readonly mode: HeroMode;
  readonly state: HeroState;
  readonly offlineCause: OfflineCause | null;
  /** The print does not go on by itself. Also of one whose printer can no longer be reached. */
  readonly isHalted: boolean;
  /** It is not known yet what the printer does, or what became of its print. */
  readonly isLoading: boolean;
  readonly guid: string | null;
  readonly jobGuid: string | null;
  readonly thumbnailUri: string | null;
  readonly modelUri?: string | null;
  readonly progressPct: number;
  readonly currentLayer: number;
  readonly totalLayers: number;
  readonly layerThicknessMm: number | null;
  readonly layerTimeElapsedMs: number | null;
  readonly totalLayerTimeEstimatedMs: number | null;
  /** Of a print that has not begun: all of its time. */
  readonly remainingMs: number | null;
  readonly totalDurationMs: number | null;
  readonly startedAt: Date | null;
  readonly finishedAt: Date | null;
}

export type HeroPrintSource = Pick<
  PrinterModel,
  | 'activePrint'
  | 'lastPrint'
  | 'nextPrint'
  | 'status'
  | 'offlineCause'
  | 'isInitialLoading'
  | 'isLoadingFinishedPrint'
  | 'isLoadingNextPrint'
>;

const HALTED: ReadonlySet<PrinterState | PrintOutcome | null> = new Set(['pausing', 'paused', 'aborting']);

const END_STATES = { finished: 'finished', aborted: 'aborted', error: 'failed' } as const;
const isEnd = (outcome: PrintOutcome | null): outcome is keyof typeof END_STATES =>
  outcome !== null && Object.hasOwn(END_STATES, outcome);

const NO_PRINT: HeroPrint = {
  mode: 'none',
  state: null,
  offlineCause: null,
  isHalted: false,
  isLoading: false,
  guid: null,
  jobGuid: null,
  thumbnailUri: null,
  progressPct: 0,
  currentLayer: 0,
  totalLayers: 0,
  layerThicknessMm: null,
  layerTimeElapsedMs: null,
  totalLayerTimeEstimatedMs: null,
  remainingMs: null,
  totalDurationMs: null,
  startedAt: null,
  finishedAt: null,
};

export function hasPrint({ mode }: HeroPrint): boolean {
  return mode !== 'empty' && mode !== 'none';
}

export function hasBegun({ mode }: HeroPrint): boolean {
  return mode === 'printing' || mode === 'ended';
}

/** The job that the page suggests, or that the user has just started from there. */
export function suggestedHeroPrint(suggestion: HeroSuggestion | null): HeroPrint | null {
  if (!suggestion) return null;
  const { jobGuid, totalLayers, layerThicknessMm, totalDurationMs } = suggestion.print;
  return {
    ...NO_PRINT,
    mode: 'upcoming',
    state: suggestion.canStart ? 'suggested' : null,
    jobGuid,
    totalLayers: totalLayers ?? 0,
    layerThicknessMm,
    remainingMs: totalDurationMs,
    totalDurationMs,
  };
}

/**
 * Gives a function that turns one report of a printer after the other into what the hero shows. It bridges the moments
 * in which a report says less than the one before.
 */
export function createHeroPrintReader(): (source: HeroPrintSource) => HeroPrint {
  let last = NO_PRINT;
  return (source) => {
    last = bridged(last, heroPrintOf(source), source.isLoadingFinishedPrint);
    return last;
  };
}

function bridged(last: HeroPrint, next: HeroPrint, isLoadingFinishedPrint: boolean): HeroPrint {
  if (last.mode !== 'printing') return next;
  // The print has ended, and whether it went well is about to arrive: until then it stays on the screen.
  if (isLoadingFinishedPrint) return { ...last, state: null, isLoading: true };
  // Between two layers, and when it ends, a print tells no layer.
  const isLayerMissing = next.currentLayer === 0 && next.guid !== null && next.guid === last.guid;
  return isLayerMissing ? { ...next, currentLayer: last.currentLayer } : next;
}

function heroPrintOf(source: HeroPrintSource): HeroPrint {
  const { activePrint, lastPrint, nextPrint, status, offlineCause } = source;
  const isLoading = source.isInitialLoading || source.isLoadingFinishedPrint || source.isLoadingNextPrint;
  const state = isLoading ? null : status.state;

  if (lastPrint) {
    return {
      ...NO_PRINT,
      mode: 'ended',
      state: END_STATES[lastPrint.outcome],
      isLoading,
      guid: lastPrint.guid,
      jobGuid: lastPrint.jobGuid,
      thumbnailUri: lastPrint.thumbnailUri,
      modelUri: lastPrint.modelUri,
      progressPct: lastPrint.progressPct,
      currentLayer: lastPrint.currentLayer,
      totalLayers: lastPrint.totalLayers,
      layerThicknessMm: lastPrint.layerThicknessMm,
      startedAt: lastPrint.startedAt,
      finishedAt: lastPrint.finishedAt,
    };
  }
  if (activePrint) {
    // "Finished" is said of every end, and the history may never tell more.
    const isOver = status.state === 'finished';
    // Before the first layer a printer has neither counted nor estimated anything.
    const hasCounted = activePrint.remainingTimeMs !== 0 || activePrint.elapsedTimeMs !== null;
    return {
      ...NO_PRINT,
      mode: isOver ? 'ended' : 'printing',
      state: state === 'finished' && isEnd(activePrint.outcome) ? END_STATES[activePrint.outcome] : state,
      offlineCause,
      isHalted: HALTED.has(status.state) || HALTED.has(activePrint.outcome),
      isLoading,
      guid: activePrint.guid,
      jobGuid: activePrint.jobGuid,
      thumbnailUri: activePrint.thumbnailUri,
      modelUri: activePrint.modelUri,
      progressPct: activePrint.progressPct,
      currentLayer: activePrint.currentLayer,
      totalLayers: activePrint.totalLayers,
      layerThicknessMm: activePrint.layerThicknessMm,
      layerTimeElapsedMs: activePrint.layerTimeElapsedMs,
      totalLayerTimeEstimatedMs: activePrint.totalLayerTimeEstimatedMs,
      remainingMs: isOver ? null : hasCounted ? activePrint.remainingTimeMs : activePrint.totalDurationMs || null,
      totalDurationMs: activePrint.totalDurationMs,
      startedAt: activePrint.startedAt,
    };
  }
  if (nextPrint) {
    return {
      ...NO_PRINT,
      mode: 'upcoming',
      // "Finished" tells of the print before, "error" of the printer.
      state: state === 'offline' ? state : null,
      offlineCause,
      isLoading,
      jobGuid: nextPrint.jobGuid,
      totalLayers: nextPrint.totalLayers ?? 0,
      layerThicknessMm: nextPrint.layerThicknessMm,
      remainingMs: nextPrint.totalDurationMs,
    };
  }
  return { ...NO_PRINT, mode: state === 'offline' ? 'empty' : 'none', state, offlineCause, isLoading };
}
