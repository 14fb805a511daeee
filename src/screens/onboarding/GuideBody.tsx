import { useMemo } from 'react';
import { StyleSheet, Text } from 'react-native';

import { markedRuns } from '../../i18n/markedRuns';
import type { ThemeColors } from '../../ui/theme/colors';
import { useThemedStyles } from '../../ui/theme/themeStore';
import { fontFamily } from '../../ui/theme/tokens';

/** The text of a step, with the numbers of its drawing in the accent colour. */
export function GuideBody({ text }: { text: string }) {
  const styles = useThemedStyles(createStyles);
  // A number does not stand alone at the end of a line.
  const runs = useMemo(() => markedRuns(text.replaceAll('</n> ', '</n>\u00a0')), [text]);
  return (
    <Text style={styles.body}>
      {runs.map((run, index) => (
        <Text key={index} style={run.isMarked && styles.marked}>
          {run.text}
        </Text>
      ))}
    </Text>
  );
}

const createStyles = (colors: ThemeColors) =>
  StyleSheet.create({
    body: { fontFamily: fontFamily.regular, fontSize: 14, lineHeight: 21, color: colors.textSecondary },
    marked: { color: colors.accent },
  });
