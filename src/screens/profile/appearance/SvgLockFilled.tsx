/*
 * Draws a padlock in a 12 by 12 view box, so size scales it without a change to the path.
 */
import Svg, { Path } from 'react-native-svg';

/**
 * The last subpath is the opening of the shackle, which the even-odd rule leaves unfilled.
 */
const LOCK =
  'M3.6 4.2V3a2.4 2.4 0 0 1 4.8 0v1.2A1.2 1.2 0 0 1 9.6 5.4v4.2a1.2 1.2 0 0 1-1.2 1.2H3.6a1.2 1.2 0 0 1-1.2-1.2V5.4a1.2 1.2 0 0 1 1.2-1.2ZM4.8 4.2h2.4V3a1.2 1.2 0 0 0-2.4 0Z';

export function SvgLockFilled({ size = 12, color }: { size?: number; color: string }) {
  return (
    <Svg width={size} height={size} viewBox="0 0 12 12">
      <Path d={LOCK} fill={color} fillRule="evenodd" />
    </Svg>
  );
}
