/*
 * Composes the onboarding picture that points at the status card. PrinterScreen gets that card as
 * its highlighted part and a blank card as the rest of the page, with the scroll thumb at
 * SCROLL_TOP.
 */
import { StyleSheet, View } from 'react-native';

import type { ThemeColors } from '../../../ui/theme/colors';
import { useThemedStyles } from '../../../ui/theme/themeStore';
import { cornerRadius } from '../../../ui/theme/tokens';
import { Callout } from './kit';
import { PrinterScreen } from './PrinterScreen';
import { SCROLL_TOP } from './ScrollBar';
import { StatusViewportCard } from './StatusViewportCard';

/** The card of the running print: time, progress, layers. */
export function BuildViewportGraphic() {
  const styles = useThemedStyles(createStyles);
  return (
    <PrinterScreen
      spot={<StatusViewportCard />}
      spotTop={79}
      spotHeight={340}
      others={<View style={styles.card} />}
      othersTop={397}
      thumbTop={SCROLL_TOP}
    >
      <Callout n={1} x={55} y={405} direction="down" />
      <Callout n={2} x={71} y={313} direction="up" />
      <Callout n={3} x={319} y={313} direction="up" />
    </PrinterScreen>
  );
}

/**
 * The blank card has no children, so without its fixed height of 220 it would shrink to its two
 * border lines.
 */
const createStyles = (colors: ThemeColors) =>
  StyleSheet.create({
    card: {
      height: 220,
      borderWidth: 1,
      borderColor: colors.border,
      borderRadius: cornerRadius.xl,
      backgroundColor: colors.card,
    },
  });
