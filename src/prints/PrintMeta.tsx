import { StyleSheet, Text, View } from 'react-native';

import { formatVolumeMl } from '../i18n/format';
import { knownNumber } from '../lib/knownNumber';
import { useThemeColors } from '../ui/theme/themeStore';
import { fontFamily } from '../ui/theme/tokens';

export interface PrintMetaProps {
  materialName?: string | null;
  /** Some services send it as a text. */
  volumeMl?: number | string | null;
}

/** What a print is made of, and how much of it. */
export function PrintMeta({ materialName, volumeMl }: PrintMetaProps) {
  const { textSecondary, textMuted } = useThemeColors();
  const volume = volumeMl == null || volumeMl === '' ? null : knownNumber(Number(volumeMl));
  const text = [styles.text, { color: textSecondary }];
  return (
    <View style={styles.line}>
      {materialName ? <Text style={text}>{materialName}</Text> : null}
      {materialName && volume !== null ? <View style={[styles.separator, { backgroundColor: textMuted }]} /> : null}
      {volume !== null ? <Text style={text}>{formatVolumeMl(volume)}</Text> : null}
    </View>
  );
}

const styles = StyleSheet.create({
  line: { flexDirection: 'row', flexWrap: 'wrap', alignItems: 'center', columnGap: 6 },
  text: { flexShrink: 1, fontFamily: fontFamily.regular, fontSize: 12, lineHeight: 18 },
  separator: { width: 3, height: 3, borderRadius: 1.5 },
});
