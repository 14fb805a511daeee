/*
 * Draws the look of a toast and nothing else: it knows no store, timer or gesture.
 * `AnimatedToastItem` shows it as the live toast, and `ToastOverlay` lays an invisible copy where
 * a toast has just left, so both take up the same space for the same content.
 */
import { StyleSheet, Text, View } from 'react-native';

import { Icon, VelmarinIcon } from '../Icon';
import { lineLimit } from '../largeFont';
import type { ThemeColors } from '../theme/colors';
import { useThemeColors, useThemedStyles } from '../theme/themeStore';
import { cornerRadius, fontFamily } from '../theme/tokens';
import type { ToastVariant } from './toastStore';

/**
 * Warning and error share a glyph, so only the colour tells them apart. `satisfies` makes a new
 * variant without a look, or a colour missing from the theme, a type error.
 */
const LOOKS = {
  success: { glyph: Icon.CheckCircle, colour: 'positiveText' },
  warning: { glyph: Icon.ExclamationOctagon, colour: 'warningText' },
  error: { glyph: Icon.ExclamationOctagon, colour: 'dangerText' },
  info: { glyph: Icon.InfoCircle, colour: 'textSecondary' },
} as const satisfies Record<ToastVariant, { glyph: string; colour: keyof ThemeColors }>;

interface Props {
  variant?: ToastVariant;
  title?: string;
  message: string;
  /** It stays until the user takes it away, and shows that he can. */
  isSticky?: boolean;
}

/**
 * The cross of a sticky toast is only a picture; the press is handled by the wrapper around this
 * view. An empty title counts as none, and the message then takes the title's style and up to five
 * lines before `lineLimit` adjusts them.
 */
export function ToastView({ variant = 'info', title, message, isSticky = false }: Props) {
  const colors = useThemeColors();
  const styles = useThemedStyles(createStyles);
  const { glyph, colour } = LOOKS[variant];

  return (
    <View style={styles.toast}>
      <View style={styles.icon}>
        <VelmarinIcon name={glyph} size={20} color={colors[colour]} />
      </View>
      <View style={styles.texts}>
        {title ? (
          <>
            <Text numberOfLines={lineLimit(2)} style={styles.title}>
              {title}
            </Text>
            <Text numberOfLines={lineLimit(4)} style={styles.message}>
              {message}
            </Text>
          </>
        ) : (
          <Text numberOfLines={lineLimit(5)} style={styles.title}>
            {message}
          </Text>
        )}
      </View>
      {isSticky && (
        <View style={styles.icon}>
          <VelmarinIcon name={Icon.Close} size={20} color={colors.textSecondary} />
        </View>
      )}
    </View>
  );
}

/**
 * Kept at module level because `useThemedStyles` caches by the identity of the factory; one
 * created during render would build new styles each time. The icon box is as high as a title line:
 * 1 of padding and 20 of icon make 21.
 */
const createStyles = (colors: ThemeColors) =>
  StyleSheet.create({
    toast: {
      flexDirection: 'row',
      alignItems: 'flex-start',
      gap: 10,
      paddingLeft: 12,
      paddingRight: 14,
      paddingVertical: 12,
      borderRadius: cornerRadius.xl,
      borderWidth: 1,
      borderColor: colors.s5,
      backgroundColor: colors.s3,
      shadowColor: colors.shadow,
      shadowOpacity: colors.shadowOpacity,
      shadowRadius: 12,
      shadowOffset: { width: 0, height: 8 },
      elevation: 8,
    },
    icon: { width: 20, height: 21, paddingTop: 1 },
    texts: { flex: 1, gap: 2 },
    title: { fontFamily: fontFamily.medium, fontSize: 15, lineHeight: 21, color: colors.text },
    message: { fontFamily: fontFamily.regular, fontSize: 13, lineHeight: 18, color: colors.textSecondary },
  });
