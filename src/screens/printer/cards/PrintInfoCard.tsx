/*
 * Stacks an optional vote, the print's name, two facts and optional controls into one card. The
 * vote and the controls come in as ready nodes, so this card knows nothing of the print's state,
 * and each brings its separator only when it is there.
 */
import type { ReactNode } from 'react';
import { StyleSheet } from 'react-native';

import { formatDuration, formatVolumeMl } from '../../../i18n/format';
import { useTranslation } from '../../../i18n/useTranslation';
import { Icon, VelmarinIcon } from '../../../ui/Icon';
import { useThemeColors } from '../../../ui/theme/themeStore';
import { Touchable } from '../../../ui/Touchable';
import { DetailItem } from '../../../prints/DetailItem';
import { CardFrame, PrintCardSeparator } from '../../../prints/CardFrame';
import { PrintName } from '../../../prints/PrintName';

interface PrintInfoCardProps {
  /** Stands in for a missing name. */
  title?: string;
  /**
   * An empty name counts as missing, so the title takes its place.
   */
  printName?: string;
  /**
   * Null or undefined shows as '--', while 0 is formatted as an amount.
   */
  quantityMl?: number | null;
  /** Estimated or elapsed, as the caller chooses. */
  totalDurationMs?: number | null;
  vote?: ReactNode;
  controls?: ReactNode;
  /**
   * Makes the header pressable and adds its chevron; without it the header is disabled and looks
   * like plain text.
   */
  onJobDetailsPress?: () => void;
}

/** One print: the running or finished one, or one that is about to start. */
export function PrintInfoCard({
  title = '',
  printName,
  quantityMl,
  totalDurationMs,
  vote,
  controls,
  onJobDetailsPress,
}: PrintInfoCardProps) {
  // Duration goes to its formatter unchecked, since that handles missing values itself, unlike the
  // volume.
  const { t } = useTranslation();
  const colors = useThemeColors();
  return (
    <CardFrame testID="print-info-card">
      {vote}
      {vote ? <PrintCardSeparator /> : null}
      <Touchable
        disabled={!onJobDetailsPress}
        onPress={onJobDetailsPress}
        style={styles.header}
        testID="print-info-header"
      >
        <PrintName name={printName || title} />
        {onJobDetailsPress ? <VelmarinIcon name={Icon.ChevronRight} size={24} color={colors.iconMuted} /> : null}
      </Touchable>
      <DetailItem
        icon={Icon.Drops}
        label={t('printInfo.totalMaterial')}
        value={quantityMl == null ? '--' : formatVolumeMl(quantityMl)}
      />
      <DetailItem icon={Icon.ClockNine} label={t('printInfo.totalDuration')} value={formatDuration(totalDurationMs)} />
      {controls ? <PrintCardSeparator /> : null}
      {controls}
    </CardFrame>
  );
}

const styles = StyleSheet.create({
  header: { flexDirection: 'row', alignItems: 'center', gap: 8 },
});
