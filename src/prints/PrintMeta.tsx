import { memo } from 'react';
import { StyleSheet, Text, View } from 'react-native';

import { formatVolumeMl } from '../i18n/format';
import { knownNumber } from '../lib/knownNumber';
import { fontScaleUpTo } from '../ui/largeFont';
import { useThemeColors } from '../ui/theme/themeStore';
import { fontFamily } from '../ui/theme/tokens';

const SEPARATOR_WIDTH = 5;

export interface PrintMetaProps {
  materialName?: string | null;
  /** Some services send it as a text. */
  volumeMl?: number | string | null;
}

/**
 * What a print is made of, and how much of it. Where the amount finds no room beside the material, it begins the next
 * line, and its separator is cut off.
 */
export const PrintMeta = memo(function PrintMeta({ materialName, volumeMl }: PrintMetaProps) {
  const { textSecondary } = useThemeColors();
  const ml = volumeMl == null || volumeMl === '' ? null : knownNumber(Number(volumeMl));
  const volume = ml === null ? null : formatVolumeMl(ml);
  const style = [styles.text, { color: textSecondary }];
  if (!materialName || !volume)
    return materialName || volume ? <Text style={style}>{materialName || volume}</Text> : null;
  return (
    <View style={styles.line}>
      <Text style={style}>{materialName}</Text>
      <Text style={[style, { marginLeft: -SEPARATOR_WIDTH * fontScaleUpTo(Infinity) }]}>{`•\u00a0${volume}`}</Text>
    </View>
  );
});

const styles = StyleSheet.create({
  line: { flexDirection: 'row', flexWrap: 'wrap', columnGap: SEPARATOR_WIDTH + 4, overflow: 'hidden' },
  text: { flexShrink: 1, fontFamily: fontFamily.regular, fontSize: 12, lineHeight: 18 },
});
