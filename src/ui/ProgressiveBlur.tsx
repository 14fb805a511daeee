import type { ReactNode, Ref } from 'react';
import { StyleSheet, View, type ViewProps } from 'react-native';

import { GradientScrim } from './GradientScrim';
import { withAlpha } from './theme/colors';
import { useThemeColors } from './theme/themeStore';

interface ProgressiveBlurProps extends Pick<ViewProps, 'style' | 'pointerEvents'> {
  /** Where the backdrop is solid. */
  side?: 'top' | 'bottom';
  /** Height of the part that fades, for a bar whose texts must not mix with those under it. By default all of it. */
  fade?: number;
  /** The theme's background when absent. */
  backgroundColor?: string;
  ref?: Ref<View>;
  children?: ReactNode;
}

/** The backdrop of a floating header or footer, under which scrolled content fades out. */
export function ProgressiveBlur({
  side = 'top',
  fade,
  backgroundColor,
  style,
  pointerEvents,
  ref,
  children,
}: ProgressiveBlurProps) {
  const { background } = useThemeColors();
  const solid = backgroundColor ?? background;
  const clear = withAlpha(solid, 0);
  const isTop = side === 'top';

  return (
    <View ref={ref} pointerEvents={pointerEvents} style={style}>
      {fade !== undefined && (
        <View
          pointerEvents="none"
          style={[styles.part, { backgroundColor: solid }, isTop ? { top: 0, bottom: fade } : { top: fade, bottom: 0 }]}
        />
      )}
      <GradientScrim
        style={[styles.part, fade === undefined ? styles.whole : [isTop ? styles.end : styles.start, { height: fade }]]}
        colors={isTop ? [solid, clear] : [clear, solid]}
      />
      {children}
    </View>
  );
}

const styles = StyleSheet.create({
  part: { position: 'absolute', left: 0, right: 0 },
  whole: { top: 0, bottom: 0 },
  start: { top: 0 },
  end: { bottom: 0 },
});
