import {
  createContext,
  type ReactNode,
  type Ref,
  type RefObject,
  use,
  useImperativeHandle,
  useLayoutEffect,
  useState,
} from 'react';
import { type GestureResponderEvent, View, type ViewProps } from 'react-native';

import { TouchCover } from './TouchCover';
import { useLatest } from './useLatest';
import { useRestAfter } from './useRestAfter';

interface Area {
  changes: number;
  /** How many there had been when the finger came down that lies on it. */
  touchedAfter: number | null;
  isResting: Readonly<RefObject<boolean>>;
}

const AreaContext = createContext<Area | null>(null);

interface RestingAreaProps extends ViewProps {
  ref?: Ref<View>;
  /** With each change of this, other things stand here. */
  of: unknown;
  /** To be called when the area or something in it moves: what has changed can take a while to find its place. */
  moveRef?: Ref<() => void>;
  children: ReactNode;
}

/**
 * What changes by itself takes touches for a moment after that and answers none, since they were meant for what stood
 * there before. Keys and screen readers work at once.
 */
export function RestingArea({ of: value, moveRef, children, ...view }: RestingAreaProps) {
  const { isResting, moveAgain } = useRestAfter(value);
  useImperativeHandle(moveRef, () => moveAgain, [moveAgain]);
  const latest = useLatest(isResting);
  const [area] = useState<Area>(() => ({ changes: 0, touchedAfter: null, isResting: latest }));
  useLayoutEffect(
    () => () => {
      area.changes += 1;
    },
    [area, value],
  );
  const noteTouch = (after: number | null, listener: ViewProps['onTouchStart']) => (event: GestureResponderEvent) => {
    area.touchedAfter = after;
    listener?.(event);
  };
  return (
    <View
      {...view}
      onTouchStart={(event) => noteTouch(area.changes, view.onTouchStart)(event)}
      // both come after the press
      onTouchEnd={noteTouch(null, view.onTouchEnd)}
      onTouchCancel={noteTouch(null, view.onTouchCancel)}
    >
      <AreaContext value={area}>{children}</AreaContext>
      {/* In a browser, parts of what lies here could take touches that a parent does not let through. */}
      {isResting && <TouchCover />}
    </View>
  );
}

/** What lies over the app has changes of its own. */
export function NoRestingArea({ children }: { children: ReactNode }) {
  return <AreaContext value={null}>{children}</AreaContext>;
}

/** Whether no touch counts now on the control. One that glides can reach over the edge of the cover. */
export function useIsResting(): () => boolean {
  const area = use(AreaContext);
  return () => area?.isResting.current ?? false;
}

/**
 * Whether a finger came down before the last change around the control, and was lifted after it. On a phone the control
 * would get such a press; a browser gives it to what lies there now.
 */
export function useIsOutdated(): (press: GestureResponderEvent) => boolean {
  const area = use(AreaContext);
  return ({ nativeEvent }) => {
    if (!area || area.touchedAfter === null || !('changedTouches' in nativeEvent)) return false;
    return area.touchedAfter !== area.changes;
  };
}
