/*
 * Lays out up to two labelled values in a row, with a trailing element at its end. The row lets
 * touches through and the texts take none, so trailing can still be pressed while the picture
 * beneath stays within reach.
 */
import type { ReactNode } from 'react';
import { type StyleProp, StyleSheet, Text, type TextStyle, View, type ViewStyle } from 'react-native';
import Animated, { type AnimatedStyle } from 'react-native-reanimated';

import { isFontLarge, lineLimit } from '../../../ui/largeFont';
import { fontFamily } from '../../../ui/theme/tokens';

/**
 * A minimum, not a fixed height: the row grows when the pairs wrap.
 */
export const HERO_META_ROW_HEIGHT = 24;

interface Pair {
  label: string;
  value: string;
}

interface HeroMetaRowProps {
  left: Pair;
  right: Pair;
  labelColor: string;
  valueColor: string;
  /**
   * Applied last to label and value, so it can override their colours and fonts.
   */
  textStyle?: TextStyle;
  trailing: ReactNode;
  style: StyleProp<AnimatedStyle<ViewStyle>>;
}

/** Two values over the picture, below each other where they are too long for one line. An empty one is left out. */
export function HeroMetaRow({ left, right, labelColor, valueColor, textStyle, trailing, style }: HeroMetaRowProps) {
  // Shared by both pairs, so that they look the same.
  const colors = { labelColor, valueColor, textStyle };
  return (
    <Animated.View pointerEvents="box-none" style={[styles.row, style]}>
      <View pointerEvents="none" style={styles.pairs}>
        {left.value !== '' && <PairTexts {...left} {...colors} />}
        {right.value !== '' && <PairTexts {...right} {...colors} />}
      </View>
      {trailing}
    </Animated.View>
  );
}

type PairTextsProps = Pair & Pick<HeroMetaRowProps, 'labelColor' | 'valueColor' | 'textStyle'>;

/**
 * Where room is short the label shrinks and the value does not, so the figure stays readable
 * longest.
 */
function PairTexts({ label, value, labelColor, valueColor, textStyle }: PairTextsProps) {
  return (
    <View style={styles.pair}>
      <Text numberOfLines={lineLimit(1)} style={[styles.label, { color: labelColor }, textStyle]}>
        {label}
      </Text>
      <Text numberOfLines={1} style={[styles.value, { color: valueColor }, textStyle]}>
        {value}
      </Text>
    </View>
  );
}

/**
 * Two pairs on one line stand at opposite edges; a single one, even the right one, stands at the
 * start. The font size is asked for once, when the module loads, so a later change of it does not
 * alter the wrapping of a pair.
 */
const styles = StyleSheet.create({
  row: { minHeight: HERO_META_ROW_HEIGHT, flexDirection: 'row', alignItems: 'center', gap: 6 },
  pairs: { flex: 1, flexDirection: 'row', flexWrap: 'wrap', justifyContent: 'space-between', columnGap: 6 },
  pair: { maxWidth: '100%', flexDirection: 'row', flexWrap: isFontLarge() ? 'wrap' : 'nowrap', columnGap: 4 },
  label: { flexShrink: 1, fontFamily: fontFamily.regular, fontSize: 14 },
  value: { flexShrink: 0, fontFamily: fontFamily.bold, fontSize: 14, fontVariant: ['tabular-nums'] },
});
