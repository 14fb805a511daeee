/*
 * Builds the themed styles that popups share: the card, its header with title, the message, and
 * the box around a list of items. Callers take the whole set from the hook and lay their own
 * styles over it.
 */
import { StyleSheet } from 'react-native';

import type { ThemeColors } from '../theme/colors';
import { useThemedStyles } from '../theme/themeStore';
import { fontFamily } from '../theme/tokens';

/** The look of a dialog's content, and of screen cards that are meant to look like a dialog. */
export function usePopupStyles() {
  return useThemedStyles(createStyles);
}

/**
 * `PopupModal` reads `gap` back out of `card` to space its scrolling content, so it must stay a
 * plain property there. The shadow has an opacity of 0.5 in the dark scheme and 0.05 otherwise;
 * `elevation` is what draws it on Android.
 */
const createStyles = (colors: ThemeColors) =>
  StyleSheet.create({
    card: {
      width: '100%',
      backgroundColor: colors.s2,
      borderWidth: 1,
      borderColor: colors.s4,
      borderRadius: 20,
      padding: 8,
      gap: 4,
      shadowColor: colors.shadow,
      shadowOpacity: colors.scheme === 'dark' ? 0.5 : 0.05,
      shadowRadius: 8,
      shadowOffset: { width: 0, height: 4 },
      elevation: 12,
    },
    header: { flexDirection: 'row', alignItems: 'center', gap: 8, paddingHorizontal: 8, paddingVertical: 12 },
    title: {
      flex: 1,
      color: colors.text,
      fontFamily: fontFamily.regular,
      fontSize: 18,
      lineHeight: 27,
      letterSpacing: -0.36,
    },
    message: {
      color: colors.textSecondary,
      fontFamily: fontFamily.regular,
      fontSize: 14,
      lineHeight: 21,
      paddingHorizontal: 8,
      paddingBottom: 4,
    },
    items: {
      backgroundColor: colors.s2,
      borderWidth: 1,
      borderColor: colors.s3,
      borderRadius: 12,
      padding: 2,
      gap: 2,
    },
  });
