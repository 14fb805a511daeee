import Video from 'lucide-react-native/icons/video';
import type { ReactNode } from 'react';
import { Platform, StyleSheet, Text, View } from 'react-native';
import { Gesture, GestureDetector } from 'react-native-gesture-handler';
import Animated, { type SharedValue, useAnimatedStyle } from 'react-native-reanimated';
import { scheduleOnRN } from 'react-native-worklets';

import { useTranslation } from '../../../i18n/useTranslation';
import { CachedImage } from '../../../media/CachedImage';
import type { LiveSnapshotController } from '../../../media/live/useLiveSnapshot';
import type { LiveStreamOfScreen } from '../../../media/live/useLiveStream';
import type { LiveVideo as LiveVideoView } from '../../../platform/liveVideoTypes';
import { MEDIA_FG, MEDIA_TEXT_SHADOW } from '../../../printer/HeroCounter';
import { fontFamily } from '../../../ui/theme/tokens';
import { Touchable } from '../../../ui/Touchable';
import { CameraChrome } from './CameraChrome';
import { HeroConnectingLoader } from './HeroConnectingLoader';
import type { HeroPrint } from './heroPrint';
import { SnapshotCapture } from './SnapshotCapture';
import type { HeroPicture } from './useHeroPicture';
import type { HeroTimes } from './useHeroTimes';

/**
 * Fill and outline share one colour, so the icon appears as a solid shape.
 */
const PLAY_ICON = { size: 26, color: MEDIA_FG, fill: MEDIA_FG };

interface CameraPanelProps {
  camera: LiveStreamOfScreen;
  snapshot: LiveSnapshotController;
  print: HeroPrint;
  times: HeroTimes;
  /** Stands in while there is no live picture. */
  picture: HeroPicture;
  /** How old the figures are, when they may no longer be true. */
  age: string | null;
  /**
   * The panel's height while expandProgress is 0; expandedHeight is reached at 1.
   */
  height: number;
  expandedHeight: number;
  expandProgress: SharedValue<number>;
  isExpanded: boolean;
  /** Room for the tabs that lie over the picture. */
  topInset: number;
  expandButton: ReactNode;
  onToggle: () => void;
}

/** The printer's camera, live, with what is known of the print over it. Dark, whatever the theme. */
export function CameraPanel({
  camera,
  snapshot,
  print,
  times,
  picture,
  age,
  height,
  expandedHeight,
  expandProgress,
  isExpanded,
  topInset,
  expandButton,
  onToggle,
}: CameraPanelProps) {
  const { live, start, markFirstFrame } = camera;
  // Streaming alone is not enough: the video is mounted as soon as there is a stream, and the
  // loader lies over it until isShown holds.
  const isShown = live.state === 'streaming' && live.isShown;
  // Cannot hold together with isShown, which needs 'streaming'. Where neither holds, the loader is
  // drawn.
  const isOver = live.state === 'ended' || live.state === 'error';
  // Goes in a straight line between the two heights: from 200 to 500 with progress 0.5 it gives
  // 200 + 0.5 * 300 = 350. It reads the shared value in a worklet, so the panel can follow the
  // movement without a render for each frame.
  const size = useAnimatedStyle(
    () => ({ height: height + expandProgress.get() * (expandedHeight - height) }),
    [height, expandedHeight, expandProgress],
  );
  return (
    <Animated.View style={[styles.panel, size]} testID="camera-panel">
      {live.state === 'streaming' && (
        <LivePicture isShown={isShown} onToggle={onToggle}>
          <LiveVideo stream={live.stream} onFirstFrame={markFirstFrame} />
        </LivePicture>
      )}
      {isOver && picture.uri !== null && (
        <CachedImage source={{ uri: picture.uri }} contentFit="contain" style={styles.standIn} />
      )}
      {!isShown && !isOver && <HeroConnectingLoader />}
      <CameraChrome
        print={print}
        times={times}
        age={age}
        hasPicture={isShown || (isOver && picture.uri !== null)}
        expandProgress={expandProgress}
        isExpanded={isExpanded}
        topInset={topInset}
        expandButton={expandButton}
      />
      {isOver && <PlayControl hasEnded={live.state === 'ended'} onStart={start} />}
      <SnapshotCapture
        phase={snapshot.phase}
        uri={snapshot.uri}
        isPrinting={print.mode === 'printing'}
        expandProgress={expandProgress}
      />
    </Animated.View>
  );
}

interface LivePictureProps {
  isShown: boolean;
  onToggle: () => void;
  children: ReactNode;
}

/** Two taps expand it, and bring it back. For who cannot tap twice, the button beside the times does the same. */
function LivePicture({ isShown, onToggle, children }: LivePictureProps) {
  const { t } = useTranslation();
  // Disabled until the picture is shown, so that taps on the loader do not expand the panel.
  const doubleTap = Gesture.Tap()
    .numberOfTaps(2)
    .enabled(isShown)
    .onEnd(() => {
      'worklet';
      // The callback runs on the UI thread, while onToggle is an ordinary function of the React
      // Native runtime, and has to be scheduled there instead of called directly.
      scheduleOnRN(onToggle);
    });
  // Spread onto the view once the picture is shown. Before that the view has no role, label or
  // testID, so a screen reader is not told of an image that is not there yet.
  const picture = {
    // a browser would let the keyboard stop here
    accessible: Platform.OS !== 'web',
    accessibilityRole: 'image',
    accessibilityLabel: t('printerView.liveCamTab'),
    testID: 'live-video',
  } as const;
  return (
    <GestureDetector gesture={doubleTap}>
      <View style={StyleSheet.absoluteFill} {...(isShown && picture)}>
        {children}
      </View>
    </GestureDetector>
  );
}

/** Begins again after an end or an error. Of the error a toast has told. */
function PlayControl({ hasEnded, onStart }: { hasEnded: boolean; onStart: LiveStreamOfScreen['start'] }) {
  // The layer fills the panel but takes no touches itself, so what lies beneath stays within reach
  // beside the button. After an end it asks for 'resume' and shows a notice; after an error it
  // asks for 'retry' and shows the button alone.
  const { t } = useTranslation();
  return (
    <View pointerEvents="box-none" style={styles.centre}>
      <Touchable
        accessibilityLabel={t('printerView.liveStream')}
        onPress={() => onStart(hasEnded ? 'resume' : 'retry')}
        style={styles.play}
        testID="live-play"
      >
        <Video {...PLAY_ICON} />
      </Touchable>
      {hasEnded && (
        <Text accessibilityRole="alert" style={styles.notice}>
          {t('printerView.streamEnded')}
        </Text>
      )}
    </View>
  );
}

/** The device's own view of a stream, in a library that loads with the first camera. */
const LiveVideo: LiveVideoView = (props) => {
  // Required during render and not imported at the top, so the module is evaluated when a stream
  // is first drawn; later renders get it from the module cache. The import in the cast is a type
  // and loads nothing. View here is the video, not React Native's View.
  const { LiveVideo: View } = require('../../../platform/liveVideo') as typeof import('../../../platform/liveVideo');
  return <View {...props} />;
};

const styles = StyleSheet.create({
  panel: { overflow: 'hidden', backgroundColor: '#000000' },
  standIn: { position: 'absolute', top: 24, right: 24, bottom: 24, left: 24 },
  centre: { ...StyleSheet.absoluteFill, alignItems: 'center', justifyContent: 'center', gap: 12 },
  play: {
    width: 48,
    height: 48,
    alignItems: 'center',
    justifyContent: 'center',
    borderRadius: 24,
    backgroundColor: 'rgba(0,0,0,0.55)',
  },
  notice: {
    paddingHorizontal: 24,
    color: MEDIA_FG,
    fontFamily: fontFamily.regular,
    fontSize: 14,
    textAlign: 'center',
    ...MEDIA_TEXT_SHADOW,
  },
});
