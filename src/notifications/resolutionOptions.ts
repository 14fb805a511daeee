import { Resolution } from '../protocol/velmarin/devlane/shared/v1/resolution_pb';

function isDestructiveResolution(resolution: Resolution): boolean {
  return resolution !== Resolution.OK && resolution !== Resolution.RETRY;
}

/** The destructive answers first, then by name. */
export function sortResolutionOptions(options: readonly Resolution[]): Resolution[] {
  return [...options].sort(
    (a, b) =>
      Number(isDestructiveResolution(b)) - Number(isDestructiveResolution(a)) ||
      compare(resolutionName(a), resolutionName(b)),
  );
}

/** A newer printer may offer answers that have no name here. */
export function resolutionName(resolution: Resolution): string {
  return Resolution[resolution] ?? String(resolution);
}

function compare(a: string, b: string): number {
  if (a === b) return 0;
  return a < b ? -1 : 1;
}
