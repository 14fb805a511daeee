import { useState } from 'react';
import { StyleSheet, View } from 'react-native';
import { Gesture, GestureDetector } from 'react-native-gesture-handler';
import { useSharedValue } from 'react-native-reanimated';
import { scheduleOnRN } from 'react-native-worklets';

import { sliderFraction, snap, valueAfterTravel } from './sliderValue';
import { SLIDER_HEIGHT, sliderControls, SliderTrack } from './SliderTrack';

const DRAG_ACTIVATION = 6;

interface RangeSliderProps {
  min: number;
  max: number;
  step?: number;
  value: number;
  onValueChange?: (value: number) => void;
  onSlidingComplete: (value: number) => void;
  accessibilityLabel?: string;
  testID?: string;
}

/** Picks a number by dragging or tapping. Callbacks run when the finger lifts. */
export function RangeSlider({
  min,
  max,
  step = 1,
  value,
  onValueChange,
  onSlidingComplete,
  accessibilityLabel,
  testID,
}: RangeSliderProps) {
  const [width, setWidth] = useState(0);
  const [preview, setPreview] = useState<number | null>(null);
  const touchedDownAt = useSharedValue(0);

  const range = { min, max, step };
  const isMeasured = width > 0;
  const shown = preview ?? value;
  const fraction = sliderFraction(shown, range);

  function commit(next: number) {
    onValueChange?.(next);
    onSlidingComplete(next);
  }

  // the preview changes in whole steps, so most moves of the finger render nothing
  function dragTo(travel: number) {
    setPreview(valueAfterTravel(value, travel, width, range));
  }

  function endDrag(travel: number) {
    setPreview(null);
    commit(valueAfterTravel(value, travel, width, range));
  }

  function tapAt(x: number) {
    commit(valueAfterTravel(min, x, width, range));
  }

  function stepBy(steps: number) {
    commit(snap(value + steps * step, range));
  }

  // the gesture's own translation leaves out the way that the finger went before it counted as a drag
  const drag = Gesture.Pan()
    .enabled(isMeasured)
    .activeOffsetX([-DRAG_ACTIVATION, DRAG_ACTIVATION])
    .onBegin(({ absoluteX }) => {
      touchedDownAt.set(absoluteX);
    })
    .onUpdate(({ absoluteX }) => {
      scheduleOnRN(dragTo, absoluteX - touchedDownAt.get());
    })
    .onEnd(({ absoluteX }) => {
      scheduleOnRN(endDrag, absoluteX - touchedDownAt.get());
    })
    .onFinalize((_event, success) => {
      if (!success) {
        scheduleOnRN(setPreview, null);
      }
    });
  const tap = Gesture.Tap()
    .enabled(isMeasured)
    .onEnd(({ x }) => {
      scheduleOnRN(tapAt, x);
    });

  return (
    <GestureDetector gesture={Gesture.Race(drag, tap)}>
      <View
        accessible
        accessibilityRole="adjustable"
        accessibilityLabel={accessibilityLabel}
        aria-valuemin={min}
        aria-valuemax={max}
        aria-valuenow={shown}
        {...sliderControls({
          stepBy,
          toStart: () => commit(snap(min, range)),
          toEnd: () => commit(snap(max, range)),
        })}
        onLayout={({ nativeEvent }) => setWidth(nativeEvent.layout.width)}
        style={styles.touchArea}
        testID={testID}
      >
        <SliderTrack fraction={fraction} width={width} />
      </View>
    </GestureDetector>
  );
}

const styles = StyleSheet.create({ touchArea: { height: SLIDER_HEIGHT, justifyContent: 'center' } });
