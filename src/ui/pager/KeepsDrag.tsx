import { type ReactElement, use, useMemo } from 'react';
import { Gesture, GestureDetector } from 'react-native-gesture-handler';

import { PagerContext } from './PagerContext';

/** Around a list that scrolls sideways: a drag that begins on it moves the list, and not the pane that holds it. */
export function KeepsDrag({ children }: { children: ReactElement }) {
  const isTaken = use(PagerContext)?.isTaken;
  const scroll = useMemo(
    () =>
      Gesture.Native()
        .onBegin(() => isTaken?.set(true))
        .onFinalize(() => isTaken?.set(false)),
    [isTaken],
  );
  return <GestureDetector gesture={scroll}>{children}</GestureDetector>;
}
