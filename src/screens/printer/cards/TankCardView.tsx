/*
 * Turns the state of the tank into the words and colours of its card. One table gives each variant
 * its colour roles and its line, and both the card and the spoken text read from it, so they
 * cannot drift apart. The frame, the light and the press belong to the shell around it. The caller
 * has already chosen the variant; this code judges no sensor value itself.
 */
import type { TFunction } from 'i18next';
import { Text, View } from 'react-native';

import { formatDecimal } from '../../../i18n/format';
import { useTranslation } from '../../../i18n/useTranslation';
import { FittedText } from '../../../ui/FittedText';
import { lineLimit } from '../../../ui/largeFont';
import { useThemeColors } from '../../../ui/theme/themeStore';
import { cardTextColor } from './demandColors';
import { StatusCardShell } from './StatusCardShell';
import { HEADER_MAX_FONT_SCALE, statusCardStyles } from './statusCardStyles';
import type { TankCardVariant } from '../../../printer/parts/tankCardVariant';

interface TankCardViewProps {
  variant: TankCardVariant | 'loading';
  tankTypeName?: string | null;
  targetTempC?: number | null;
  onPress?: () => void;
  pending: boolean;
}

/**
 * These name roles and not colours, so the table can stand outside the components and still follow
 * the theme.
 */
const PLAIN = { dot: 'textSecondary', header: 'textSecondary', text: 'text', demand: null } as const;
const DANGER = { dot: 'danger', header: 'danger', text: 'danger', demand: 'danger' } as const;

/**
 * Keys after the spread replace those of the base look. A `line` of null marks the one state with
 * nothing to report, `present`, where the target temperature takes the place of the line.
 */
const LOOKS = {
  present: { ...PLAIN, dot: 'positive', line: null },
  needs_confirmation: { ...PLAIN, demand: 'warning', line: 'printerView.tankConfirmMixer' },
  mismatch: { ...DANGER, line: 'printerView.tankMismatch' },
  mixer_missing: { ...DANGER, line: 'printerView.tankMixerMissing' },
  unlatched: { ...DANGER, line: 'printerView.tankUnlatched' },
  incompatible: { ...DANGER, line: 'printerView.tankIncompatible' },
  missing: { ...PLAIN, header: 'textMuted', text: 'textMuted', line: 'printerView.tankMissing' },
  unknown: { ...PLAIN, line: 'printerView.sensorValueUnknown' },
  loading: { ...PLAIN, dot: 's8', line: 'printerView.loading' },
} as const;

/** Says of the tank what its card says. */
export function tankText(variant: TankCardVariant, tankTypeName: string | null | undefined, t: TFunction): string {
  // The line wins over the type name. Only a present tank is told by its type, or by a general
  // text when the type is null or undefined.
  const { line } = LOOKS[variant];
  return line ? t(line) : (tankTypeName ?? t('printerView.chamberPresent'));
}

export function TankCardView({ variant, tankTypeName, targetTempC, onPress, pending }: TankCardViewProps) {
  const { t } = useTranslation();
  const colors = useThemeColors();
  const look = LOOKS[variant];
  const color = cardTextColor(colors, look.text);
  // False while loading, because `tankText` has no such variant; the label's filter then drops it.
  const said = variant !== 'loading' && tankText(variant, tankTypeName, t);
  // The label ends with this question. In `needs_confirmation` the card's own line is the same
  // text, so the label leaves `said` out and the question is heard once.
  const question = t('printerView.tankConfirmMixer');
  // Follows the same rule as the drawn temperature: only without a line, and only with a value. A
  // target of 0 still counts as a value.
  const temperature =
    look.line === null && targetTempC != null && `${formatDecimal(targetTempC, 1)} ${t('units.celsius')}`;

  return (
    <StatusCardShell
      dotColor={colors[look.dot]}
      demand={look.demand}
      onPress={onPress}
      pending={pending}
      accessibilityLabel={[t('printerView.tank'), said !== question && said, temperature, question]
        .filter(Boolean)
        .join(', ')}
      testID="confirm-tank-mixer"
    >
      <Text
        maxFontSizeMultiplier={HEADER_MAX_FONT_SCALE}
        style={[statusCardStyles.header, { color: cardTextColor(colors, look.header) }]}
      >
        {t('printerView.tank')}
      </Text>
      <View>
        {tankTypeName ? (
          <Text numberOfLines={lineLimit(1)} style={[statusCardStyles.text, { color }]}>
            {tankTypeName}
          </Text>
        ) : null}
        {look.line ? (
          <Text style={[statusCardStyles.text, { color }]}>{t(look.line)}</Text>
        ) : (
          <TargetTemperature celsius={targetTempC} color={color} />
        )}
      </View>
    </StatusCardShell>
  );
}

/**
 * Number and unit are nested in one text, so they are fitted to the width together.
 */
function TargetTemperature({ celsius, color }: { celsius: number | null | undefined; color: string }) {
  const { t } = useTranslation();
  const colors = useThemeColors();
  // The loose comparison covers both null and undefined, and lets 0 through.
  if (celsius == null) return null;
  return (
    <FittedText style={[statusCardStyles.reading, { color }]}>
      {formatDecimal(celsius, 1)}
      <Text style={[statusCardStyles.unit, { color: colors.textSecondary }]}> {t('units.celsius')}</Text>
    </FittedText>
  );
}
