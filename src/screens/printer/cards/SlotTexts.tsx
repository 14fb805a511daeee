/*
 * Holds the two text blocks that the slot cards share, so that a wide and a narrow card word a
 * slot alike. Both take the same display object and turn its colour roles into theme colours at
 * render time. The names say which slot it is and what is in it; the reading shows either a number
 * or a status, never both.
 */
import { StyleSheet, Text, View } from 'react-native';

import { useTranslation } from '../../../i18n/useTranslation';
import { lineLimit } from '../../../ui/largeFont';
import { useThemeColors } from '../../../ui/theme/themeStore';
import { cornerRadius, fontFamily } from '../../../ui/theme/tokens';
import { cardTextColor } from './demandColors';
import type { SlotDisplay } from './slotDisplay';
import { statusCardStyles } from './statusCardStyles';

/** Which slot it is, and what is in it. */
export function SlotNames({ display }: { display: SlotDisplay }) {
  const colors = useThemeColors();
  // Side and material may be null, and then their elements are left out, so that no empty badge or
  // gap remains.
  const { title, titleColor, side, material, materialColor } = display;
  return (
    <View style={styles.names}>
      <View style={styles.titleRow}>
        <Text numberOfLines={lineLimit(2)} style={[styles.title, { color: cardTextColor(colors, titleColor) }]}>
          {title}
        </Text>
        {side ? (
          <View style={[styles.side, { borderColor: colors.borderStrong }]}>
            <Text style={[styles.sideLetter, { color: colors.textSecondary }]}>{side}</Text>
          </View>
        ) : null}
      </View>
      {material ? (
        <Text
          numberOfLines={lineLimit(2)}
          style={[statusCardStyles.text, { color: cardTextColor(colors, materialColor) }]}
        >
          {material}
        </Text>
      ) : null}
    </View>
  );
}

/** The remaining volume, or what is wrong. */
export function Reading({ display }: { display: SlotDisplay }) {
  const { t } = useTranslation();
  const colors = useThemeColors();
  const { volume, volumeColor, status, statusColor } = display;
  // Compared with null and not by truth, so any text counts as a volume, the placeholder for an
  // unknown amount included. A volume wins over a status.
  if (volume !== null) {
    return (
      <View style={styles.reading}>
        <Text numberOfLines={1} style={[statusCardStyles.reading, { color: cardTextColor(colors, volumeColor) }]}>
          {volume}
        </Text>
        <Text style={[statusCardStyles.unit, { color: colors.textSecondary }]}>{t('units.ml')}</Text>
      </View>
    );
  }
  // With neither volume nor status nothing is drawn, as for a present slot whose display was made
  // with `showVolume` off.
  return status ? <Text style={[styles.status, { color: cardTextColor(colors, statusColor) }]}>{status}</Text> : null;
}

/**
 * The title may shrink and wrap, while the badge keeps its size beside it.
 */
const styles = StyleSheet.create({
  names: { gap: 4 },
  // on a narrow phone the side goes under the title, clear of the light in the corner
  titleRow: { flexDirection: 'row', flexWrap: 'wrap', alignItems: 'center', columnGap: 6, rowGap: 4 },
  title: { flexShrink: 1, fontFamily: fontFamily.medium, fontSize: 12, textTransform: 'uppercase' },
  side: { paddingHorizontal: 5, borderWidth: 1, borderRadius: cornerRadius.pill },
  sideLetter: { fontFamily: fontFamily.medium, fontSize: 11, textTransform: 'uppercase' },
  // the unit goes under a number that leaves it no room
  reading: { flexDirection: 'row', flexWrap: 'wrap', alignItems: 'baseline', columnGap: 4 },
  status: { fontFamily: fontFamily.medium, fontSize: 14 },
});
