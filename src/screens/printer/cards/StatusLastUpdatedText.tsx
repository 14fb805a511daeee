/*
 * Shows the age of the printer's status as a line of small text. The outer component reads the
 * model and the inner one takes only a date and a test id, so it depends on nothing else of the
 * printer.
 */
import { StyleSheet, Text } from 'react-native';

import { useTranslation } from '../../../i18n/useTranslation';
import { useAge } from '../../../platform/clock';
import { usePrinterModel } from '../../../printer/model/PrinterModelProvider';
import { formatTimeAgo } from '../../../printer/printerTexts';
import { useThemeColors } from '../../../ui/theme/themeStore';
import { fontFamily } from '../../../ui/theme/tokens';

/** Tells how old the shown status is. */
export function StatusLastUpdatedText() {
  const { lastUpdatedAt, source, liveness } = usePrinterModel();
  // The id carries the source and liveness of the status, which the visible text does not tell.
  const testID = `status-last-updated-${source}-${liveness}`;
  return <StatusLastUpdatedTextView statusUpdatedAt={lastUpdatedAt} testID={testID} />;
}

interface ViewProps {
  statusUpdatedAt: Date | null;
  testID: string;
}

function StatusLastUpdatedTextView({ statusUpdatedAt, testID }: ViewProps) {
  const { t } = useTranslation();
  const colors = useThemeColors();
  const age = useAge(statusUpdatedAt);
  // Without an age the line is left out altogether.
  if (age === null) return null;
  return (
    <Text style={[styles.line, { color: colors.textSecondary }]} testID={testID}>
      {t('printerView.lastUpdated', { timeAgo: formatTimeAgo(age, t) })}
    </Text>
  );
}

const styles = StyleSheet.create({
  line: { marginTop: 4, fontFamily: fontFamily.regular, fontSize: 12, textAlign: 'center' },
});
