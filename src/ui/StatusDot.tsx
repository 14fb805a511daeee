import { StyleSheet, View } from 'react-native';

import { useThemeColors } from './theme/themeStore';

export const STATUS_DOT_SIZE = 8;

export function StatusDot({ color }: { color: string }) {
  const { statusDotBorder } = useThemeColors();
  return <View style={[styles.dot, { backgroundColor: color, borderColor: statusDotBorder }]} />;
}

const styles = StyleSheet.create({
  dot: { width: STATUS_DOT_SIZE, height: STATUS_DOT_SIZE, borderWidth: 1, borderRadius: STATUS_DOT_SIZE / 2 },
});
