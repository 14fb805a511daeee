import Play from 'lucide-react-native/icons/play';
import { useTranslation } from 'react-i18next';
import { StyleSheet, Text, View } from 'react-native';
import { Gesture, GestureDetector } from 'react-native-gesture-handler';
import Animated, { type SharedValue, useAnimatedStyle } from 'react-native-reanimated';
import { scheduleOnRN } from 'react-native-worklets';

import { formatInt } from '../../../i18n/format';
import type { LiveStreamOfScreen } from '../../../media/live/useLiveStream';
import type { LiveVideo as LiveVideoView } from '../../../platform/liveVideoTypes';
import { GradientScrim } from '../../../ui/GradientScrim';
import { fontFamily } from '../../../ui/theme/tokens';
import { Touchable } from '../../../ui/Touchable';
import { AnimatedLayerProgressBar } from './AnimatedLayerProgressBar';
import { HeroConnectingLoader } from './HeroConnectingLoader';
import { HeroMetaRow } from './HeroMetaRow';
import type { HeroPrint } from './heroPrint';
import { toProgressBarState } from './layerProgress';
import type { HeroTimes } from './useHeroTimes';
import { CHROME_SHIFT, useExpandChromeStyle } from './useExpandChromeStyle';

// The camera's picture is dark, whatever the theme.
const VALUE = '#F1EEE7';
const LABEL = '#B7B4AF';
const PLAY_ICON = { size: 26, color: VALUE, fill: VALUE };
const CLEAR = 'rgba(0,0,0,0)';
const SHADE = 'rgba(0,0,0,0.75)';

interface CameraPanelProps {
  camera: LiveStreamOfScreen;
  print: HeroPrint;
  times: HeroTimes;
  height: number;
  expandedHeight: number;
  expandProgress: SharedValue<number>;
  /** Room for the tabs that lie over the picture. */
  topInset: number;
  onToggle: () => void;
}

/** The printer's camera, live, with what is known of the print over it. */
export function CameraPanel({
  camera,
  print,
  times,
  height,
  expandedHeight,
  expandProgress,
  topInset,
  onToggle,
}: CameraPanelProps) {
  const { t } = useTranslation();
  const { live, start, markFirstFrame } = camera;
  const isShown = live.state === 'streaming' && live.isShown;
  const isComing = !isShown && live.state !== 'ended' && live.state !== 'error';
  const isPrinting = print.mode === 'printing';
  const size = useAnimatedStyle(
    () => ({ height: height + expandProgress.get() * (expandedHeight - height) }),
    [height, expandedHeight, expandProgress],
  );
  const top = useExpandChromeStyle(expandProgress, -CHROME_SHIFT);
  const bottom = useExpandChromeStyle(expandProgress, CHROME_SHIFT);
  const doubleTap = Gesture.Tap()
    .numberOfTaps(2)
    .enabled(isShown)
    .onEnd(() => {
      'worklet';
      scheduleOnRN(onToggle);
    });

  return (
    <Animated.View style={[styles.panel, size]} testID="camera-panel">
      {live.state === 'streaming' && (
        <GestureDetector gesture={doubleTap}>
          <View
            accessible={isShown}
            accessibilityLabel={t('printerView.expandCamera')}
            style={StyleSheet.absoluteFill}
            testID={isShown ? 'live-video' : undefined}
          >
            <Video stream={live.stream} onFirstFrame={markFirstFrame} />
          </View>
        </GestureDetector>
      )}
      {isComing && <HeroConnectingLoader />}
      {(live.state === 'ended' || live.state === 'error') && (
        <View pointerEvents="box-none" style={styles.centre}>
          <Touchable
            accessibilityLabel={t('printerView.liveStream')}
            onPress={() => start(live.state === 'ended' ? 'resume' : 'retry')}
            style={styles.play}
            testID="live-play"
          >
            <Play {...PLAY_ICON} />
          </Touchable>
          <Text accessibilityRole="alert" style={styles.notice}>
            {t(live.state === 'error' ? live.message : 'printerView.streamEnded')}
          </Text>
        </View>
      )}
      {isPrinting && isShown && (
        <>
          <GradientScrim colors={[SHADE, CLEAR]} style={[styles.topShade, { height: topInset + 40 }]} />
          <HeroMetaRow
            left={{ label: t('printerView.startedAt'), value: times.startedAtLabel }}
            right={{ label: t('printerView.eta'), value: times.etaLabel }}
            labelColor={LABEL}
            valueColor={VALUE}
            trailing={null}
            style={[styles.meta, { top: topInset + 8 }, top]}
          />
          <GradientScrim colors={[CLEAR, SHADE]} style={styles.bottomShade} />
          <Animated.View pointerEvents="none" style={[styles.footer, bottom]}>
            <Text style={styles.layers}>{`${formatInt(print.currentLayer)}/${formatInt(print.totalLayers)}`}</Text>
            <AnimatedLayerProgressBar
              currentLayer={print.currentLayer}
              progressPct={print.progressPct}
              layerTimeElapsedMs={print.layerTimeElapsedMs}
              totalLayerTimeEstimatedMs={print.totalLayerTimeEstimatedMs}
              active={print.state === 'printing'}
              state={toProgressBarState(print.state)}
              style={null}
            />
          </Animated.View>
        </>
      )}
    </Animated.View>
  );
}

/** The device's own view of a stream, in a library that loads with the first camera. */
const Video: LiveVideoView = (props) => {
  const { LiveVideo } = require('../../../platform/liveVideo') as typeof import('../../../platform/liveVideo');
  return <LiveVideo {...props} />;
};

const styles = StyleSheet.create({
  panel: { overflow: 'hidden', backgroundColor: '#000000' },
  centre: { ...StyleSheet.absoluteFill, alignItems: 'center', justifyContent: 'center', gap: 12 },
  play: {
    width: 48,
    height: 48,
    alignItems: 'center',
    justifyContent: 'center',
    borderRadius: 24,
    backgroundColor: 'rgba(255,255,255,0.16)',
  },
  notice: { paddingHorizontal: 24, color: VALUE, fontFamily: fontFamily.regular, fontSize: 14, textAlign: 'center' },
  topShade: { position: 'absolute', top: 0, left: 0, right: 0 },
  bottomShade: { position: 'absolute', bottom: 0, left: 0, right: 0, height: 96 },
  meta: { position: 'absolute', left: 20, right: 20 },
  footer: { position: 'absolute', left: 16, right: 16, bottom: 16, gap: 8 },
  layers: {
    alignSelf: 'flex-end',
    color: VALUE,
    fontFamily: fontFamily.bold,
    fontSize: 14,
    fontVariant: ['tabular-nums'],
  },
});
