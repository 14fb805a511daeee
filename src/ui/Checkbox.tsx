/*
 * Draws a small square that shows one of three marks: none, a check or a dash. It holds no state
 * and handles no press; the look follows from the props and the theme alone. `on` joins checked
 * and indeterminate for the box, and the choice between the two is made at the path.
 */
import { StyleSheet, View } from 'react-native';
import Svg, { Path } from 'react-native-svg';

import { markShadow } from './controlShadows';
import type { ThemeColors } from './theme/colors';
import { useThemeColors, useThemedStyles } from './theme/themeStore';

/**
 * Both paths are centred on 12,12 of the 24 by 24 view box: the check runs from 6.5 to 17.5 across
 * and 8.5 to 15.5 down.
 */
const CHECK = 'M6.5 11.5L10.5 15.5L17.5 8.5';
const DASH = 'M8 12H16';

interface CheckboxProps {
  checked: boolean;
  /** Shows a dash, whatever `checked` says. */
  indeterminate?: boolean;
  disabled?: boolean;
}

/** An indicator only: the row around it takes the press and carries the role. */
export function Checkbox({ checked, indeterminate = false, disabled = false }: CheckboxProps) {
  const colors = useThemeColors();
  const styles = useThemedStyles(createStyles);
  const on = checked || indeterminate;

  return (
    <View style={[styles.box, on && (disabled ? styles.onDisabled : styles.on), !on && disabled && styles.offDisabled]}>
      {on && !disabled && (
        <View aria-hidden pointerEvents="none" style={[styles.mark, markShadow(colors)]}>
          <Svg width={24} height={24} viewBox="0 0 24 24">
            <Path
              d={indeterminate ? DASH : CHECK}
              fill="none"
              stroke={colors.toggleFill}
              strokeWidth={1.5}
              strokeLinecap="round"
              strokeLinejoin="round"
            />
          </Svg>
        </View>
      )}
    </View>
  );
}

/**
 * Inside its border the box is 18 wide, less than the mark's 24. `flexShrink: 0` keeps the mark at
 * full size, and the box cuts off 3 on each side, where the paths draw nothing.
 */
const createStyles = (colors: ThemeColors) =>
  StyleSheet.create({
    box: {
      width: 20,
      height: 20,
      alignItems: 'center',
      justifyContent: 'center',
      overflow: 'hidden',
      borderRadius: 6,
      borderWidth: 1,
      borderColor: colors.s5,
      backgroundColor: colors.s1,
    },
    on: { backgroundColor: colors.toggleOn, borderColor: colors.toggleOn },
    onDisabled: { backgroundColor: colors.s6, borderColor: colors.s4 },
    offDisabled: { opacity: 0.4 },
    mark: { width: 24, height: 24, flexShrink: 0 },
  });
