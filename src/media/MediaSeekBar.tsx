import { useState } from 'react';
import { StyleSheet, View } from 'react-native';
import { Gesture, GestureDetector, State } from 'react-native-gesture-handler';
import { useSharedValue } from 'react-native-reanimated';
import { scheduleOnRN } from 'react-native-worklets';

import { formatShortDuration } from '../i18n/format';
import { SLIDER_HEIGHT, sliderControls, SliderTrack } from '../ui/SliderTrack';

const DRAG_ACTIVATION = 6;
const SCROLL_ACTIVATION = 10;
/** How much of the film a key or a screen reader moves it by. */
const STEP = 0.05;

interface MediaSeekBarProps {
  /** In seconds, like all times here. */
  position: number;
  /** 0 or less until the film's length is known. The bar then takes no touches. */
  duration: number;
  /** Follows the finger (`isDragging`), and comes once more where that has left the bar. */
  onSeek: (seconds: number, isDragging: boolean) => void;
  /** A finger touches the bar. */
  onSeekStart?: () => void;
  /** That finger scrolls the page: all is to be as before it came, when the film was here. */
  onSeekCancel: (seconds: number) => void;
  accessibilityLabel: string;
  testID?: string;
}

/** Shows where a film is, and moves it. */
export function MediaSeekBar({
  position,
  duration,
  onSeek,
  onSeekStart,
  onSeekCancel,
  accessibilityLabel,
  testID,
}: MediaSeekBarProps) {
  const [width, setWidth] = useState(0);
  const [dragged, setDragged] = useState<number | null>(null);
  const lastX = useSharedValue(0);
  const positionBefore = useSharedValue(0);
  const isUsable = duration > 0 && width > 0;
  const shown = dragged ?? position;
  const fraction = duration > 0 ? clamp(shown / duration) : 0;

  const timeAt = (x: number) => clamp(x / width) * duration;

  function moveTo(x: number) {
    setDragged(timeAt(x));
    onSeek(timeAt(x), true);
  }

  function begin(x: number) {
    onSeekStart?.();
    moveTo(x);
  }

  function end(x: number) {
    setDragged(null);
    onSeek(timeAt(x), false);
  }

  function takeBack(before: number) {
    setDragged(null);
    onSeekCancel(before);
  }

  function stepBy(steps: number) {
    if (duration > 0) onSeek(clamp(position / duration + steps * STEP) * duration, false);
  }

  // Every touch that began also ends here: a tap, one that is held for long, and one that the page takes over to scroll.
  const drag = Gesture.Pan()
    .enabled(isUsable)
    .activeOffsetX([-DRAG_ACTIVATION, DRAG_ACTIVATION])
    .failOffsetY([-SCROLL_ACTIVATION, SCROLL_ACTIVATION])
    .onBegin(({ x }) => {
      lastX.set(x);
      positionBefore.set(position);
      scheduleOnRN(begin, x);
    })
    .onUpdate(({ x }) => {
      lastX.set(x);
      scheduleOnRN(moveTo, x);
    })
    .onFinalize(({ state, translationY }, isDrag) => {
      const isScroll = !isDrag && (state === State.CANCELLED || Math.abs(translationY) >= SCROLL_ACTIVATION);
      if (isScroll) scheduleOnRN(takeBack, positionBefore.get());
      else scheduleOnRN(end, lastX.get());
    });

  return (
    <GestureDetector gesture={drag} touchAction="pan-y">
      <View
        accessible
        accessibilityRole="adjustable"
        accessibilityLabel={accessibilityLabel}
        aria-valuemin={0}
        aria-valuemax={Math.max(0, Math.round(duration))}
        aria-valuenow={Math.round(shown)}
        aria-valuetext={formatShortDuration(shown * 1000)}
        {...sliderControls({
          stepBy,
          toStart: () => onSeek(0, false),
          toEnd: () => onSeek(duration, false),
        })}
        onLayout={({ nativeEvent }) => setWidth(nativeEvent.layout.width)}
        style={styles.touchArea}
        testID={testID}
      >
        <SliderTrack fraction={fraction} width={width} isGradient />
      </View>
    </GestureDetector>
  );
}

const clamp = (share: number) => Math.min(1, Math.max(0, share));

const styles = StyleSheet.create({ touchArea: { height: SLIDER_HEIGHT, justifyContent: 'center' } });
