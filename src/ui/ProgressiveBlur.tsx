import type { ReactNode, Ref } from 'react';
import { StyleSheet, View, type ViewProps } from 'react-native';

import { GradientScrim } from './GradientScrim';
import { useThemeColors } from './theme/themeStore';
import { transparentize } from './transparentize';

export interface ProgressiveBlurProps extends Pick<ViewProps, 'style' | 'pointerEvents'> {
  /** Where the backdrop is solid. */
  side?: 'top' | 'bottom';
  /** The theme's background when absent. */
  backgroundColor?: string;
  /** Without effect: the backdrop fades, it does not blur. */
  intensity?: number;
  ref?: Ref<View>;
  children?: ReactNode;
}

/** The backdrop of a floating header or footer, under which scrolled content fades out. */
export function ProgressiveBlur({
  side = 'top',
  backgroundColor,
  style,
  pointerEvents,
  ref,
  children,
}: ProgressiveBlurProps) {
  const { background } = useThemeColors();
  const solid = backgroundColor ?? background;
  const clear = transparentize(solid);

  return (
    <View ref={ref} pointerEvents={pointerEvents} style={style}>
      {solid ? (
        <GradientScrim
          style={StyleSheet.absoluteFill}
          colors={side === 'top' ? [solid, clear] : [clear, solid]}
          start={{ x: 0, y: 0 }}
          end={{ x: 0, y: 1 }}
        />
      ) : null}
      {children}
    </View>
  );
}
