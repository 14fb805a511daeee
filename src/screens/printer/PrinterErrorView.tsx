import { StyleSheet, Text, View } from 'react-native';

import { useTranslation } from '../../i18n/useTranslation';
import type { ThemeColors } from '../../ui/theme/colors';
import { useThemedStyles } from '../../ui/theme/themeStore';
import { cornerRadius, fontFamily } from '../../ui/theme/tokens';
import { Touchable } from '../../ui/Touchable';

export function PrinterErrorView({ onRetry }: { onRetry: () => void }) {
  const { t } = useTranslation();
  const styles = useThemedStyles(createStyles);
  return (
    <View style={styles.screen} testID="printer-error-view">
      <Text accessibilityRole="alert" style={styles.message}>
        {t('printerView.somethingWentWrong')}
      </Text>
      <Touchable
        accessibilityLabel={t('printerView.retry')}
        onPress={() => onRetry()}
        style={styles.button}
        testID="printer-error-retry"
      >
        <Text style={styles.label}>{t('printerView.retry')}</Text>
      </Touchable>
    </View>
  );
}

const createStyles = (colors: ThemeColors) =>
  StyleSheet.create({
    screen: {
      flex: 1,
      alignItems: 'center',
      justifyContent: 'center',
      gap: 12,
      padding: 20,
      backgroundColor: colors.background,
    },
    message: { color: colors.text, fontFamily: fontFamily.bold, fontSize: 16, textAlign: 'center' },
    button: {
      alignItems: 'center',
      justifyContent: 'center',
      minHeight: 48,
      paddingHorizontal: 24,
      borderRadius: cornerRadius.inner,
      backgroundColor: colors.accent,
    },
    label: { color: colors.onAccent, fontFamily: fontFamily.medium, fontSize: 16 },
  });
