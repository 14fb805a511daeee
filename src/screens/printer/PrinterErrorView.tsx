import { StyleSheet, View } from 'react-native';

import { FailedState } from '../../ui/FailedState';
import { useThemeColors } from '../../ui/theme/themeStore';

export function PrinterErrorView({ onRetry }: { onRetry: () => void }) {
  const { background } = useThemeColors();
  return (
    <View style={[styles.screen, { backgroundColor: background }]} testID="printer-error-view">
      <FailedState onRetry={onRetry} name="printer-error" />
    </View>
  );
}

const styles = StyleSheet.create({ screen: { flex: 1, justifyContent: 'center' } });
