/*
 * Shows the progress of a print as a track between a percentage and a layer counter, with a band
 * behind the fill that follows the current layer. The times within a layer end up in shared
 * values, and the memoised Bar gets those and rounded figures, so a report that only advances the
 * layer time moves the band without a render of Bar. Track measures its own width and turns the
 * shares into translations in worklets. New colours and fill levels are reached by timing, not by
 * a jump.
 */
import { LinearGradient } from 'expo-linear-gradient';
import { memo, use, useEffect, useLayoutEffect, useMemo, useRef } from 'react';
import { type StyleProp, StyleSheet, Text, View, type ViewStyle } from 'react-native';
import Animated, {
  type AnimatedStyle,
  Easing,
  type SharedValue,
  useAnimatedStyle,
  useSharedValue,
  withDelay,
  withSequence,
  withTiming,
} from 'react-native-reanimated';

import { formatInt } from '../../../i18n/format';
import { useTranslation } from '../../../i18n/useTranslation';
import { clampPercent } from '../../../printer/model/normalizedStatus';
import { type ThemeColors, withAlpha } from '../../../ui/theme/colors';
import { IsSeen } from '../../../ui/IsSeen';
import { useThemeColors, useThemedStyles } from '../../../ui/theme/themeStore';
import { cornerRadius, fontFamily } from '../../../ui/theme/tokens';
import { whenSeen } from '../../../ui/whenSeen';
import { clampFraction, layerProgressRatio, type ProgressBarState } from './layerProgress';
import { LayerTicker } from './LayerTicker';

const LAYER_TWEEN_MS = 400;

const TRACK_H = 8;
const BAND_MIN_W = 2;
const PULSE_W = 44;
const FILL_MS = 500;
const COLOR_MS = 450;
const ROLL = { duration: 650, easing: Easing.inOut(Easing.cubic) };
const LAYER_END_MS = 120;
const LAYER_HOLD_MS = 90;

/**
 * Stops and alphas belong together by index, so both lists need the same length. The alphas mirror
 * around the peak of 0.9 at the middle stop, which makes the pulse fade out to both sides.
 */
const PULSE_STOPS = [0, 0.12, 0.25, 0.38, 0.5, 0.62, 0.75, 0.88, 1] as const;
const PULSE_ALPHAS = [0, 0.03, 0.16, 0.45, 0.9, 0.45, 0.16, 0.03, 0] as const;

interface AnimatedLayerProgressBarProps {
  currentLayer: number;
  progressPct: number;
  layerTimeElapsedMs: number | null;
  totalLayerTimeEstimatedMs: number | null;
  /** The printer is at work on the print, as far as is known. */
  active: boolean;
  state?: ProgressBarState;
  /** Without its figures and the sweeping layers, for a place where they stand already or would unsettle. */
  isPlain?: boolean;
  style?: StyleProp<AnimatedStyle<ViewStyle>>;
}

/** The whole print as a bar, and behind it each layer sweeping over the whole track. */
export function AnimatedLayerProgressBar({
  currentLayer,
  progressPct,
  layerTimeElapsedMs,
  totalLayerTimeEstimatedMs,
  active,
  state = 'printing',
  isPlain = false,
  style,
}: AnimatedLayerProgressBarProps) {
  const ratio = layerProgressRatio(layerTimeElapsedMs, totalLayerTimeEstimatedMs);
  // Pausing, paused and aborting are not live even when active is set, so the band stands still in
  // them.
  const isLive = active && state === 'printing';
  // The motion needs the IsSeen context, too; the pulse below goes by isLive and a known ratio
  // alone.
  const motion = useLayerMotion(currentLayer, ratio, use(IsSeen) && isLive);
  // Rounding keeps the props equal between close reports, so that memo can skip them: 41.26 gives
  // a percent of 41 and a fill of 41.3.
  return (
    <Bar
      {...motion}
      currentLayer={currentLayer}
      percent={Math.round(progressPct)}
      // finer steps are less than a point of the track
      filledPct={Math.round(clampPercent(progressPct) * 10) / 10}
      state={state}
      isPlain={isPlain}
      showPulse={isLive && ratio !== null}
      style={style}
    />
  );
}

interface BarProps extends LayerMotion {
  currentLayer: number;
  percent: number;
  /**
   * From 0 to 100 in steps of a tenth, already clamped, unlike percent, which is clamped only for
   * the aria value.
   */
  filledPct: number;
  state: ProgressBarState;
  isPlain: boolean;
  showPulse: boolean;
  style: StyleProp<AnimatedStyle<ViewStyle>>;
}

/** The time within a layer only moves it, so that it need not be drawn anew with every report. */
const Bar = memo(function Bar({
  currentLayer,
  percent,
  filledPct,
  state,
  isPlain,
  layerFill,
  enter,
  showPulse,
  style,
}: BarProps) {
  const { t } = useTranslation();
  const { s12 } = useThemeColors();
  const styles = useThemedStyles(createStyles);
  // With accessible set, the row is a single element for a screen reader: the label names the
  // layer, and the value gives the percentage.
  return (
    <Animated.View
      accessible
      role="progressbar"
      aria-label={`${t('jobDetail.heroLayerLabel')} ${formatInt(currentLayer)}`}
      aria-valuemin={0}
      aria-valuemax={100}
      aria-valuenow={clampPercent(percent)}
      style={[styles.row, style]}
      testID="hero-progress"
    >
      {!isPlain && (
        <View style={[styles.chip, styles.percentChip]}>
          <Text maxFontSizeMultiplier={1.5} style={styles.percent}>
            {percent}%
          </Text>
        </View>
      )}
      <Track filledPct={filledPct} state={state} layerFill={layerFill} showPulse={showPulse} hasBand={!isPlain} />
      {!isPlain && (
        <View style={[styles.chip, styles.layerChip]}>
          <LayerTicker value={currentLayer} enter={enter} color={s12} fontFamily={fontFamily.medium} />
        </View>
      )}
    </Animated.View>
  );
});

interface LayerMotion {
  /** The shown part of the current layer. */
  layerFill: SharedValue<number>;
  /** Rolls the layer counter. */
  enter: SharedValue<number>;
}

/**
 * Drives the band and the counter from the reports. Without a ratio the band goes to 0. While
 * live, it finishes the old layer when a higher one begins, and otherwise follows the ratio. While
 * not live it is not given a new target, so a paused print keeps its band. The counter rolls on a
 * change of layer in each of these cases.
 */
function useLayerMotion(currentLayer: number, ratio: number | null, isLive: boolean): LayerMotion {
  const layerFill = useSharedValue(0);
  const enter = useSharedValue(0);
  // Holds the layer of the last effect run. It is a ref because updating it must not cause another
  // render.
  const shownLayer = useRef(currentLayer);

  // Before the new number is painted, its digits have to stand where the old ones were.
  useLayoutEffect(() => {
    // Read before it is overwritten on the next line, or a change of layer could not be noticed.
    const previous = shownLayer.current;
    shownLayer.current = currentLayer;
    if (currentLayer !== previous) {
      // Set to 1 at once and then run to 0 in 650 ms. A change in the middle of a roll starts it
      // again from 1.
      enter.set(1);
      enter.set(withTiming(0, ROLL));
    }
    if (ratio === null) {
      // There is nothing to follow, so the band goes back without an animation.
      layerFill.set(0);
    } else if (isLive && previous > 0 && currentLayer > previous) {
      // Fills the rest of the band in 120 ms, holds it full for 90 ms and then drops to 0 within 1
      // ms, so that the old layer is seen to end. The new ratio is not used in this run; the next
      // one that differs moves the band on. Coming from layer 0 there is no layer to finish, which
      // is why previous has to be above 0.
      const nextLayer = withDelay(LAYER_HOLD_MS, withTiming(0, { duration: 1 }));
      layerFill.set(withSequence(withTiming(1, { duration: LAYER_END_MS }), nextLayer));
    } else if (isLive) {
      // Only forward moves are animated. From 0.5 the band takes 400 ms to reach 0.6, but a ratio
      // of 0.4 is set directly, so that it does not seem to run backwards.
      layerFill.set(ratio > layerFill.get() ? withTiming(ratio, { duration: LAYER_TWEEN_MS }) : ratio);
    }
  }, [currentLayer, enter, isLive, layerFill, ratio]);

  return { layerFill, enter };
}

interface TrackProps {
  filledPct: number;
  state: ProgressBarState;
  layerFill: SharedValue<number>;
  showPulse: boolean;
  hasBand: boolean;
}

function Track({ filledPct, state, layerFill, showPulse, hasBand }: TrackProps) {
  const colors = useThemeColors();
  const styles = useThemedStyles(createStyles);
  // Stays 0 until the first layout is reported; the three styles below depend on it.
  const width = useSharedValue(0);
  const overall = useTiming(filledPct, FILL_MS);
  const pulseOpacity = useTiming(showPulse ? 1 : 0, COLOR_MS);
  const { fill, band, bandBorder } = barColors(colors, state);
  const fillColor = useTiming(fill, COLOR_MS);
  const bandColor = useTiming(band, COLOR_MS);
  const bandBorderColor = useTiming(bandBorder, COLOR_MS);
  // One colour for each stop, built again only when the theme's colours change.
  const glow = useMemo(() => PULSE_ALPHAS.map((alpha) => withAlpha(colors.progressPulse, alpha)), [colors]);

  const measure = whenSeen((layout) => {
    // Differences of a point or less are ignored, so that they do not set off the styles that read
    // the width.
    if (Math.abs(layout.width - width.get()) > 1) width.set(layout.width);
  });

  // Each layer is as wide as the track and slides out to the left as far as it is not to be seen.
  const bandStyle = useAnimatedStyle(() => {
    // A part of 0.25 becomes a shift of -75 %, which leaves the right quarter of the band at the
    // left end of the track. Moving it rather than changing its width needs no layout and keeps
    // its rounded end.
    const part = clampFraction(layerFill.get(), BAND_MIN_W, width.get());
    return {
      backgroundColor: bandColor.get(),
      borderColor: bandBorderColor.get(),
      transform: [{ translateX: `${(part - 1) * 100}%` }],
    };
  });
  const fillStyle = useAnimatedStyle(() => {
    // overall runs from 0 to 100, while the part is a share of 1.
    const part = clampFraction(overall.get() / 100, TRACK_H, width.get());
    return { backgroundColor: fillColor.get(), transform: [{ translateX: `${(part - 1) * 100}%` }] };
  });
  const pulseStyle = useAnimatedStyle(() => {
    // Has to be the same part as in fillStyle, since the pulse is a child of the fill and moves
    // along with it.
    const part = clampFraction(overall.get() / 100, TRACK_H, width.get());
    // The fill is shifted left by this distance, so adding it puts the pulse back into the track's
    // own measure. With a width of 200, a part of 0.6 and a layerFill of 0.5, hidden is 80 and the
    // pulse moves to 100 + 80 - 22 = 158 within the fill. On the track that is 78, so its centre
    // stands at 100, half way, borders aside.
    const hidden = (1 - part) * width.get();
    return {
      opacity: pulseOpacity.get(),
      transform: [{ translateX: layerFill.get() * width.get() + hidden - PULSE_W / 2 }],
    };
  });

  // The order of the children is the order of painting: groove, band, fill. The pulse lies inside
  // the fill, whose hidden overflow cuts it off, so it shows only on the part that is already
  // printed.
  return (
    <View onLayout={measure} style={styles.track}>
      <View style={[styles.layer, styles.groove]} />
      {hasBand && <Animated.View style={[styles.layer, bandStyle]} />}
      <Animated.View style={[styles.layer, styles.fill, fillStyle]}>
        <Animated.View style={[styles.pulse, pulseStyle]}>
          <LinearGradient
            colors={glow as [string, string, ...string[]]}
            locations={PULSE_STOPS}
            start={{ x: 0, y: 0 }}
            end={{ x: 1, y: 0 }}
            style={StyleSheet.absoluteFill}
          />
        </Animated.View>
      </Animated.View>
    </View>
  );
}

/** Starts at the value and moves to each new one. */
function useTiming<Value extends number | string>(value: Value, duration: number): SharedValue<Value> {
  const shown = useSharedValue(value);
  const isFirst = useRef(true);
  useEffect(() => {
    // The first run has nothing to do, because the shared value was created with this value. Later
    // runs start from wherever the last timing has got to.
    if (!isFirst.current) shown.set(withTiming(value, { duration }));
    isFirst.current = false;
  }, [duration, shown, value]);
  return shown;
}

/**
 * Pausing and paused share their band, so that step only recolours the fill. There is no default:
 * a further state needs its own case, or Track would take its colours from undefined.
 */
function barColors(colors: ThemeColors, state: ProgressBarState) {
  const { layerBandPausing, layerBandPausingBorder } = colors;
  switch (state) {
    case 'printing':
      return { fill: colors.accent, band: colors.layerBand, bandBorder: colors.layerBandBorder };
    case 'pausing':
      return { fill: colors.warningText, band: layerBandPausing, bandBorder: layerBandPausingBorder };
    case 'paused':
      return { fill: colors.s11, band: layerBandPausing, bandBorder: layerBandPausingBorder };
    case 'aborting':
      return { fill: colors.dangerText, band: colors.layerBandAborting, bandBorder: colors.layerBandAbortingBorder };
  }
}

/**
 * A minimum for the chips rather than a fixed height, so that enlarged text can make them grow.
 */
export const PROGRESS_BAR_H = 26;

const createStyles = (colors: ThemeColors) =>
  StyleSheet.create({
    row: { flexDirection: 'row', alignItems: 'center', gap: 2 },
    chip: {
      zIndex: 1,
      minHeight: PROGRESS_BAR_H,
      alignItems: 'center',
      justifyContent: 'center',
      borderWidth: 1,
      borderColor: colors.s5,
      borderRadius: cornerRadius.m,
      backgroundColor: colors.background,
    },
    // wide enough for two digits, so that the track keeps its place from 9 to 10 %
    percentChip: { minWidth: 42, paddingHorizontal: 6 },
    percent: { fontFamily: fontFamily.medium, fontSize: 14, fontVariant: ['tabular-nums'], color: colors.s12 },
    layerChip: {
      paddingHorizontal: 8,
      overflow: 'hidden',
      boxShadow: [{ inset: true, offsetX: 0, offsetY: 4, blurRadius: 4, color: colors.background }],
    },
    track: { flex: 1, height: TRACK_H, borderRadius: cornerRadius.m, overflow: 'hidden' },
    layer: { ...StyleSheet.absoluteFill, borderWidth: 1, borderRadius: cornerRadius.m },
    groove: { borderColor: colors.s8, backgroundColor: colors.s7 },
    fill: {
      overflow: 'hidden',
      borderColor: colors.progressOutline,
      boxShadow:
        colors.scheme === 'dark' ? [{ offsetX: 2, offsetY: 0, blurRadius: 4, color: 'rgba(0,0,0,0.25)' }] : undefined,
    },
    pulse: { position: 'absolute', top: 0, bottom: 0, left: 0, width: PULSE_W },
  });
