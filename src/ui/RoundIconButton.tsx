import type { ReactNode } from 'react';
import { StyleSheet, type StyleProp, type ViewStyle } from 'react-native';

import type { PressEffect } from './taps';
import type { ThemeColors } from './theme/colors';
import { useThemedStyles } from './theme/themeStore';
import { cornerRadius } from './theme/tokens';
import { Touchable } from './Touchable';

interface RoundIconButtonProps {
  icon: ReactNode;
  onPress?: () => void;
  accessibilityLabel: string;
  effect?: PressEffect;
  style?: StyleProp<ViewStyle>;
  testID?: string;
}

/** A floating button that holds only an icon. */
export function RoundIconButton({ icon, onPress, accessibilityLabel, effect, style, testID }: RoundIconButtonProps) {
  const styles = useThemedStyles(createStyles);
  return (
    <Touchable
      accessibilityLabel={accessibilityLabel}
      effect={effect}
      onPress={onPress}
      style={[styles.button, style]}
      testID={testID}
    >
      {icon}
    </Touchable>
  );
}

const createStyles = (colors: ThemeColors) =>
  StyleSheet.create({
    button: {
      width: 48,
      height: 48,
      padding: 12,
      alignItems: 'center',
      justifyContent: 'center',
      borderRadius: cornerRadius.pill,
      borderWidth: 1,
      borderColor: colors.s3,
      backgroundColor: colors.s1,
      shadowColor: colors.shadow,
      shadowOpacity: 0.25,
      shadowRadius: 6,
      shadowOffset: { width: 0, height: 4 },
      elevation: 3,
    },
  });
