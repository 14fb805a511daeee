import type { BottomSheetBackdropProps as SheetBackdropProps } from '@gorhom/bottom-sheet';
import { useState } from 'react';
import { Pressable, StyleSheet } from 'react-native';
import Animated, { interpolate, useAnimatedReaction, useAnimatedStyle } from 'react-native-reanimated';
import { scheduleOnRN } from 'react-native-worklets';

import { POINTER_ONLY } from '../pointerOnly';

const OPEN_OPACITY = 0.5;

export interface BottomSheetBackdropProps extends Pick<SheetBackdropProps, 'animatedIndex' | 'style'> {
  onClose: () => void;
}

/** Dims what lies behind a sheet; a tap on it closes the sheet. */
export function BottomSheetBackdrop({ animatedIndex, style, onClose }: BottomSheetBackdropProps) {
  const [active, setActive] = useState(false);

  useAnimatedReaction(
    () => animatedIndex.get() > -1,
    (isOpen, wasOpen) => {
      if (isOpen !== wasOpen) {
        scheduleOnRN(setActive, isOpen);
      }
    },
  );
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
