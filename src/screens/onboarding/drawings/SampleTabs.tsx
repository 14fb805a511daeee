/*
 * Draws a segmented control that can't be switched: the first label is always the chosen one, and
 * the component holds no state. The caller's style is applied last, so it can override the track's
 * own measures, as the prints page does with its padding.
 */
import { StyleSheet, View, type StyleProp, type ViewStyle } from 'react-native';

import { StatusDot } from '../../../ui/StatusDot';
import type { ThemeColors } from '../../../ui/theme/colors';
import { useThemeColors, useThemedStyles } from '../../../ui/theme/themeStore';
import { cornerRadius, fontFamily } from '../../../ui/theme/tokens';
import { Sample } from './kit';

/** The two views of a print. The camera is not live. */
export const VIEWPORT_TABS = ['Build View', 'Live Cam'];

/** The app's segmented control with its first segment chosen. */
export function SampleTabs({ labels, style }: { labels: readonly string[]; style?: StyleProp<ViewStyle> }) {
  // Colours the dot that goes only with the exact label 'Live Cam'. Rewording that entry in
  // VIEWPORT_TABS without the comparison below would drop the dot.
  const { s8 } = useThemeColors();
  const styles = useThemedStyles(createStyles);
  return (
    <View style={[styles.track, style]}>
      {labels.map((label, index) => (
        <View key={label} style={[styles.tab, index === 0 && styles.active]}>
          {label === 'Live Cam' && <StatusDot color={s8} />}
          <Sample style={[styles.label, index === 0 && styles.activeLabel]}>{label}</Sample>
        </View>
      ))}
    </View>
  );
}

/**
 * Each tab has a transparent border, so the chosen one gains a visible outline without changing
 * size. A tab is 24 + 2 × 5 + 2 = 36 high.
 */
const createStyles = (colors: ThemeColors) =>
  StyleSheet.create({
    track: {
      flexDirection: 'row',
      gap: 2,
      padding: 1,
      borderWidth: 1,
      borderColor: colors.border,
      borderRadius: cornerRadius.m,
      backgroundColor: colors.tabTrackBg,
    },
    tab: {
      flex: 1,
      flexDirection: 'row',
      alignItems: 'center',
      justifyContent: 'center',
      gap: 8,
      paddingVertical: 5,
      borderWidth: 1,
      borderColor: 'transparent',
      borderRadius: cornerRadius.xs,
    },
    active: { borderColor: colors.tabActiveBorder, backgroundColor: colors.tabActiveBg },
    label: {
      fontFamily: fontFamily.medium,
      fontSize: 14,
      lineHeight: 24,
      letterSpacing: -0.2,
      color: colors.textSecondary,
    },
    activeLabel: { color: colors.text },
  });
