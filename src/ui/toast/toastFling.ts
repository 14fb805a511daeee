const SWIPE_DISTANCE = 60;
const SWIPE_VELOCITY = 600;

interface Release {
  translationX: number;
  translationY: number;
  velocityX: number;
  velocityY: number;
}

/** Where a released toast flies to; null when it springs back. Distances in points, speeds in points per second. */
export function toastFling(release: Release): 'left' | 'right' | 'up' | null {
  'worklet';
  const { translationX, translationY, velocityX, velocityY } = release;
  const sideways = Math.abs(translationX) > SWIPE_DISTANCE || Math.abs(velocityX) > SWIPE_VELOCITY;
  if (sideways && Math.abs(translationX) >= Math.abs(translationY)) {
    return (translationX || velocityX) < 0 ? 'left' : 'right';
  }
  return translationY < -SWIPE_DISTANCE / 2 || velocityY < -SWIPE_VELOCITY ? 'up' : null;
}
