/*
 * Draws a right-pointing glyph and gives it a quarter turn while `expanded` is true. Until
 * `expanded` first differs from its value at mount, the glyph stands bare or in a fixed rotated
 * view; from then on `Turning` wraps it and takes the angle from `useExpansion`.
 */
import { memo, type ReactNode, useState } from 'react';
import { type StyleProp, StyleSheet, type TextStyle, View } from 'react-native';
import Animated, { useAnimatedStyle } from 'react-native-reanimated';

import { Icon, VelmarinIcon } from './Icon';
import { useThemeColors } from './theme/themeStore';
import { useExpansion } from './useExpansion';

interface Props {
  expanded: boolean;
  size?: number;
  color?: string;
  style?: StyleProp<TextStyle>;
}

/** Points right, and down while its section is open. One that never turns, as in a long list, costs no animation. */
export const AnimatedChevron = memo(function AnimatedChevron({ expanded, size = 24, color, style }: Props) {
  const colors = useThemeColors();
  const [first] = useState(expanded);
  const [hasTurned, setHasTurned] = useState(false);
  // Set while rendering, so React renders again before it shows anything. `hasTurned` stops a
  // second call and stays true, even once `expanded` is back at `first`.
  if (expanded !== first && !hasTurned) setHasTurned(true);
  const glyph = <VelmarinIcon name={Icon.ChevronRight} size={size} color={color ?? colors.iconMuted} style={style} />;
  if (!hasTurned) return first ? <View style={styles.down}>{glyph}</View> : glyph;
  return (
    <Turning expanded={expanded} from={first}>
      {glyph}
    </Turning>
  );
});

function Turning({ expanded, from, children }: { expanded: boolean; from: boolean; children: ReactNode }) {
  const progress = useExpansion(expanded, from);
  // Progress 0.5 gives 45deg; 1 gives 90deg, as in `styles.down`.
  const turn = useAnimatedStyle(() => ({ transform: [{ rotate: `${progress.get() * 90}deg` }] }));
  return <Animated.View style={turn}>{children}</Animated.View>;
}

const styles = StyleSheet.create({ down: { transform: [{ rotate: '90deg' }] } });
