/*
 * Draws the row of dots that tells how far the user has come. The row hands the progress value to
 * the current dot alone; the others are simply full or empty. Each dot animates its own width when
 * it gains or loses the current place, and the fill inside is a percentage of that width, so the
 * two can move at once.
 */
import { StyleSheet, View } from 'react-native';
import Animated, { Easing, type SharedValue, useAnimatedStyle } from 'react-native-reanimated';

import type { ThemeColors } from '../../ui/theme/colors';
import { useThemedStyles } from '../../ui/theme/themeStore';
import { cornerRadius } from '../../ui/theme/tokens';
import { useFollowing } from '../../ui/useFollowing';

/**
 * Also the height of the track, so a dot that is not current is a circle of 6 by 6.
 */
const DOT = 6;
const CURRENT_DOT = 24;
const MORPH_MS = 420;
const MORPH_EASING = Easing.out(Easing.cubic);

interface OnboardingPaginationProps {
  total: number;
  current: number;
  /** How much of the current page is over, from 0 to 1. Without it the current dot is full. */
  progress?: SharedValue<number>;
}

/** One dot for each page. Full dots are done, the wide one is the current page. */
export function OnboardingPagination({ total, current, progress }: OnboardingPaginationProps) {
  const styles = useThemedStyles(createStyles);
  // A screen reader meets the row as one image, read for example as "2 / 3", and not as a series
  // of unnamed dots.
  return (
    <View accessible role="img" aria-label={`${current + 1} / ${total}`} style={styles.row}>
      {Array.from({ length: total }, (_, page) => (
        <Dot
          key={page}
          isCurrent={page === current}
          isPlayed={page < current}
          progress={page === current ? progress : undefined}
        />
      ))}
    </View>
  );
}

interface DotProps {
  isCurrent: boolean;
  isPlayed: boolean;
  progress?: SharedValue<number>;
}

function Dot({ isCurrent, isPlayed, progress }: DotProps) {
  const styles = useThemedStyles(createStyles);
  const width = useFollowing(isCurrent ? CURRENT_DOT : DOT, MORPH_MS, MORPH_EASING);

  const trackStyle = useAnimatedStyle(() => ({ width: width.get() }));
  // Used only where no progress is given: 1 for pages that are done and for a current dot without
  // progress, 0 for pages to come.
  const full = isCurrent || isPlayed ? 1 : 0;
  const fillStyle = useAnimatedStyle(() => {
    // A progress of 0 is kept, since only a missing value falls back to full. The limits keep the
    // width between 0% and 100%; a share of 0.25 fills 6 of the current dot's 24.
    const share = Math.min(Math.max(progress?.get() ?? full, 0), 1);
    return { width: `${share * 100}%` };
  }, [full, progress]);

  return (
    <Animated.View style={[styles.track, trackStyle]}>
      <Animated.View style={[styles.fill, fillStyle]} />
    </Animated.View>
  );
}

const createStyles = (colors: ThemeColors) =>
  StyleSheet.create({
    row: { flexDirection: 'row', gap: 8 },
    track: { height: DOT, overflow: 'hidden', borderRadius: cornerRadius.pill, backgroundColor: colors.s5 },
    fill: { height: DOT, borderRadius: cornerRadius.pill, backgroundColor: colors.text },
  });
