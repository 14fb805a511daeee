/*
 * Lays out the card from ready-made texts and colors and leaves press handling to the shell, so
 * that the loading and the known state share one layout.
 */
import { Text } from 'react-native';

import { useTranslation } from '../../../i18n/useTranslation';
import type { Demand } from './demandColors';
import { StatusCardShell } from './StatusCardShell';
import { HEADER_MAX_FONT_SCALE, statusCardStyles } from './statusCardStyles';

interface BuildPlatformCardViewProps {
  label: string;
  dotColor: string;
  headerColor: string;
  textColor: string;
  demand: Demand;
  /**
   * Left out while the platform cannot be answered for, as during loading.
   */
  onPress?: () => void;
  pending: boolean;
}

export function BuildPlatformCardView({
  label,
  dotColor,
  headerColor,
  textColor,
  demand,
  onPress,
  pending,
}: BuildPlatformCardViewProps) {
  const { t } = useTranslation();
  // Used twice: as the visible heading and, joined with the label, as the one text that a screen
  // reader gets for the card.
  const header = t('printerView.buildPlatform');
  return (
    <StatusCardShell
      dotColor={dotColor}
      demand={demand}
      onPress={onPress}
      pending={pending}
      accessibilityLabel={`${header}, ${label}`}
      testID="confirm-build-platform"
    >
      <Text maxFontSizeMultiplier={HEADER_MAX_FONT_SCALE} style={[statusCardStyles.header, { color: headerColor }]}>
        {header}
      </Text>
      <Text style={[statusCardStyles.text, { color: textColor }]}>{label}</Text>
    </StatusCardShell>
  );
}
