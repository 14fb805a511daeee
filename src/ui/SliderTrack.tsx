import { LinearGradient } from 'expo-linear-gradient';
import { type AccessibilityActionEvent, StyleSheet, View } from 'react-native';

import { onKeys } from './onKeys';
import type { ThemeColors } from './theme/colors';
import { useThemeColors, useThemedStyles } from './theme/themeStore';

export const SLIDER_HEIGHT = 44;

interface SliderMoves {
  stepBy: (steps: number) => void;
  toStart: () => void;
  toEnd: () => void;
}

/** Lets keys and screen readers move a slider. */
export function sliderControls({ stepBy, toStart, toEnd }: SliderMoves) {
  return {
    accessibilityActions: [{ name: 'increment' }, { name: 'decrement' }],
    onAccessibilityAction: ({ nativeEvent }: AccessibilityActionEvent) =>
      stepBy(nativeEvent.actionName === 'increment' ? 1 : -1),
    tabIndex: 0 as const,
    ...onKeys({
      ArrowRight: () => stepBy(1),
      ArrowUp: () => stepBy(1),
      ArrowLeft: () => stepBy(-1),
      ArrowDown: () => stepBy(-1),
      Home: toStart,
      End: toEnd,
    }),
  };
}

const THUMB_WIDTH = 40;

interface SliderTrackProps {
  /** From 0 to 1. */
  fraction: number;
  /** Measured. */
  width: number;
  /** Colours the way up to the thumb from the accent to the warning colour. */
  isGradient?: boolean;
}

/** The looks of a slider, to lie in its touch area. The thumb never leaves the track. */
export function SliderTrack({ fraction, width, isGradient = false }: SliderTrackProps) {
  const { accent, warning } = useThemeColors();
  const styles = useThemedStyles(createStyles);
  return (
    <>
      <View style={styles.track} />
      {fraction > 0 && (
        <View style={[styles.fill, { width: fraction * width }]}>
          {isGradient && (
            <LinearGradient
              colors={[accent, warning]}
              start={{ x: 0, y: 0 }}
              end={{ x: 1, y: 0 }}
              style={StyleSheet.absoluteFill}
            />
          )}
        </View>
      )}
      <View style={[styles.thumb, { left: fraction * Math.max(0, width - THUMB_WIDTH) }]} />
    </>
  );
}

const createStyles = (colors: ThemeColors) =>
  StyleSheet.create({
    track: { height: 8, borderRadius: 6, borderWidth: 1, borderColor: colors.s6, backgroundColor: colors.s4 },
    fill: {
      position: 'absolute',
      left: 0,
      height: 8,
      borderRadius: 6,
      borderWidth: 1,
      borderColor: colors.s6,
      backgroundColor: colors.accent,
      overflow: 'hidden',
    },
    thumb: {
      position: 'absolute',
      width: THUMB_WIDTH,
      height: 24,
      borderRadius: 12,
      borderWidth: 1,
      borderColor: colors.s5,
      backgroundColor: colors.scheme === 'dark' ? colors.s12 : colors.s1,
      shadowColor: '#000000',
      shadowOpacity: 0.25,
      shadowRadius: 4,
      shadowOffset: { width: 1, height: 0 },
      elevation: 2,
    },
  });
