/*
 * Lays out a page that says one thing: logo, heading, an optional message, optional content and a
 * footer pushed to the bottom. ForgotPasswordScreen uses it both for its form, passed as children,
 * and for its success notice, passed as a message. It does not scroll by itself; that is left to
 * the parent.
 */
import type { ReactNode } from 'react';
import { StyleSheet, Text, View } from 'react-native';

import { PAGE_COLUMN } from '../../ui/page/pageMeasures';
import { useScreenHeading } from '../../ui/page/useScreenHeading';
import type { ThemeColors } from '../../ui/theme/colors';
import { useThemeColors, useThemedStyles } from '../../ui/theme/themeStore';
import { fontFamily } from '../../ui/theme/tokens';
import { SvgVelmarinLogo } from './SvgVelmarinLogo';

interface NoticeLayoutProps {
  heading: string;
  headingTestID: string;
  /**
   * Shown between the heading and the children; left out, it takes no space.
   */
  message?: string;
  children?: ReactNode;
  /** Stands at the bottom. */
  footer: ReactNode;
}

/** The wordmark above a few words, with the ways on at the bottom. Fills its parent. */
export function NoticeLayout({ heading, headingTestID, message, children, footer }: NoticeLayoutProps) {
  const colors = useThemeColors();
  const styles = useThemedStyles(createStyles);
  // The ref goes on the heading text, and the hook gets the same words that are shown.
  const title = useScreenHeading<Text>(heading);
  return (
    <View style={styles.column}>
      <View style={styles.logo}>
        <SvgVelmarinLogo width={174} height={32} color={colors.text} />
      </View>
      <Text ref={title} accessibilityRole="header" style={styles.heading} testID={headingTestID}>
        {heading}
      </Text>
      {message && <Text style={styles.message}>{message}</Text>}
      {children}
      <View style={styles.footer}>{footer}</View>
    </View>
  );
}

/**
 * The footer's `auto` margin takes up the height left over in the growing column. When the content
 * leaves none, its top padding still keeps 24 of distance. This needs a parent that lets the
 * column grow.
 */
const createStyles = (colors: ThemeColors) =>
  StyleSheet.create({
    column: {
      flexGrow: 1,
      ...PAGE_COLUMN,
      backgroundColor: colors.background,
      paddingHorizontal: 20,
      paddingTop: 80,
      paddingBottom: 24,
    },
    logo: { alignSelf: 'flex-start', paddingHorizontal: 16 },
    heading: {
      marginTop: 88,
      paddingHorizontal: 16,
      color: colors.text,
      fontFamily: fontFamily.bold,
      fontSize: 16,
      letterSpacing: 0.32,
    },
    message: {
      marginTop: 8,
      paddingHorizontal: 16,
      color: colors.textSecondary,
      fontFamily: fontFamily.medium,
      fontSize: 14,
      letterSpacing: 0.21,
    },
    footer: { marginTop: 'auto', paddingTop: 24, alignItems: 'center', gap: 16 },
  });
