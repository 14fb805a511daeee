/*
 * Lists samples of the shared components one under another, with a bar above them that changes the
 * look of the app. The look is not held here: a press in the bar writes to the theme store, and
 * whatever reads its colours through the store's hooks is drawn again in the new ones. A known
 * name in `only` puts a single component in place of the whole page, bar included.
 */
import type { ComponentType } from 'react';
import { Pressable, ScrollView, StyleSheet, Text, View } from 'react-native';

import { FramedButton } from '../../ui/FramedButton';
import { ACCENT_PALETTE, ACCENT_VARIANTS, type ThemeColors } from '../../ui/theme/colors';
import { setAccentVariant, setThemePreference, useThemeColors, useThemedStyles } from '../../ui/theme/themeStore';
import { cornerRadius, fontFamily } from '../../ui/theme/tokens';
import { PagerSamples } from './PagerSamples';
import { SAMPLES } from './samples';

/**
 * Partial makes undefined a possible result of a look-up, so the type checker expects Gallery to
 * test it before rendering.
 */
const ALONE: Partial<Record<string, ComponentType>> = { pager: PagerSamples };

/**
 * Every shared component in all its states, for the people who build the app. No user ever sees it. An address that ends
 * in `=pager` shows that component alone, as large as the screen.
 */
export function Gallery({ only }: { only: string }) {
  // Has to stay above the early return: React needs the same hooks in the same order at each
  // render, even if `only` changes in between.
  const styles = useThemedStyles(createStyles);
  const Alone = ALONE[only];
  if (Alone) return <Alone />;
  return (
    <View style={styles.screen}>
      <ThemeSwitch />
      <ScrollView contentContainerStyle={styles.content}>
        {SAMPLES.map(({ title, Samples }) => (
          <View key={title} style={styles.section} testID={`gallery-${title}`}>
            <Text role="heading" style={styles.title}>
              {title}
            </Text>
            <Samples />
          </View>
        ))}
      </ScrollView>
    </View>
  );
}

function ThemeSwitch() {
  const { scheme, accentVariant } = useThemeColors();
  const styles = useThemedStyles(createStyles);
  // One button is enough for two schemes, as it is labelled with the one it leads to: on a dark
  // screen it reads "light".
  const otherScheme = scheme === 'dark' ? 'light' : 'dark';
  // Nothing waits for the two setters, hence `void`; the new look comes back through
  // useThemeColors.
  return (
    <View style={styles.bar}>
      <FramedButton
        shape="pill"
        label={otherScheme}
        testID="gallery-scheme"
        onPress={() => void setThemePreference(otherScheme)}
      />
      {ACCENT_VARIANTS.map((accent) => (
        <Pressable
          key={accent}
          role="button"
          aria-label={accent}
          aria-selected={accent === accentVariant}
          testID={`gallery-accent-${accent}`}
          onPress={() => void setAccentVariant(accent)}
          style={[
            styles.swatch,
            { backgroundColor: ACCENT_PALETTE[accent][scheme] },
            accent === accentVariant && styles.chosen,
          ]}
        />
      ))}
    </View>
  );
}

/**
 * The swatch has a transparent border from the start and `chosen` only colours it, so picking an
 * accent shifts nothing in the bar.
 */
const createStyles = (colors: ThemeColors) =>
  StyleSheet.create({
    screen: { flex: 1, backgroundColor: colors.background },
    bar: {
      flexDirection: 'row',
      alignItems: 'center',
      gap: 12,
      padding: 12,
      borderBottomWidth: 1,
      borderColor: colors.border,
    },
    swatch: { width: 32, height: 32, borderRadius: cornerRadius.pill, borderWidth: 2, borderColor: 'transparent' },
    chosen: { borderColor: colors.text },
    content: { padding: 12, gap: 32, maxWidth: 600, width: '100%', alignSelf: 'center' },
    section: { gap: 12 },
    title: { fontFamily: fontFamily.bold, fontSize: 18, color: colors.text },
  });
