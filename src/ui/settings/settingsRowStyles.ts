import { StyleSheet } from 'react-native';

import type { ThemeColors } from '../theme/colors';
import { fontFamily, sharedStyles } from '../theme/tokens';

/** What all rows of a settings group share. */
export const createSettingsRowStyles = (colors: ThemeColors) =>
  StyleSheet.create({
    row: {
      minHeight: 50,
      justifyContent: 'center',
      paddingLeft: 16,
      paddingRight: 12,
      // the card clips what lies outside it, a focus ring too
      outlineOffset: -3,
    },
    filled: { backgroundColor: colors.s3 },
    line: { flexDirection: 'row', alignItems: 'center', gap: 10 },
    texts: {
      flex: 1,
      flexDirection: 'row',
      flexWrap: 'wrap',
      alignItems: 'center',
      justifyContent: 'space-between',
      columnGap: 10,
      rowGap: 2,
    },
    naturalWidth: { flexGrow: 0, flexBasis: 'auto' },
    label: {
      ...sharedStyles.bodyText,
      flexGrow: 1,
      flexShrink: 1,
      flexBasis: 0,
      fontFamily: fontFamily.medium,
      fontSize: 16,
      color: colors.text,
    },
    mutedLabel: { color: colors.textMuted },
    dangerousLabel: { color: colors.danger },
    value: { ...sharedStyles.bodyText, flexShrink: 1, fontSize: 16, color: colors.textSecondary },
    separator: { position: 'absolute', left: 12, right: 12, bottom: 0, height: 1, backgroundColor: colors.s6 },
    shortPadding: { paddingVertical: 12 },
    tallPadding: { paddingVertical: 16 },
    withHelper: { minHeight: 0, paddingVertical: 12 },
  });
