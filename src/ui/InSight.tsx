import { createContext, type ReactNode, use, useLayoutEffect, useState } from 'react';
import { useAnimatedReaction } from 'react-native-reanimated';
import { scheduleOnRN } from 'react-native-worklets';

import { whenDrawn } from '../platform/whenDrawn';

/** Gives since when the user sees something, by the clock of `performance`; Infinity while he does not. */
type SeenSince = () => number;

const AroundContext = createContext<SeenSince>(() => -Infinity);

/** Counts from the first frame that shows it. What the user `comesBack` to he knows already. */
export function useSeenSince(isShown: boolean, comesBack = false): SeenSince {
  const around = use(AroundContext);
  const [own] = useState(() => ({ sinceMs: Infinity, orAround: () => Math.max(own.sinceMs, around()) }));
  useLayoutEffect(() => {
    if (!isShown || own.sinceMs < Infinity) return undefined;
    const stop = whenDrawn((atMs) => {
      own.sinceMs = atMs;
    });
    return () => {
      stop();
      if (!comesBack) own.sinceMs = Infinity;
    };
  }, [comesBack, isShown, own]);
  return own.orAround;
}

interface InSightProps {
  isShown: boolean;
  comesBack?: boolean;
  children: ReactNode;
}

/** Around what is made before it is shown: its controls are as new as the sight of them. */
export function InSight({ isShown, comesBack, children }: InSightProps) {
  return <AroundContext value={useSeenSince(isShown, comesBack)}>{children}</AroundContext>;
}

interface MovesIntoSightProps extends Omit<InSightProps, 'isShown'> {
  /** Worklet: whether the movement has come so far that most of it is seen. */
  isThere: () => boolean;
  startsThere: boolean;
}

/** The same around what slides or unfolds. */
export function MovesIntoSight({ isThere, startsThere, ...sight }: MovesIntoSightProps) {
  const [isShown, setShown] = useState(startsThere);
  useAnimatedReaction(isThere, (isNow, was) => {
    if (isNow !== was) scheduleOnRN(setShown, isNow);
  });
  return <InSight isShown={isShown} {...sight} />;
}
