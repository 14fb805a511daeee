/*
 * Shows the powder mass as a number and the fill level as a bar on one sensor card. The two are
 * separate inputs and neither is derived from the other here, so the caller has to keep them in
 * step.
 */
import { StyleSheet, Text } from 'react-native';

import { formatUpTo } from '../../i18n/format';
import { useTranslation } from '../../i18n/useTranslation';
import { useThemeColors } from '../../ui/theme/themeStore';
import { fontFamily } from '../../ui/theme/tokens';
import { HorizontalLevelBar } from './HorizontalLevelBar';
import { SensorCard } from './SensorCard';

interface HopperCardViewProps {
  /** In kilograms; null while it is not known. */
  massAmount: number | null;
  /** From 0 to 1. */
  fillFraction: number;
  materialName: string | null;
}

/** How much powder is left. */
export function HopperCardView({ massAmount, fillFraction, materialName }: HopperCardViewProps) {
  const { t } = useTranslation();
  const { text } = useThemeColors();
  // Only null counts as unknown: a mass of 0 is still shown as an amount.
  return (
    <SensorCard
      label={t('printerView.hopperLevel')}
      trailing={
        materialName && (
          <Text numberOfLines={1} style={[styles.material, { color: text }]}>
            {materialName}
          </Text>
        )
      }
      value={
        massAmount === null
          ? t('printerView.sensorValueUnknown')
          : t('printerView.hopperMass', { amount: formatUpTo(massAmount, 1) })
      }
      isKnown={massAmount !== null}
    >
      <HorizontalLevelBar fillFraction={fillFraction} />
    </SensorCard>
  );
}

/**
 * flexShrink lets a long name get narrower than its text, so that numberOfLines can cut it.
 */
const styles = StyleSheet.create({
  material: { flexShrink: 1, fontFamily: fontFamily.medium, fontSize: 14 },
});
