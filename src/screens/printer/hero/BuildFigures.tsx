import { memo } from 'react';
import { useTranslation } from 'react-i18next';
import { StyleSheet, View } from 'react-native';
import Animated, { type SharedValue } from 'react-native-reanimated';

import { formatInt, formatLayerThicknessMm } from '../../../i18n/format';
import { FittedText } from '../../../ui/FittedText';
import { Icon, VelmarinIcon } from '../../../ui/Icon';
import type { ThemeColors } from '../../../ui/theme/colors';
import { useThemeColors, useThemedStyles } from '../../../ui/theme/themeStore';
import { fontFamily } from '../../../ui/theme/tokens';
import { TimeRemaining, type TimeRemainingProps } from './TimeRemaining';
import { CHROME_SHIFT, useExpandChromeStyle } from './useExpandChromeStyle';

interface BuildFiguresProps extends LayerFiguresProps, TimeRemainingProps {
  expandProgress: SharedValue<number>;
}

/** What is left of the print, or its state, and its layers. */
export const BuildFigures = memo(function BuildFigures({
  printState,
  offlineCause,
  timeHours,
  timeMins,
  expandProgress,
  ...layers
}: BuildFiguresProps) {
  const style = useExpandChromeStyle(expandProgress, CHROME_SHIFT);
  return (
    <Animated.View style={[rowStyles.row, style]}>
      <TimeRemaining printState={printState} offlineCause={offlineCause} timeHours={timeHours} timeMins={timeMins} />
      <LayerFigures {...layers} />
    </Animated.View>
  );
});

interface LayerFiguresProps {
  /** Null before the print has begun. */
  currentLayer: number | null;
  totalLayers: number;
  layerThicknessMm: number | null;
}

function LayerFigures({ currentLayer, totalLayers, layerThicknessMm }: LayerFiguresProps) {
  useTranslation(); // numbers follow the language, too
  const { textFaint } = useThemeColors();
  const styles = useThemedStyles(createStyles);
  return (
    <View style={styles.layers}>
      {layerThicknessMm !== null && (
        <View style={styles.line}>
          <VelmarinIcon name={Icon.Layers} size={16} color={textFaint} />
          <FittedText style={styles.thickness}>{formatLayerThicknessMm(layerThicknessMm)}</FittedText>
        </View>
      )}
      <FittedText style={styles.count} testID="hero-layers">
        {layerCount(currentLayer, totalLayers)}
      </FittedText>
    </View>
  );
}

function layerCount(current: number | null, total: number): string {
  if (total === 0) return current ? formatInt(current) : '';
  return current === null ? formatInt(total) : `${formatInt(current)}/${formatInt(total)}`;
}

const rowStyles = StyleSheet.create({
  row: { flexDirection: 'row', flexWrap: 'wrap', alignItems: 'center', gap: 8 },
});

const createStyles = (colors: ThemeColors) =>
  StyleSheet.create({
    layers: { flexGrow: 1, flexShrink: 1, alignItems: 'flex-end', gap: 4 },
    line: { flexDirection: 'row', alignItems: 'center', gap: 2 },
    thickness: { flexShrink: 1, fontFamily: fontFamily.regular, fontSize: 14, color: colors.textFaint },
    count: { fontFamily: fontFamily.bold, fontSize: 14, fontVariant: ['tabular-nums'], color: colors.text },
  });
