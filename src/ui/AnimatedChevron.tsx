import Animated, { useAnimatedStyle } from 'react-native-reanimated';

import { Icon, VelmarinIcon } from './Icon';
import { useThemeColors } from './theme/themeStore';
import { useExpansion } from './useExpansion';

interface Props {
  expanded: boolean;
  size?: number;
  color?: string;
}

/** Points right, and down while its section is open. */
export function AnimatedChevron({ expanded, size = 24, color }: Props) {
  const colors = useThemeColors();
  const progress = useExpansion(expanded);
  const turn = useAnimatedStyle(() => ({ transform: [{ rotate: `${progress.get() * 90}deg` }] }));
  return (
    <Animated.View style={turn}>
      <VelmarinIcon name={Icon.ChevronRight} size={size} color={color ?? colors.iconMuted} />
    </Animated.View>
  );
}
