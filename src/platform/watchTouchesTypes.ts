import type { GestureResponderEvent, ViewProps } from 'react-native';

export interface TouchPoint {
  x: number;
  y: number;
  /** When the finger was there, which may be long before the app hears of it. */
  atMs: number;
}

interface TouchWatcher {
  begin: (touch: TouchPoint) => void;
  /** Null when the touch has become a scroll. */
  end: (touch: TouchPoint | null) => void;
}

/** Tells the watcher of every touch in the app, wherever it falls. The view that holds the whole app takes the props. */
export type UseTouchWatch = (watcher: TouchWatcher) => ViewProps;

/** Props by which a view hears that a touch begins in it. */
export type OnTouchBegin = (listener: () => void) => ViewProps;

/** Whether a finger or a mouse has pressed, and not a keyboard or a screen reader. */
export type IsByFinger = (press: GestureResponderEvent) => boolean;

/** Whether such a press may be a further tap in one place. */
export type IsQuickTap = (press: GestureResponderEvent) => boolean;
