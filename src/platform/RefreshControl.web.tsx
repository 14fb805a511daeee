/*
 * Wraps scrolling content in a view that watches touches and wheel turns and asks for a refresh
 * once either has gone far enough at the top. A touch writes its damped distance to a shared value
 * that moves and fades in the indicator. The wheel merely adds up its distance, so the indicator
 * appears when the caller sets refreshing.
 */
import { useRef } from 'react';
import {
  ActivityIndicator,
  StyleSheet,
  View,
  type GestureResponderEvent,
  type RefreshControlProps,
} from 'react-native';
import Animated, { useAnimatedStyle, useSharedValue, withTiming } from 'react-native-reanimated';

const TRIGGER_DISTANCE = 64;
const LONGEST_PULL = 96;
/**
 * The finger has to travel 128 to reach the trigger distance of 64, and beyond 192 the pull grows
 * no more.
 */
const RESISTANCE = 0.5;

// wheel events closer than this belong to one movement of the hand
const WHEEL_PAUSE_MS = 200;
const WHEEL_TRIGGER_DISTANCE = 240;

interface WheelEventLike {
  deltaY: number;
  target: EventTarget;
  currentTarget: EventTarget;
}

/** Browsers know no pull to refresh: here a pull or a turn of the wheel beyond the top of the list does it. */
export function RefreshControl({
  refreshing,
  onRefresh,
  enabled = true,
  tintColor,
  progressViewOffset = 0,
  style,
  children,
  testID,
}: RefreshControlProps) {
  const pull = useSharedValue(0);
  const touch = useRef<{ startY: number; distance: number } | null>(null);
  const wheel = useRef({ at: 0, startedAtTop: false, distance: 0 });

  function refresh() {
    if (enabled && !refreshing) {
      onRefresh?.();
    }
  }

  function startTouch(event: GestureResponderEvent) {
    const [finger, ...others] = event.nativeEvent.touches;
    // A second finger makes this null, which gives up a pull already under way.
    const pulls = enabled && finger && others.length === 0 && isAtTop(event);
    touch.current = pulls ? { startY: finger.pageY, distance: 0 } : null;
  }

  function moveTouch(event: GestureResponderEvent) {
    const [finger] = event.nativeEvent.touches;
    if (!touch.current || !finger) {
      return;
    }
    // Content that has scrolled takes the gesture over. The pull stays dropped until another touch
    // starts, even if the list comes back to its top meanwhile.
    if (!isAtTop(event)) {
      touch.current = null;
      pull.set(0);
      return;
    }
    const distance = (finger.pageY - touch.current.startY) * RESISTANCE;
    touch.current.distance = Math.min(LONGEST_PULL, Math.max(0, distance));
    pull.set(touch.current.distance);
  }

  function endTouch() {
    if (touch.current && touch.current.distance >= TRIGGER_DISTANCE) {
      refresh();
    }
    touch.current = null;
    pull.set(withTiming(0));
  }

  // the momentum that carries a list to its top must not refresh it, so the movement has to start there
  function turnWheel(event: WheelEventLike) {
    const now = performance.now();
    if (now - wheel.current.at > WHEEL_PAUSE_MS) {
      wheel.current = { at: now, startedAtTop: isAtTop(event), distance: 0 };
    }
    wheel.current.at = now;
    // Turning up gives a negative deltaY, so three events of -100 add up to 300 and pass the
    // trigger of 240; turning down takes distance away again.
    wheel.current.distance -= event.deltaY;
    if (wheel.current.startedAtTop && wheel.current.distance > WHEEL_TRIGGER_DISTANCE) {
      // One movement refreshes once: the flag is set again only after a pause longer than
      // WHEEL_PAUSE_MS.
      wheel.current.startedAtTop = false;
      refresh();
    }
  }

  // A pull of 32 shows the indicator half opaque and 16 down. While refreshing it rests 32 down,
  // which cancels the negative part of its top offset.
  const indicator = useAnimatedStyle(() => ({
    opacity: refreshing ? 1 : pull.get() / TRIGGER_DISTANCE,
    transform: [{ translateY: refreshing ? TRIGGER_DISTANCE / 2 : pull.get() / 2 }],
  }));

  return (
    <View
      style={style}
      testID={testID}
      onTouchStart={startTouch}
      onTouchMove={moveTouch}
      onTouchEnd={endTouch}
      onTouchCancel={endTouch}
      {...{ onWheel: turnWheel }}
    >
      {children}
      <Animated.View
        pointerEvents="none"
        aria-hidden={!refreshing}
        style={[styles.indicator, { top: progressViewOffset - TRIGGER_DISTANCE / 2 }, indicator]}
      >
        <ActivityIndicator aria-hidden color={tintColor} animating={refreshing} hidesWhenStopped={false} />
      </Animated.View>
    </View>
  );
}

/** Whether everything that scrolls between the touched element and the control stands at its top. */
function isAtTop({ target, currentTarget }: { target: unknown; currentTarget: unknown }): boolean {
  // A target that is no element skips the loop and counts as being at the top.
  let node = target instanceof Element ? target : null;
  while (node && node !== currentTarget) {
    if (node.scrollTop > 0) {
      return false;
    }
    node = node.parentElement;
  }
  return true;
}

const styles = StyleSheet.create({
  indicator: { position: 'absolute', left: 0, right: 0, zIndex: 1, alignItems: 'center' },
});
