import { StyleSheet, View } from 'react-native';

import { dotShadow } from './controlShadows';
import type { ThemeColors } from './theme/colors';
import { useThemedStyles } from './theme/themeStore';

interface RadioProps {
  selected: boolean;
  disabled?: boolean;
}

/** An indicator only: the row around it takes the press and carries the role. */
export function Radio({ selected, disabled = false }: RadioProps) {
  const styles = useThemedStyles(createStyles);
  return (
    <View style={[styles.ring, selected && styles.selected, disabled && styles.disabled]}>
      {selected && <View style={styles.dot} />}
    </View>
  );
}

const createStyles = (colors: ThemeColors) =>
  StyleSheet.create({
    ring: {
      width: 20,
      height: 20,
      alignItems: 'center',
      justifyContent: 'center',
      borderRadius: 10,
      borderWidth: 1,
      borderColor: colors.s5,
      backgroundColor: colors.s1,
    },
    selected: { backgroundColor: colors.toggleOn, borderColor: colors.toggleOn },
    disabled: { opacity: 0.4 },
    dot: { width: 8, height: 8, borderRadius: 4, backgroundColor: colors.toggleFill, ...dotShadow(colors) },
  });
