import { StyleSheet, View } from 'react-native';

import { useTranslation } from '../../i18n/useTranslation';
import { EmptyState } from '../../ui/EmptyState';
import { FailedState } from '../../ui/FailedState';
import { useThemeColors } from '../../ui/theme/themeStore';

/** The printers are not known. Without another try to offer, they come as soon as there is a network. */
export function PrinterErrorView({ onRetry }: { onRetry?: () => void }) {
  const { t } = useTranslation();
  const { background } = useThemeColors();
  return (
    <View style={[styles.screen, { backgroundColor: background }]} testID="printer-error-view">
      {onRetry ? (
        <FailedState onRetry={onRetry} name="printer-error" />
      ) : (
        <EmptyState title={t('toasts.noInternet')} testID="printer-waiting" />
      )}
    </View>
  );
}

const styles = StyleSheet.create({ screen: { flex: 1, justifyContent: 'center' } });
