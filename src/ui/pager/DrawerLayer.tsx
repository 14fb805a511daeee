import { type ReactNode, useEffect, useRef, useState } from 'react';
import { StyleSheet, View } from 'react-native';
import Animated, { type SharedValue, useAnimatedReaction, useAnimatedStyle } from 'react-native-reanimated';
import { scheduleOnRN } from 'react-native-worklets';

import { InertView } from '../../platform/InertView';
import { moveFocus } from '../../platform/moveFocus';
import type { ThemeColors } from '../theme/colors';
import { useThemedStyles } from '../theme/themeStore';
import { useIdleOnce } from '../useIdleOnce';

export interface DrawerState {
  isOpen: boolean;
  /** Some of it can be seen. */
  isVisible: boolean;
  /** It has been open to its full width: what is heavy waits for that. */
  wasOpen: boolean;
}

interface DrawerLayerProps {
  isOpen: boolean;
  isVisible: boolean;
  position: SharedValue<number>;
  width: number;
  render: (state: DrawerState) => ReactNode;
}

/**
 * The drawer and the shade that it casts. Closed, it lies beyond the left edge. It is made as soon as the app has a moment to
 * itself, so that the first press finds it ready.
 */
export function DrawerLayer({ isOpen, isVisible, position, width, render }: DrawerLayerProps) {
  const styles = useThemedStyles(createStyles);
  const [wasOpen, setWasOpen] = useState(isOpen);
  useAnimatedReaction(
    () => position.get() === 1,
    (isFullyOpen) => {
      if (isFullyOpen) scheduleOnRN(setWasOpen, true);
    },
  );

  const isMade = useIdleOnce();

  const panel = useRef<View>(null);
  useEffect(() => (isOpen && panel.current ? moveFocus(panel.current) : undefined), [isOpen]);

  const shade = useAnimatedStyle(() => ({ opacity: position.get() }));
  const place = useAnimatedStyle(() => ({ transform: [{ translateX: (position.get() - 1) * width }] }));
  return (
    <>
      <Animated.View pointerEvents="none" style={[StyleSheet.absoluteFill, styles.shade, shade]} />
      <Animated.View style={[styles.panel, { width }, place]}>
        <InertView inert={!isOpen} style={styles.fill}>
          <View ref={panel} style={styles.fill}>
            {(isMade || isOpen || isVisible) && render({ isOpen, isVisible, wasOpen })}
          </View>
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
