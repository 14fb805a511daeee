/*
 * Draws inset shadows along the edges of the screen and crossfades them with the state of the
 * print. The printer model is reduced to a level and a tone. The level becomes one opacity shared
 * by the three colour sets, and the tone decides which set shows: the pause and abort sets have a
 * share each, and the accent takes what they leave. A render only sets new targets; the steps
 * between them run in shared values, so the shadows keep their style while opacities change.
 */
import { memo, useEffect } from 'react';
import { StyleSheet, View, type ViewStyle } from 'react-native';
import Animated, {
  cancelAnimation,
  Easing,
  type SharedValue,
  useAnimatedStyle,
  useDerivedValue,
  useReducedMotion,
  useSharedValue,
  withTiming,
} from 'react-native-reanimated';
import { scheduleOnUI } from 'react-native-worklets';

import { usePrinterModel } from '../../../printer/model/PrinterModelProvider';
import { withAlpha } from '../../../ui/theme/colors';
import { useEdgeLightSetting, useThemeColors } from '../../../ui/theme/themeStore';
import { useFollowing } from '../../../ui/useFollowing';
import { useTransitionPulse } from '../hero/useTransitionPulse';
import {
  EDGE_LIGHT_IDLE_LEVEL,
  EDGE_LIGHT_LEVEL_MS,
  EDGE_LIGHT_TONE_LEVEL_MS,
  type EdgeLightAlphas,
  type EdgeLightLevel,
  edgeLightLevelFor,
  edgeLightPulseLevel,
  edgeLightRecipe,
  type EdgeLightTone,
  edgeLightToneAlphas,
  edgeLightToneFor,
} from './edgeLightRecipe';

const FADE_IN_MS = 600;
const FADE_OUT_MS = 280;
const BREATH_IN = { duration: 450, easing: Easing.inOut(Easing.quad) };
const FADE_EASING = Easing.bezier(0.25, 0.1, 0.25, 1);
const LEVEL_EASING = Easing.bezier(0.65, 0, 0.35, 1);

/** A glow along the edges of the screen that follows the print, for those who have switched it on. */
export function EdgeLight({ hidden }: { hidden: boolean }) {
  // Any value of the setting other than true mounts nothing, so the printer model is not even read
  // then.
  return useEdgeLightSetting() === true ? <PrintGlow isShown={!hidden} /> : null;
}

/**
 * Reads the whole model but hands on only three small values, so that memo lets Glow skip reports
 * that change none of them.
 */
function PrintGlow({ isShown }: { isShown: boolean }) {
  const { status, activePrint, lastPrint, isOld } = usePrinterModel();
  // What may no longer be true does not glow.
  const print = isOld ? null : (activePrint ?? lastPrint);
  // Without a print the level is 'idle' and the tone null, so old figures fall back to the idle
  // light in the theme's colour.
  return (
    <Glow
      isShown={isShown}
      level={edgeLightLevelFor(status.state, print)}
      tone={edgeLightToneFor(status.state, print)}
    />
  );
}

interface GlowProps {
  isShown: boolean;
  level: EdgeLightLevel;
  tone: EdgeLightTone;
}

/** One set of layers for each colour. Only their opacities change, without the script thread. */
const Glow = memo(function Glow({ isShown, level, tone }: GlowProps) {
  const { scheme, accentVariant, accent, warningText, dangerText } = useThemeColors();
  const recipe = edgeLightRecipe(scheme, accentVariant, accent);
  const toneAlphas = edgeLightToneAlphas(scheme);

  // The duration goes by the direction: 600 ms to appear, 280 ms to make way.
  const visible = useFollowing(isShown ? 1 : 0, isShown ? FADE_IN_MS : FADE_OUT_MS, FADE_EASING, 0);
  const pauseMix = useFollowing(tone === 'pause' ? 1 : 0, EDGE_LIGHT_TONE_LEVEL_MS, FADE_EASING, 0);
  const abortMix = useFollowing(tone === 'abort' ? 1 : 0, EDGE_LIGHT_TONE_LEVEL_MS, FADE_EASING, 0);
  const strength = useFollowing(recipe.strength, EDGE_LIGHT_TONE_LEVEL_MS, FADE_EASING);
  // The accent gets what both tones leave, times its strength: pauseMix 0.25, abortMix 0 and
  // strength 0.8 give 0.75 * 0.8 = 0.6. The floor of 0 keeps the opacity valid should the shares
  // add up to more than 1.
  const accentMix = useDerivedValue(() => Math.max(0, 1 - pauseMix.get() - abortMix.get()) * strength.get());
  const shownLevel = useLevel(level, tone, isShown);

  const fade = useAnimatedStyle(() => ({ opacity: visible.get() }));
  // It covers its whole parent, so it has to let touches through and stay out of the accessibility
  // tree.
  return (
    <Animated.View aria-hidden pointerEvents="none" style={[StyleSheet.absoluteFill, fade]} testID="edge-light">
      <GlowSet color={recipe.color} alphas={recipe.alphas} mix={accentMix} level={shownLevel} />
      <GlowSet color={warningText} alphas={toneAlphas} mix={pauseMix} level={shownLevel} />
      <GlowSet color={dangerText} alphas={toneAlphas} mix={abortMix} level={shownLevel} />
    </Animated.View>
  );
});

/** Steady at the level that the state asks for, or breathing: it glides from the one into the other. */
function useLevel(level: EdgeLightLevel, tone: EdgeLightTone, isShown: boolean): SharedValue<number> {
  const isStill = useReducedMotion();
  const isBreathing = level === 'pulse' && !isStill;
  // 'pulse' counts as 1 here, so with reduced motion a pausing or aborting print is lit fully and
  // steadily.
  const steadyLevel = level === 'idle' ? EDGE_LIGHT_IDLE_LEVEL : 1;
  const steady = useSharedValue(steadyLevel);
  /** Share of the breathing in what is shown. */
  const blend = useSharedValue(0);
  const beat = useTransitionPulse(isShown && isBreathing);
  // A blend of 0 shows steady, 1 shows the pulse. With steady at 1, the pulse at 0.32 and blend at
  // 0.5 it is 1 + (0.32 - 1) * 0.5 = 0.66.
  const shown = useDerivedValue(() => steady.get() + (edgeLightPulseLevel(beat.get()) - steady.get()) * blend.get());

  const duration = tone === null ? EDGE_LIGHT_LEVEL_MS : EDGE_LIGHT_TONE_LEVEL_MS;
  useEffect(() => {
    // Reading the shown value and replacing its parts happen in one worklet on the UI thread, so
    // no frame falls in between.
    scheduleOnUI(() => {
      'worklet';
      if (isBreathing) {
        // A glide still under way stops where it is, and the breathing is mixed in from there over
        // 450 ms.
        cancelAnimation(steady);
        blend.set(0);
        blend.set(withTiming(1, BREATH_IN));
      } else {
        // The order matters: steady takes over the mixed value before blend drops to 0, so the
        // light does not jump. If 0.66 is shown, it is still 0.66 afterwards and glides to
        // steadyLevel from there.
        steady.set(shown.get());
        blend.set(0);
        steady.set(withTiming(steadyLevel, { duration, easing: LEVEL_EASING }));
      }
    });
  }, [blend, duration, isBreathing, shown, steady, steadyLevel]);
  return shown;
}

interface GlowSetProps {
  color: string;
  alphas: EdgeLightAlphas;
  mix: SharedValue<number>;
  level: SharedValue<number>;
}

/**
 * Nested opacities multiply. The floor frame depends on mix alone and stays when the level falls,
 * while the two inner frames are dimmed by the level as well, to 0.32 of their alpha when idle.
 */
function GlowSet({ color, alphas, mix, level }: GlowSetProps) {
  const set = useAnimatedStyle(() => ({ opacity: mix.get() }));
  const lit = useAnimatedStyle(() => ({ opacity: level.get() }));
  return (
    <Animated.View style={[StyleSheet.absoluteFill, set]}>
      <View style={frame(color, alphas.floorLine, alphas.floorGlow, 10)} />
      <Animated.View style={[StyleSheet.absoluteFill, lit]}>
        <View style={frame(color, alphas.line, alphas.base, 18)} />
        <View style={frame(color, 0, alphas.wide, 64, 10)} />
      </Animated.View>
    </Animated.View>
  );
}

/**
 * A line of 0 adds no border, as for the wide glow: spreading false into an object adds nothing.
 */
function frame(color: string, line: number, glow: number, blurRadius: number, spreadDistance = 0): ViewStyle {
  return {
    ...StyleSheet.absoluteFill,
    ...(line > 0 && { borderWidth: 0.5, borderColor: withAlpha(color, line) }),
    boxShadow: [{ inset: true, offsetX: 0, offsetY: 0, blurRadius, spreadDistance, color: withAlpha(color, glow) }],
  };
}
