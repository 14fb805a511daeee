import type { ReactNode } from 'react';
import {
  Platform,
  Pressable,
  StyleSheet,
  View,
  type Insets,
  type PressableProps,
  type StyleProp,
  type ViewStyle,
} from 'react-native';

export interface TouchableProps extends Omit<PressableProps, 'style' | 'children' | 'hitSlop'> {
  children?: ReactNode;
  style?: StyleProp<ViewStyle>;
  /** Opacity while pressed; 1 for a control that answers in another way. */
  pressedOpacity?: number;
  /** How far outside its edges a touch still counts. */
  hitSlop?: Insets;
}

/** The pressable of every control: a button for screen readers and keyboard that dims at once under the finger. */
export function Touchable({
  accessibilityRole = 'button',
  children,
  style,
  pressedOpacity = 0.7,
  hitSlop,
  ...pressable
}: TouchableProps) {
  return (
    <Pressable
      accessibilityRole={accessibilityRole}
      hitSlop={hitSlop}
      {...pressable}
      // browsers know no selected buttons, only pressed ones
      {...(Platform.OS === 'web' && accessibilityRole === 'button' && { 'aria-pressed': pressable['aria-selected'] })}
      style={({ pressed }) => [style, pressed && pressedOpacity < 1 && { opacity: pressedOpacity }]}
    >
      {Platform.OS === 'web' && hitSlop ? <HitArea {...hitSlop} /> : null}
      {children}
    </Pressable>
  );
}

/** Browsers know no hit slop; a transparent child that reaches over the edges catches the same touches. */
function HitArea({ top = 0, right = 0, bottom = 0, left = 0 }: Insets) {
  return <View style={[styles.hitArea, { top: -top, right: -right, bottom: -bottom, left: -left }]} />;
}

const styles = StyleSheet.create({
  hitArea: { position: 'absolute' },
});
