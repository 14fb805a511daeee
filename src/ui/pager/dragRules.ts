/** Horizontal way of a finger that begins a drag, in points. */
const START_TRAVEL = 15;
/** Vertical way that makes it a scroll instead. */
const SCROLL_TRAVEL = 12;
/** Share of its width by which something must be dragged to move on. */
export const RELEASE_SHARE = 0.25;
/** Points per second at which a release moves on, however short the drag was. */
const RELEASE_SPEED = 600;
/** A finger that has not moved for so long stands still. */
const STANDSTILL_MS = 100;

/**
 * What the way of a finger means. Of a quick hand the first news can lie far beyond both limits: then the one counts
 * that a straight line would have met first.
 */
export function dragIntent(dx: number, dy: number): 'undecided' | 'sideways' | 'other' {
  'worklet';
  const sideways = Math.abs(dx) / START_TRAVEL;
  const vertical = Math.abs(dy) / SCROLL_TRAVEL;
  if (sideways <= 1 && vertical <= 1) return 'undecided';
  return sideways > vertical ? 'sideways' : 'other';
}

/**
 * How far what is dragged has moved when the finger has moved by `dx`. It sets off where it lies, without a jump, and
 * soon is where the finger is.
 */
export function followedTravel(dx: number): number {
  'worklet';
  const travel = Math.abs(dx);
  const followed = Math.min(travel, 1.5 * Math.max(0, travel - START_TRAVEL));
  return dx < 0 ? -followed : followed;
}

export function clockMs(): number {
  'worklet';
  return Date.now();
}

/**
 * Points per second, to the left negative, of a finger that leaves. A browser knows only the speed of its last move,
 * however long ago that was, and none when it heard of a quick hand just once or twice: then the whole way counts.
 */
export function releaseVelocity(known: number, { dx, downAt, movedAt }: Travel, now: number): number {
  'worklet';
  if (now - movedAt > STANDSTILL_MS) return 0;
  return known || (1000 * dx) / (now - downAt);
}

interface Travel {
  dx: number;
  downAt: number;
  movedAt: number;
}

interface Release {
  /** Horizontal way of the finger since it touched; to the left is negative. */
  dx: number;
  velocityX: number;
}

/** The pane that comes to the front. */
export function paneAfterRelease(
  { dx, velocityX }: Release,
  index: number,
  lastIndex: number,
  distance: number,
): number {
  'worklet';
  if (dx < -distance || velocityX < -RELEASE_SPEED) return Math.min(index + 1, lastIndex);
  if (dx > distance || velocityX > RELEASE_SPEED) return Math.max(index - 1, 0);
  return index;
}

export function isDrawerOpenAfterRelease({ dx, velocityX }: Release, wasOpen: boolean, drawerWidth: number): boolean {
  'worklet';
  const distance = RELEASE_SHARE * drawerWidth;
  return wasOpen ? !(dx < -distance || velocityX < -RELEASE_SPEED) : dx > distance || velocityX > RELEASE_SPEED;
}
