import { useEffect } from 'react';
import { StyleSheet } from 'react-native';
import Animated, {
  Easing,
  interpolateColor,
  useAnimatedStyle,
  useSharedValue,
  withTiming,
} from 'react-native-reanimated';

import type { ThemeColors } from './theme/colors';
import { useThemeColors, useThemedStyles } from './theme/themeStore';
import { Touchable } from './Touchable';

const TRAVEL = 18;
const SLIDE = { duration: 200, easing: Easing.inOut(Easing.quad) };
const HIT_SLOP = { top: 8, right: 8, bottom: 8, left: 8 };

interface ToggleProps {
  value: boolean;
  /** Receives the requested value. The toggle moves only when the owner passes it back. */
  onValueChange?: (value: boolean) => void;
  disabled?: boolean;
  accessibilityLabel?: string;
  testID?: string;
}

export function Toggle({ value, onValueChange, disabled = false, accessibilityLabel, testID }: ToggleProps) {
  const { s8, toggleOn } = useThemeColors();
  const styles = useThemedStyles(createStyles);
  const progress = useSharedValue(value ? 1 : 0);

  useEffect(() => {
    progress.set(withTiming(value ? 1 : 0, SLIDE));
  }, [value, progress]);

  const track = useAnimatedStyle(() => ({
    backgroundColor: interpolateColor(progress.get(), [0, 1], [s8, toggleOn]),
  }));
  const thumb = useAnimatedStyle(() => ({ transform: [{ translateX: progress.get() * TRAVEL }] }));

  return (
    <Touchable
      accessibilityRole="switch"
      accessibilityLabel={accessibilityLabel}
      aria-checked={value}
      disabled={disabled}
      hitSlop={HIT_SLOP}
      onPress={() => onValueChange?.(!value)}
      pressedOpacity={1}
      style={styles.pressable}
      testID={testID}
    >
      <Animated.View style={[styles.track, track, disabled && styles.disabled]}>
        <Animated.View style={[styles.thumb, thumb]} />
      </Animated.View>
    </Touchable>
  );
}

const createStyles = (colors: ThemeColors) =>
  StyleSheet.create({
    pressable: { borderRadius: 15 },
    track: {
      width: 64,
      height: 30,
      justifyContent: 'center',
      paddingHorizontal: 2,
      borderRadius: 15,
      borderWidth: 1,
      borderColor: colors.s6,
    },
    thumb: {
      width: 40,
      height: 24,
      borderRadius: 12,
      backgroundColor: colors.toggleFill,
      shadowColor: '#000000',
      shadowOpacity: 0.15,
      shadowRadius: 4,
      shadowOffset: { width: 0, height: 4 },
      elevation: 2,
    },
    disabled: { opacity: 0.4 },
  });
