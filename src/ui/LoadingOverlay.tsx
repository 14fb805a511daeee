import { StyleSheet, View } from 'react-native';

import { isVanguardEdition } from './theme/colors';
import { useThemeColors } from './theme/themeStore';
import { TouchIconMarkView } from './TouchIconMarkView';
import { VanguardWordmark } from './VanguardWordmark';

/** The waiting view: it fills its parent while the app or a page opens. */
export function LoadingOverlay() {
  const { accentVariant, background } = useThemeColors();
  return (
    <View testID="loading-overlay" style={[styles.fill, { backgroundColor: background }]}>
      <TouchIconMarkView width={144} />
      {isVanguardEdition(accentVariant) && <VanguardWordmark size={22} />}
    </View>
  );
}

const styles = StyleSheet.create({
  fill: { ...StyleSheet.absoluteFill, alignItems: 'center', justifyContent: 'center', gap: 8 },
});
