/*
 * Draws the bar at the foot of the pairing screen and moves it between its modes. The mode and the
 * visibility are turned into targets of 0 or 1, which animated values follow, and the styles are
 * computed from these values. Buttons are mounted by the mode itself, so what can be pressed
 * changes at once while the looks glide after it. The laid-out height goes back to the parent,
 * which keeps its other parts clear of the bar.
 */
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
import { TABLET_CONTENT_MAX_WIDTH, useIsSideways } from '../../ui/useFormFactor';
import { BAR_RADIUS, GLIDE, MORPH_MS } from './pairingConstants';

const RISE_MS = 480;
/**
 * How far below its place the bar stands while it is hidden.
 */
const RISE_PX = 80;

export type PairingBarMode = 'scan' | 'connecting' | 'error' | 'success';

interface PairingBottomBarProps {
  mode: PairingBarMode;
  /**
   * A hidden bar stays mounted, only transparent and inert, so its height is measured before it is
   * first seen.
   */
  visible: boolean;
  errorMessage?: string;
  onEnterCode: () => void;
  onRetry: () => void;
  onContinue: () => void;
  /**
   * Told at each change of layout; the height includes the bottom inset and an error message, if
   * there is one.
   */
  onHeight: (height: number) => void;
}

/**
 * The way on from where the pairing stands. A code can be typed also after a failure: what the camera sees may fail again
 * at once. After a success the bar becomes the foot of the tray above it.
 */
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
  const isSideways = useIsSideways();
  const hasFailed = mode === 'error';
  // Failure and success exclude each other, so the retry and continue buttons, which share a
  // testID, are never mounted together.
  const isPaired = mode === 'success';
  const rise = useFollowing(visible ? 1 : 0, RISE_MS, GLIDE, 0);
  const failure = useFollowing(hasFailed ? 1 : 0, MORPH_MS, GLIDE, 0);
  const morph = useFollowing(isPaired ? 1 : 0, MORPH_MS, GLIDE, 0);
  // With rise at 0.5 the bar is half transparent and 40 points below its place.
  const rootStyle = useAnimatedStyle(() => ({
    opacity: rise.get(),
    transform: [{ translateY: (1 - rise.get()) * RISE_PX }],
  }));
  const barStyle = useAnimatedStyle(() => {
    // The upper corners become square as the bar joins the success tray: halfway through, the
    // radius is half of BAR_RADIUS, at the end 0.
    const radius = BAR_RADIUS * (1 - morph.get());
    return { borderTopLeftRadius: radius, borderTopRightRadius: radius };
  });
  // Matters for fading in only: the retry button is unmounted as soon as the mode is no longer
  // 'error', and the message as soon as there is none.
  const failureStyle = useAnimatedStyle(() => ({ opacity: failure.get() }));
  // This and the next style add up to 1, so one button fades out just as the other fades in on the
  // same spot. The button for the code stays mounted after a success, inert and unseen, because it
  // gives the box its height; the continue button is laid over it absolutely and adds none.
  const neutralStyle = useAnimatedStyle(() => ({ opacity: 1 - morph.get() }));
  const pairedStyle = useAnimatedStyle(() => ({ opacity: morph.get() }));

  return (
    <Animated.View pointerEvents="box-none" style={[styles.root, rootStyle]}>
      <InertView inert={!visible} pointerEvents="box-none">
        <Animated.View
          onLayout={({ nativeEvent }) => onHeight(nativeEvent.layout.height)}
          style={[styles.bar, { paddingBottom: insets.bottom + 24 }, barStyle]}
        >
          {errorMessage ? (
            <Animated.View style={failureStyle}>
              <Text accessibilityRole="alert" style={styles.error} testID="pairing-error">
                {errorMessage}
              </Text>
            </Animated.View>
          ) : null}
          <View style={[styles.buttons, isSideways && styles.sideBySide]}>
            {hasFailed && (
              <Animated.View style={[isSideways && styles.half, failureStyle]}>
                <FramedButton
                  label={t('qrPairing.tryAgain')}
                  variant="brand"
                  onPress={onRetry}
                  testID="pairing-commit"
                />
              </Animated.View>
            )}
            <View style={isSideways && styles.half}>
              <Animated.View style={neutralStyle}>
                <InertView inert={isPaired}>
                  <FramedButton
                    label={t('qrPairing.enterCode')}
                    loading={mode === 'connecting'}
                    onPress={onEnterCode}
                    testID="pairing-enter-code"
                  />
                </InertView>
              </Animated.View>
              {isPaired && (
                <Animated.View style={[StyleSheet.absoluteFill, pairedStyle]}>
                  <FramedButton
                    label={t('qrPairing.continue')}
                    variant="brand"
                    onPress={onContinue}
                    testID="pairing-commit"
                  />
                </Animated.View>
              )}
            </View>
          </View>
        </Animated.View>
      </InertView>
    </Animated.View>
  );
}

/**
 * Held sideways, the two buttons of a failure share the row equally; a button that is alone there
 * takes all of it. The bar has no lower border, as it ends at the screen's edge.
 */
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
    buttons: { gap: 12, width: '100%', maxWidth: TABLET_CONTENT_MAX_WIDTH, alignSelf: 'center' },
    sideBySide: { flexDirection: 'row' },
    half: { flex: 1 },
  });
