/*
 * Explains the camera request on a screen of its own and offers three ways on: let the system ask,
 * type the code instead, or close. It holds no state and moves nowhere by itself; each press goes
 * to a callback. QRPairingScreen shows it while the access is 'undecided' and replaces it once
 * that value changes.
 */
import { StyleSheet, Text, View } from 'react-native';
import { useSafeAreaInsets } from 'react-native-safe-area-context';

import { useTranslation } from '../../i18n/useTranslation';
import { Icon, VelmarinIcon } from '../../ui/Icon';
import { useScreenHeading } from '../../ui/page/useScreenHeading';
import type { ThemeColors } from '../../ui/theme/colors';
import { useThemeColors, useThemedStyles } from '../../ui/theme/themeStore';
import { cornerRadius, fontFamily } from '../../ui/theme/tokens';
import { Touchable } from '../../ui/Touchable';
import { TABLET_CONTENT_MAX_WIDTH } from '../../ui/useFormFactor';

interface RequestCameraAccessProps {
  /**
   * The result is not read here; the answer reaches the screen through the parent's access value,
   * so the promise may resolve to anything.
   */
  requestPermission: () => Promise<unknown>;
  onEnterCode: () => void;
  onClose: () => void;
}

/** Says for what the camera is wanted, before the system asks. */
export function RequestCameraAccess({ requestPermission, onEnterCode, onClose }: RequestCameraAccessProps) {
  const { t } = useTranslation();
  const insets = useSafeAreaInsets();
  const colors = useThemeColors();
  const styles = useThemedStyles(createStyles);
  const title = t('qrPairing.cameraPermissionTitle');
  // The same string goes to the heading hook and to the text, so the two cannot differ.
  const heading = useScreenHeading<Text>(title);
  // The close button is taken out of the layout, so the centred text ignores it and the top inset
  // has to be added by hand.
  return (
    <View style={styles.screen} testID="camera-permission">
      <Text ref={heading} accessibilityRole="header" style={styles.title}>
        {title}
      </Text>
      <Text style={styles.body}>{t('qrPairing.cameraPermissionBody')}</Text>
      <Touchable
        accessibilityLabel={t('qrPairing.continue')}
        effect="acts"
        onPress={() => void requestPermission()}
        pressedOpacity={0.85}
        style={[styles.button, styles.primary]}
        testID="camera-permission-continue"
      >
        <Text style={[styles.label, styles.primaryLabel]}>{t('qrPairing.continue')}</Text>
      </Touchable>
      <Touchable
        accessibilityLabel={t('qrPairing.enterCode')}
        onPress={onEnterCode}
        style={styles.button}
        testID="camera-permission-enter-code"
      >
        <Text style={styles.label}>{t('qrPairing.enterCode')}</Text>
      </Touchable>
      <Touchable
        accessibilityLabel={t('qrPairing.close')}
        hitSlop={{ top: 6, right: 6, bottom: 6, left: 6 }}
        onPress={onClose}
        pressedOpacity={0.8}
        style={[styles.closeButton, { top: insets.top + 8 }]}
        testID="camera-permission-close"
      >
        <VelmarinIcon name={Icon.Close} size={20} color={colors.text} />
      </Touchable>
    </View>
  );
}

/**
 * The close button is 36 wide and its hitSlop adds 6 on either side, which makes 48, the least
 * height of the other buttons; change the two numbers together. Those buttons have a minimum
 * height and not a fixed one, so large type can stretch them. In a window 360 wide the padding
 * leaves them 280, unless the tablet maximum is lower.
 */
const createStyles = (colors: ThemeColors) =>
  StyleSheet.create({
    screen: {
      flex: 1,
      alignItems: 'center',
      justifyContent: 'center',
      gap: 12,
      paddingHorizontal: 40,
      backgroundColor: colors.background,
    },
    title: { color: colors.text, fontFamily: fontFamily.bold, fontSize: 17, textAlign: 'center' },
    body: {
      marginBottom: 8,
      color: colors.textSecondary,
      fontFamily: fontFamily.regular,
      fontSize: 14,
      lineHeight: 20,
      textAlign: 'center',
    },
    button: {
      width: '100%',
      maxWidth: TABLET_CONTENT_MAX_WIDTH,
      minHeight: 48,
      alignItems: 'center',
      justifyContent: 'center',
      paddingHorizontal: 16,
      borderRadius: cornerRadius.pill,
    },
    primary: { backgroundColor: colors.accent },
    label: { color: colors.text, fontFamily: fontFamily.bold, fontSize: 16, textAlign: 'center' },
    primaryLabel: { color: colors.onAccent },
    closeButton: {
      position: 'absolute',
      left: 16,
      width: 36,
      height: 36,
      alignItems: 'center',
      justifyContent: 'center',
      borderRadius: 18,
      backgroundColor: 'rgba(255,255,255,0.12)',
    },
  });
