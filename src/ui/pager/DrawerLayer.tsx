import { type ReactNode, useEffect, useRef } from 'react';
import { Platform, StyleSheet, type View } from 'react-native';
import Animated, { useAnimatedReaction, useAnimatedStyle } from 'react-native-reanimated';
import { scheduleOnRN } from 'react-native-worklets';
import { useStore } from 'zustand';

import { InertView } from '../../platform/InertView';
import { moveFocus } from '../../platform/moveFocus';
import { IsSeen } from '../IsSeen';
import { RestingArea } from '../RestingArea';
import type { ThemeColors } from '../theme/colors';
import { useThemedStyles } from '../theme/themeStore';
import { TouchCover } from '../TouchCover';
import { useIdleOnce } from '../useIdleOnce';
import { type Drawer, isDrawerOpen, isDrawerOverPanes } from './drawer';
import type { Slide } from './useSlide';

interface DrawerLayerProps {
  drawer: Drawer;
  label: string;
  slide: Slide;
  width: number;
  children: ReactNode;
}

/**
 * The drawer and the shade that it casts. Closed, it lies beyond the left edge. It is made as soon as the app has a moment to
 * itself, so that the first press finds it ready.
 */
export function DrawerLayer({ drawer, label, slide, width, children }: DrawerLayerProps) {
  const styles = useThemedStyles(createStyles);
  const { position, follow } = slide;
  const isOpen = useStore(drawer, isDrawerOpen);
  useEffect(() => follow(isOpen ? 1 : 0), [follow, isOpen]);
  const setVisible = (isVisible: boolean) => drawer.setState({ isVisible });
  useAnimatedReaction(
    () => position.get() > 0,
    (isVisible, wasVisible) => {
      if (isVisible !== wasVisible) scheduleOnRN(setVisible, isVisible);
    },
  );
  const setFullyOpen = (isFullyOpen: boolean) => drawer.setState({ isFullyOpen });
  useAnimatedReaction(
    () => position.get() === 1,
    (isFullyOpen, wasFullyOpen) => {
      if (isFullyOpen !== wasFullyOpen) scheduleOnRN(setFullyOpen, isFullyOpen);
    },
  );

  const isVisible = useStore(drawer, (state) => state.isVisible);
  const isMade = useIdleOnce() || isOpen || isVisible;

  const panel = useRef<View>(null);
  // the way back leads to the panes, which are out of reach for a moment longer
  const hasFocus = useStore(drawer, (state) => state.isOpen || isDrawerOverPanes(state));
  useEffect(() => (hasFocus && panel.current ? moveFocus(panel.current) : undefined), [hasFocus]);

  const shade = useAnimatedStyle(() => ({ opacity: position.get() }));
  const place = useAnimatedStyle(() => ({ transform: [{ translateX: (position.get() - 1) * width }] }));
  return (
    <>
      <Animated.View pointerEvents="none" style={[StyleSheet.absoluteFill, styles.shade, shade]} />
      <Animated.View style={[styles.panel, { width }, place]}>
        {/* for the touches while it closes */}
        <TouchCover />
        <InertView inert={!isOpen} style={styles.fill}>
          {/* a phone would read the name of such a view in place of what is in it */}
          <RestingArea
            ref={panel}
            of={isOpen}
            {...(Platform.OS === 'web' && { role: 'dialog', 'aria-label': label })}
            style={styles.fill}
          >
            {isMade && <IsSeen value={isVisible}>{children}</IsSeen>}
          </RestingArea>
        </InertView>
      </Animated.View>
    </>
  );
}

const createStyles = (colors: ThemeColors) =>
  StyleSheet.create({
    shade: { backgroundColor: 'rgba(0,0,0,0.5)' },
    panel: {
      position: 'absolute',
      top: 0,
      bottom: 0,
      left: 0,
      borderRightWidth: 1,
      borderColor: colors.border,
      backgroundColor: colors.backgroundElevated,
    },
    fill: { flex: 1 },
  });
