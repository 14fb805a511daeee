import { type ReactNode, useEffect, useMemo, useState } from 'react';
import { Dimensions, StyleSheet, View } from 'react-native';
import { GestureDetector } from 'react-native-gesture-handler';
import Animated, { Easing, useAnimatedStyle, useSharedValue } from 'react-native-reanimated';
import { useStore } from 'zustand';

import { InertView } from '../../platform/InertView';
import { CLIPPED } from '../clipped';
import { MovesIntoSight } from '../InSight';
import { useThemeColors } from '../theme/themeStore';
import { Touchable } from '../Touchable';
import { TouchCover } from '../TouchCover';
import { whenSeen } from '../whenSeen';
import { type Drawer, isDrawerOpen, isDrawerOverPanes } from './drawer';
import { DrawerLayer } from './DrawerLayer';
import { PagerContext } from './PagerContext';
import { usePagerDrag } from './usePagerDrag';
import { useSlide } from './useSlide';

const PANE_TIMING = { duration: 220, easing: Easing.out(Easing.cubic) };
const DRAWER_TIMING = { duration: 280, easing: Easing.inOut(Easing.quad) };
const DRAWER_SHARE = 0.85;

interface PaneState {
  isInFront: boolean;
  /** It is in front, or has been. */
  wasInFront: boolean;
}

export interface PagerPane {
  key: string;
  render: (state: PaneState) => ReactNode;
}

export interface PagerDrawer {
  state: Drawer;
  /** What screen readers call it. */
  label: string;
  /** For the place beside the open drawer, which closes it. */
  closeLabel: string;
  content: ReactNode;
}

interface PagerProps {
  panes: readonly PagerPane[];
  index: number;
  onIndexChange: (index: number) => void;
  /** Comes in over the panes from the left. It lives on when the panes start anew. */
  drawer: PagerDrawer;
  /** Whose content the panes show: with another one they start anew. */
  subject: string;
  onDragStart?: () => void;
  /** Floats over the upper end of the panes, and is read before them. */
  header?: ReactNode;
  /** Floats over the panes. */
  children?: ReactNode;
  testID?: string;
}

/** Panes side by side, which a finger moves, and a drawer. */
export function Pager({
  panes,
  index,
  onIndexChange,
  drawer,
  subject,
  onDragStart = nothing,
  header,
  children,
  testID,
}: PagerProps) {
  const { background } = useThemeColors();
  const [paneWidth, setPaneWidth] = useState(() => Dimensions.get('window').width);
  const drawerWidth = Math.round(paneWidth * DRAWER_SHARE);

  const paneSlide = useSlide(index, PANE_TIMING);
  useEffect(() => paneSlide.follow(index), [index, paneSlide]);
  const drawerSlide = useSlide(0, DRAWER_TIMING);
  const isTaken = useSharedValue(false);
  const gesture = usePagerDrag({
    panes: paneSlide,
    lastIndex: panes.length - 1,
    paneWidth,
    onIndexChange,
    drawer: drawerSlide,
    drawerWidth,
    onDrawerOpenChange: (isOpen) => drawer.state.setState({ isOpen }),
    onDragStart,
    isTaken,
  });
  const parts = useMemo(() => ({ position: paneSlide.position, isTaken }), [isTaken, paneSlide]);

  const hasAllPanes = useLaterPanes(subject, drawer.state);

  const contentStyle = useAnimatedStyle(() => {
    const progress = drawerSlide.position.get();
    return {
      opacity: 1 - 0.4 * progress,
      transform: [{ translateX: progress * drawerWidth }, { scale: 1 - 0.1 * progress }],
    };
  });
  const rowStyle = useAnimatedStyle(() => ({ transform: [{ translateX: -paneSlide.position.get() * paneWidth }] }));

  return (
    <PagerContext value={parts}>
      <GestureDetector gesture={gesture} touchAction="pan-y">
        <View
          collapsable={false}
          onLayout={whenSeen(({ width }) => setPaneWidth(width))}
          style={[styles.pager, { backgroundColor: background }]}
          testID={testID}
        >
          <Animated.View style={[styles.content, contentStyle]}>
            <BesideDrawer drawer={drawer}>
              {header}
              <Animated.View style={[styles.row, { width: panes.length * paneWidth }, rowStyle]}>
                {/* for the touches on a pane that leaves */}
                <TouchCover />
                {panes.map(({ key, render }, place) => (
                  <InertView key={key} inert={place !== index} style={{ width: paneWidth }}>
                    <MovesIntoSight
                      comesBack
                      startsThere={place === index}
                      isThere={() => {
                        'worklet';
                        return Math.abs(paneSlide.position.get() - place) < 0.1;
                      }}
                    >
                      {(hasAllPanes || place === index) && (
                        <Pane key={subject} isInFront={place === index} render={render} />
                      )}
                    </MovesIntoSight>
                  </InertView>
                ))}
              </Animated.View>
              {children}
            </BesideDrawer>
          </Animated.View>
          <DrawerLayer drawer={drawer.state} label={drawer.label} slide={drawerSlide} width={drawerWidth}>
            {drawer.content}
          </DrawerLayer>
        </View>
      </GestureDetector>
    </PagerContext>
  );
}

/** What an open drawer puts out of reach. A press on it closes the drawer. */
function BesideDrawer({ drawer: { state, closeLabel }, children }: { drawer: PagerDrawer; children: ReactNode }) {
  const isOpen = useStore(state, isDrawerOpen);
  const isCovered = useStore(state, isDrawerOverPanes);
  return (
    <>
      <InertView inert={isCovered} style={styles.fill}>
        {children}
      </InertView>
      {isOpen && (
        <Touchable
          accessibilityLabel={closeLabel}
          onPress={() => state.setState({ isOpen: false })}
          pressedOpacity={1}
          style={StyleSheet.absoluteFill}
          testID="drawer-close"
        />
      )}
    </>
  );
}

/** The first picture is that of the pane in front. The others come a frame later, and not while a drawer moves over them. */
function useLaterPanes(subject: string, drawer: Drawer): boolean {
  const [readyFor, setReadyFor] = useState<string | null>(null);
  const isReady = readyFor === subject;
  useEffect(() => {
    if (isReady) return undefined;
    let frame = 0;
    const wait = () => {
      cancelAnimationFrame(frame);
      if (!drawer.getState().isVisible) frame = requestAnimationFrame(() => setReadyFor(subject));
    };
    wait();
    const unsubscribe = drawer.subscribe(wait);
    return () => {
      unsubscribe();
      cancelAnimationFrame(frame);
    };
  }, [drawer, isReady, subject]);
  return isReady;
}

function Pane({ isInFront, render }: { isInFront: boolean; render: PagerPane['render'] }) {
  const [wasInFront, setWasInFront] = useState(isInFront);
  if (isInFront && !wasInFront) setWasInFront(true);
  return render({ isInFront, wasInFront });
}

const nothing = () => {};

const styles = StyleSheet.create({
  pager: { ...CLIPPED, flex: 1 },
  content: { flex: 1, transformOrigin: 'left center' },
  fill: { flex: 1 },
  row: { flex: 1, flexDirection: 'row' },
});
