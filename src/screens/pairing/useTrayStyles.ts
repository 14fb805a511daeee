import { StyleSheet } from 'react-native';

import type { ThemeColors } from '../../ui/theme/colors';
import { useThemedStyles } from '../../ui/theme/themeStore';
import { useIsSideways } from '../../ui/useFormFactor';
import { TRAY_TOP } from './pairingConstants';

/** The surface of both trays, so that one can take the other's place unseen. */
export function useTrayStyles() {
  const { scrim, tray } = useThemedStyles(createStyles);
  const isSideways = useIsSideways();
  return { scrim, tray: [tray, isSideways && styles.sideways] };
}

const createStyles = (colors: ThemeColors) =>
  StyleSheet.create({
    scrim: { ...StyleSheet.absoluteFill, backgroundColor: colors.overlay },
    tray: {
      position: 'absolute',
      top: TRAY_TOP,
      left: 0,
      right: 0,
      bottom: 0,
      overflow: 'hidden',
      borderWidth: 1,
      borderBottomWidth: 0,
      borderColor: colors.border,
      backgroundColor: colors.sheetBg,
    },
  });

// the code and what is wrong with it need the room
const styles = StyleSheet.create({ sideways: { top: 0 } });
