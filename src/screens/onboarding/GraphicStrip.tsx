import { memo } from 'react';
import { StyleSheet, View } from 'react-native';
import Animated, { type SharedValue, useAnimatedStyle } from 'react-native-reanimated';

import { GRAPHIC_H, GRAPHIC_W } from './drawings/kit';
import { GUIDE_STEPS } from './guideSteps';

interface GraphicStripProps {
  cellWidth: number;
  cellHeight: number;
  /** The step in front; between two whole numbers while the drawings move. */
  position: Readonly<SharedValue<number>>;
}

/** The drawings of all steps side by side, each as large as its cell allows. */
export const GraphicStrip = memo(function GraphicStrip({ cellWidth, cellHeight, position }: GraphicStripProps) {
  const scale = Math.min(cellWidth / GRAPHIC_W, cellHeight / GRAPHIC_H);
  const stripStyle = useAnimatedStyle(
    () => ({ transform: [{ translateX: -position.get() * cellWidth }] }),
    [cellWidth],
  );
  return (
    <Animated.View style={[styles.strip, stripStyle]}>
      {GUIDE_STEPS.map(({ titleKey, Graphic }) => (
        <View key={titleKey} style={[styles.cell, { width: cellWidth, height: cellHeight }]}>
          <View style={{ transform: [{ scale }] }}>
            <Graphic />
          </View>
        </View>
      ))}
    </Animated.View>
  );
});

const styles = StyleSheet.create({
  strip: { flexDirection: 'row' },
  cell: { alignItems: 'center', justifyContent: 'center' },
});
