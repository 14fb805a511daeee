/*
 * Sets an info icon beside a text that may wrap, in a tinted box.
 */
import { StyleSheet, Text, View } from 'react-native';

import { Icon, VelmarinIcon } from '../Icon';
import { firstLine } from '../largeFont';
import type { ThemeColors } from '../theme/colors';
import { useThemeColors, useThemedStyles } from '../theme/themeStore';
import { cornerRadius, fontFamily } from '../theme/tokens';

/**
 * Used for the text's line height and for the icon's box, so that the icon keeps to the first line
 * when the text wraps. Change both through this constant.
 */
const LINE_HEIGHT = 20;

/** The explanation under a settings row's label. */
export function SettingsHelperText({ text }: { text: string }) {
  const { iconMuted } = useThemeColors();
  const styles = useThemedStyles(createStyles);
  return (
    <View style={styles.box}>
      <View style={firstLine(LINE_HEIGHT)}>
        <VelmarinIcon name={Icon.InfoSmall} size={20} color={iconMuted} />
      </View>
      <Text style={styles.text}>{text}</Text>
    </View>
  );
}

/**
 * The left margin of -4 cancels the horizontal padding of 4: the icon starts level with the
 * content above, while the tint reaches 4 further out.
 */
const createStyles = (colors: ThemeColors) =>
  StyleSheet.create({
    box: {
      flexDirection: 'row',
      gap: 4,
      marginTop: 8,
      marginLeft: -4,
      paddingHorizontal: 4,
      paddingVertical: 5,
      borderRadius: cornerRadius.inner,
      backgroundColor: colors.s4,
    },
    text: {
      flex: 1,
      fontFamily: fontFamily.regular,
      fontSize: 14,
      lineHeight: LINE_HEIGHT,
      color: colors.textSecondary,
    },
  });
