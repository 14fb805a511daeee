/*
 * Draws three filled paths on a 20 by 20 grid: a hollow body, a slot in it and the shackle, whose
 * right end hangs free.
 */
import Svg, { Path } from 'react-native-svg';

/** A padlock whose shackle stands open. */
export function SvgLockUnlockKey({ color, size = 20 }: { color: string; size?: number }) {
  // Even-odd filling cuts the inner outline out of the body and leaves a wall 1.5 thick.
  return (
    <Svg aria-hidden width={size} height={size} viewBox="0 0 20 20">
      <Path
        fill={color}
        fillRule="evenodd"
        d="M4.5 8.5h8a2 2 0 0 1 2 2v5.5a2 2 0 0 1-2 2h-8a2 2 0 0 1-2-2v-5.5a2 2 0 0 1 2-2zm0 1.5a.5.5 0 0 0-.5.5v5.5a.5.5 0 0 0 .5.5h8a.5.5 0 0 0 .5-.5v-5.5a.5.5 0 0 0-.5-.5z"
      />
      <Path fill={color} d="M8.5 11.25a.75.75 0 0 1 .75.75v2.5a.75.75 0 0 1-1.5 0V12a.75.75 0 0 1 .75-.75z" />
      <Path
        fill={color}
        d="M10.25 9.25V6a3.75 3.75 0 0 1 7.5 0v1.25a.75.75 0 0 1-1.5 0V6a2.25 2.25 0 0 0-4.5 0v3.25z"
      />
    </Svg>
  );
}
