/*
 * Draws the suggested card turning into the card of the started print, above the page. A
 * transparent copy of the final card is laid out first to learn its height, which goes to
 * onTargetHeight. Then a frame appears at the pressed card, and the caller drives progress to
 * carry it to its destination. Inside the frame the two cards cross-fade by their own timing.
 */
import { useEffect, useState } from 'react';
import { StyleSheet, View } from 'react-native';
import Animated, {
  Easing,
  type SharedValue,
  useAnimatedStyle,
  useSharedValue,
  withDelay,
  withTiming,
} from 'react-native-reanimated';

import { InertView } from '../../../platform/InertView';
import type { NormalizedSuggestedPrint } from '../../../printer/model/normalizedStatus';
import { useThemeColors } from '../../../ui/theme/themeStore';
import { cornerRadius } from '../../../ui/theme/tokens';
import { StartingJobCard } from '../cards/StartingJobCard';
import type { Box } from './startMorph';
import { SuggestedJobCard } from './SuggestedJobCard';

const FADE_EASING = Easing.inOut(Easing.quad);

/** The cards of the picture look as if they led to the details. */
const doNothing = () => {};

interface SuggestedStartMorphProps {
  print: NormalizedSuggestedPrint;
  /** The pressed card. */
  from: Box;
  /** Where the card of the started print will stand. */
  to: Omit<Box, 'height'>;
  showControls: boolean;
  /**
   * 0 is the place of the pressed card and 1 the destination. It is read here but driven by the
   * caller.
   */
  progress: SharedValue<number>;
  /** Told once; the movement can begin. */
  onTargetHeight: (height: number) => void;
}

/** A picture of the suggested card that grows into the card of the started print. It takes no touches. */
export function SuggestedStartMorph({
  print,
  from,
  to,
  showControls,
  progress,
  onTargetHeight,
}: SuggestedStartMorphProps) {
  const { s3 } = useThemeColors();
  const [toHeight, setToHeight] = useState<number | null>(null);
  const suggested = useSharedValue(1);
  const starting = useSharedValue(0);
  // A card of 330 that goes to 363 gives 1.1. The width of from must be above zero.
  const scaleUp = to.width / from.width;

  // The fades wait for the height, because the frame is not drawn before. The old card is gone
  // after 340 ms; the new one starts 60 ms late and is full at 420 ms.
  useEffect(() => {
    if (toHeight === null) return;
    suggested.set(withTiming(0, { duration: 340, easing: FADE_EASING }));
    starting.set(withDelay(60, withTiming(1, { duration: 360, easing: FADE_EASING })));
  }, [toHeight, suggested, starting]);

  const endHeight = toHeight ?? from.height;
  const frame = useAnimatedStyle(() => {
    const between = (begin: number, end: number) => begin + progress.get() * (end - begin);
    return {
      left: between(from.x, to.x),
      top: between(from.y, to.y),
      width: between(from.width, to.width),
      height: between(from.height, endHeight),
    };
  }, [from, to, endHeight, progress]);
  // The card keeps its layout at the old width and is scaled, so its text does not wrap anew on
  // the way. From 330 to 363, progress 0.5 gives the scale 1.05 and a width of 346.5, the same as
  // the frame's.
  const suggestedStyle = useAnimatedStyle(
    () => ({ opacity: suggested.get(), transform: [{ scale: 1 + progress.get() * (scaleUp - 1) }] }),
    [progress, scaleUp, suggested],
  );
  // Laid out at the final width and scaled from 1 / 1.1, about 0.91, up to 1. Both layers thus
  // have the frame's width at any progress.
  const startingStyle = useAnimatedStyle(
    () => ({
      opacity: starting.get(),
      transform: [{ scale: 1 / scaleUp + progress.get() * (1 - 1 / scaleUp) }],
    }),
    [progress, scaleUp, starting],
  );

  const startingCard = <StartingJobCard print={print} showControls={showControls} onJobDetailsPress={doNothing} />;
  return (
    <InertView inert style={StyleSheet.absoluteFill} testID="suggested-start-morph">
      <View
        onLayout={({ nativeEvent }) => {
          const height = Math.round(nativeEvent.layout.height);
          // The first height above zero counts. Later layouts are ignored, so that the target does
          // not change during the movement.
          if (height <= 0 || toHeight !== null) return;
          setToHeight(height);
          onTargetHeight(height);
        }}
        style={[styles.measured, { left: to.x, top: to.y, width: to.width }]}
      >
        {startingCard}
      </View>
      {toHeight !== null && (
        <Animated.View style={[styles.frame, { backgroundColor: s3 }, frame]}>
          <Animated.View style={[styles.layer, { width: from.width }, suggestedStyle]}>
            <SuggestedJobCard print={print} showStart startPending onDetails={doNothing} />
          </Animated.View>
          <Animated.View style={[styles.layer, { width: to.width }, startingStyle]}>{startingCard}</Animated.View>
        </Animated.View>
      )}
    </InertView>
  );
}

/**
 * Scaling from the top left corner keeps both layers on the frame's own corner.
 */
const styles = StyleSheet.create({
  measured: { position: 'absolute', opacity: 0 },
  frame: { position: 'absolute', borderRadius: cornerRadius.xl, overflow: 'hidden' },
  layer: { position: 'absolute', left: 0, top: 0, transformOrigin: 'top left' },
});
