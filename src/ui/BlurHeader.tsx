import type { ReactNode } from 'react';
import { StyleSheet, type StyleProp, type ViewStyle } from 'react-native';
import { useSafeAreaInsets } from 'react-native-safe-area-context';

import { ProgressiveBlur } from './ProgressiveBlur';

/** Height of the row inside a `BlurHeader`. Content below starts at the top inset plus this. */
export const HEADER_BAR_HEIGHT = 52;

export interface BlurHeaderProps {
  children?: ReactNode;
  style?: StyleProp<ViewStyle>;
  backgroundColor?: string;
}

/** A header pinned over the screen's content. Only its children take touches. */
export function BlurHeader({ children, style, backgroundColor }: BlurHeaderProps) {
  const { top } = useSafeAreaInsets();
  return (
    <ProgressiveBlur
      side="top"
      backgroundColor={backgroundColor}
      pointerEvents="box-none"
      style={[styles.header, { paddingTop: top }, style]}
    >
      {children}
    </ProgressiveBlur>
  );
}

const styles = StyleSheet.create({
  header: { position: 'absolute', top: 0, left: 0, right: 0, zIndex: 10, paddingBottom: 12 },
});
