/*
 * Shows a pressable title with a chevron and, while open, a card with the children. One `expanded`
 * state drives the chevron, the accessibility state and whether the card is mounted. The outer
 * view has a layout transition, so its change of size is animated while the card fades in or out.
 */
import { useState, type ReactNode } from 'react';
import { StyleSheet, Text, View } from 'react-native';
import Animated, { FadeIn, FadeOut, LinearTransition } from 'react-native-reanimated';

import { AnimatedChevron } from './AnimatedChevron';
import type { ThemeColors } from './theme/colors';
import { useThemedStyles } from './theme/themeStore';
import { cornerRadius, fontFamily } from './theme/tokens';
import { Touchable } from './Touchable';

interface CollapsibleSectionProps {
  title: string;
  /**
   * Read at mount only: a later change neither opens nor closes the section.
   */
  defaultOpen?: boolean;
  children: ReactNode;
  /** Names the header `section-header-…` and the body `section-content-…`. */
  testID?: string;
}

/** A title that opens and closes the card below it. */
export function CollapsibleSection({ title, defaultOpen = false, children, testID }: CollapsibleSectionProps) {
  const [expanded, setExpanded] = useState(defaultOpen);
  const styles = useThemedStyles(createStyles);
  // A closed section does not render its children, so state kept inside them is lost on closing
  // and starts afresh on opening. What must survive belongs above this component.
  return (
    <Animated.View layout={LinearTransition} style={styles.section}>
      <Touchable
        accessibilityLabel={title}
        aria-expanded={expanded}
        onPress={() => setExpanded(!expanded)}
        style={styles.header}
        testID={testID && `section-header-${testID}`}
      >
        <Text style={styles.title}>{title}</Text>
        <AnimatedChevron expanded={expanded} size={20} />
      </Touchable>
      {expanded && (
        <Animated.View entering={FadeIn} exiting={FadeOut}>
          <View style={styles.body} testID={testID && `section-content-${testID}`}>
            {children}
          </View>
        </Animated.View>
      )}
    </Animated.View>
  );
}

/**
 * The title's `flex: 1` pushes the chevron to the far end. `overflow: 'hidden'` on the body clips
 * children with square corners to the card's round ones.
 */
const createStyles = (colors: ThemeColors) =>
  StyleSheet.create({
    section: { gap: 8 },
    header: { minHeight: 44, flexDirection: 'row', alignItems: 'center', gap: 8 },
    title: {
      flex: 1,
      color: colors.text,
      fontFamily: fontFamily.bold,
      fontSize: 13,
      letterSpacing: 0.52,
      textTransform: 'uppercase',
    },
    body: {
      overflow: 'hidden',
      borderWidth: 1,
      borderColor: colors.border,
      borderRadius: cornerRadius.xl,
      backgroundColor: colors.s3,
    },
  });
