import { LinearGradient, type LinearGradientProps } from 'expo-linear-gradient';
import { StyleSheet, View, type StyleProp, type ViewStyle } from 'react-native';

interface GradientScrimProps extends Pick<LinearGradientProps, 'colors' | 'locations' | 'start' | 'end'> {
  style?: StyleProp<ViewStyle>;
}

/** A box filled with a gradient, from top to bottom unless told otherwise. Touches pass through it. */
export function GradientScrim({ style, ...gradient }: GradientScrimProps) {
  return (
    <View pointerEvents="none" style={style}>
      <LinearGradient style={StyleSheet.absoluteFill} {...gradient} />
    </View>
  );
}
