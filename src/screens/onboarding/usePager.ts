import { useCallback, useMemo, useState } from 'react';
import { useWindowDimensions } from 'react-native';
import { Gesture, type PanGesture } from 'react-native-gesture-handler';
import { type SharedValue, useSharedValue, withTiming, type WithTimingConfig } from 'react-native-reanimated';
import { scheduleOnRN } from 'react-native-worklets';

import { TRAY_PADDING_H } from './OnboardingTray';
import { pageAfterSwipe } from './pageAfterSwipe';

const ACTIVATION_TRAVEL = 15;
const FAILURE_TRAVEL = 12;

export interface Pager {
  page: number;
  lastPage: number;
  goTo: (page: number) => void;
  /** Where the pages stand, in pages: between two whole numbers while they move. */
  position: SharedValue<number>;
  pan: PanGesture;
  pageWidth: number;
  setPageWidth: (width: number) => void;
  /** The laid-out height of each page, as far as it is known. */
  pageHeights: Readonly<Record<number, number>>;
  setPageHeight: (page: number, height: number) => void;
}

interface PagerOptions {
  pageCount: number;
  timing: WithTimingConfig;
  /** Whether the pages stop at the first and the last one, or follow the finger and come back. */
  stopsAtEnds?: boolean;
}

/** The state of pages that lie side by side. Fingers move them without the script thread. */
export function usePager({ pageCount, timing, stopsAtEnds = false }: PagerOptions): Pager {
  const lastPage = pageCount - 1;
  const { width: windowWidth } = useWindowDimensions();
  const [measuredWidth, setPageWidth] = useState(0);
  const pageWidth = measuredWidth || Math.max(1, windowWidth - 2 * TRAY_PADDING_H);
  const [pageHeights, setPageHeights] = useState<Readonly<Record<number, number>>>({});
  const [page, setPage] = useState(0);
  const position = useSharedValue(0);
  /** the page at rest, or the one on the way to which the pages are */
  const target = useSharedValue(0);
  const grabbedAt = useSharedValue(0);

  const goTo = useCallback(
    (next: number) => {
      target.set(next);
      position.set(withTiming(next, timing));
      setPage(next);
    },
    [position, target, timing],
  );

  const pan = useMemo(
    () =>
      Gesture.Pan()
        .activeOffsetX([-ACTIVATION_TRAVEL, ACTIVATION_TRAVEL])
        .failOffsetY([-FAILURE_TRAVEL, FAILURE_TRAVEL])
        .onStart(() => {
          grabbedAt.set(position.get());
        })
        .onUpdate(({ translationX }) => {
          const followed = grabbedAt.get() - translationX / pageWidth;
          position.set(stopsAtEnds ? Math.min(Math.max(followed, 0), lastPage) : followed);
        })
        .onEnd(({ translationX, velocityX }) => {
          const before = target.get();
          const next = pageAfterSwipe({ travel: translationX, velocity: velocityX }, before, lastPage, pageWidth);
          target.set(next);
          position.set(withTiming(next, timing));
          if (next !== before) scheduleOnRN(setPage, next);
        }),
    [grabbedAt, lastPage, pageWidth, position, stopsAtEnds, target, timing],
  );

  const setPageHeight = useCallback(
    (measured: number, height: number) =>
      setPageHeights((heights) => (heights[measured] === height ? heights : { ...heights, [measured]: height })),
    [],
  );

  return { page, lastPage, goTo, position, pan, pageWidth, setPageWidth, pageHeights, setPageHeight };
}
