import { LinearGradient, type LinearGradientProps } from 'expo-linear-gradient';
import { type ColorValue, StyleSheet, View, type StyleProp, type ViewStyle } from 'react-native';

interface GradientScrimProps extends Pick<LinearGradientProps, 'start' | 'end'> {
  /** Two at least. */
  colors: readonly ColorValue[];
  /** Where each colour stands, from 0 to 1. They are evenly spread without it. */
  locations?: readonly number[];
  style?: StyleProp<ViewStyle>;
}

/** A box filled with a gradient, from top to bottom unless told otherwise. Touches pass through it. */
export function GradientScrim({ colors, locations, style, ...direction }: GradientScrimProps) {
  return (
    <View pointerEvents="none" style={style}>
      <LinearGradient
        {...direction}
        colors={colors as LinearGradientProps['colors']}
        locations={locations as LinearGradientProps['locations']}
        style={StyleSheet.absoluteFill}
      />
    </View>
  );
}
