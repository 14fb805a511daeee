/*
 * Carries one toast from its entry to its removal. The timer asks the store to hide it, the store
 * marks the entry as `dismissing`, that mark starts the fade, and the end of the fade removes the
 * entry. A fling instead moves the toast off the screen first and then dismisses it. Gesture and
 * animation callbacks run as worklets on the UI thread, so they reach the store through
 * `scheduleOnRN`.
 */
import { useEffect } from 'react';
import { useWindowDimensions } from 'react-native';
import { Gesture, GestureDetector } from 'react-native-gesture-handler';
import Animated, {
  ReduceMotion,
  useAnimatedStyle,
  useSharedValue,
  withSpring,
  withTiming,
} from 'react-native-reanimated';
import { scheduleOnRN } from 'react-native-worklets';

import { onKeys } from '../onKeys';
import { useAreToastsCovered } from '../popup/screenCovers';
import { toastFling } from './toastFling';
import type { ToastEntry, ToastStore } from './toastStore';
import { ToastView } from './ToastView';

const ENTER_DURATION = 300;
const FADE_OUT_DURATION = 150;
const FLING_DURATION = 180;
/**
 * Both the starting place of the entry and the target of an upward fling.
 */
const OFFSCREEN_Y = -160;
/**
 * A pan is recognised after this many points sideways or upwards; pulling down does not start one.
 */
const DRAG_ACTIVATION = 10;

// fades are kept when the system asks for less motion; only the movement goes
function fade(duration: number) {
  'worklet';
  return { duration, reduceMotion: ReduceMotion.Never };
}

interface Props {
  toast: ToastEntry;
  toasts: ToastStore;
}

export function AnimatedToastItem({ toast, toasts }: Props) {
  const { id, duration, dismissing, onPress } = toast;
  const { hideToast, remove, dismiss } = toasts;
  const { width: windowWidth } = useWindowDimensions();
  const offsetX = useSharedValue(0);
  const offsetY = useSharedValue(OFFSCREEN_Y);
  const opacity = useSharedValue(0);
  const touchedDownAt = useSharedValue({ x: 0, y: 0 });

  useEffect(() => {
    offsetY.set(withTiming(0, { duration: ENTER_DURATION }));
    opacity.set(withTiming(1, fade(ENTER_DURATION)));
  }, [offsetY, opacity]);

  // A popup covers the toast: its time begins when it can be read.
  const isCovered = useAreToastsCovered();
  useEffect(() => {
    // Zero means sticky, so no timer runs. When a popup closes, the effect starts again with the
    // full duration, whatever had passed before: a 4000 ms toast covered after 3000 ms gets 4000
    // ms more.
    if (duration === 0 || isCovered) {
      return undefined;
    }
    const timer = setTimeout(() => hideToast(id), duration);
    return () => clearTimeout(timer);
  }, [id, duration, isCovered, hideToast]);

  useEffect(() => {
    if (dismissing) {
      opacity.set(
        withTiming(0, fade(FADE_OUT_DURATION), (finished) => {
          // An upward fling during the fade takes over `opacity` and ends this animation
          // unfinished; the fling then does the removing.
          if (finished) {
            scheduleOnRN(remove, id);
          }
        }),
      );
    }
  }, [dismissing, id, opacity, remove]);

  function press() {
    // A toast that is fading out stays pressable on the screen, and its action must not run a
    // second time.
    if (dismissing) {
      return;
    }
    // With an action the toast fades through `hideToast`, and `onDismiss` does not run. Without
    // one the press is itself the dismissal.
    if (onPress) {
      onPress();
      hideToast(id);
    } else {
      dismiss(id);
    }
  }

  function dismissWhenGone(finished?: boolean) {
    'worklet';
    // A flight that is interrupted, for example by a new drag, must not dismiss the toast.
    if (finished) {
      scheduleOnRN(dismiss, id);
    }
  }

  const drag = Gesture.Pan()
    .activeOffsetX([-DRAG_ACTIVATION, DRAG_ACTIVATION])
    .activeOffsetY(-DRAG_ACTIVATION)
    .onBegin(({ absoluteX, absoluteY }) => {
      touchedDownAt.set({ x: absoluteX, y: absoluteY });
    })
    .onUpdate(({ translationX, translationY }) => {
      offsetX.set(translationX);
      // Downward travel is cut to 0, so the toast follows the finger only up and sideways.
      offsetY.set(Math.min(0, translationY));
    })
    .onEnd(({ absoluteX, absoluteY, velocityX, velocityY }) => {
      // the toast follows from where the drag was recognised, so that it does not jump; the whole way decides
      const { x, y } = touchedDownAt.get();
      // Measured from the touch down: from x = 100 to x = 165 is 65 points, past the 60 that a
      // sideways fling needs.
      const fling = toastFling({ translationX: absoluteX - x, translationY: absoluteY - y, velocityX, velocityY });
      if (fling === 'up') {
        // Only the movement carries the callback, so that the dismissal is scheduled once and not
        // again by the fade.
        offsetY.set(withTiming(OFFSCREEN_Y, { duration: FLING_DURATION }, dismissWhenGone));
        opacity.set(withTiming(0, fade(FLING_DURATION)));
      } else if (fling) {
        const target = fling === 'left' ? -windowWidth : windowWidth;
        offsetX.set(withTiming(target, { duration: FLING_DURATION }, dismissWhenGone));
      } else {
        offsetX.set(withSpring(0));
        offsetY.set(withSpring(0));
      }
    });
  const tap = Gesture.Tap().onEnd(() => {
    scheduleOnRN(press);
  });

  const style = useAnimatedStyle(() => ({
    opacity: opacity.get(),
    transform: [{ translateX: offsetX.get() }, { translateY: offsetY.get() }],
  }));

  // In the race the gesture recognised first cancels the other, so a drag does not also press.
  // Accessibility actions and the Enter key call `press` directly.
  return (
    <GestureDetector gesture={Gesture.Race(drag, tap)}>
      <Animated.View
        accessible
        role="button" // what is new in the layer around it is told
        accessibilityActions={[{ name: 'activate' }]}
        onAccessibilityAction={press}
        onAccessibilityTap={press}
        tabIndex={0}
        {...onKeys({ Enter: press })}
        testID="toast"
        style={style}
      >
        <ToastView {...toast} isSticky={toast.duration === 0} />
      </Animated.View>
    </GestureDetector>
  );
}
