/*
 * Draws two layers over the live picture that never take touches: a white flash and a small
 * preview of the photo. The capture phase starts both animations, while the expansion progress
 * moves the preview up or down. The preview is mounted as soon as there is a uri, but becomes
 * visible only in the captured phase.
 */
import { useEffect } from 'react';
import { StyleSheet } from 'react-native';
import Animated, {
  Easing,
  interpolate,
  type SharedValue,
  useAnimatedStyle,
  useSharedValue,
  withDelay,
  withSequence,
  withTiming,
} from 'react-native-reanimated';

import { CachedImage } from '../../../media/CachedImage';
import type { LiveSnapshotController } from '../../../media/live/useLiveSnapshot';
import { isFontLarge } from '../../../ui/largeFont';
import { useThemeColors } from '../../../ui/theme/themeStore';
import { cornerRadius } from '../../../ui/theme/tokens';

/**
 * Up fast and down slowly: 470 ms together with the fade.
 */
const FLASH = { duration: 90, easing: Easing.out(Easing.quad) };
const FADE = { duration: 380, easing: Easing.in(Easing.quad) };
/** The photo comes when the bar below has opened. */
const PHOTO_DELAY_MS = 840;
const PHOTO = { duration: 320, easing: Easing.out(Easing.cubic) };

/**
 * Where the photo ends up in the expanded card, and where it stays all along when nothing prints.
 */
const BOTTOM = 16;
/** Above the figures of a print, which take more lines in a large font. */
const BOTTOM_PRINTING = isFontLarge() ? 150 : 100;

interface SnapshotCaptureProps extends Pick<LiveSnapshotController, 'phase' | 'uri'> {
  isPrinting: boolean;
  expandProgress: SharedValue<number>;
}

/** A flash when a photo is taken, and the photo itself in a corner of the live picture. */
export function SnapshotCapture({ phase, uri, isPrinting, expandProgress }: SnapshotCaptureProps) {
  const { accent } = useThemeColors();
  const flash = useSharedValue(0);
  const photo = useSharedValue(0);

  // The flash is started but never stopped here, so its fade runs to the end even if the photo
  // arrives sooner. The photo drops to 0 at once in other phases; once captured, it is full after
  // 840 + 320 = 1160 ms.
  useEffect(() => {
    if (phase === 'capturing') flash.set(withSequence(withTiming(1, FLASH), withTiming(0, FADE)));
    photo.set(phase === 'captured' ? withDelay(PHOTO_DELAY_MS, withTiming(1, PHOTO)) : 0);
  }, [phase, flash, photo]);

  const flashStyle = useAnimatedStyle(() => ({ opacity: flash.get() }), [flash]);
  const photoStyle = useAnimatedStyle(() => {
    const shown = photo.get();
    // During a print in a normal font this goes from 100 to 16 as the card grows, 58 halfway.
    const bottom = interpolate(expandProgress.get(), [0, 1], [isPrinting ? BOTTOM_PRINTING : BOTTOM, BOTTOM]);
    // One value drives both: at 0.5 the photo is half opaque and at a scale of 0.94.
    return { bottom, opacity: shown, transform: [{ scale: 0.88 + 0.12 * shown }] };
  }, [photo, expandProgress, isPrinting]);

  return (
    <>
      {uri !== null && (
        <Animated.View pointerEvents="none" style={[styles.photo, { borderColor: accent }, photoStyle]}>
          <CachedImage source={{ uri }} contentFit="cover" style={StyleSheet.absoluteFill} testID="live-snapshot" />
        </Animated.View>
      )}
      <Animated.View pointerEvents="none" style={[styles.flash, flashStyle]} />
    </>
  );
}

/**
 * The photo has no bottom here, since the animated style supplies it. The border lies within the
 * 54 points and leaves 48 for the image.
 */
const styles = StyleSheet.create({
  flash: { ...StyleSheet.absoluteFill, backgroundColor: '#FFFFFF' },
  photo: {
    position: 'absolute',
    left: 16,
    width: 54,
    height: 54,
    borderWidth: 3,
    borderRadius: cornerRadius.inner,
    overflow: 'hidden',
  },
});
