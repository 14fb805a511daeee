import { createContext, type ReactNode, useLayoutEffect, useRef } from 'react';

import { keepPlace } from '../../platform/screenFocus';
import { InSight } from '../InSight';
import { taps } from '../taps';

/** Whether the user sees the screen around. Outside of any, no heading is that of a screen. */
export const IsScreenInFront = createContext(false);

interface ScreenPlaceProps {
  isInFront: boolean;
  children: ReactNode;
}

/** Around each screen: keyboard and screen reader find back to where they were in it when it was covered. */
export function ScreenPlace({ isInFront, children }: ScreenPlaceProps) {
  const leadBack = useRef<() => void>(undefined);
  useLayoutEffect(() => {
    if (!isInFront) return undefined;
    leadBack.current?.();
    taps.uncover();
    return () => {
      leadBack.current = keepPlace();
    };
  }, [isInFront]);
  return (
    <IsScreenInFront value={isInFront}>
      <InSight isShown={isInFront} comesBack>
        {children}
      </InSight>
    </IsScreenInFront>
  );
}
