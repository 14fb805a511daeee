import { useSyncExternalStore } from 'react';

let openCount = 0;
const listeners = new Set<() => void>();

function changeBy(change: number) {
  openCount += change;
  listeners.forEach((listener) => listener());
}

/** Tells that a window lies over the whole app, toasts included. Call the returned function once when it has gone. */
export function coverApp(): () => void {
  changeBy(1);
  return () => changeBy(-1);
}

function subscribe(listener: () => void) {
  listeners.add(listener);
  return () => listeners.delete(listener);
}

const isCovered = () => openCount > 0;

export function useIsAppCovered(): boolean {
  return useSyncExternalStore(subscribe, isCovered, isCovered);
}
