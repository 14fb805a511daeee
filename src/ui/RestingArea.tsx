import {
  createContext,
  type ReactNode,
  type Ref,
  type RefObject,
  use,
  useImperativeHandle,
  useLayoutEffect,
  useRef,
  useState,
} from 'react';
import { View, type ViewProps } from 'react-native';

import { TouchCover } from './TouchCover';
import { useLatest } from './useLatest';
import { useRestAfter } from './useRestAfter';

interface Area {
  changes: number;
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
  const [area] = useState<Area>(() => ({ changes: 0, isResting: latest }));
  useLayoutEffect(
    () => () => {
      area.changes += 1;
    },
    [area, value],
  );
  return (
    <View {...view}>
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

interface TouchInArea {
  /** Whether no touch counts now on the control. One that glides can reach over the edge of the cover. */
  isResting: () => boolean;
  /** To be called when a finger comes down on the control. */
  begin: () => void;
  /** Whether something has changed around the control since then. It may mean something else by now. */
  isOutdated: () => boolean;
}

export function useTouchInArea(): TouchInArea {
  const area = use(AreaContext);
  const changesBefore = useRef<number>(undefined);
  return {
    isResting: () => area?.isResting.current ?? false,
    begin: () => {
      changesBefore.current = area?.changes;
    },
    isOutdated: () => changesBefore.current !== undefined && changesBefore.current !== area?.changes,
  };
}
