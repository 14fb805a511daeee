import { useCallback, useEffect, useState } from 'react';
import { useWindowDimensions } from 'react-native';
import type { PanGesture } from 'react-native-gesture-handler';
import { type SharedValue, useDerivedValue, useSharedValue, type WithTimingConfig } from 'react-native-reanimated';

import { usePagerDrag } from '../../ui/pager/usePagerDrag';
import { useSlide } from '../../ui/pager/useSlide';
import { TRAY_PADDING_H } from './OnboardingTray';

const RELEASE_SHARE = 0.2;

export interface Pager {
  page: number;
  lastPage: number;
  goTo: (page: number) => void;
  /** Where the pages stand, in pages: between two whole numbers while they move. */
  position: Readonly<SharedValue<number>>;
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

/** The state of texts that lie side by side in the tray, and move when the whole screen is swiped. */
export function usePager({ pageCount, timing, stopsAtEnds = false }: PagerOptions): Pager {
  const lastPage = pageCount - 1;
  const { width: windowWidth } = useWindowDimensions();
  const [measuredWidth, setPageWidth] = useState(0);
  const pageWidth = measuredWidth || Math.max(1, windowWidth - 2 * TRAY_PADDING_H);
  const [pageHeights, setPageHeights] = useState<Readonly<Record<number, number>>>({});
  const setPageHeight = useCallback(
    (measured: number, height: number) =>
      setPageHeights((heights) => (heights[measured] === height ? heights : { ...heights, [measured]: height })),
    [],
  );

  const [page, goTo] = useState(0);
  const slide = useSlide(page, timing);
  useEffect(() => slide.follow(page), [page, slide]);
  const position = useDerivedValue(() => {
    const followed = slide.position.get();
    return stopsAtEnds ? Math.min(Math.max(followed, 0), lastPage) : followed;
  });
  const pan = usePagerDrag({
    panes: slide,
    lastIndex: lastPage,
    paneWidth: pageWidth,
    releaseShare: RELEASE_SHARE,
    onIndexChange: goTo,
    drawer: null,
    drawerWidth: 0,
    onDrawerOpenChange: nothing,
    onDragStart: nothing,
    isTaken: useSharedValue(false),
  });

  return { page, lastPage, goTo, position, pan, pageWidth, setPageWidth, pageHeights, setPageHeight };
}

const nothing = () => {};
