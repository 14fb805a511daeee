/*
 * Draws a model's name as a row of badges, one for each word, which wraps when it runs out of
 * width. The vanguard flag changes colours and one font, not the structure. Screen readers get the
 * whole name as a single label.
 */
import { StyleSheet, Text, View } from 'react-native';

import type { ThemeColors } from '../../ui/theme/colors';
import { useThemedStyles } from '../../ui/theme/themeStore';
import { cornerRadius, fontFamily } from '../../ui/theme/tokens';

/** The words of a model's name, the first one cut out of a filled badge. */
export function ModelBadge({ displayName, vanguard }: { displayName: string; vanguard: boolean }) {
  const styles = useThemedStyles(createStyles);
  // Splits at single spaces: "One Two Three" gives the family "One" and the others "Two" and
  // "Three", while a single word leaves only the filled badge. The others serve as React keys too,
  // so no word may come twice among them.
  const [family, ...others] = displayName.split(' ');
  return (
    <View accessible accessibilityLabel={displayName} style={styles.row}>
      <View style={[styles.family, vanguard && styles.vanguardFamily]}>
        <Text style={[styles.word, styles.familyWord]}>{family}</Text>
      </View>
      {others.map((word) => (
        <View key={word} style={[styles.other, vanguard && styles.vanguardOther]}>
          <Text style={[styles.word, vanguard && styles.vanguardWord]}>{word}</Text>
        </View>
      ))}
    </View>
  );
}

/**
 * The special entries hold only what differs. They stand later in the style arrays, where the
 * later entry wins, so the rest of the base style remains.
 */
const createStyles = (colors: ThemeColors) =>
  StyleSheet.create({
    row: { flexDirection: 'row', flexWrap: 'wrap', flexShrink: 1, justifyContent: 'flex-end', gap: 4 },
    family: {
      justifyContent: 'center',
      paddingHorizontal: 8,
      paddingVertical: 5,
      borderRadius: cornerRadius.xs,
      backgroundColor: colors.text,
    },
    vanguardFamily: { backgroundColor: colors.accent },
    other: {
      minWidth: 24,
      alignItems: 'center',
      justifyContent: 'center',
      padding: 5,
      borderWidth: 1.5,
      borderColor: colors.text,
      borderRadius: cornerRadius.xs,
    },
    vanguardOther: { borderColor: colors.accent },
    word: {
      color: colors.text,
      fontFamily: fontFamily.display,
      fontSize: 18,
      lineHeight: 22,
      textAlign: 'center',
      textTransform: 'uppercase',
    },
    familyWord: { color: colors.background },
    vanguardWord: { color: colors.accent, fontFamily: fontFamily.vanguardBold },
  });
