/*
 * Shows how a print has ended as a coloured dot with a label. PrintResultTag looks the result up
 * in a table, then translates the label and takes the colour from the theme. PrintOutcomeTag draws
 * any label and colour it is given, so it also serves outcomes that the table does not hold.
 */
import { memo } from 'react';
import { StyleSheet, Text, View } from 'react-native';

import { useTranslation } from '../i18n/useTranslation';
import type { PrintResult } from '../printer/model/normalizedStatus';
import { firstLine } from '../ui/largeFont';
import { StatusDot } from '../ui/StatusDot';
import { useThemeColors } from '../ui/theme/themeStore';
import { fontFamily } from '../ui/theme/tokens';

/**
 * Used for the label and for the box around the dot, so that both reckon with the same line when
 * the label wraps.
 */
const LINE_HEIGHT = 18;

/**
 * The entries hold keys, not finished values: `failed` leads to the translation of
 * 'queueSheet.resultFailed' and to `colors.dangerText`. `as const` keeps the keys literal, so that
 * they can be checked where they are used.
 */
const OUTCOMES = {
  successful: { label: 'queueSheet.resultSuccessful', color: 'positiveText' },
  completed: { label: 'queueSheet.resultCompleted', color: 'textMuted' },
  failed: { label: 'queueSheet.resultFailed', color: 'dangerText' },
  aborted: { label: 'queueSheet.resultAborted', color: 'warningText' },
} as const;

/** How a print has ended, in one word. */
export function PrintResultTag({ result }: { result: PrintResult | null | undefined }) {
  const { t } = useTranslation();
  const colors = useThemeColors();
  // Null, undefined and a result without an entry all end in no tag.
  const outcome = result && OUTCOMES[result];
  return outcome ? <PrintOutcomeTag label={t(outcome.label)} color={colors[outcome.color]} /> : null;
}

interface PrintOutcomeTagProps {
  label: string;
  /**
   * A finished colour, not a theme key. Only the dot takes it; the label keeps the theme's text
   * colour.
   */
  color: string;
  /** Among others that matter less. */
  isStrong?: boolean;
}

/** A dot and what it means. */
export const PrintOutcomeTag = memo(function PrintOutcomeTag({ label, color, isStrong }: PrintOutcomeTagProps) {
  const { text } = useThemeColors();
  return (
    <View style={styles.tag}>
      <View style={firstLine(LINE_HEIGHT)}>
        <StatusDot color={color} />
      </View>
      <Text style={[styles.label, isStrong && styles.strong, { color: text }]}>{label}</Text>
    </View>
  );
});

const styles = StyleSheet.create({
  tag: { flexDirection: 'row', alignSelf: 'flex-start', gap: 6, maxWidth: '100%' },
  label: { flexShrink: 1, fontFamily: fontFamily.regular, fontSize: 12, lineHeight: LINE_HEIGHT },
  strong: { fontFamily: fontFamily.bold },
});
