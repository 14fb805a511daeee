import type { HeroState } from './heroPrint';

export type ProgressBarState = 'printing' | 'pausing' | 'paused' | 'aborting';

export function toProgressBarState(state: HeroState): ProgressBarState {
  switch (state) {
    case 'pausing':
    case 'paused':
    case 'aborting':
      return state;
    case 'aborted':
      return 'paused';
    case 'failed':
      return 'aborting';
    default:
      return 'printing';
  }
}

/** How much of the current layer is done, from 0 to 1; null without an estimate. */
export function layerProgressRatio(elapsedMs: number | null, estimatedMs: number | null): number | null {
  if (estimatedMs === null || !(estimatedMs > 0)) return null;
  return Math.min(1, Math.max(0, (elapsedMs ?? 0) / estimatedMs));
}

/** Keeps a bar at least `minWidth` points wide, once its track has been measured. */
export function clampFraction(fraction: number, minWidth: number, trackWidth: number): number {
  'worklet';
  const smallest = trackWidth > 0 ? Math.min(1, minWidth / trackWidth) : 0;
  return Math.max(smallest, Math.min(1, fraction));
}
