import { StyleSheet, Text, View } from 'react-native';
import Animated, { useAnimatedStyle } from 'react-native-reanimated';
import { useSafeAreaInsets } from 'react-native-safe-area-context';

import { useTranslation } from '../../i18n/useTranslation';
import { InertView } from '../../platform/InertView';
import { FramedButton } from '../../ui/FramedButton';
import type { ThemeColors } from '../../ui/theme/colors';
import { useThemedStyles } from '../../ui/theme/themeStore';
import { fontFamily } from '../../ui/theme/tokens';
import { useFollowing } from '../../ui/useFollowing';
import { TABLET_CONTENT_MAX_WIDTH } from '../../ui/useFormFactor';
import { BAR_RADIUS, GLIDE, MORPH_MS } from './pairingConstants';

const RISE_MS = 480;
const RISE_PX = 80;

export type PairingBarMode = 'scan' | 'connecting' | 'error' | 'success';

interface PairingBottomBarProps {
  mode: PairingBarMode;
  visible: boolean;
  errorMessage?: string;
  onEnterCode: () => void;
  onRetry: () => void;
  onContinue: () => void;
  onHeight: (height: number) => void;
}

/** One button, whose meaning follows the pairing. After a success the bar becomes the foot of the tray above it. */
export function PairingBottomBar({
  mode,
  visible,
  errorMessage,
  onEnterCode,
  onRetry,
  onContinue,
  onHeight,
}: PairingBottomBarProps) {
  const { t } = useTranslation();
  const styles = useThemedStyles(createStyles);
  const insets = useSafeAreaInsets();
  const isCommitted = mode === 'error' || mode === 'success';
  const rise = useFollowing(visible ? 1 : 0, RISE_MS, GLIDE, 0);
  const morph = useFollowing(isCommitted ? 1 : 0, MORPH_MS, GLIDE, 0);
  const flatten = useFollowing(mode === 'success' ? 1 : 0, MORPH_MS, GLIDE, 0);
  const rootStyle = useAnimatedStyle(() => ({
    opacity: rise.get(),
    transform: [{ translateY: (1 - rise.get()) * RISE_PX }],
  }));
  const barStyle = useAnimatedStyle(() => {
    const radius = BAR_RADIUS * (1 - flatten.get());
    return { borderTopLeftRadius: radius, borderTopRightRadius: radius };
  });
  const neutralStyle = useAnimatedStyle(() => ({ opacity: 1 - morph.get() }));
  const committedStyle = useAnimatedStyle(() => ({ opacity: morph.get() }));

  return (
    <Animated.View pointerEvents="box-none" style={[styles.root, rootStyle]}>
      <InertView inert={!visible} pointerEvents="box-none">
        <Animated.View
          onLayout={({ nativeEvent }) => onHeight(nativeEvent.layout.height)}
          style={[styles.bar, { paddingBottom: insets.bottom + 24 }, barStyle]}
        >
          {errorMessage ? (
            <Animated.View style={committedStyle}>
              <Text accessibilityRole="alert" style={styles.error} testID="pairing-error">
                {errorMessage}
              </Text>
            </Animated.View>
          ) : null}
          <View style={styles.buttons}>
            <Animated.View style={neutralStyle}>
              <InertView inert={isCommitted}>
                <FramedButton
                  label={t('qrPairing.enterCode')}
                  loading={mode === 'connecting'}
                  onPress={onEnterCode}
                  testID="pairing-enter-code"
                />
              </InertView>
            </Animated.View>
            <Animated.View pointerEvents="box-none" style={[StyleSheet.absoluteFill, committedStyle]}>
              <InertView inert={!isCommitted}>
                <FramedButton
                  label={t(mode === 'error' ? 'qrPairing.tryAgain' : 'qrPairing.continue')}
                  variant="brand"
                  onPress={mode === 'error' ? onRetry : onContinue}
                  testID="pairing-commit"
                />
              </InertView>
            </Animated.View>
          </View>
        </Animated.View>
      </InertView>
    </Animated.View>
  );
}

const createStyles = (colors: ThemeColors) =>
  StyleSheet.create({
    root: { position: 'absolute', left: 0, right: 0, bottom: 0 },
    bar: {
      gap: 12,
      paddingTop: 16,
      paddingHorizontal: 20,
      borderWidth: 1,
      borderBottomWidth: 0,
      borderColor: colors.border,
      backgroundColor: colors.backgroundElevated,
    },
    error: {
      color: colors.dangerText,
      fontFamily: fontFamily.regular,
      fontSize: 13,
      lineHeight: 18,
      textAlign: 'center',
    },
    buttons: { width: '100%', maxWidth: TABLET_CONTENT_MAX_WIDTH, alignSelf: 'center', minHeight: 54 },
  });
