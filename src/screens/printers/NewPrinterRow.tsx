import { type ReactNode, useEffect } from 'react';
import { StyleSheet, useWindowDimensions } from 'react-native';
import Animated, {
  cancelAnimation,
  Easing,
  useAnimatedStyle,
  useSharedValue,
  withDelay,
  withTiming,
} from 'react-native-reanimated';
import { scheduleOnRN } from 'react-native-worklets';

import { useThemeColors } from '../../ui/theme/themeStore';
import { useLatest } from '../../ui/useLatest';
import { useListHeights } from './rowHeight';

const OPEN_DELAY_MS = 300;
const OPEN = { duration: 620, easing: Easing.inOut(Easing.cubic) };
const ENTER_DELAY_MS = 1060;
const ENTER = { duration: 820, easing: Easing.bezier(0.16, 1, 0.3, 1) };
const LIGHT_UP = { duration: 820, easing: Easing.out(Easing.quad) };

interface NewPrinterRowProps {
  /** The row as it will stay. */
  children: ReactNode;
  isActive: boolean;
  /** The user is looking. When he looks away, it waits where it is. */
  play: boolean;
  onSettled: () => void;
}

/** Shows off a newly paired printer: the list makes room, and the row slides in. */
export function NewPrinterRow({ children, isActive, play, onSettled }: NewPrinterRowProps) {
  const { s3, s4 } = useThemeColors();
  const { row } = useListHeights();
  const { width } = useWindowDimensions();
  const opened = useSharedValue(0);
  const away = useSharedValue(1);
  const light = useSharedValue(0);
  const settled = useLatest(onSettled);

  useEffect(() => {
    if (!play) return undefined;
    const settle = () => settled.current();
    opened.set(withDelay(OPEN_DELAY_MS, withTiming(1, OPEN)));
    light.set(withDelay(ENTER_DELAY_MS, withTiming(1, LIGHT_UP)));
    away.set(
      withDelay(
        ENTER_DELAY_MS,
        withTiming(0, ENTER, (isFinished) => {
          if (isFinished) scheduleOnRN(settle);
        }),
      ),
    );
    return () => [opened, away, light].forEach(cancelAnimation);
  }, [away, light, opened, play, settled]);

  const room = useAnimatedStyle(() => ({ height: opened.get() * row }));
  const slide = useAnimatedStyle(() => ({ transform: [{ translateX: -away.get() * width }] }));
  const highlight = useAnimatedStyle(() => ({ opacity: isActive ? light.get() : 0 }));
  return (
    <Animated.View style={[styles.room, room]} testID="new-printer-row">
      <Animated.View style={slide}>
        <Animated.View
          pointerEvents="none"
          style={[StyleSheet.absoluteFill, styles.highlight, { backgroundColor: s3, borderColor: s4 }, highlight]}
        />
        {children}
      </Animated.View>
    </Animated.View>
  );
}

const styles = StyleSheet.create({
  room: { overflow: 'hidden' },
  highlight: { borderTopWidth: 1, borderBottomWidth: 1 },
});
