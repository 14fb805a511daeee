import { useEffect, useState } from 'react';
import { StyleSheet, Text, View, type StyleProp, type TextStyle, type ViewStyle } from 'react-native';
import Animated, {
  cancelAnimation,
  Easing,
  useAnimatedStyle,
  useReducedMotion,
  useSharedValue,
  withDelay,
  withRepeat,
  withSequence,
  withTiming,
} from 'react-native-reanimated';

const LEAD = 8;
const GAP = 56;
const SPEED_PER_SECOND = 36;
const PAUSE_MS = 2000;
const EASING = Easing.bezier(0.4, 0.15, 0.6, 0.85);

// a font that settles or a sub-pixel layout must not restart the animation
const TOLERANCE = 1;

function settled(next: number) {
  return (held: number) => (Math.abs(next - held) > TOLERANCE ? next : held);
}

interface MarqueeTextProps {
  text: string;
  style?: StyleProp<TextStyle>;
  /** Gives the box its width. */
  containerStyle?: StyleProp<ViewStyle>;
}

/**
 * One line of text that scrolls sideways without end when its box is too narrow for it. While it rests it ends in "…",
 * not in half a letter.
 */
export function MarqueeText({ text, style, containerStyle }: MarqueeTextProps) {
  const [boxWidth, setBoxWidth] = useState(0);
  const [textWidth, setTextWidth] = useState(0);
  const offset = useSharedValue(0);
  const reducedMotion = useReducedMotion();

  const overflows = boxWidth > 0 && textWidth > 0 && textWidth > boxWidth + TOLERANCE;
  const scrolls = overflows && !reducedMotion;
  const distance = textWidth + GAP;

  useEffect(() => {
    cancelAnimation(offset);
    if (!scrolls) {
      offset.set(0);
      return undefined;
    }
    const duration = (distance / SPEED_PER_SECOND) * 1000;
    offset.set(
      withRepeat(
        withSequence(
          withDelay(PAUSE_MS, withTiming(-distance, { duration, easing: EASING })),
          // the second copy now stands where the first one started, so the jump back does not show
          withTiming(0, { duration: 0 }),
        ),
        -1,
      ),
    );
    return () => cancelAnimation(offset);
  }, [scrolls, distance, offset]);

  const ticker = useAnimatedStyle(() => ({
    opacity: offset.get() === 0 ? 0 : 1,
    transform: [{ translateX: offset.get() }],
  }));
  const rest = useAnimatedStyle(() => ({ opacity: offset.get() === 0 ? 1 : 0 }));
  const copyStyle = [style, styles.copy, { minWidth: textWidth }];

  return (
    <View
      {...(scrolls && { accessible: true, accessibilityRole: 'text', 'aria-label': text })}
      style={[styles.box, containerStyle]}
      onLayout={({ nativeEvent }) => setBoxWidth(settled(Math.round(nativeEvent.layout.width)))}
    >
      <View pointerEvents="none" aria-hidden importantForAccessibility="no-hide-descendants" style={styles.ruler}>
        <Text
          numberOfLines={1}
          style={style}
          onLayout={({ nativeEvent }) => setTextWidth(settled(Math.ceil(nativeEvent.layout.width)))}
        >
          {text}
        </Text>
      </View>

      {scrolls ? (
        <View aria-hidden importantForAccessibility="no-hide-descendants">
          <Animated.View style={[styles.row, { width: distance + textWidth }, ticker]}>
            <Text numberOfLines={1} style={copyStyle}>
              {text}
            </Text>
            <Text numberOfLines={1} style={[copyStyle, styles.secondCopy]}>
              {text}
            </Text>
          </Animated.View>
          <Animated.View style={[styles.rest, rest]}>
            <Text numberOfLines={1} style={style}>
              {text}
            </Text>
          </Animated.View>
        </View>
      ) : (
        <Text numberOfLines={1} style={style}>
          {text}
        </Text>
      )}
    </View>
  );
}

const styles = StyleSheet.create({
  // the lead lies outside, so that a moving text keeps it too
  box: { overflow: 'hidden', marginLeft: LEAD },
  // wider than any name, so that the text inside takes its natural width
  ruler: { position: 'absolute', left: 0, top: 0, width: 10_000, flexDirection: 'row', opacity: 0 },
  row: { flexDirection: 'row' },
  copy: { flexShrink: 0 },
  secondCopy: { marginLeft: GAP },
  rest: { position: 'absolute', left: 0, right: 0, top: 0 },
});
