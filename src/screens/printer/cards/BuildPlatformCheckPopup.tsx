/*
 * Takes a photo when the popup opens and asks for a verdict on it. The outer component owns the
 * photo controller and starts the first capture; the inner view only draws the controller's state
 * and hands back retakes, answers and closing. The answer itself is sent by the caller, which
 * reports its progress through the pending prop.
 */
import { useEffect, useState } from 'react';
import { StyleSheet, Text, View } from 'react-native';

import { formatDayTime } from '../../../i18n/format';
import { useTranslation } from '../../../i18n/useTranslation';
import { useToday } from '../../../platform/clock';
import { CachedImage } from '../../../media/CachedImage';
import { ThumbnailFullscreenModal } from '../../../media/ThumbnailFullscreenModal';
import { useTakePhoto, type TakePhotoController } from '../../../media/useTakePhoto';
import { Icon, VelmarinIcon } from '../../../ui/Icon';
import { DialogButton, DialogButtons } from '../../../ui/popup/DialogButton';
import { PopupModal } from '../../../ui/popup/PopupModal';
import { Skeleton } from '../../../ui/Skeleton';
import { Spinner } from '../../../ui/Spinner';
import type { ThemeColors } from '../../../ui/theme/colors';
import { useThemeColors, useThemedStyles } from '../../../ui/theme/themeStore';
import { cornerRadius, fontFamily } from '../../../ui/theme/tokens';
import { Touchable } from '../../../ui/Touchable';

type PlatformAnswer = 'clean' | 'dirty';

interface BuildPlatformCheckPopupProps {
  /** Names the photo's file. */
  printerName: string;
  /** The answer that is on its way to the printer. */
  pending: PlatformAnswer | null;
  /**
   * Gets true for clean and false for dirty. The popup does not close itself here; the card closes
   * it when the mutation settles, whether it succeeded or failed.
   */
  onConfirm: (isClean: boolean) => void;
  onClose: () => void;
}

/** Shows a fresh photo of the build platform and asks whether it is clean. */
export function BuildPlatformCheckPopup({ printerName, ...view }: BuildPlatformCheckPopupProps) {
  const photo = useTakePhoto('build_platform', printerName);
  // Goes into the state below through an initializer function, because useState would call a bare
  // function during render and keep its result instead.
  const { take } = photo;
  // one photo at the start: a printer that reconnects gives another `take`, which must not take the photo anew
  const [takeFirst] = useState(() => take);
  // The held function never changes, so the effect runs on mount and not on later renders. Retakes
  // go through the current take of the controller, not through this one.
  useEffect(takeFirst, [takeFirst]);
  return <BuildPlatformCheckView photo={photo} {...view} />;
}

/**
 * Everything but the printer name, which is needed only to set up the photo.
 */
interface ViewProps extends Omit<BuildPlatformCheckPopupProps, 'printerName'> {
  photo: Pick<TakePhotoController, 'phase' | 'uri' | 'capturedAt' | 'take'>;
}

function BuildPlatformCheckView({ photo, pending, onConfirm, onClose }: ViewProps) {
  const { t } = useTranslation();
  const colors = useThemeColors();
  const styles = useThemedStyles(createStyles);
  // Opens the fullscreen photo only together with a uri, so there is never an empty fullscreen
  // view.
  const [isZoomed, setIsZoomed] = useState(false);
  const { phase, uri, capturedAt, take } = photo;
  const today = useToday();
  // Blocks only the retake button. The two answers depend on pending alone, so the user can answer
  // before the photo arrives or after it has failed.
  const isCapturing = phase === 'capturing';
  const retakeColor = isCapturing ? colors.textMuted : colors.text;

  return (
    <PopupModal visible title={t('printerView.platformCheckTitle')} icon={Icon.Camera} onClose={onClose}>
      <PlatformPhoto phase={phase} uri={uri} onZoom={() => setIsZoomed(true)} />
      <View style={styles.caption}>
        <Text style={[styles.captionText, styles.takenAt]}>
          {capturedAt ? t('printerView.platformCheckTakenAt', { time: formatDayTime(capturedAt, today) }) : ''}
        </Text>
        <Touchable
          accessibilityLabel={t('printerView.platformCheckRetake')}
          disabled={isCapturing}
          effect="acts"
          hitSlop={RETAKE_SLOP}
          onPress={take}
          style={styles.retake}
          testID="platform-check-retake"
        >
          <VelmarinIcon name={Icon.Camera} size={16} color={retakeColor} />
          <Text style={[styles.captionText, { color: retakeColor }]}>{t('printerView.platformCheckRetake')}</Text>
        </Touchable>
      </View>
      <DialogButtons>
        <DialogButton
          label={t('printerView.platformMarkDirty')}
          loading={pending === 'dirty'}
          disabled={pending === 'clean'}
          onPress={() => onConfirm(false)}
          testID="platform-check-dirty"
        />
        <DialogButton
          label={t('printerView.platformConfirmClean')}
          color={colors.positiveText}
          loading={pending === 'clean'}
          disabled={pending === 'dirty'}
          onPress={() => onConfirm(true)}
          testID="platform-check-clean"
        />
      </DialogButtons>
      <ThumbnailFullscreenModal uri={uri} visible={isZoomed && uri !== null} onClose={() => setIsZoomed(false)} />
    </PopupModal>
  );
}

interface PlatformPhotoProps extends Pick<TakePhotoController, 'phase' | 'uri'> {
  onZoom: () => void;
}

/**
 * Picks one of three contents for the same box: the photo, a failure notice or a loading state.
 */
function PlatformPhoto({ phase, uri, onZoom }: PlatformPhotoProps) {
  const { t } = useTranslation();
  const colors = useThemeColors();
  const styles = useThemedStyles(createStyles);
  // Checked before the phase, so a photo that is still held stays visible while a retake runs or
  // after one fails.
  if (uri) {
    return (
      <Touchable
        accessibilityLabel={t('printerView.platformCheckZoom')}
        onPress={onZoom}
        style={styles.photo}
        testID="platform-check-photo"
      >
        <CachedImage source={uri} contentFit="cover" contentPosition="top" style={StyleSheet.absoluteFill} />
      </Touchable>
    );
  }
  // Every phase except 'failed' counts as loading here, which also covers the first render, before
  // the effect has started the capture.
  return (
    <View style={styles.photo}>
      {phase === 'failed' ? (
        <Text style={styles.notice}>{t('printerView.platformCheckFailed')}</Text>
      ) : (
        <>
          <Skeleton width="100%" height="100%" radius={0} style={StyleSheet.absoluteFill} />
          <Spinner color={colors.text} />
          <Text style={styles.notice}>{t('printerView.platformCheckTaking')}</Text>
        </>
      )}
    </View>
  );
}

/**
 * Widens the touch area without moving the layout: the 16 high icon alone gives a target of at
 * least 32.
 */
const RETAKE_SLOP = { top: 8, right: 8, bottom: 8, left: 8 };

/**
 * The fixed ratio gives the photo box its height before there is an image, for example 225 at a
 * width of 300, so the popup does not jump when the photo replaces the skeleton. The image and the
 * skeleton fill the box absolutely and add no height of their own.
 */
const createStyles = (colors: ThemeColors) =>
  StyleSheet.create({
    photo: {
      aspectRatio: 4 / 3,
      alignItems: 'center',
      justifyContent: 'center',
      gap: 12,
      overflow: 'hidden',
      borderRadius: cornerRadius.inner,
      backgroundColor: colors.s3,
    },
    notice: {
      paddingHorizontal: 16,
      fontFamily: fontFamily.regular,
      fontSize: 14,
      color: colors.text,
      textAlign: 'center',
    },
    caption: {
      flexDirection: 'row',
      flexWrap: 'wrap',
      alignItems: 'center',
      gap: 12,
      paddingHorizontal: 8,
      paddingVertical: 12,
    },
    captionText: { fontFamily: fontFamily.regular, fontSize: 14 },
    takenAt: { flexGrow: 1, color: colors.textSecondary, fontVariant: ['tabular-nums'] },
    retake: { flexDirection: 'row', alignItems: 'center', gap: 4 },
  });
