import { useMemo } from 'react';
import type { GestureResponderEvent } from 'react-native';

import type { IsByFinger, IsQuickTap, OnTouchBegin, TouchPoint, UseTouchWatch } from './watchTouchesTypes';

const pointOf = ({ nativeEvent: { pageX, pageY, timestamp } }: GestureResponderEvent): TouchPoint => ({
  x: pageX,
  y: pageY,
  atMs: timestamp,
});

export const useTouchWatch: UseTouchWatch = ({ begin, end }) =>
  useMemo(() => {
    const noteEnd = (event: GestureResponderEvent) => end(pointOf(event));
    return {
      onTouchStartCapture(event: GestureResponderEvent) {
        // a second finger presses nothing
        if (event.nativeEvent.touches.length === 1) begin(pointOf(event));
      },
      onTouchEndCapture: noteEnd,
      // a gesture takes the touch away from the app's scripts when it has recognised it
      onTouchCancelCapture: noteEnd,
    };
  }, [begin, end]);

export const onTouchBegin: OnTouchBegin = (listener) => ({ onTouchStart: listener });

/** The others come as clicks, without a finger. */
export const isByFinger: IsByFinger = (press) => press.nativeEvent?.changedTouches !== undefined;

export const isQuickTap: IsQuickTap = isByFinger;
