/*
 * Draws one dot per card in a strip that slides behind a clipping viewport at most `MAX_DOTS`
 * wide. `dotWindow` picks the visible stretch for the current index; from it come the shift of the
 * strip and the opacity of each dot. Pressing a dot reports its index to the parent, which owns
 * the selection.
 */
import { StyleSheet, View } from 'react-native';
import Animated, { Easing, useAnimatedStyle } from 'react-native-reanimated';

import { useTranslation } from '../../../i18n/useTranslation';
import { useThemeColors } from '../../../ui/theme/themeStore';
import { Touchable } from '../../../ui/Touchable';
import { useFollowing } from '../../../ui/useFollowing';
import { dotOpacity, dotWindow, MAX_DOTS } from './dotWindow';

const DOT = 8;
/**
 * From the start of one dot to the start of the next, so the gap is 16 - 8 = 8 points.
 */
const PITCH = 16;
const MOVE_MS = 360;
const MOVE_EASING = Easing.bezier(0.22, 1, 0.36, 1);
/**
 * Half the gap on each side: the touch areas of neighbours meet without overlapping.
 */
const HIT_SLOP = { top: 4, right: 4, bottom: 4, left: 4 };

interface PaginationDotsProps {
  count: number;
  index: number;
  onSelect: (index: number) => void;
}

/** Where in the row of cards the user is. */
export function PaginationDots({ count, index, onSelect }: PaginationDotsProps) {
  const { t } = useTranslation();
  const seen = dotWindow(count, index);
  // One pitch for each dot before the window: a start of 2 moves the strip to -32.
  const shift = useFollowing(-seen.start * PITCH, MOVE_MS, MOVE_EASING);
  const strip = useAnimatedStyle(() => ({ transform: [{ translateX: shift.get() }] }));
  // Has to stay below the hooks, which must run in the same order on each render.
  if (count === 0) return null;
  // The last dot has no gap after it, hence the `- DOT`: three dots take 3 * 16 - 8 = 40 points.
  return (
    <View style={[styles.viewport, { width: Math.min(count, MAX_DOTS) * PITCH - DOT }]}>
      <Animated.View style={[styles.strip, strip]}>
        {Array.from({ length: count }, (_, dot) => (
          <Dot
            key={dot}
            on={dot === index}
            opacity={dotOpacity(dot, count, seen)}
            label={t('printerView.suggestionCounter', { index: dot + 1, count })}
            onPress={() => onSelect(dot)}
          />
        ))}
      </Animated.View>
    </View>
  );
}

interface DotProps {
  on: boolean;
  opacity: number;
  label: string;
  onPress: () => void;
}

function Dot({ on, opacity, label, onPress }: DotProps) {
  const { textSecondary, borderStrong } = useThemeColors();
  const shown = useFollowing(opacity, MOVE_MS, MOVE_EASING);
  const fade = useAnimatedStyle(() => ({ opacity: shown.get() }));
  // Goes by the target opacity, not the animated one, so a dot stops taking presses and leaves the
  // accessibility tree as soon as it starts to fade out.
  const isHidden = opacity === 0;
  return (
    <Animated.View aria-hidden={isHidden} pointerEvents={isHidden ? 'none' : 'auto'} style={fade}>
      <Touchable
        accessibilityLabel={label}
        aria-selected={on}
        disabled={isHidden}
        hitSlop={HIT_SLOP}
        onPress={onPress}
        style={[styles.dot, { backgroundColor: on ? textSecondary : borderStrong }]}
      />
    </Animated.View>
  );
}

const styles = StyleSheet.create({
  viewport: { alignSelf: 'center', height: DOT, overflow: 'hidden' },
  strip: { flexDirection: 'row', gap: PITCH - DOT },
  dot: { width: DOT, height: DOT, borderRadius: DOT / 2 },
});
