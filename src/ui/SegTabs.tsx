import { useEffect, useRef, useState, type ReactNode } from 'react';
import { StyleSheet, View } from 'react-native';
import Animated, { Easing, useAnimatedStyle, useSharedValue, withTiming } from 'react-native-reanimated';

import { useTranslation } from '../i18n/useTranslation';
import { trackEvent } from '../telemetry/analytics';
import { AnalyticsEvent } from '../telemetry/analyticsEvents';
import { FittedText } from './FittedText';
import type { ThemeColors } from './theme/colors';
import { useThemedStyles } from './theme/themeStore';
import { cornerRadius, fontFamily } from './theme/tokens';
import { Touchable } from './Touchable';

const SEGMENT_HEIGHT = 36;
const GAP = 2;
const TRACK_BORDER = 1;
const TRACK_PADDING = 1;
const TRACK_EDGES = 2 * (TRACK_BORDER + TRACK_PADDING);
const SLIDE = { duration: 220, easing: Easing.out(Easing.cubic) };

export const SEG_TABS_HEIGHT = SEGMENT_HEIGHT + TRACK_EDGES;

// the track is 40 high, a finger needs 44
const HIT_SLOP = { top: 4, bottom: 4 };

export interface SegTabOption<Value extends string | number = string> {
  value: Value;
  label: string;
  disabled?: boolean;
  /** Why the segment is disabled: with `onDisabledPress` it can then be pressed to ask. */
  disabledHint?: string;
  /** Marks the segment with a dot: there is something unread. */
  badge?: boolean;
  leading?: ReactNode;
  testID?: string;
}

interface SegTabsProps<Value extends string | number> {
  options: readonly SegTabOption<Value>[];
  value: Value;
  /** Runs on every press of an enabled segment, also of the selected one. */
  onChange: (value: Value) => void;
  onDisabledPress?: (value: Value) => void;
  /** On a narrow screen a long word gets more room than a short one. Not for segments with a highlight that slides. */
  sharesByWords?: boolean;
  /** Slides one highlight from segment to segment. */
  animated?: boolean;
  /** The control's name in analytics, in snake_case. */
  analyticsName?: string;
  testID?: string;
}

/** The app's segmented control. */
export function SegTabs<Value extends string | number>({
  options,
  value,
  onChange,
  onDisabledPress,
  sharesByWords = false,
  animated = false,
  analyticsName,
  testID,
}: SegTabsProps<Value>) {
  const { t } = useTranslation();
  const styles = useThemedStyles(createStyles);
  const [trackWidth, setTrackWidth] = useState(0);

  const selectedIndex = options.findIndex((option) => option.value === value);
  const segmentWidth = segmentWidthOf(trackWidth, options.length);
  const hasHighlight = animated && segmentWidth > 0 && selectedIndex >= 0;

  function select(pressed: Value) {
    if (pressed !== value) {
      trackEvent(AnalyticsEvent.SegmentedTabSelected, { control: analyticsName, tab: String(pressed) });
    }
    onChange(pressed);
  }

  return (
    <View
      onLayout={animated ? ({ nativeEvent }) => setTrackWidth(nativeEvent.layout.width) : undefined}
      style={styles.track}
      testID={testID}
    >
      {animated && <Highlight index={selectedIndex} segmentWidth={segmentWidth} visible={hasHighlight} />}
      {options.map((option) => {
        const selected = option.value === value;
        const label = option.badge ? t('notifications.unreadLabel', { label: option.label }) : option.label;
        const hintable = Boolean(option.disabled && option.disabledHint && onDisabledPress);
        return (
          <Touchable
            key={option.value}
            accessibilityLabel={hintable ? `${label}. ${option.disabledHint}` : label}
            aria-selected={selected}
            disabled={option.disabled && !hintable}
            hitSlop={HIT_SLOP}
            onPress={() => (option.disabled ? onDisabledPress?.(option.value) : select(option.value))}
            pressedOpacity={option.disabled ? 1 : undefined}
            style={[
              styles.segment,
              sharesByWords && styles.byWords,
              selected && !hasHighlight && styles.active,
              option.disabled && styles.disabledSegment,
            ]}
            testID={option.testID ?? (testID && `${testID}-${option.value}`)}
          >
            {option.leading}
            <FittedText
              lines={2}
              minimumScale={sharesByWords ? 0.5 : undefined}
              // long words would shrink again, each by its own measure
              maxFontSizeMultiplier={sharesByWords ? 1 : undefined}
              style={[styles.label, selected && styles.selectedLabel, option.disabled && styles.disabledLabel]}
            >
              {option.label}
            </FittedText>
            {option.badge && <View style={styles.badge} testID={option.testID && `${option.testID}-dot`} />}
          </Touchable>
        );
      })}
    </View>
  );
}

function segmentWidthOf(trackWidth: number, count: number): number {
  const inner = trackWidth - TRACK_EDGES;
  return inner > 0 && count > 0 ? (inner - GAP * (count - 1)) / count : 0;
}

interface HighlightProps {
  index: number;
  segmentWidth: number;
  visible: boolean;
}

/** Jumps to its first place and after a change of width; slides when another segment is selected. */
function Highlight({ index, segmentWidth, visible }: HighlightProps) {
  const styles = useThemedStyles(createStyles);
  const offset = useSharedValue(-1);
  const lastIndex = useRef(-1);
  const restingX = Math.max(0, index) * (segmentWidth + GAP);

  useEffect(() => {
    if (segmentWidth <= 0 || index < 0) {
      return;
    }
    const slides = lastIndex.current >= 0 && lastIndex.current !== index;
    lastIndex.current = index;
    offset.set(slides ? withTiming(restingX, SLIDE) : restingX);
  }, [index, offset, restingX, segmentWidth]);

  // until the first placement has reached the screen, it stands where it belongs
  const position = useAnimatedStyle(
    () => ({ transform: [{ translateX: offset.get() < 0 ? restingX : offset.get() }] }),
    [restingX],
  );

  return visible ? (
    <Animated.View pointerEvents="none" style={[styles.highlight, styles.active, { width: segmentWidth }, position]} />
  ) : null;
}

const createStyles = (colors: ThemeColors) =>
  StyleSheet.create({
    track: {
      width: '100%',
      flexDirection: 'row',
      gap: GAP,
      padding: TRACK_PADDING,
      borderWidth: TRACK_BORDER,
      borderColor: colors.border,
      borderRadius: cornerRadius.m,
      backgroundColor: colors.tabTrackBg,
    },
    segment: {
      flex: 1,
      minWidth: 0,
      height: SEGMENT_HEIGHT,
      flexDirection: 'row',
      alignItems: 'center',
      justifyContent: 'center',
      gap: 8,
      paddingHorizontal: 4,
      borderRadius: cornerRadius.xs,
      borderWidth: 1,
      borderColor: 'transparent',
    },
    byWords: { flexBasis: 'auto' },
    active: {
      backgroundColor: colors.tabActiveBg,
      borderColor: colors.tabActiveBorder,
      shadowColor: colors.shadow,
      shadowOpacity: colors.shadowOpacity,
      shadowRadius: 4,
      shadowOffset: { width: 0, height: 0 },
    },
    highlight: {
      position: 'absolute',
      top: TRACK_PADDING,
      left: TRACK_PADDING,
      height: SEGMENT_HEIGHT,
      borderRadius: cornerRadius.xs,
      borderWidth: 1,
    },
    disabledSegment: { opacity: 0.45 },
    label: {
      flexShrink: 1,
      fontFamily: fontFamily.medium,
      fontSize: 14,
      lineHeight: 16,
      letterSpacing: -0.2,
      textAlign: 'center',
      color: colors.textSecondary,
    },
    selectedLabel: { color: colors.text },
    disabledLabel: { color: colors.textMuted },
    badge: {
      position: 'absolute',
      top: -3,
      right: -3,
      width: 8,
      height: 8,
      borderRadius: 4,
      backgroundColor: colors.accent,
    },
  });
