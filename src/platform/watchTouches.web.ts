import { useEffect } from 'react';
import type { GestureResponderEvent } from 'react-native';

import type { IsByFinger, IsQuickTap, OnTouchBegin, TouchPoint, UseTouchWatch } from './watchTouchesTypes';

const NO_PROPS = {};

export const useTouchWatch: UseTouchWatch = ({ begin, end }) => {
  useEffect(() => {
    const ended = new AbortController();
    const tell =
      (listener: (touch: TouchPoint) => void) =>
      ({ isPrimary, clientX: x, clientY: y, timeStamp: atMs }: PointerEvent) => {
        if (isPrimary) listener({ x, y, atMs });
      };
    const options = { capture: true, passive: true, signal: ended.signal };
    document.addEventListener('pointerdown', tell(begin), options);
    document.addEventListener('pointerup', tell(end), options);
    document.addEventListener('pointercancel', () => end(null), options);
    return () => ended.abort();
  }, [begin, end]);
  return NO_PROPS;
};

export const onTouchBegin: OnTouchBegin = (listener) => ({ onPointerDown: listener });

/** A key that presses what is no button, such as a radio, comes without react-native-web's wrapping. */
const nativeOf = (press: GestureResponderEvent) => (press.nativeEvent ?? press) as unknown as Partial<PointerEvent>;

/** Keys and screen readers click without a number. */
export const isByFinger: IsByFinger = (press) => (nativeOf(press).detail ?? 0) > 0;

/** A browser counts the clicks of a mouse itself. */
export const isQuickTap: IsQuickTap = (press) => {
  const { detail = 0, pointerType } = nativeOf(press);
  return detail > (pointerType === 'mouse' ? 1 : 0);
};
