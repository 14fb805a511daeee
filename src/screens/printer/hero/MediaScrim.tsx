import type { StyleProp, ViewStyle } from 'react-native';

import { GradientScrim } from '../../../ui/GradientScrim';

/** Eased, so that no edge is seen: how dark the shade is at each part of its way. */
const RAMP = [
  [0, 0],
  [0.047, 0.016],
  [0.089, 0.033],
  [0.128, 0.053],
  [0.166, 0.076],
  [0.204, 0.103],
  [0.244, 0.134],
  [0.288, 0.171],
  [0.338, 0.215],
  [0.396, 0.265],
  [0.463, 0.322],
  [0.541, 0.388],
  [0.632, 0.463],
  [0.738, 0.548],
  [0.86, 0.643],
  [1, 0.75],
] as const;

const COLORS = RAMP.map(([, alpha]) => `rgba(0,0,0,${alpha})`);
const LOCATIONS = RAMP.map(([position]) => position);
const UP = { start: { x: 0, y: 1 }, end: { x: 0, y: 0 } };

/** Shades the edge of a film, so that light letters can be read there. */
export function MediaScrim({ edge, style }: { edge: 'top' | 'bottom'; style: StyleProp<ViewStyle> }) {
  return <GradientScrim colors={COLORS} locations={LOCATIONS} {...(edge === 'top' && UP)} style={style} />;
}
