/*
 * Lays a dark shade with a clear rounded square over the camera's picture, with instructions and
 * corner marks. The outer component measures its room and mounts the inner one only when both
 * sides are above zero, so the entry animations start with a real size. scanLayout then places
 * square and text from that size, the head, the foot and the measured height of the text.
 */
import { useEffect, useState } from 'react';
import { StyleSheet, Text, View, type LayoutChangeEvent } from 'react-native';
import Animated, { Easing, useAnimatedStyle, useSharedValue, withDelay, withTiming } from 'react-native-reanimated';
import Svg, { Path, Rect } from 'react-native-svg';

import { useTranslation } from '../../i18n/useTranslation';
import { fontFamily } from '../../ui/theme/tokens';
import { CornerMarks } from './CornerMarks';
import { scanLayout } from './scanLayout';

const HOLE_RADIUS = 16;
/**
 * Taken off on both sides: a square of 240 gets marks of 224.
 */
const MARKS_INSET = 8;
const SCRIM_MS = 460;
const MARKS_MS = 520;
const MARKS_DELAY_MS = 240;

interface ScanWindowProps {
  accent: string;
  /** What stands above and below, and must not cover how to find the code. */
  head: number;
  foot: number;
}

/** The frame over the camera's picture in which the user holds the code. It takes no touches. */
export function ScanWindow(props: ScanWindowProps) {
  const [{ width, height }, setSize] = useState({ width: 0, height: 0 });
  const measure = ({ nativeEvent: { layout } }: LayoutChangeEvent) => {
    const size = { width: Math.round(layout.width), height: Math.round(layout.height) };
    // Handing back the old object when the rounded size is the same lets React skip the render.
    setSize((before) => (before.width === size.width && before.height === size.height ? before : size));
  };
  return (
    <View pointerEvents="none" style={StyleSheet.absoluteFill} onLayout={measure}>
      {width > 0 && height > 0 && <SizedWindow {...props} width={width} height={height} />}
    </View>
  );
}

function SizedWindow({ accent, head, foot, width, height }: ScanWindowProps & { width: number; height: number }) {
  const { t } = useTranslation();
  // Zero until the text has been laid out; the measured height then sets the layout once more.
  // That height does not depend on where the text stands, so this settles.
  const [textHeight, setTextHeight] = useState(0);
  const { size, left, top, textTop } = scanLayout({ width, height, head, foot, textHeight });
  const scrim = useSharedValue(0);
  const marks = useSharedValue(0);
  useEffect(() => {
    scrim.set(withTiming(1, { duration: SCRIM_MS, easing: Easing.out(Easing.quad) }));
    // The curve's 1.3 carries the value past 1 before it comes back, so the marks grow slightly
    // beyond their size and settle. The delay gives the shade a head start.
    marks.set(
      withDelay(MARKS_DELAY_MS, withTiming(1, { duration: MARKS_MS, easing: Easing.bezier(0.34, 1.3, 0.64, 1) })),
    );
  }, [scrim, marks]);
  const scrimStyle = useAnimatedStyle(() => ({ opacity: scrim.get() }));
  const marksStyle = useAnimatedStyle(() => ({
    opacity: marks.get(),
    transform: [{ scale: 0.8 + 0.2 * marks.get() }],
  }));
  // The border is moved in by 0.5 and made 1 smaller because a stroke lies half on either side of
  // its line; so it stays within the hole.
  return (
    <>
      <Animated.View style={[StyleSheet.absoluteFill, scrimStyle]}>
        <Svg aria-hidden width={width} height={height}>
          <Path d={shadeAround({ width, height, left, top, size })} fill="rgba(0,0,0,0.8)" fillRule="evenodd" />
          <Rect
            x={left + 0.5}
            y={top + 0.5}
            width={size - 1}
            height={size - 1}
            rx={HOLE_RADIUS}
            fill="none"
            stroke="rgba(255,255,255,0.05)"
          />
        </Svg>
        <View
          onLayout={({ nativeEvent }) => setTextHeight(nativeEvent.layout.height)}
          style={[styles.instructions, { top: textTop }]}
        >
          <Text style={styles.instruction}>{t('qrPairing.scanInstruction')}</Text>
          <Text style={styles.hint}>{t('qrPairing.codeHint')}</Text>
        </View>
      </Animated.View>
      <Animated.View style={[styles.marks, { left: left + MARKS_INSET, top: top + MARKS_INSET }, marksStyle]}>
        <CornerMarks color={accent} size={size - 2 * MARKS_INSET} />
      </Animated.View>
    </>
  );
}

/**
 * Two outlines in one path: the whole area, then the square, clockwise from the end of its top
 * left corner. The even-odd fill leaves the part inside both unpainted.
 */
function shadeAround({ width, height, left, top, size }: Record<'width' | 'height' | 'left' | 'top' | 'size', number>) {
  const r = HOLE_RADIUS;
  // The straight part of an edge: 240 less two corners of 16 is 208.
  const side = size - 2 * r;
  const hole =
    `M${left + r} ${top}h${side}a${r} ${r} 0 0 1 ${r} ${r}v${side}a${r} ${r} 0 0 1 ${-r} ${r}` +
    `h${-side}a${r} ${r} 0 0 1 ${-r} ${-r}v${-side}a${r} ${r} 0 0 1 ${r} ${-r}z`;
  return `M0 0H${width}V${height}H0z${hole}`;
}

const styles = StyleSheet.create({
  instructions: { position: 'absolute', left: 0, right: 0, alignItems: 'center', gap: 8, paddingHorizontal: 40 },
  // the picture of the camera lies behind, whatever the theme
  instruction: {
    maxWidth: 260,
    color: '#F1EEE7',
    fontFamily: fontFamily.medium,
    fontSize: 14,
    textAlign: 'center',
  },
  hint: {
    maxWidth: 260,
    color: '#B7B4AF',
    fontFamily: fontFamily.regular,
    fontSize: 12,
    lineHeight: 18,
    textAlign: 'center',
  },
  marks: { position: 'absolute' },
});
