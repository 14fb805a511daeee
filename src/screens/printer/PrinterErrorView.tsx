import { useState } from 'react';
import { useTranslation } from 'react-i18next';
import { ActivityIndicator, StyleSheet, Text, View } from 'react-native';

import type { ThemeColors } from '../../ui/theme/colors';
import { useThemeColors, useThemedStyles } from '../../ui/theme/themeStore';
import { cornerRadius, fontFamily } from '../../ui/theme/tokens';
import { Touchable } from '../../ui/Touchable';

export function PrinterErrorView({ onRetry }: { onRetry: () => unknown }) {
  const { t } = useTranslation();
  const colors = useThemeColors();
  const styles = useThemedStyles(createStyles);
  const [attempts, setAttempts] = useState(0);

  async function retry() {
    setAttempts((count) => count + 1);
    await Promise.allSettled([onRetry()]);
    setAttempts((count) => count - 1);
  }

  return (
    <View style={styles.screen} testID="printer-error-view">
      <Text accessibilityRole="alert" style={styles.message}>
        {t('printerView.somethingWentWrong')}
      </Text>
      <Touchable
        accessibilityLabel={t('printerView.retry')}
        aria-busy={attempts > 0}
        onPress={() => void retry()}
        style={styles.button}
        testID="printer-error-retry"
      >
        <Text style={[styles.label, attempts > 0 && styles.hidden]}>{t('printerView.retry')}</Text>
        {attempts > 0 && <ActivityIndicator color={colors.onAccent} size="small" style={styles.spinner} />}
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
    message: { color: colors.text, fontFamily: fontFamily.medium, fontSize: 16, fontWeight: '600', textAlign: 'center' },
    button: {
      alignItems: 'center',
      justifyContent: 'center',
      minHeight: 48,
      paddingHorizontal: 24,
      borderRadius: cornerRadius.inner,
      backgroundColor: colors.accent,
    },
    label: { color: colors.onAccent, fontFamily: fontFamily.medium, fontSize: 16 },
    hidden: { opacity: 0 },
    spinner: { position: 'absolute' },
  });
