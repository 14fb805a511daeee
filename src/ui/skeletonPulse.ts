import { cancelAnimation, Easing, makeMutable, withRepeat, withTiming } from 'react-native-reanimated';

const LEG = { duration: 900, easing: Easing.inOut(Easing.quad) };

/** One breath for all placeholders on screen: 1 is bright, 0 is dim. */
export const pulse = makeMutable(1);

let users = 0;

/** Keeps the pulse running until the returned function is called, once. */
export function acquirePulse(): () => void {
  if (users === 0) {
    pulse.set(withRepeat(withTiming(0, LEG), -1, true));
  }
  users += 1;

  return () => {
    users -= 1;
    if (users === 0) {
      cancelAnimation(pulse);
      pulse.set(1);
    }
  };
}
