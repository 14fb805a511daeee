/*
 * Stacks the build view: start and end times, the picture, the layer bar, then the figures. The
 * print decides which rows exist, and the times, picture and age come in ready made. The expansion
 * progress fades the bar and is passed on to the rows that move with it. Two small hooks animate a
 * change of suggestion: one fades the figures, the other slides the picture.
 */
import { useEffect, useRef, useState } from 'react';
import { type ImageSourcePropType, StyleSheet, View } from 'react-native';
import Animated, {
  Easing,
  interpolate,
  type SharedValue,
  useAnimatedStyle,
  useSharedValue,
  withTiming,
} from 'react-native-reanimated';

import { useTranslation } from '../../../i18n/useTranslation';
import { whenSeen } from '../../../ui/whenSeen';
import { AnimatedLayerProgressBar, PROGRESS_BAR_H } from './AnimatedLayerProgressBar';
import { BuildFigures } from './BuildFigures';
import { BuildMetaRow } from './BuildMetaRow';
import { BuildPicture } from './BuildPicture';
import { type HeroPrint, type HeroState, hasBegun, hasPrint } from './heroPrint';
import type { Size } from './heroZoom';
import { toProgressBarState } from './layerProgress';
import type { HeroPicture } from './useHeroPicture';
import type { HeroTimes } from './useHeroTimes';

/**
 * The hero card takes these as well and hands them through untouched, so a new one reaches this
 * panel without a change there.
 */
export interface BuildViewProps {
  print: HeroPrint;
  times: HeroTimes;
  picture: HeroPicture;
  standIn: ImageSourcePropType | null;
  /** How old the figures are, when they may no longer be true. */
  age: string | null;
  /** From which side a suggested print comes. */
  direction: -1 | 0 | 1;
  /** The figures make room for a movement. */
  hidesFigures: boolean;
}

interface TimelinePanelProps extends BuildViewProps {
  /** What stands above it in the card. */
  topInset: number;
  /**
   * Room left over by the other rows goes to the picture, the only one that grows.
   */
  minHeight: number;
  /** Of the expanded card; 0 before it is measured. */
  expandedSize: Size;
  /**
   * Where the movement is now, while isExpanded tells where it is going.
   */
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
  direction,
  hidesFigures,
  topInset,
  minHeight,
  expandedSize,
  expandProgress,
  isExpanded,
  onToggle,
}: TimelinePanelProps) {
  const { t } = useTranslation();
  // Gone by the middle of the movement: 0.5 at a progress of 0.25, and 0 from 0.5 on. On the way
  // back it returns in the second half.
  const barStyle = useAnimatedStyle(() => ({ opacity: interpolate(expandProgress.get(), [0, 0.5, 1], [1, 0, 0]) }));
  const { mode, state } = print;
  // Measured from the top of this panel. Together with topInset it gives the place in the card: 60
  // above the panel and 40 within it make 100.
  const [pictureTop, setPictureTop] = useState(0);
  const readouts = useReadouts(hidesFigures);
  const glide = useGlide(print.jobGuid, direction);
  // A print still loading counts too, so its rows are there from the start and the picture does
  // not shift when it arrives.
  const hasFigures = hasPrint(print) || print.isLoading;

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
      <Animated.View onLayout={whenSeen(({ y }) => setPictureTop(y))} style={[styles.picture, glide]}>
        <BuildPicture
          picture={picture}
          standIn={standIn}
          isOffline={mode === 'empty'}
          age={age}
          top={topInset + pictureTop}
          cardWidth={expandedSize.width}
          cardHeight={expandedSize.height}
          expandProgress={expandProgress}
          onToggle={onToggle}
        />
      </Animated.View>
      {hasBegun(print) && state !== 'finished' ? (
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
        <Animated.View style={readouts}>
          <BuildFigures
            printState={state}
            offlineCause={print.offlineCause}
            timeHours={times.timeHours}
            timeMins={times.timeMins}
            currentLayer={hasBegun(print) ? print.currentLayer : null}
            totalLayers={print.totalLayers}
            layerThicknessMm={print.layerThicknessMm}
            expandProgress={expandProgress}
          />
        </Animated.View>
      )}
    </View>
  );
}

/**
 * Fades without unmounting, so the figures keep their room and the picture its size.
 */
function useReadouts(isHidden: boolean) {
  const opacity = useSharedValue(1);
  useEffect(() => {
    const easing = Easing.inOut(Easing.quad);
    opacity.set(isHidden ? withTiming(0, { duration: 260, easing }) : withTiming(1, { duration: 280, easing }));
  }, [isHidden, opacity]);
  return useAnimatedStyle(() => ({ opacity: opacity.get() }));
}

/**
 * With a direction of 1 the picture starts 36 points to the right of its place, with -1 as far to
 * the left.
 */
const GLIDE_PX = 36;

/** The next suggestion comes from the right, an earlier one from the left. */
function useGlide(jobGuid: string | null, direction: -1 | 0 | 1) {
  const offset = useSharedValue(0);
  // Starts with the first job, so that nothing glides when the panel opens.
  const last = useRef(jobGuid);
  useEffect(() => {
    // The effect also runs when just the direction changes; that alone must move nothing.
    if (last.current === jobGuid) return;
    // Noted before the direction is looked at. A job that changed without one is thereby done
    // with, and a direction that comes later cannot start a late glide.
    last.current = jobGuid;
    if (direction === 0) return;
    // Jumps aside first, as the timing below starts from the present value; from 0 to 0 there
    // would be no movement.
    offset.set(direction * GLIDE_PX);
    offset.set(withTiming(0, { duration: 520, easing: Easing.bezier(0.22, 1, 0.36, 1) }));
  }, [jobGuid, direction, offset]);
  return useAnimatedStyle(() => ({ transform: [{ translateX: offset.get() }] }));
}

/**
 * A print cut short has ended but is not finished. Other states, paused ones among them, still
 * speak of an expected end.
 */
function endLabelKey(state: HeroState) {
  if (state === 'finished') return 'printerView.finished';
  return state === 'aborted' || state === 'failed' ? 'printerView.ended' : 'printerView.eta';
}

/**
 * The empty place is as high as the bar it stands in for, and is left out when there are no
 * figures either.
 */
const styles = StyleSheet.create({
  panel: { padding: 16, paddingTop: 8, gap: 8 },
  picture: { flexGrow: 1 },
  // stays before and after the print, so that the picture does not jump
  barPlace: { height: PROGRESS_BAR_H },
});
