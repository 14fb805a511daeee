/*
 * Wraps the shared text field with an eye button that shows or hides what was typed, starting
 * hidden.
 */
import Eye from 'lucide-react-native/icons/eye';
import EyeOff from 'lucide-react-native/icons/eye-off';
import { useState } from 'react';

import { useTranslation } from '../../i18n/useTranslation';
import { useThemeColors } from '../../ui/theme/themeStore';
import { TextInputField, type TextInputFieldProps } from '../../ui/TextInputField';

/**
 * The caller's props come after the capitalisation and correction settings and can replace them,
 * but before `secureTextEntry` and the icon props, which they cannot.
 */
export function PasswordField(props: TextInputFieldProps) {
  const { t } = useTranslation();
  const colors = useThemeColors();
  const [isRevealed, setIsRevealed] = useState(false);
  // The icon shows what a press will do, not the present state.
  const RevealIcon = isRevealed ? EyeOff : Eye;
  const iconLook = { size: 24, color: colors.iconMuted, strokeWidth: 2 };

  return (
    <TextInputField
      autoCapitalize="none"
      autoCorrect={false}
      {...props}
      secureTextEntry={!isRevealed}
      rightIcon={<RevealIcon {...iconLook} />}
      onRightIconPress={() => setIsRevealed(!isRevealed)}
      rightIconAccessibilityLabel={t(isRevealed ? 'login.hidePassword' : 'login.showPassword')}
    />
  );
}
