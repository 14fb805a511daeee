import { StyleSheet, Text, View } from 'react-native';

import { Icon, VelmarinIcon } from '../../ui/Icon';
import type { ThemeColors } from '../../ui/theme/colors';
import { useThemeColors, useThemedStyles } from '../../ui/theme/themeStore';
import { cornerRadius, fontFamily } from '../../ui/theme/tokens';

/** Says why there is no picture. */
export function ViewportNotice({ lines }: { lines: readonly string[] }) {
  const { textMuted } = useThemeColors();
  const styles = useThemedStyles(createStyles);
  return (
    <View style={styles.area}>
      <View style={styles.box} testID="hero-notice">
        {lines.map((line, index) => (
          <View key={line} style={[styles.row, index < lines.length - 1 && styles.divided]}>
            <VelmarinIcon name={Icon.Info} size={24} color={textMuted} />
            <Text maxFontSizeMultiplier={1.5} style={styles.text}>
              {line}
            </Text>
          </View>
        ))}
      </View>
    </View>
  );
}

const createStyles = (colors: ThemeColors) =>
  StyleSheet.create({
    area: { flex: 1, justifyContent: 'center' },
    box: {
      overflow: 'hidden',
      borderWidth: 1,
      borderColor: colors.border,
      borderRadius: cornerRadius.xl,
      backgroundColor: colors.cardAlt,
    },
    row: { flexDirection: 'row', gap: 12, padding: 16 },
    divided: { borderBottomWidth: 1, borderBottomColor: colors.border },
    text: { flex: 1, fontFamily: fontFamily.regular, fontSize: 16, lineHeight: 24, color: colors.textSecondary },
  });
