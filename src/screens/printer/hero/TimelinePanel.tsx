import { useTranslation } from 'react-i18next';
import { type ImageSourcePropType, StyleSheet, View } from 'react-native';
import { interpolate, type SharedValue, useAnimatedStyle } from 'react-native-reanimated';

import { AnimatedLayerProgressBar, PROGRESS_BAR_H } from './AnimatedLayerProgressBar';
import { BuildFigures } from './BuildFigures';
import { BuildMetaRow } from './BuildMetaRow';
import { BuildPicture } from './BuildPicture';
import { type HeroPrint, type HeroState, hasPrint } from './heroPrint';
import type { Size } from './heroZoom';
import { toProgressBarState } from './layerProgress';
import type { HeroPicture } from './useHeroPicture';
import type { HeroTimes } from './useHeroTimes';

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
  /** Of the expanded card; 0 before it is measured. */
  expandedSize: Size;
  expandProgress: SharedValue<number>;
  isExpanded: boolean;
  /** Null where there is nothing to expand. */
  onToggle: (() => void) | null;
}

/**
 * The build view: the print's picture amid its times, its progress and its layers. A report changes few of them, so
 * each part gets only what it shows.
 */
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
}: TimelinePanelProps) {
  const { t } = useTranslation();
  const barStyle = useAnimatedStyle(() => ({ opacity: interpolate(expandProgress.get(), [0, 0.5, 1], [1, 0, 0]) }));
  const { mode, state } = print;
  const hasFigures = hasPrint(print) || print.isLoading;
  const hasBegun = mode === 'printing' || mode === 'ended';

  return (
    <View style={[styles.panel, { minHeight }]}>
      {hasFigures && (
        <BuildMetaRow
          startedAtLabel={times.startedAtLabel}
          etaLabel={times.etaLabel}
          endLabel={t(endLabelKey(state))}
          expandProgress={expandProgress}
          isExpanded={isExpanded}
          onExpand={onToggle}
        />
      )}
      <BuildPicture
        picture={picture}
        standIn={standIn}
        isOffline={mode === 'empty'}
        age={age}
        cardWidth={expandedSize.width}
        cardHeight={expandedSize.height}
        expandProgress={expandProgress}
        isExpanded={isExpanded}
        onToggle={onToggle}
      />
      {hasBegun && state !== 'finished' ? (
        <AnimatedLayerProgressBar
          currentLayer={print.currentLayer}
          progressPct={print.progressPct}
          layerTimeElapsedMs={print.layerTimeElapsedMs}
          totalLayerTimeEstimatedMs={print.totalLayerTimeEstimatedMs}
          active={mode === 'printing' && state === 'printing' && age === null}
          state={toProgressBarState(state)}
          style={barStyle}
        />
      ) : (
        hasFigures && <View style={styles.barPlace} />
      )}
      {hasFigures && (
        <BuildFigures
          printState={state}
          offlineCause={print.offlineCause}
          timeHours={times.timeHours}
          timeMins={times.timeMins}
          currentLayer={hasBegun ? print.currentLayer : null}
          totalLayers={print.totalLayers}
          layerThicknessMm={print.layerThicknessMm}
          expandProgress={expandProgress}
        />
      )}
    </View>
  );
}

function endLabelKey(state: HeroState) {
  if (state === 'finished') return 'printerView.finished';
  return state === 'aborted' || state === 'failed' ? 'printerView.ended' : 'printerView.eta';
}

const styles = StyleSheet.create({
  panel: { padding: 16, gap: 8 },
  // stays before and after the print, so that the picture does not jump
  barPlace: { height: PROGRESS_BAR_H },
});
