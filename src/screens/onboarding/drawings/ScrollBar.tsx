/*
 * Draws a fixed track and a thumb over it, both placed absolutely in the parent, so the parent
 * must be the screen they belong to.
 */
import { StyleSheet, View } from 'react-native';

import type { ThemeColors } from '../../../ui/theme/colors';
import { useThemedStyles } from '../../../ui/theme/themeStore';
import { cornerRadius } from '../../../ui/theme/tokens';

/**
 * The thumb's top is measured from the screen, not from the track: it runs from 68 to 68 + 300 -
 * 72 = 296.
 */
export const SCROLL_TOP = 68;
const PLACE = { position: 'absolute', right: 3.5, width: 6, borderRadius: cornerRadius.m } as const;

/** Says how far the printer screen is scrolled. */
export function ScrollBar({ thumbTop }: { thumbTop: number }) {
  const styles = useThemedStyles(createStyles);
  return (
    <>
      <View style={styles.track} />
      <View style={[styles.thumb, { top: thumbTop }]} />
    </>
  );
}

const createStyles = (colors: ThemeColors) =>
  StyleSheet.create({
    track: { ...PLACE, top: SCROLL_TOP, height: 300, backgroundColor: colors.card },
    thumb: { ...PLACE, height: 72, borderWidth: 1, borderColor: colors.borderStrong, backgroundColor: colors.s5 },
  });
