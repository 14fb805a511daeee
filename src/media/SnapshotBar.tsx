import Aperture from 'lucide-react-native/icons/aperture';
import Download from 'lucide-react-native/icons/download';
import Share from 'lucide-react-native/icons/share-2';
import Trash from 'lucide-react-native/icons/trash-2';
import { useEffect, useState } from 'react';
import { type LayoutChangeEvent, StyleSheet, View } from 'react-native';
import Animated, {
  cancelAnimation,
  Easing,
  interpolate,
  interpolateColor,
  useAnimatedStyle,
  useSharedValue,
  withDelay,
  withRepeat,
  withTiming,
} from 'react-native-reanimated';

import { useTranslation } from '../i18n/useTranslation';
import { InertView } from '../platform/InertView';
import { FittedText } from '../ui/FittedText';
import { MovesIntoSight } from '../ui/InSight';
import type { ThemeColors } from '../ui/theme/colors';
import { useThemeColors, useThemedStyles } from '../ui/theme/themeStore';
import { cornerRadius, fontFamily } from '../ui/theme/tokens';
import { Touchable } from '../ui/Touchable';
import { MediaDownloadIndicator } from './MediaDownloadIndicator';

const ICON_SIZE = 24;
const icon = (color: string) => ({ size: ICON_SIZE, color });
const GAP = 2;
const INSET = 3;
const BORDER = 1;

/** The pill becomes the share pill, then the side opens; on the way back the side fades first. */
const MORPH = { duration: 460, easing: Easing.inOut(Easing.cubic) };
const OPEN = { duration: 380, easing: Easing.out(Easing.cubic) };
const APPEAR = { duration: 320, easing: Easing.out(Easing.cubic) };
const FADE = { duration: 220, easing: Easing.in(Easing.cubic) };
const CLOSE = { duration: 560, easing: Easing.inOut(Easing.cubic) };
const TURN = { duration: 900, easing: Easing.linear };

export interface SnapshotControls {
  phase: 'idle' | 'capturing' | 'captured';
  onCapture: () => void;
  onDiscard: () => void;
}

interface SnapshotBarProps extends SnapshotControls {
  onSave?: () => void;
  saving?: boolean;
  onShare?: () => void;
  sharing?: boolean;
  testID?: string;
}

/** Takes a photo, and then offers what can be done with it. */
export function SnapshotBar({
  phase,
  onCapture,
  onDiscard,
  onSave,
  saving = false,
  onShare,
  sharing = false,
  testID,
}: SnapshotBarProps) {
  const { t } = useTranslation();
  const colors = useThemeColors();
  const styles = useThemedStyles(createStyles);
  const isCaptured = phase === 'captured';
  const isCapturing = phase === 'capturing';
  const { sideWidth, onLayout } = useSideWidth();
  const { reveal, pill, snapshotFace, shareFace, side, aperture } = useSnapshotMotion(phase, sideWidth, colors);
  const faceColor = isCapturing ? colors.textFaint : colors.text;

  return (
    <View onLayout={onLayout} style={styles.bar} testID={testID}>
      <Animated.View style={[styles.side, side]}>
        <InertView inert={!isCaptured} style={[styles.sideContent, sideWidth > 0 && { width: sideWidth }]}>
          <MovesIntoSight
            startsThere={isCaptured}
            isThere={() => {
              'worklet';
              return reveal.get() > 0.6;
            }}
          >
            <Touchable
              accessibilityLabel={t('printerView.discardSnapshot')}
              effect="acts"
              onPress={onDiscard}
              pressedOpacity={0.8}
              style={[styles.pill, styles.plain]}
              testID="snapshot-discard"
            >
              <Trash {...icon(colors.dangerText)} />
            </Touchable>
            <Touchable
              accessibilityLabel={t('jobDetail.saveSnapshot')}
              aria-busy={saving}
              disabled={saving}
              effect="acts"
              onPress={onSave}
              pressedOpacity={0.8}
              style={[styles.pill, styles.plain]}
              testID="snapshot-save"
            >
              {saving ? (
                <MediaDownloadIndicator progress={null} size={ICON_SIZE} color={colors.text} />
              ) : (
                <Download {...icon(colors.text)} />
              )}
            </Touchable>
          </MovesIntoSight>
        </InertView>
      </Animated.View>
      <Touchable
        effect="acts"
        accessibilityLabel={t(isCaptured ? 'jobDetail.shareSnapshot' : 'printerView.takeSnapshot')}
        aria-busy={isCapturing || (isCaptured && sharing)}
        disabled={isCapturing || (isCaptured && sharing)}
        onPress={isCaptured ? onShare : onCapture}
        pressedOpacity={0.8}
        style={styles.primary}
        testID="snapshot-primary"
      >
        <Animated.View style={[styles.pill, pill]}>
          <Animated.View style={[styles.face, snapshotFace]}>
            <Animated.View style={aperture}>
              <Aperture {...icon(faceColor)} />
            </Animated.View>
            <FittedText style={[styles.label, { color: faceColor }]}>{t('printerView.snapshot')}</FittedText>
          </Animated.View>
          <Animated.View style={[styles.face, shareFace]}>
            {sharing ? (
              <MediaDownloadIndicator progress={null} size={ICON_SIZE} color={colors.onAccent} />
            ) : (
              <>
                <Share {...icon(colors.onAccent)} />
                <FittedText style={[styles.label, { color: colors.onAccent }]}>{t('jobDetail.share')}</FittedText>
              </>
            )}
          </Animated.View>
        </Animated.View>
      </Touchable>
    </View>
  );
}

/** Open, the side is as wide as the pill beside it. */
function useSideWidth() {
  const [width, setWidth] = useState(0);
  const onLayout = ({ nativeEvent }: LayoutChangeEvent) => {
    const measured = Math.round(nativeEvent.layout.width);
    setWidth((known) => (Math.abs(measured - known) > 1 ? measured : known));
  };
  return { sideWidth: width > 0 ? (width - 2 * (INSET + BORDER) - GAP) / 2 : 0, onLayout };
}

function useSnapshotMotion(phase: SnapshotControls['phase'], sideWidth: number, colors: ThemeColors) {
  const morph = useSharedValue(0);
  const reveal = useSharedValue(0);
  const sideOpacity = useSharedValue(0);
  const spin = useSharedValue(0);
  const isCaptured = phase === 'captured';
  const isCapturing = phase === 'capturing';

  useEffect(() => {
    if (isCaptured) {
      morph.set(withTiming(1, MORPH));
      reveal.set(withDelay(MORPH.duration, withTiming(1, OPEN)));
      sideOpacity.set(withDelay(MORPH.duration, withTiming(1, APPEAR)));
    } else {
      sideOpacity.set(withTiming(0, FADE));
      reveal.set(withDelay(FADE.duration, withTiming(0, CLOSE)));
      morph.set(withDelay(FADE.duration, withTiming(0, CLOSE)));
    }
  }, [isCaptured, morph, reveal, sideOpacity]);

  useEffect(() => {
    if (!isCapturing) return undefined;
    spin.set(0);
    spin.set(withRepeat(withTiming(360, TURN), -1));
    return () => {
      cancelAnimation(spin);
      spin.set(0);
    };
  }, [isCapturing, spin]);

  const { tabTrackBg, accent, borderStrong } = colors;
  return {
    reveal,
    pill: useAnimatedStyle(
      () => ({
        backgroundColor: interpolateColor(morph.get(), [0, 1], [tabTrackBg, accent]),
        borderColor: interpolateColor(morph.get(), [0, 1], [borderStrong, accent]),
      }),
      [morph, tabTrackBg, accent, borderStrong],
    ),
    snapshotFace: useAnimatedStyle(() => ({ opacity: interpolate(morph.get(), [0, 0.5, 1], [1, 0, 0]) }), [morph]),
    shareFace: useAnimatedStyle(() => ({ opacity: interpolate(morph.get(), [0, 0.5, 1], [0, 0, 1]) }), [morph]),
    side: useAnimatedStyle(
      () => ({ width: reveal.get() * sideWidth, marginRight: reveal.get() * GAP, opacity: sideOpacity.get() }),
      [reveal, sideOpacity, sideWidth],
    ),
    aperture: useAnimatedStyle(() => ({ transform: [{ rotate: `${spin.get()}deg` }] }), [spin]),
  };
}

const createStyles = (colors: ThemeColors) =>
  StyleSheet.create({
    bar: {
      flexDirection: 'row',
      padding: INSET,
      borderWidth: BORDER,
      borderColor: colors.border,
      borderRadius: cornerRadius.pill,
      backgroundColor: colors.backgroundElevated,
    },
    side: { overflow: 'hidden' },
    sideContent: { flexDirection: 'row', gap: GAP },
    pill: {
      flex: 1,
      height: 48,
      alignItems: 'center',
      justifyContent: 'center',
      borderWidth: 1,
      borderRadius: cornerRadius.pill,
    },
    plain: { borderColor: colors.borderStrong, backgroundColor: colors.tabTrackBg },
    primary: { flex: 1 },
    face: {
      ...StyleSheet.absoluteFill,
      flexDirection: 'row',
      alignItems: 'center',
      justifyContent: 'center',
      gap: 8,
      paddingHorizontal: 8,
    },
    label: { flexShrink: 1, fontFamily: fontFamily.medium, fontSize: 16, lineHeight: 24 },
  });
