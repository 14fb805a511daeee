/*
 * Draws the button that starts a job and shows in place whether a start is possible or already
 * under way. The parent owns both flags: `disabled` changes the colours, while `pending` swaps the
 * icon and label for a spinner. Either flag blocks the press, so a second tap cannot send another
 * start once the parent has set `pending`.
 */
import Play from 'lucide-react-native/icons/play';
import { StyleSheet, Text, View } from 'react-native';

import { useTranslation } from '../i18n/useTranslation';
import type { ThemeColors } from '../ui/theme/colors';
import { useThemeColors, useThemedStyles } from '../ui/theme/themeStore';
import { cornerRadius, fontFamily } from '../ui/theme/tokens';
import { Touchable } from '../ui/Touchable';
import { Spinner } from '../ui/Spinner';

interface StartJobButtonProps {
  onPress?: () => void;
  disabled?: boolean;
  /** A start is on its way to the printer. */
  pending?: boolean;
  testID?: string;
}

/**
 * The accessibility label stays the same while pending, so a screen reader still has a name for
 * the button when the visible text has given way to the spinner; `aria-busy` tells it about the
 * wait.
 */
export function StartJobButton({ onPress, disabled = false, pending = false, testID }: StartJobButtonProps) {
  const { t } = useTranslation();
  const colors = useThemeColors();
  const styles = useThemedStyles(createStyles);
  // Depends on `disabled` alone: a pending button keeps its enabled colours. The content takes the
  // background colour because the enabled button is filled with the text colour.
  const color = disabled ? colors.textMuted : colors.background;
  const iconLook = { size: 16, strokeWidth: 2, color, fill: color };

  return (
    <View style={styles.frame}>
      <Touchable
        effect="acts"
        accessibilityLabel={t('printerView.startJob')}
        aria-busy={pending}
        disabled={disabled || pending}
        onPress={onPress}
        style={[styles.button, disabled && styles.disabled]}
        testID={testID}
      >
        {pending ? (
          <Spinner size="small" color={color} />
        ) : (
          <>
            <Play {...iconLook} />
            <Text style={[styles.label, { color }]}>{t('printerView.startJob')}</Text>
          </>
        )}
      </Touchable>
    </View>
  );
}

const createStyles = (colors: ThemeColors) =>
  StyleSheet.create({
    frame: {
      padding: 2,
      borderWidth: 1,
      borderColor: colors.border,
      borderRadius: cornerRadius.inner,
      backgroundColor: colors.card,
    },
    button: {
      minHeight: 48,
      flexDirection: 'row',
      alignItems: 'center',
      justifyContent: 'center',
      gap: 8,
      paddingHorizontal: 12,
      borderWidth: 1,
      borderColor: colors.borderStrong,
      borderRadius: 9,
      backgroundColor: colors.text,
    },
    disabled: { borderColor: colors.border, backgroundColor: colors.card },
    label: { flexShrink: 1, fontFamily: fontFamily.medium, fontSize: 14 },
  });
