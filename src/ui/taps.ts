import type { TouchPoint } from '../platform/watchTouchesTypes';
import { DECISION_MS } from './decisionTime';

/** How far from its first tap a finger may come down that taps twice, in points. */
const SAME_PLACE = 32;

const isNear = (one: TouchPoint, other: TouchPoint) => Math.hypot(one.x - other.x, one.y - other.y) <= SAME_PLACE;

/**
 * Quick taps in one place all mean what stood there at the first one. Whatever has come there since, such as the next
 * page's button, answers only after the finger has rested.
 */
export function createTaps() {
  let last: TouchPoint | null = null;
  let isFirst = false;
  let meant: Set<string> | null = null;

  return {
    begin(touch: TouchPoint) {
      isFirst = !last || touch.atMs - last.atMs >= DECISION_MS || !isNear(touch, last);
      if (isFirst) meant = new Set();
      last = touch;
    },
    end(touch: TouchPoint | null) {
      // a finger that has moved away did not tap
      last = touch && last && isNear(touch, last) ? touch : null;
    },
    /** The touch that begins falls on this control. */
    reach(control: string) {
      if (isFirst) meant?.add(control);
    },
    mean: (control: string) => meant?.has(control) ?? true,
    /** What this control does is not done again by the taps that follow. */
    finish: (control: string) => void meant?.delete(control),
  };
}

/** Those of the app's user. */
export const taps = createTaps();
