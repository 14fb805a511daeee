import { StyleSheet, Text, View } from 'react-native';

import { useTranslation } from '../../i18n/useTranslation';
import type { StatusLabel } from '../../printer/model/normalizedStatus';
import { type ShownStatus, statusLook } from '../../printer/statusLook';
import { FittedText } from '../../ui/FittedText';
import { firstLine, fontScaleUpTo } from '../../ui/largeFont';
import { StatusDot } from '../../ui/StatusDot';
import type { ThemeColors } from '../../ui/theme/colors';
import { useThemeColors, useThemedStyles } from '../../ui/theme/themeStore';
import { fontFamily } from '../../ui/theme/tokens';

export interface PrinterLabelProps extends Omit<ShownStatus, 'labelKey'> {
  name: string;
  statusLabel: StatusLabel;
  modelName: string | null;
  /** Nothing has been heard of the printer yet. */
  isLoading?: boolean;
  /** How old the status is, when it may no longer be true. Stands in the place of the model's name. */
  age?: string | null;
}

/** The bar keeps its height in a large font, so its texts grow only as far as it can hold them. */
const MAX_FONT_SCALE = 1.3;
const STATUS_LINE_H = 16;

export function PrinterLabel({ name, modelName, age = null, ...status }: PrinterLabelProps) {
  const styles = useThemedStyles(createStyles);
  const { text, color } = useStatusLook({ ...status, age });
  const detail = age ?? modelName;
  const lineHeight = STATUS_LINE_H * fontScaleUpTo(MAX_FONT_SCALE);
  return (
    <View style={styles.label}>
      <Text maxFontSizeMultiplier={MAX_FONT_SCALE} numberOfLines={1} style={styles.name}>
        {name}
      </Text>
      <View style={[styles.statusRow, { maxHeight: 2 * lineHeight }]}>
        <View style={styles.status}>
          <View style={firstLine(STATUS_LINE_H, MAX_FONT_SCALE)}>
            <StatusDot color={color} />
          </View>
          <FittedText
            accessibilityLiveRegion="polite"
            maxFontSizeMultiplier={MAX_FONT_SCALE}
            lines={2}
            // the bar also holds its buttons, and half a state could be taken for another one
            minimumScale={0.5}
            style={[styles.statusText, { color }]}
            testID="printer-status"
          >
            {text}
          </FittedText>
        </View>
        {detail && (
          <View style={[styles.detail, { height: lineHeight }, !age && { marginBottom: -lineHeight }]}>
            <View style={styles.separator} />
            {age ? <Detail text={age} testID="printer-status-age" /> : <ModelName name={detail} />}
          </View>
        )}
      </View>
    </View>
  );
}

/**
 * Nearly every model's name begins with the brand. Where that finds no room, it is left in a line out of sight. The rest
 * is whole or not there: the half of a name can be another model's.
 */
function ModelName({ name }: { name: string }) {
  const styles = useThemedStyles(createStyles);
  const [, brand, model] = /^(Tavo) (.+)$/.exec(name) ?? [];
  if (!brand || !model) return <Detail text={name} />;
  return (
    <View style={styles.modelRoom}>
      <View aria-hidden importantForAccessibility="no-hide-descendants" style={styles.ruler}>
        <Detail text={model} />
      </View>
      <View style={styles.model}>
        <Detail text={brand} />
        <Detail text={model} />
      </View>
    </View>
  );
}

function Detail({ text, testID }: { text: string; testID?: string }) {
  const styles = useThemedStyles(createStyles);
  return (
    <Text maxFontSizeMultiplier={MAX_FONT_SCALE} numberOfLines={1} style={styles.detailText} testID={testID}>
      {text}
    </Text>
  );
}

type Status = Omit<PrinterLabelProps, 'name' | 'modelName'>;

/** What may no longer be true has no colour. */
function useStatusLook({ isLoading = false, age, statusLabel, ...status }: Status) {
  const { t } = useTranslation();
  const colors = useThemeColors();
  const look = statusLook({ ...status, labelKey: statusLabel }, colors, t);
  if (isLoading) return { text: t('printerView.loading'), color: colors.textMuted };
  return age ? { ...look, color: colors.textMuted } : look;
}

const smallCaps = {
  fontFamily: fontFamily.medium,
  fontSize: 12,
  lineHeight: STATUS_LINE_H,
  letterSpacing: 0.2,
  textTransform: 'uppercase',
} as const;

const createStyles = (colors: ThemeColors) =>
  StyleSheet.create({
    label: { flex: 1, minWidth: 0, gap: 2 },
    name: { color: colors.text, fontFamily: fontFamily.medium, fontSize: 14, letterSpacing: 0.2 },
    // What finds no room beside the status wraps into a line of its own. For the model's name that has no height, and is
    // cut off; an age takes the second line, if the status has left it free.
    statusRow: { flexDirection: 'row', flexWrap: 'wrap', alignItems: 'flex-start', columnGap: 4, overflow: 'hidden' },
    status: { maxWidth: '100%', flexDirection: 'row', gap: 4 },
    // two lines are all that the bar can hold
    statusText: { ...smallCaps, flexShrink: 1, maxHeight: 2 * STATUS_LINE_H + 2 },
    detail: { flexGrow: 1, flexDirection: 'row', alignItems: 'center', gap: 4 },
    separator: { width: 4, height: 4, borderRadius: 2, backgroundColor: colors.textMuted },
    detailText: { ...smallCaps, flexShrink: 0, color: colors.textSecondary },
    modelRoom: { flexGrow: 1, height: '100%' },
    ruler: { flexDirection: 'row', opacity: 0 },
    // the last line is the one that is seen
    model: {
      ...StyleSheet.absoluteFill,
      flexDirection: 'row',
      flexWrap: 'wrap',
      alignContent: 'flex-end',
      columnGap: 3,
      overflow: 'hidden',
    },
  });
