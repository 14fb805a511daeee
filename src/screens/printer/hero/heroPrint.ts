import type { PrinterState } from '../../../printer/model/normalizedStatus';
import type { PrinterModel } from '../../../printer/model/printerModel';

/**
 * What the hero shows: the print that runs, else the one that has just ended, else the next one. `empty` is a printer
 * that is offline, `unavailable` one that the app follows only while it prints, `none` one that has nothing to print.
 */
export type HeroMode = 'printing' | 'finished' | 'upcoming' | 'empty' | 'unavailable' | 'none';

export interface HeroPrint {
  readonly mode: HeroMode;
  /** The printer's state as far as it says something about the shown print. */
  readonly state: PrinterState | null;
  /** It is not known yet what the printer does, or what became of its print. */
  readonly isLoading: boolean;
  readonly guid: string | null;
  readonly jobGuid: string | null;
  readonly thumbnailUri: string | null;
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
  | 'finishedPrint'
  | 'nextPrint'
  | 'status'
  | 'source'
  | 'isInitialLoading'
  | 'isLoadingFinishedPrint'
  | 'isLoadingNextPrint'
>;

const NO_PRINT: HeroPrint = {
  mode: 'none',
  state: null,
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
  const isBetweenLayers = next.mode === 'printing' && next.currentLayer === 0 && next.guid === last.guid;
  return isBetweenLayers ? { ...next, currentLayer: last.currentLayer } : next;
}

function heroPrintOf(source: HeroPrintSource): HeroPrint {
  const { activePrint, finishedPrint, nextPrint, status } = source;
  const isLoading = source.isInitialLoading || source.isLoadingFinishedPrint || source.isLoadingNextPrint;
  const state = isLoading ? null : status.state;
  const isOffline = state === 'offline';

  if (finishedPrint) {
    return {
      ...NO_PRINT,
      mode: 'finished',
      state,
      isLoading,
      guid: finishedPrint.guid,
      jobGuid: finishedPrint.jobGuid,
      progressPct: finishedPrint.progressPct,
      currentLayer: finishedPrint.currentLayer,
      totalLayers: finishedPrint.totalLayers,
      layerThicknessMm: finishedPrint.layerThicknessMm,
      startedAt: finishedPrint.startedAt,
      finishedAt: finishedPrint.finishedAt,
    };
  }
  if (activePrint) {
    return {
      ...NO_PRINT,
      mode: 'printing',
      state,
      isLoading,
      guid: activePrint.guid,
      jobGuid: activePrint.jobGuid,
      thumbnailUri: activePrint.thumbnailUri,
      progressPct: activePrint.progressPct,
      currentLayer: activePrint.currentLayer,
      totalLayers: activePrint.totalLayers,
      layerThicknessMm: activePrint.layerThicknessMm,
      layerTimeElapsedMs: activePrint.layerTimeElapsedMs,
      totalLayerTimeEstimatedMs: activePrint.totalLayerTimeEstimatedMs,
      remainingMs: activePrint.remainingTimeMs,
      totalDurationMs: activePrint.totalDurationMs,
      startedAt: activePrint.startedAt,
    };
  }
  if (source.source === 'skyhub') {
    return { ...NO_PRINT, mode: 'unavailable', state: isOffline ? state : null };
  }
  if (nextPrint) {
    return {
      ...NO_PRINT,
      mode: 'upcoming',
      // "Finished" tells of the print before.
      state: state === 'finished' ? null : state,
      isLoading,
      jobGuid: nextPrint.jobGuid,
      totalLayers: nextPrint.totalLayers ?? 0,
      layerThicknessMm: nextPrint.layerThicknessMm,
      remainingMs: nextPrint.totalDurationMs,
    };
  }
  return { ...NO_PRINT, mode: isOffline ? 'empty' : 'none', state, isLoading };
}
