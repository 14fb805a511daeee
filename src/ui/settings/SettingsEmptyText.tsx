/*
 * Shows one centred, muted text in place of rows.
 */
import { StyleSheet, Text, View } from 'react-native';

import type { ThemeColors } from '../theme/colors';
import { useThemedStyles } from '../theme/themeStore';
import { fontFamily } from '../theme/tokens';

/** In a `SettingsGroup` that has no rows. */
export function SettingsEmptyText({ text }: { text: string }) {
  const styles = useThemedStyles(createStyles);
  return (
    <View style={styles.box}>
      <Text style={styles.text}>{text}</Text>
    </View>
  );
}

/**
 * The minimum height includes the padding: of the 50, 16 + 16 go to padding and 18 remain for
 * text. A taller text makes the box grow.
 */
const createStyles = (colors: ThemeColors) =>
  StyleSheet.create({
    box: { minHeight: 50, padding: 16, alignItems: 'center', justifyContent: 'center' },
    text: { fontFamily: fontFamily.regular, fontSize: 16, textAlign: 'center', color: colors.textMuted },
  });
