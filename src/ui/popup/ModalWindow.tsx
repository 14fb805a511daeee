import { useEffect, useState, type ReactNode } from 'react';
import { Modal, StyleSheet, type StyleProp, type ViewStyle } from 'react-native';
import { GestureHandlerRootView } from 'react-native-gesture-handler';
import Animated, { ReduceMotion, useAnimatedStyle, useSharedValue, withTiming } from 'react-native-reanimated';

import { NoRestingArea } from '../RestingArea';
import { TouchCover } from '../TouchCover';
import { useAnswers } from '../useAnswers';
import { useLatest } from '../useLatest';
import { coverScreens } from './screenCovers';

const FADE_MS = 200;
// a fade is no movement: it stays for those who asked for less motion
const FADE = { duration: FADE_MS, reduceMotion: ReduceMotion.Never };

const IGNORE_KEYS = {
  onKeyDownCapture: (event: { preventDefault: () => void; stopPropagation: () => void }) => {
    event.preventDefault();
    event.stopPropagation();
  },
};

interface ModalWindowProps {
  visible: boolean;
  /** What screen readers call the window. */
  label: string;
  /** Runs for the back button, the Escape key in a browser. */
  onRequestClose: () => void;
  onShow?: () => void;
  /** A link that the user opens waits until he closes the window. */
  linksWait?: boolean;
  style?: StyleProp<ViewStyle>;
  children: ReactNode;
}

/**
 * A window over the whole app. When it has just opened, and while it fades out, it takes every touch and answers none: a
 * finger on its way must press neither a button that nobody has read yet, nor one that is leaving, nor what lies behind.
 */
export function ModalWindow({
  visible,
  label,
  onRequestClose,
  onShow,
  linksWait = false,
  style,
  children,
}: ModalWindowProps) {
  const [isOpen, setOpen] = useState(visible);
  if (visible && !isOpen) setOpen(true);
  const opacity = useSharedValue(0);

  useEffect(() => {
    opacity.set(withTiming(visible ? 1 : 0, FADE));
    if (visible) return undefined;
    const timer = setTimeout(() => setOpen(false), FADE_MS);
    return () => clearTimeout(timer);
  }, [visible, opacity]);
  const close = useLatest(visible && !linksWait ? onRequestClose : undefined);
  useEffect(() => (isOpen ? coverScreens('window', () => close.current?.()) : undefined), [isOpen, close]);

  const answers = useAnswers(visible);
  const fade = useAnimatedStyle(() => ({ opacity: opacity.get() }));
  return (
    <Modal
      transparent
      visible={isOpen}
      aria-label={label}
      statusBarTranslucent
      navigationBarTranslucent
      onRequestClose={visible ? onRequestClose : undefined}
      onShow={onShow}
    >
      <GestureHandlerRootView style={styles.fill}>
        <Animated.View
          aria-hidden={!visible}
          importantForAccessibility={visible ? 'auto' : 'no-hide-descendants'}
          style={[styles.fill, style, fade]}
          {...(!visible && IGNORE_KEYS)}
        >
          <NoRestingArea>{children}</NoRestingArea>
        </Animated.View>
        {!answers && <TouchCover />}
      </GestureHandlerRootView>
    </Modal>
  );
}

const styles = StyleSheet.create({ fill: { flex: 1 } });
