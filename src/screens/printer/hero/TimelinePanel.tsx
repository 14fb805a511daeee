import { type ReactNode, useState } from 'react';
import { useTranslation } from 'react-i18next';
import { type ImageSourcePropType, type LayoutChangeEvent, StyleSheet, View } from 'react-native';
import Animated, { interpolate, type SharedValue, useAnimatedStyle } from 'react-native-reanimated';

import { useThemeColors } from '../../../ui/theme/themeStore';
import { AnimatedLayerProgressBar, PROGRESS_BAR_H } from './AnimatedLayerProgressBar';
import { FiguresAge } from './FiguresAge';
import { HeroMetaRow } from './HeroMetaRow';
import type { HeroPrint } from './heroPrint';
import { heroZoom, type Size } from './heroZoom';
import { LayerFigures } from './LayerFigures';
import { toProgressBarState } from './layerProgress';
import { PrintRevealViewport } from './PrintRevealViewport';
import { TimeRemaining } from './TimeRemaining';
import { useExpandChromeStyle } from './useExpandChromeStyle';
import type { HeroPicture } from './useHeroPicture';
import type { HeroTimes } from './useHeroTimes';

const CHROME_SHIFT = 28;

export interface BuildViewProps {
  print: HeroPrint;
  times: HeroTimes;
  picture: HeroPicture;
  standIn: ImageSourcePropType | null;
  /** How old the figures are, when they may no longer be true. */
  age: string | null;
}

interface TimelinePanelProps extends BuildViewProps {
  minHeight: number;
  /** Of the expanded card; null before it is measured. */
  expandedSize: Size | null;
  expandProgress: SharedValue<number>;
  isExpanded: boolean;
  onToggle?: () => void;
  expandButton: ReactNode;
}

/** The build view: the print's picture amid its times, its progress and its layers. */
export function TimelinePanel({
  print,
  times,
  picture,
  standIn,
  age,
  minHeight,
  expandedSize,
  expandProgress,
  isExpanded,
  onToggle,
  expandButton,
}: TimelinePanelProps) {
  const { t } = useTranslation();
  const colors = useThemeColors();
  const [pictureBox, setPictureBox] = useState({ y: 0, width: 0, height: 0 });
  const [aspect, setAspect] = useState(1);
  const metaStyle = useExpandChromeStyle(expandProgress, -CHROME_SHIFT);
  const chipsStyle = useExpandChromeStyle(expandProgress, CHROME_SHIFT);
  const { scale, shiftY } = heroZoom(pictureBox, expandedSize, aspect);
  const zoomStyle = useAnimatedStyle(() => {
    const progress = expandProgress.get();
    return { transform: [{ translateY: progress * shiftY }, { scale: 1 + progress * (scale - 1) }] };
  }, [expandProgress, scale, shiftY]);
  const barStyle = useAnimatedStyle(() => ({ opacity: interpolate(expandProgress.get(), [0, 0.5, 1], [1, 0, 0]) }));

  const { mode, state, isLoading } = print;
  const hasFigures = mode !== 'none' || isLoading;
  const isEmpty = mode === 'empty' || mode === 'unavailable';

  return (
    <View style={[styles.panel, { minHeight }]}>
      {hasFigures && (
        <HeroMetaRow
          left={{ label: t('printerView.startedAt'), value: times.startedAtLabel }}
          right={{
            label: state === 'finished' ? t('printerView.finished') : t('printerView.eta'),
            value: times.etaLabel,
          }}
          labelColor={colors.textFaint}
          valueColor={colors.text}
          trailing={expandButton}
          style={metaStyle}
        />
      )}
      <Animated.View
        onLayout={({ nativeEvent: { layout } }: LayoutChangeEvent) => setPictureBox(layout)}
        style={[styles.pictureBox, zoomStyle]}
      >
        <PrintRevealViewport
          picture={picture}
          standIn={standIn}
          isOffline={isEmpty}
          onAspect={setAspect}
          onPress={onToggle}
          accessibilityLabel={
            onToggle && (isExpanded ? t('printerView.minimizeBuildView') : t('printerView.expandBuildView'))
          }
        />
        {age !== null && <FiguresAge age={age} />}
      </Animated.View>
      {hasFigures && (
        <Animated.View style={[styles.bar, barStyle]}>
          {state !== 'finished' && (
            <AnimatedLayerProgressBar
              currentLayer={print.currentLayer}
              progressPct={print.progressPct}
              layerTimeElapsedMs={print.layerTimeElapsedMs}
              totalLayerTimeEstimatedMs={print.totalLayerTimeEstimatedMs}
              active={mode === 'printing' && state === 'printing' && age === null}
              state={toProgressBarState(state)}
            />
          )}
        </Animated.View>
      )}
      {hasFigures && (
        <Animated.View style={[styles.chips, chipsStyle]}>
          <TimeRemaining printState={state} timeHours={times.timeHours} timeMins={times.timeMins} />
          <LayerFigures
            currentLayer={print.currentLayer}
            totalLayers={print.totalLayers}
            layerThicknessMm={print.layerThicknessMm}
            isEmpty={isEmpty}
          />
        </Animated.View>
      )}
    </View>
  );
}

const styles = StyleSheet.create({
  panel: { padding: 16, gap: 8 },
  pictureBox: { flexGrow: 1 },
  // keeps its place when the print is done, so that the picture does not grow
  bar: { minHeight: PROGRESS_BAR_H },
  chips: { flexDirection: 'row', flexWrap: 'wrap', alignItems: 'center', gap: 8 },
});
