import type { ReactNode } from 'react';
import { StyleSheet } from 'react-native';
import { useSafeAreaInsets } from 'react-native-safe-area-context';

import { ProgressiveBlur } from '../ProgressiveBlur';
import { topGap } from './pageMeasures';

/** Height of the row inside a `BlurHeader`. */
export const HEADER_BAR_HEIGHT = 52;

/** How far below its row a `BlurHeader` fades out. */
export const HEADER_FADE = 12;

/** A header pinned over the screen's content. Only its children take touches. */
export function BlurHeader({ children }: { children: ReactNode }) {
  const { top } = useSafeAreaInsets();
  return (
    <ProgressiveBlur
      side="top"
      fade={HEADER_FADE}
      pointerEvents="box-none"
      style={[styles.header, { paddingTop: topGap(top) }]}
    >
      {children}
    </ProgressiveBlur>
  );
}

const styles = StyleSheet.create({
  header: { position: 'absolute', top: 0, left: 0, right: 0, zIndex: 10, paddingBottom: HEADER_FADE },
});
