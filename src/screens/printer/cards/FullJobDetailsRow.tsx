/*
 * Draws a bordered row with a label and a chevron that passes its press on to the caller.
 */
import { StyleSheet, Text } from 'react-native';

import { useTranslation } from '../../../i18n/useTranslation';
import { Icon, VelmarinIcon } from '../../../ui/Icon';
import type { ThemeColors } from '../../../ui/theme/colors';
import { useThemeColors, useThemedStyles } from '../../../ui/theme/themeStore';
import { cornerRadius, fontFamily } from '../../../ui/theme/tokens';
import { Touchable } from '../../../ui/Touchable';

/**
 * Has no disabled state: a caller without a place to go leaves the whole row out, as the
 * next-in-queue card does.
 */
export function FullJobDetailsRow({ onPress }: { onPress: () => void }) {
  const { t } = useTranslation();
  const colors = useThemeColors();
  const styles = useThemedStyles(createStyles);
  return (
    <Touchable onPress={onPress} style={styles.button} testID="full-job-details">
      <Text style={styles.label}>{t('jobDetail.fullJobDetails')}</Text>
      <VelmarinIcon name={Icon.ChevronRight} size={20} color={colors.textSecondary} />
    </Touchable>
  );
}

/**
 * The height is a minimum and the label may shrink, so a long translation or a large font wraps
 * and makes the row taller instead of pushing the chevron out.
 */
const createStyles = (colors: ThemeColors) =>
  StyleSheet.create({
    button: {
      minHeight: 40,
      flexDirection: 'row',
      alignItems: 'center',
      justifyContent: 'space-between',
      gap: 8,
      paddingHorizontal: 12,
      borderWidth: 1,
      borderColor: colors.borderStrong,
      borderRadius: cornerRadius.inner,
      backgroundColor: colors.s3,
    },
    label: { flexShrink: 1, fontFamily: fontFamily.regular, fontSize: 14, color: colors.text },
  });
