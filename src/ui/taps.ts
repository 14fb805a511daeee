import type { TouchPoint } from '../platform/watchTouchesTypes';
import { DECISION_MS } from './decisionTime';

/**
 * What a press does. It `steps` back or on; it `leads` elsewhere, or shows more of what is there; it `switches` what a
 * further press changes again; or it `acts`: it sends, changes or asks something, once for all quick taps.
 */
export type PressEffect = 'steps' | 'leads' | 'switches' | 'acts';

/** Only these can do harm in the wrong moment. */
export const doesMoreThanLead = (effect: PressEffect) => effect === 'switches' || effect === 'acts';

type Box = Pick<DOMRect, 'left' | 'top' | 'right' | 'bottom'>;

/** Quick taps in one place. */
interface Series {
  /** Where and when the finger was there last. */
  last: TouchPoint;
  /** When it was there for something that answered; -Infinity while only covers have taken its taps. */
  answeredMs: number;
  /** The controls that it means. */
  meant: Set<string>;
  /** Where everything lay that does more than lead, before the first tap was answered. */
  boxes: Map<string, Box> | null;
}

/** A control that does more than lead. */
interface Watched {
  boxOf: () => Box;
  seenSince: () => number;
}

/** A busy app hears of a touch late, but not that late: then the touches have another clock. */
const OLDEST_TOUCH_MS = 10_000;

/** How far from its first tap a finger may come down that taps twice, in points. */
const SAME_PLACE = 32;

const isNear = (one: TouchPoint, other: TouchPoint) => Math.hypot(one.x - other.x, one.y - other.y) <= SAME_PLACE;

const clamp = (value: number, least: number, most: number) => Math.min(Math.max(value, least), most);

/** Whether the finger that is on a control now would have been on it before. Just beside it counts as its edge. */
function wasThere({ x, y }: TouchPoint, now: Box, before: Box): boolean {
  const column = clamp(x, now.left, now.right);
  const line = clamp(y, now.top, now.bottom);
  return column >= before.left && column <= before.right && line >= before.top && line <= before.bottom;
}

/**
 * Quick taps mean what their user saw before the first one. What has come under the finger since then answers when the
 * finger has rested. What only leads somewhere does no harm: in another place it answers at once. And who taps "Back" in a
 * row gets back with each tap that comes when he can have seen where the last answer has led.
 */
export function createTaps(now = () => performance.now()) {
  const watched = new Map<string, Watched>();
  let recent: Series[] = [];
  let current: Series | undefined;
  let isFirst = false;
  let isAnswered = false;
  let answeredBeforeMs = -Infinity;
  let isOnNothing = true;
  /** The last touch can still turn out to have only stopped a gliding list: nothing has been pressed yet. */
  let isPressDue = false;

  function wasSeen(control: string, touch: TouchPoint): boolean {
    const thing = watched.get(control);
    if (thing && !canHaveRead(thing, touch)) return false;
    const before = recent.flatMap(({ boxes }) => (boxes ? [boxes.get(control)] : []));
    if (before.length === 0) return true;
    const box = thing?.boxOf();
    return box !== undefined && before.every((last) => last !== undefined && wasThere(touch, box, last));
  }

  /** On a slow phone something can come long after the tap that has led there. */
  function canHaveRead({ seenSince }: Watched, { atMs }: TouchPoint): boolean {
    const ageMs = now() - atMs;
    const hasOtherClock = ageMs < 0 || ageMs > OLDEST_TOUCH_MS;
    return hasOtherClock || atMs - seenSince() >= DECISION_MS;
  }

  function forgetTouch(): void {
    if (isFirst) recent = recent.filter((series) => series !== current);
    else if (current) current.answeredMs = answeredBeforeMs;
  }

  // Each place is a call into native code: only taps ask for them, not the many touches that scroll.
  const boxesOf = (series: Series) =>
    (series.boxes ??= new Map([...watched].map(([control, { boxOf }]) => [control, boxOf()])));

  return {
    /** For each control that does more than lead, and since when the user sees it. Gives the function that ends it. */
    watch(control: string, boxOf: () => Box, seenSince = () => -Infinity) {
      watched.set(control, { boxOf, seenSince });
      return () => void watched.delete(control);
    },
    /** A screen has come to the front, or what lay over it has gone: wherever its controls lay, nobody saw them. */
    uncover() {
      for (const series of recent) series.boxes = new Map();
    },
    begin(touch: TouchPoint) {
      if (isPressDue) forgetTouch();
      isPressDue = false;
      isOnNothing = true;
      recent = recent.filter(({ last }) => touch.atMs - last.atMs < DECISION_MS);
      current = recent.find(({ last }) => isNear(last, touch));
      isFirst = !current;
      if (current) {
        current.last = touch;
      } else {
        current = { last: touch, answeredMs: -Infinity, meant: new Set(), boxes: null };
        recent.push(current);
      }
      answeredBeforeMs = current.answeredMs;
      isAnswered = answeredBeforeMs === -Infinity;
    },
    end(touch: TouchPoint | null) {
      if (!current) return;
      if (!touch || !isNear(touch, current.last)) {
        // a finger that has moved away did not tap
        recent = recent.filter((series) => series !== current);
        return;
      }
      current.last = touch;
      if (isAnswered) current.answeredMs = touch.atMs;
      boxesOf(current);
    },
    /** The touch that begins falls on a cover. Whoever goes on tapping there waits for what lies below. */
    ignore() {
      isOnNothing = false;
      isAnswered = false;
    },
    /** The touch that begins falls on a list, and on nothing in it that answers. */
    graze() {
      if (isOnNothing) isPressDue = true;
    },
    /** The touch that begins falls on this control. */
    reach(control: string, effect: PressEffect) {
      isOnNothing = false;
      if (!current) return;
      const { last, answeredMs, meant } = current;
      const counts = {
        steps: last.atMs - answeredMs >= DECISION_MS,
        leads: answeredMs === -Infinity,
        switches: true,
        acts: isFirst,
      };
      if (doesMoreThanLead(effect) && !wasSeen(control, last)) meant.delete(control);
      else if (counts[effect]) meant.add(control);
      isPressDue = meant.has(control);
      isAnswered ||= isPressDue;
    },
    /** Whether the press that has come on this control is meant. */
    mean(control: string) {
      isPressDue = false;
      return current?.meant.has(control) ?? true;
    },
    /** What this control does is not done again by the taps that follow. A phone tells of the press before the touch ends. */
    finish(control: string) {
      for (const series of recent) {
        series.meant.delete(control);
        boxesOf(series).delete(control);
      }
    },
  };
}

/** Those of the app's user. */
export const taps = createTaps();
