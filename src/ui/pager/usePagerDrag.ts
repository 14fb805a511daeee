import { startTransition, useMemo } from 'react';
import { Gesture, type PanGesture } from 'react-native-gesture-handler';
import { type SharedValue, useSharedValue } from 'react-native-reanimated';
import { scheduleOnRN } from 'react-native-worklets';

import { dropClick } from '../../platform/dropClick';
import { useLatest } from '../useLatest';
import {
  clockMs,
  dragIntent,
  followedTravel,
  isDrawerOpenAfterRelease,
  paneAfterRelease,
  RELEASE_SHARE,
  releaseVelocity,
} from './dragRules';
import type { Slide } from './useSlide';

interface PagerDragOptions {
  panes: Slide;
  lastIndex: number;
  paneWidth: number;
  /** Share of the width by which a pane must be dragged to give way to the next. */
  releaseShare?: number;
  onIndexChange: (index: number) => void;
  /** Null without one. It lies at 0 when closed and at 1 when open. */
  drawer: Slide | null;
  drawerWidth: number;
  onDrawerOpenChange: (isOpen: boolean) => void;
  onDragStart: () => void;
  /** The finger is on something inside the panes that keeps its drags. */
  isTaken: SharedValue<boolean>;
}

/**
 * The drag that moves the panes, or the drawer: always while some of it can be seen, else from the first pane to the
 * right. It never waits for the script thread, which hears only of what has come to the front.
 */
export function usePagerDrag(options: PagerDragOptions): PanGesture {
  const { panes, lastIndex, paneWidth, releaseShare = RELEASE_SHARE, drawer, drawerWidth, isTaken } = options;
  const latest = useLatest(options);
  const touch = useSharedValue({ x: 0, y: 0, dx: 0, downAt: 0, movedAt: 0, isDecided: false });
  const held = useSharedValue<'nothing' | 'panes' | 'drawer'>('nothing');
  const heldAt = useSharedValue(0);

  return useMemo(() => {
    const start = () => {
      dropClick();
      latest.current.onDragStart();
    };
    // What comes to the front moves there already: drawing the rest of the change must not hold it up.
    const showPane = (index: number) => startTransition(() => latest.current.onIndexChange(index));
    const setDrawerOpen = (isOpen: boolean) => startTransition(() => latest.current.onDrawerOpenChange(isOpen));
    const follow = () => {
      'worklet';
      const travel = followedTravel(touch.get().dx);
      if (held.get() === 'panes') panes.position.set(heldAt.get() - travel / paneWidth);
      if (held.get() === 'drawer') drawer?.position.set(Math.min(Math.max(heldAt.get() + travel / drawerWidth, 0), 1));
    };

    return (
      Gesture.Pan()
        .enabled(lastIndex > 0 || drawer !== null)
        .maxPointers(1)
        // the gesture's own limits look at one direction alone, and take a quick swipe for a scroll
        .manualActivation(true)
        .onTouchesDown(({ allTouches: [finger] }) => {
          if (!finger) return;
          const now = clockMs();
          touch.set({ x: finger.absoluteX, y: finger.absoluteY, dx: 0, downAt: now, movedAt: now, isDecided: false });
        })
        .onTouchesMove(({ allTouches: [finger] }, state) => {
          if (!finger) return;
          const { x, y, downAt, isDecided } = touch.get();
          const dx = finger.absoluteX - x;
          const intent = isDecided ? 'undecided' : dragIntent(dx, finger.absoluteY - y);
          touch.set({ x, y, dx, downAt, movedAt: clockMs(), isDecided: isDecided || intent !== 'undecided' });
          if (intent === 'sideways' && !isTaken.get()) state.activate();
          else if (intent !== 'undecided') state.fail();
          follow();
        })
        .onStart(() => {
          const isDrawer = drawer && (drawer.position.get() > 0 || (panes.place.get() === 0 && touch.get().dx > 0));
          held.set(isDrawer ? 'drawer' : 'panes');
          heldAt.set((isDrawer ? drawer : panes).position.get());
          scheduleOnRN(start);
          follow();
        })
        .onFinalize(({ velocityX }, isReleased) => {
          const what = held.get();
          held.set('nothing');
          // what the system takes away in the middle, as for a call, goes back to where it was
          const way = touch.get();
          const release = isReleased
            ? { dx: way.dx, velocityX: releaseVelocity(velocityX, way, clockMs()) }
            : { dx: 0, velocityX: 0 };
          if (what === 'panes') {
            const index = panes.place.get();
            const next = paneAfterRelease(release, index, lastIndex, releaseShare * paneWidth);
            panes.moveTo(next);
            if (next !== index) scheduleOnRN(showPane, next);
          }
          if (what === 'drawer' && drawer) {
            const wasOpen = drawer.place.get() === 1;
            const isOpen = isDrawerOpenAfterRelease(release, wasOpen, drawerWidth);
            drawer.moveTo(isOpen ? 1 : 0);
            if (isOpen !== wasOpen) scheduleOnRN(setDrawerOpen, isOpen);
          }
        })
    );
  }, [drawer, drawerWidth, held, heldAt, isTaken, lastIndex, latest, paneWidth, panes, releaseShare, touch]);
}
