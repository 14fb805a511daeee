/*
 * Shows one onboarding page as text: the entry of WELCOME_PAGES at the given index supplies keys
 * that are translated on render. The two title parts go to TitleRow as one nested text, so the
 * second part inherits font and capitals and changes just the colour.
 */
import type { ReactNode } from 'react';
import { StyleSheet, Text } from 'react-native';

import { useTranslation } from '../../i18n/useTranslation';
import type { ThemeColors } from '../../ui/theme/colors';
import { useThemedStyles } from '../../ui/theme/themeStore';
import { fontFamily } from '../../ui/theme/tokens';
import { TitleRow } from './TitleRow';
import { WELCOME_PAGES } from './welcomePages';

interface WelcomeTextProps {
  page: number;
  /** Stands beside the title. */
  children?: ReactNode;
}

export function WelcomeText({ page, children }: WelcomeTextProps) {
  const { t } = useTranslation();
  const styles = useThemedStyles(createStyles);
  // The `!` checks nothing at run time: an index outside the list gives undefined, and the
  // destructuring throws.
  const { title1, title2, description } = WELCOME_PAGES[page]!;
  return (
    <>
      <TitleRow
        titleStyle={styles.title}
        title={
          <>
            {t(title1)}
            {'\n'}
            <Text style={styles.strong}>{t(title2)}</Text>
          </>
        }
      >
        {children}
      </TitleRow>
      <Text style={styles.description}>{t(description)}</Text>
    </>
  );
}

/**
 * The minimum height of 63 holds three description lines of 21, so a shorter text does not pull up
 * what follows.
 */
const createStyles = (colors: ThemeColors) =>
  StyleSheet.create({
    title: {
      fontFamily: fontFamily.display,
      textTransform: 'uppercase',
      color: colors.textMuted,
    },
    strong: { color: colors.text },
    description: {
      minHeight: 63,
      fontFamily: fontFamily.regular,
      fontSize: 14,
      lineHeight: 21,
      color: colors.textSecondary,
    },
  });
