/*
 * Puts a cube icon before a print's name and leaves the rest of the row to the name.
 */
import { StyleSheet, View } from 'react-native';

import { Icon, VelmarinIcon } from '../ui/Icon';
import { MarqueeText } from '../ui/MarqueeText';
import { useThemeColors } from '../ui/theme/themeStore';
import { fontFamily } from '../ui/theme/tokens';

export function PrintName({ name }: { name: string }) {
  const colors = useThemeColors();
  return (
    <View style={styles.row}>
      <VelmarinIcon name={Icon.Cube3d} size={18} />
      <MarqueeText text={name} style={[styles.name, { color: colors.text }]} containerStyle={styles.box} />
    </View>
  );
}

/**
 * `minWidth: 0` on both the row and the box allows them to become narrower than a long name, which
 * MarqueeText then has to fit.
 */
const styles = StyleSheet.create({
  row: { flex: 1, minWidth: 0, flexDirection: 'row', alignItems: 'center' },
  box: { flex: 1, minWidth: 0 },
  name: { fontFamily: fontFamily.medium, fontSize: 18 },
});
