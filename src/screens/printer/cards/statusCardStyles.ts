import { StyleSheet } from 'react-native';

import { fontFamily } from '../../../ui/theme/tokens';

/** Two cards share a row: beyond this their headers would break within a word. */
export const HEADER_MAX_FONT_SCALE = 1.5;

/** The texts of the cards about the printer's parts. Each card adds its colours. */
export const statusCardStyles = StyleSheet.create({
  // clear of the light in the corner
  header: { marginRight: 20, fontFamily: fontFamily.medium, fontSize: 12, textTransform: 'uppercase' },
  text: { fontFamily: fontFamily.bold, fontSize: 16 },
  reading: { fontFamily: fontFamily.regular, fontSize: 32, lineHeight: 36 },
  unit: { fontFamily: fontFamily.regular, fontSize: 14 },
});
