/*
 * Sets the remaining time, or the state, and the layer figures side by side in a row that can
 * wrap. BuildFigures takes out the props for TimeRemaining by name and passes the rest on to
 * LayerFigures, with onMedia going to both. The expansion arrives as a shared value, so its
 * progress moves the row without new props.
 */
import { memo } from 'react';
import { StyleSheet, View } from 'react-native';
import Animated, { type SharedValue } from 'react-native-reanimated';

import { formatInt, formatLayerThicknessMm } from '../../../i18n/format';
import { useTranslation } from '../../../i18n/useTranslation';
import { MEDIA_FG, MEDIA_MUTED, MEDIA_TEXT_SHADOW } from '../../../printer/HeroCounter';
import { FittedText } from '../../../ui/FittedText';
import { Icon, VelmarinIcon } from '../../../ui/Icon';
import type { ThemeColors } from '../../../ui/theme/colors';
import { useThemeColors, useThemedStyles } from '../../../ui/theme/themeStore';
import { fontFamily } from '../../../ui/theme/tokens';
import { TimeRemaining, type TimeRemainingProps } from './TimeRemaining';
import { CHROME_SHIFT, useExpandChromeStyle } from './useExpandChromeStyle';

/**
 * A prop added to LayerFiguresProps reaches LayerFigures through the rest without further changes.
 * One added to TimeRemainingProps has to be picked out by name in BuildFigures, or it ends up
 * among the layers.
 */
interface BuildFiguresProps extends LayerFiguresProps, TimeRemainingProps {
  expandProgress: SharedValue<number>;
}

/** What is left of the print, or its state, and its layers. */
export const BuildFigures = memo(function BuildFigures({
  printState,
  offlineCause,
  timeHours,
  timeMins,
  onMedia = false,
  expandProgress,
  ...layers
}: BuildFiguresProps) {
  // The shift has the opposite sign to the one the meta rows use, so the two move in opposite
  // directions as the card expands.
  const style = useExpandChromeStyle(expandProgress, CHROME_SHIFT);
  return (
    <Animated.View style={[rowStyles.row, style]}>
      <TimeRemaining {...{ printState, offlineCause, timeHours, timeMins, onMedia }} />
      <LayerFigures {...layers} onMedia={onMedia} />
    </Animated.View>
  );
});

interface LayerFiguresProps {
  /** Null before the print has begun. */
  currentLayer: number | null;
  /**
   * With 0 the count shows the current layer alone.
   */
  totalLayers: number;
  /**
   * Null leaves out the whole line, its icon included.
   */
  layerThicknessMm: number | null;
  /**
   * Switches to the fixed media colours with a text shadow, in place of those of the theme.
   */
  onMedia?: boolean;
}

function LayerFigures({ currentLayer, totalLayers, layerThicknessMm, onMedia }: LayerFiguresProps) {
  useTranslation(); // numbers follow the language, too
  const { textFaint } = useThemeColors();
  const styles = useThemedStyles(createStyles);
  return (
    <View style={styles.layers}>
      {layerThicknessMm !== null && (
        <View style={styles.line}>
          <VelmarinIcon name={Icon.Layers} size={16} color={onMedia ? MEDIA_MUTED : textFaint} />
          <FittedText style={[styles.thickness, onMedia && styles.thicknessOnMedia]}>
            {formatLayerThicknessMm(layerThicknessMm)}
          </FittedText>
        </View>
      )}
      <FittedText style={[styles.count, onMedia && styles.countOnMedia]} testID="hero-layers">
        {layerCount(currentLayer, totalLayers)}
      </FittedText>
    </View>
  );
}

/**
 * Gives the count for each mix of known and missing figures. A current layer of 0 is blank without
 * a total, but reads 0/120 with one of 120.
 */
function layerCount(current: number | null, total: number): string {
  // Null and 0 both give an empty text here, while layer 7 gives 7.
  if (total === 0) return current ? formatInt(current) : '';
  // Before the start only the total stands there, such as 120; from then on it is 7/120.
  return current === null ? formatInt(total) : `${formatInt(current)}/${formatInt(total)}`;
}

/**
 * Kept apart from createStyles because nothing in it depends on the theme.
 */
const rowStyles = StyleSheet.create({
  row: { flexDirection: 'row', flexWrap: 'wrap', alignItems: 'center', gap: 8 },
});

/**
 * The OnMedia styles hold only what differs and come second in the style arrays, so their colour
 * wins over the base style.
 */
const createStyles = (colors: ThemeColors) =>
  StyleSheet.create({
    // a little smaller beside a long state, rather than on a line of their own
    layers: { flexGrow: 1, flexShrink: 1, flexBasis: 64, alignItems: 'flex-end', gap: 4 },
    line: { maxWidth: '100%', flexDirection: 'row', alignItems: 'center', gap: 2 },
    thickness: { flexShrink: 1, fontFamily: fontFamily.regular, fontSize: 14, color: colors.textFaint },
    thicknessOnMedia: { color: MEDIA_MUTED, ...MEDIA_TEXT_SHADOW },
    count: {
      maxWidth: '100%',
      fontFamily: fontFamily.bold,
      fontSize: 14,
      fontVariant: ['tabular-nums'],
      color: colors.text,
    },
    countOnMedia: { color: MEDIA_FG, ...MEDIA_TEXT_SHADOW },
  });
