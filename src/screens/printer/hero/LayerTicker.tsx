import { memo, useState } from 'react';
import { type LayoutChangeEvent, PixelRatio, StyleSheet, Text, View } from 'react-native';
import Animated, { type SharedValue, useAnimatedStyle } from 'react-native-reanimated';

import { type DigitRoll, digitRolls } from './digitRoll';

const DIGIT_H = 18;
const FONT_SIZE = 14;
const MAX_FONT_SCALE = 1.5;
const STRIP = '0 1 2 3 4 5 6 7 8 9 0 1 2 3 4 5 6 7 8 9'.replaceAll(' ', '\n');

interface LayerTickerProps {
  value: number;
  /** 1 when the value has just changed, 0 when its digits have come to rest. */
  enter: SharedValue<number>;
  color: string;
  fontFamily: string;
}

/** A counter whose digits roll on when it goes up. */
export const LayerTicker = memo(function LayerTicker({ value, ...column }: LayerTickerProps) {
  // Sizes follow the system's font here, so that the steps of the strips fit its lines exactly.
  const scale = Math.min(MAX_FONT_SCALE, PixelRatio.getFontScale());
  return (
    <View aria-hidden style={styles.row}>
      {digitRolls(value).map((roll) => (
        <DigitColumn key={roll.unit} {...roll} {...column} scale={scale} />
      ))}
    </View>
  );
});

interface DigitColumnProps extends Omit<DigitRoll, 'unit'>, Omit<LayerTickerProps, 'value'> {
  scale: number;
}

function DigitColumn({ from, to, isNew, enter, color, fontFamily, scale }: DigitColumnProps) {
  const [width, setWidth] = useState<number | null>(null);
  const height = DIGIT_H * scale;
  const measure = ({ nativeEvent: { layout } }: LayoutChangeEvent) =>
    setWidth((widest) => Math.max(widest ?? 0, layout.width));

  // A new place makes room for itself while it rolls in.
  const window = useAnimatedStyle(
    () => ({ width: width === null ? undefined : width * (isNew ? 1 - enter.get() : 1) }),
    [enter, isNew, width],
  );
  const strip = useAnimatedStyle(
    () => ({ transform: [{ translateY: -(to + enter.get() * (from - to)) * height }] }),
    [enter, from, height, to],
  );
  return (
    <Animated.View style={[styles.window, { height }, window]}>
      <Animated.View onLayout={measure} style={[{ height: 20 * height }, styles.strip, strip]}>
        <Text
          allowFontScaling={false}
          style={[styles.digits, { fontFamily, color, fontSize: FONT_SIZE * scale, lineHeight: height }]}
        >
          {STRIP}
        </Text>
      </Animated.View>
    </Animated.View>
  );
}

const styles = StyleSheet.create({
  row: { flexDirection: 'row' },
  window: { flexDirection: 'row', alignItems: 'flex-start', overflow: 'hidden' },
  strip: { flexShrink: 0 },
  digits: { textAlign: 'center', fontVariant: ['tabular-nums'], includeFontPadding: false },
});
