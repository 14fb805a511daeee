import type { BottomSheetBackdropProps as SheetBackdropProps } from '@gorhom/bottom-sheet';
import { useEffect, useState } from 'react';
import { Pressable, StyleSheet } from 'react-native';
import Animated, { interpolate, useAnimatedReaction, useAnimatedStyle } from 'react-native-reanimated';
import { scheduleOnRN } from 'react-native-worklets';

import { POINTER_ONLY } from '../pointerOnly';

const OPEN_OPACITY = 0.5;
/** From closed, at -1, to open, at 0. Below this only a line at the edge is left, for a third of the time. */
const IN_SIGHT = -0.99;

export interface BottomSheetBackdropProps extends Pick<SheetBackdropProps, 'animatedIndex' | 'style'> {
  onClose: () => void;
  /** Tells when the sheet comes into sight, and when it is out of sight again. */
  onSight: (isInSight: boolean) => void;
}

/** Dims what lies behind a sheet; a tap on it closes the sheet. */
export function BottomSheetBackdrop({ animatedIndex, style, onClose, onSight }: BottomSheetBackdropProps) {
  const [active, setActive] = useState(false);

  useAnimatedReaction(
    () => animatedIndex.get() > IN_SIGHT,
    (isOpen, wasOpen) => {
      if (isOpen !== wasOpen) {
        scheduleOnRN(setActive, isOpen);
      }
    },
  );
  useEffect(() => {
    if (!active) return undefined;
    onSight(true);
    return () => onSight(false);
  }, [active, onSight]);
  const dimming = useAnimatedStyle(() => ({
    opacity: interpolate(animatedIndex.get(), [-1, 0], [0, OPEN_OPACITY], 'clamp'),
  }));

  return (
    <Animated.View pointerEvents={active ? 'auto' : 'none'} style={[style, styles.backdrop, dimming]}>
      {active && (
        <Pressable {...POINTER_ONLY} testID="sheet-backdrop" onPress={onClose} style={StyleSheet.absoluteFill} />
      )}
    </Animated.View>
  );
}

const styles = StyleSheet.create({
  backdrop: { backgroundColor: '#000000' },
});
