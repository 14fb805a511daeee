import { memo } from 'react';
import { StyleSheet, Text } from 'react-native';

import { formatVolumeMl } from '../i18n/format';
import { knownNumber } from '../lib/knownNumber';
import { useThemeColors } from '../ui/theme/themeStore';
import { fontFamily } from '../ui/theme/tokens';

/** The dot stays beside the first fact when the line breaks. */
const SEPARATOR = '\u00a0• ';

export interface PrintMetaProps {
  materialName?: string | null;
  /** Some services send it as a text. */
  volumeMl?: number | string | null;
}

/** What a print is made of, and how much of it. */
export const PrintMeta = memo(function PrintMeta({ materialName, volumeMl }: PrintMetaProps) {
  const { textSecondary } = useThemeColors();
  const volume = volumeMl == null || volumeMl === '' ? null : knownNumber(Number(volumeMl));
  const facts = [materialName, volume !== null && formatVolumeMl(volume)].filter(Boolean);
  return facts.length > 0 ? <Text style={[styles.text, { color: textSecondary }]}>{facts.join(SEPARATOR)}</Text> : null;
});

const styles = StyleSheet.create({ text: { fontFamily: fontFamily.regular, fontSize: 12, lineHeight: 18 } });
