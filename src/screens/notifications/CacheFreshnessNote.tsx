/*
 * Shows above a list that its refresh has failed, or else how old it is. The failure goes first
 * and carries the age as its message, so the two never stand side by side. The box for the failure
 * is exported, as the end of the event list needs it too.
 */
import { StyleSheet, Text, View } from 'react-native';

import { useTranslation } from '../../i18n/useTranslation';
import { timeAgo } from '../../notifications/eventTexts';
import { useAge } from '../../platform/clock';
import { InlineMessage } from '../../ui/InlineMessage';
import { useThemeColors } from '../../ui/theme/themeStore';
import { fontFamily } from '../../ui/theme/tokens';

/**
 * Compared with the result of useAge, which counts in minutes.
 */
const OLD_AFTER_MINUTES = 5;

interface CacheFreshnessNoteProps {
  /** When the list was last loaded; 0 for never. */
  updatedAt: number;
  refreshFailed: boolean;
  onRetry: () => void;
}

/** Says how old the list is, once that matters. */
export function CacheFreshnessNote({ updatedAt, refreshFailed, onRetry }: CacheFreshnessNoteProps) {
  const { t } = useTranslation();
  const { textSecondary } = useThemeColors();
  const age = useAge(updatedAt);
  // Without the first check a list that was never loaded would pass for one as old as 1970.
  const isOld = updatedAt > 0 && age >= OLD_AFTER_MINUTES;
  const lastUpdated = isOld ? t('notifications.lastUpdated', { timeAgo: timeAgo(age, t) }) : undefined;
  if (refreshFailed) {
    return (
      <View style={styles.failure}>
        <LoadFailure message={lastUpdated} onRetry={onRetry} testID="notifications-refresh-failed" />
      </View>
    );
  }
  // Also reached with a fresh list, which needs no words.
  if (!lastUpdated) return null;
  return (
    <Text style={[styles.note, { color: textSecondary }]} testID="notifications-last-updated">
      {lastUpdated}
    </Text>
  );
}

interface LoadFailureProps {
  /**
   * Left out while the list is fresh or was never loaded; the title then stands alone.
   */
  message?: string;
  onRetry: () => void;
  /**
   * The button's own id is made from it, by adding "-retry".
   */
  testID: string;
}

/** Stands above or below what could be loaded. */
export function LoadFailure({ message, onRetry, testID }: LoadFailureProps) {
  const { t } = useTranslation();
  return (
    <InlineMessage
      type="subtle"
      title={t('notifications.loadError')}
      message={message}
      actions={[{ label: t('notifications.retry'), onPress: onRetry, testID: `${testID}-retry` }]}
      testID={testID}
    />
  );
}

const styles = StyleSheet.create({
  failure: { paddingHorizontal: 20, paddingTop: 12 },
  note: { paddingHorizontal: 20, paddingTop: 12, fontFamily: fontFamily.regular, fontSize: 12, textAlign: 'center' },
});
