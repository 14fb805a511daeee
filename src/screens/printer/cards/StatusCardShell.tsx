import type { ReactNode } from 'react';
import { StyleSheet, View } from 'react-native';

import type { ThemeColors } from '../../../ui/theme/colors';
import { useThemeColors, useThemedStyles } from '../../../ui/theme/themeStore';
import { cornerRadius } from '../../../ui/theme/tokens';
import { Touchable } from '../../../ui/Touchable';
import { type Demand, demandColors } from './demandColors';
import { StatusDot, STATUS_DOT_SIZE } from '../../../ui/StatusDot';
import { Spinner } from '../../../ui/Spinner';

interface Props {
  dotColor: string;
  demand: Demand;
  /** Without it the card only tells. */
  onPress?: () => void;
  /** An answer is on its way to the printer. */
  pending: boolean;
  accessibilityLabel: string;
  testID: string;
  children: ReactNode;
}

/** The frame of a card about a part of the printer. It looks raised when it can be pressed. */
export function StatusCardShell({ dotColor, demand, onPress, pending, accessibilityLabel, testID, children }: Props) {
  const colors = useThemeColors();
  const styles = useThemedStyles(createStyles);
  const light = (
    <View style={styles.light}>
      {pending ? <Spinner size="small" color={dotColor} /> : <StatusDot color={dotColor} />}
    </View>
  );

  if (!onPress) {
    return (
      <View style={[styles.outline, styles.flat, demandColors(colors, demand, colors.background)]}>
        {children}
        {light}
      </View>
    );
  }
  return (
    <Touchable
      effect="acts"
      accessibilityLabel={accessibilityLabel}
      aria-busy={pending}
      disabled={pending}
      onPress={onPress}
      style={[styles.outline, styles.raised, { borderColor: demandColors(colors, demand, colors.s3).borderColor }]}
      testID={testID}
    >
      <View style={[styles.surface, demand && demandColors(colors, demand, colors.s3)]}>{children}</View>
      {light}
    </Touchable>
  );
}

const PADDING = 16;
const RAISED_GAP = 2;
const SURFACE_BORDER = 1;

const createStyles = (colors: ThemeColors) =>
  StyleSheet.create({
    outline: {
      // as high as the card beside it
      flexGrow: 1,
      minHeight: 112,
      borderWidth: 1,
      borderRadius: cornerRadius.xl,
    },
    flat: { justifyContent: 'space-between', gap: 12, padding: PADDING },
    raised: { padding: RAISED_GAP, backgroundColor: colors.backgroundElevated },
    surface: {
      flexGrow: 1,
      justifyContent: 'space-between',
      gap: 12,
      // the content stands where it stands in the flat card
      padding: PADDING - RAISED_GAP - SURFACE_BORDER,
      borderWidth: SURFACE_BORDER,
      borderColor: colors.borderStrong,
      borderRadius: 21,
      backgroundColor: colors.s3,
    },
    // as large as the light, so that the larger spinner has the same centre
    light: {
      position: 'absolute',
      top: PADDING,
      right: PADDING,
      width: STATUS_DOT_SIZE,
      height: STATUS_DOT_SIZE,
      alignItems: 'center',
      justifyContent: 'center',
      pointerEvents: 'none',
    },
  });
