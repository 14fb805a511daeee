/*
 * Turns the browser's devicemotion events into readings in g, skipping incomplete ones and those
 * that follow the last reading too soon.
 */
import type { WatchAcceleration } from './accelerationTypes';

const METRES_PER_SECOND_SQUARED_IN_G = 9.80665;

/** Our own: the library's browser version reports how the device is turned. */
export const watchAcceleration: WatchAcceleration = (intervalMs, onReading) => {
  let lastAt = -Infinity;

  function onMotion({ accelerationIncludingGravity, timeStamp }: DeviceMotionEvent) {
    const { x, y, z } = accelerationIncludingGravity ?? {};
    // The gap is counted from the last reading passed on, not the last event: with 100 ms, events
    // at 0, 60 and 120 give readings at 0 and 120.
    if (x == null || y == null || z == null || timeStamp - lastAt < intervalMs) return;
    lastAt = timeStamp;
    const inG = (value: number) => value / METRES_PER_SECOND_SQUARED_IN_G;
    onReading({ x: inG(x), y: inG(y), z: inG(z), atMs: timeStamp });
  }
  window.addEventListener('devicemotion', onMotion);
  return () => window.removeEventListener('devicemotion', onMotion);
};
