/*
 * Shows either the hours and minutes left or one word for a state in which they would mean
 * nothing. The print's state alone decides; the times are not looked at before. Words are put in
 * upper case first and then sized by their length, and those for a change under way also pulse
 * between two colours.
 */
import { PixelRatio, StyleSheet, Text } from 'react-native';
import Animated, { FadeInDown, interpolateColor, useAnimatedStyle } from 'react-native-reanimated';

import { useTranslation } from '../../../i18n/useTranslation';
import { COUNTER_FONT_SIZE, COUNTER_MAX_FONT_SCALE, HeroCounter } from '../../../printer/HeroCounter';
import type { OfflineCause } from '../../../printer/model/printerModelDerivations';
import { offlineText } from '../../../printer/printerTexts';
import type { ThemeColors } from '../../../ui/theme/colors';
import { useThemeColors, useThemedStyles } from '../../../ui/theme/themeStore';
import { cornerRadius, fontFamily } from '../../../ui/theme/tokens';
import type { HeroState } from './heroPrint';
import { useTransitionPulse } from './useTransitionPulse';

/**
 * The chips are keyed by their label, so a new word is mounted afresh and plays this again.
 */
const ENTERING = FadeInDown.duration(500);

/**
 * The times come as finished text and are shown unchanged.
 */
export interface TimeRemainingProps {
  printState: HeroState;
  offlineCause: OfflineCause | null;
  timeHours: string;
  timeMins: string;
  /** It lies over a film. */
  onMedia?: boolean;
}

/** The time that is left, or the state in which it says nothing. */
export function TimeRemaining({ printState, offlineCause, timeHours, timeMins, onMedia }: TimeRemainingProps) {
  const { t } = useTranslation();
  const colors = useThemeColors();
  // A state without a case of its own falls through to the counters, so a new one that needs a
  // word must be added here.
  switch (printState) {
    case 'pausing':
      return <TransitionChip label={t('printerView.pausing')} color={colors.warning} />;
    case 'aborting':
      return <TransitionChip label={t('printerView.aborting')} color={colors.dangerText} />;
    case 'offline':
      // The one state whose word depends on more than itself: the cause picks the text.
      return <StateChip label={offlineText(offlineCause, t)} color={colors.textMuted} />;
    case 'error':
      return <StateChip label={t('printerView.error')} color={colors.danger} />;
    case 'suggested':
      return <StateChip label={t('printerView.ready')} color={colors.positiveText} />;
    case 'finished':
      return <StateChip label={t('printerView.done')} color={colors.positiveText} />;
    case 'aborted':
      return <StateChip label={t('queueSheet.resultAborted')} color={colors.warning} />;
    case 'failed':
      return <StateChip label={t('queueSheet.resultFailed')} color={colors.danger} />;
    case 'paused':
      return <StateChip label={t('printerView.paused')} color={colors.warning} />;
    default:
      return (
        <>
          <HeroCounter value={timeHours} unit={t('printerView.h')} onMedia={onMedia} />
          <HeroCounter value={timeMins} unit={t('printerView.min')} onMedia={onMedia} />
        </>
      );
  }
}

/** What a line of a small phone holds: the number of letters times the points of their size. */
const LINE_ROOM = 320;

/** The word of a state is never cut: a long one is written smaller. */
function wordSize(word: string) {
  // Must use the same cap as the maxFontSizeMultiplier of the texts, or the sum would be done for
  // another size than the one drawn. Ten letters at a scale of 1.25 give 320 / 12.5 = 25 points,
  // drawn as 31.25, unless the counter's size is smaller. An empty word divides by zero, and the
  // minimum then gives the counter's size.
  const scale = Math.min(COUNTER_MAX_FONT_SCALE, PixelRatio.getFontScale());
  return { fontSize: Math.min(COUNTER_FONT_SIZE, Math.floor(LINE_ROOM / (word.length * scale))) };
}

interface StateChipProps {
  label: string;
  color: string;
}

function StateChip({ label, color }: StateChipProps) {
  const styles = useThemedStyles(createStyles);
  // Done before measuring, as upper case can lengthen a word: the German ß becomes SS.
  const upperCaseLabel = useUpperCase(label);
  return (
    <Animated.View key={label} entering={ENTERING} style={[styles.chip, { borderColor: color }]} testID="hero-state">
      <Text maxFontSizeMultiplier={COUNTER_MAX_FONT_SCALE} style={[styles.large, wordSize(upperCaseLabel), { color }]}>
        {upperCaseLabel}
      </Text>
    </Animated.View>
  );
}

/** Beats until the printer has done what it was told. */
function TransitionChip({ label, color }: StateChipProps) {
  const { text } = useThemeColors();
  const styles = useThemedStyles(createStyles);
  const upperCaseLabel = useUpperCase(label);
  // Always on, because this chip is mounted only while the change is under way.
  const pulse = useTransitionPulse(true);
  // Border and letters belong to two views, so each needs its own animated style; both read the
  // same pulse and so stay in step.
  const border = useAnimatedStyle(
    () => ({ borderColor: interpolateColor(pulse.get(), [0, 1], [color, text]) }),
    [color, pulse, text],
  );
  const glyphs = useAnimatedStyle(
    () => ({ color: interpolateColor(pulse.get(), [0, 1], [color, text]) }),
    [color, pulse, text],
  );
  return (
    <Animated.View key={label} entering={ENTERING} style={[styles.chip, border]} testID="hero-state">
      <Animated.Text
        maxFontSizeMultiplier={COUNTER_MAX_FONT_SCALE}
        style={[styles.large, wordSize(upperCaseLabel), glyphs]}
      >
        {upperCaseLabel}
      </Animated.Text>
    </Animated.View>
  );
}

/**
 * The language matters: Turkish turns i into a dotted İ. Doing this in code rather than in a style
 * also gives wordSize the letters that are really drawn.
 */
function useUpperCase(text: string): string {
  const { i18n } = useTranslation();
  return text.toLocaleUpperCase(i18n.language);
}

/**
 * The size from wordSize and the chip's colour come later in the style list and so override those
 * given here. The line height stays, so a smaller word does not make the chip lower.
 */
const createStyles = (colors: ThemeColors) =>
  StyleSheet.create({
    chip: {
      flexShrink: 0,
      alignItems: 'center',
      justifyContent: 'center',
      paddingHorizontal: 8,
      paddingVertical: 4,
      borderWidth: 1,
      borderRadius: cornerRadius.m,
    },
    large: {
      fontFamily: fontFamily.display,
      fontSize: COUNTER_FONT_SIZE,
      lineHeight: 40,
      fontVariant: ['tabular-nums'],
      color: colors.text,
    },
  });
