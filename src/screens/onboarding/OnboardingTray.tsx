import { type ReactNode, useEffect, useRef } from 'react';
import { ScrollView, StyleSheet, View } from 'react-native';
import { useSafeAreaInsets } from 'react-native-safe-area-context';

import type { ThemeColors } from '../../ui/theme/colors';
import { useThemedStyles } from '../../ui/theme/themeStore';
import { cornerRadius } from '../../ui/theme/tokens';

export const TRAY_PADDING_H = 20;
const BODY_PADDING_V = 24;
const RULE = 1;
/** What the tray needs above its foot beside the page text. */
export const TRAY_BODY_EDGES = 2 * BODY_PADDING_V + 2 * RULE;

/** A tablet's lines would be too long to read. */
const MAX_WIDTH = 600;
const MIN_BOTTOM = 48;
const ABOVE_SYSTEM_BAR = 24;

interface OnboardingTrayProps {
  /** The page shown, whose text begins at its first line. */
  page: number;
  children: ReactNode;
  pagination: ReactNode;
  footer: ReactNode;
  onFootHeight?: (height: number) => void;
  /** Leaves the left half of the screen to a drawing. */
  isBeside?: boolean;
  testID?: string;
}

/** The card at the bottom of the screen. Where the text needs more height than there is, it scrolls above the buttons. */
export function OnboardingTray({
  page,
  children,
  pagination,
  footer,
  onFootHeight,
  isBeside,
  testID,
}: OnboardingTrayProps) {
  const styles = useThemedStyles(createStyles);
  const { bottom } = useSafeAreaInsets();
  const body = useRef<ScrollView>(null);
  useEffect(() => body.current?.scrollTo({ y: 0, animated: false }), [page]);
  return (
    <View style={[styles.tray, isBeside && styles.beside]} testID={testID}>
      <ScrollView ref={body} bounces={false} style={styles.body} contentContainerStyle={styles.text}>
        {children}
      </ScrollView>
      <View
        onLayout={({ nativeEvent }) => onFootHeight?.(nativeEvent.layout.height)}
        style={[styles.foot, { paddingBottom: Math.max(MIN_BOTTOM, bottom + ABOVE_SYSTEM_BAR) }]}
      >
        {pagination}
        {footer}
      </View>
    </View>
  );
}

const createStyles = (colors: ThemeColors) =>
  StyleSheet.create({
    tray: {
      flexShrink: 1,
      alignSelf: 'center',
      width: '100%',
      maxWidth: MAX_WIDTH,
      overflow: 'hidden',
      borderWidth: RULE,
      borderBottomWidth: 0,
      borderColor: colors.border,
      borderTopLeftRadius: cornerRadius.xl,
      borderTopRightRadius: cornerRadius.xl,
      backgroundColor: colors.card,
    },
    beside: { alignSelf: 'flex-end', width: '50%' },
    body: { flexGrow: 0, flexShrink: 1, borderBottomWidth: RULE, borderColor: colors.border },
    text: { paddingHorizontal: TRAY_PADDING_H, paddingVertical: BODY_PADDING_V },
    foot: { alignItems: 'center', gap: 16, paddingTop: 20, paddingHorizontal: TRAY_PADDING_H },
  });
