/*
 * Draws the strip with a back button that stands above a sign-in form, and passes a press on to
 * the caller. It keeps no state: the caller decides when going back is allowed.
 */
import { StyleSheet, View } from 'react-native';

import { useTranslation } from '../../i18n/useTranslation';
import { Icon, VelmarinIcon } from '../../ui/Icon';
import type { ThemeColors } from '../../ui/theme/colors';
import { useThemeColors, useThemedStyles } from '../../ui/theme/themeStore';
import { cornerRadius } from '../../ui/theme/tokens';
import { Touchable } from '../../ui/Touchable';

interface AuthHeaderProps {
  onBack: () => void;
  /**
   * Blocks the press and also dims the arrow. LoginScreen sets it while a sign-in is pending.
   */
  disabled?: boolean;
  testID?: string;
}

export function AuthHeader({ onBack, disabled = false, testID }: AuthHeaderProps) {
  const { t } = useTranslation();
  const colors = useThemeColors();
  const styles = useThemedStyles(createStyles);
  return (
    <View style={styles.strip}>
      <Touchable
        accessibilityLabel={t('login.back')}
        disabled={disabled}
        effect="steps"
        onPress={onBack}
        style={styles.button}
        testID={testID}
      >
        <VelmarinIcon name={Icon.ArrowLeft} size={24} color={disabled ? colors.s9 : colors.text} />
      </Touchable>
    </View>
  );
}

/**
 * Takes the colours as an argument so that the styles can follow the theme. The 48-wide button
 * less its two 1-wide borders leaves 46, so the 24-wide arrow has 11 on either side.
 */
const createStyles = (colors: ThemeColors) =>
  StyleSheet.create({
    strip: { flexDirection: 'row', paddingTop: 8, paddingHorizontal: 20 },
    button: {
      width: 48,
      height: 48,
      alignItems: 'center',
      justifyContent: 'center',
      borderRadius: cornerRadius.pill,
      borderWidth: 1,
      borderColor: colors.s3,
      backgroundColor: colors.s1,
    },
  });
