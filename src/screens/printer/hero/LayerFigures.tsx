/*
 * Shows the layer thickness beside an icon and, below it, the count of layers. The props are plain
 * numbers and a flag, so memo can skip renders in which none of them changed.
 */
import { memo } from 'react';
import { useTranslation } from 'react-i18next';
import { StyleSheet, View } from 'react-native';

import { formatInt, formatLayerThicknessMm } from '../../../i18n/format';
import { FittedText } from '../../../ui/FittedText';
import { Icon, VelmarinIcon } from '../../../ui/Icon';
import type { ThemeColors } from '../../../ui/theme/colors';
import { useThemeColors, useThemedStyles } from '../../../ui/theme/themeStore';
import { fontFamily } from '../../../ui/theme/tokens';

interface LayerFiguresProps {
  currentLayer: number;
  totalLayers: number;
  layerThicknessMm: number | null;
  isEmpty: boolean;
}

export const LayerFigures = memo(function LayerFigures({
  currentLayer,
  totalLayers,
  layerThicknessMm,
  isEmpty,
}: LayerFiguresProps) {
  const { t } = useTranslation();
  const { textFaint } = useThemeColors();
  const styles = useThemedStyles(createStyles);
  // A null thickness has two meanings: with isEmpty a dash with its unit holds the place,
  // otherwise the text stays empty. A known thickness is shown whatever isEmpty says.
  const noThickness = isEmpty ? t('units.valueWithMm', { value: '-' }) : '';
  return (
    <View style={styles.column}>
      <View style={styles.line}>
        <VelmarinIcon name={Icon.Layers} size={16} color={textFaint} />
        <FittedText style={styles.thickness}>
          {layerThicknessMm === null ? noThickness : formatLayerThicknessMm(layerThicknessMm)}
        </FittedText>
      </View>
      <FittedText style={styles.count} testID="hero-layers">
        {layerCount(currentLayer, totalLayers)}
      </FittedText>
    </View>
  );
});

/**
 * The total decides the form: 12 of 240 gives "12/240", and 0 of 240 gives "0/240". With a total
 * of 0 it is taken as unknown, so 12 stands alone, and 0 gives an empty text.
 */
function layerCount(current: number, total: number): string {
  if (total > 0) return `${formatInt(current)}/${formatInt(total)}`;
  return current > 0 ? formatInt(current) : '';
}

/**
 * Digits of equal width keep the count from shifting sideways as it goes up.
 */
const createStyles = (colors: ThemeColors) =>
  StyleSheet.create({
    column: { flexGrow: 1, flexShrink: 1, alignItems: 'flex-end', gap: 4 },
    line: { flexDirection: 'row', alignItems: 'center', gap: 2 },
    thickness: { flexShrink: 1, fontFamily: fontFamily.regular, fontSize: 14, color: colors.textFaint },
    count: { fontFamily: fontFamily.bold, fontSize: 14, fontVariant: ['tabular-nums'], color: colors.text },
  });
