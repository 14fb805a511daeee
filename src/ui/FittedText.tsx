import { type Ref, useImperativeHandle, useLayoutEffect, useRef } from 'react';
import { StyleSheet, Text, type TextProps } from 'react-native';

import { fitText } from '../platform/fitText';
import { fontScaleUpTo } from './largeFont';

/** Smaller letters are hard to read. */
const MINIMUM_SCALE = 0.8;
/** What has a fixed height holds little more. */
const MAX_FONT_SCALE = 1.3;

/** Japanese and Chinese have no blanks, but katakana alone are a single word. */
const CAN_WRAP = /[ \u3040-\u309f\u4e00-\u9fff]/;

interface FittedTextProps extends Omit<TextProps, 'numberOfLines' | 'maxFontSizeMultiplier'> {
  ref?: Ref<Text>;
  /** How many lines the control can hold. A single word is never broken into two. */
  lines?: number;
  maxFontSizeMultiplier?: number;
  /** Down to which share of its size it may shrink. A phone does not ask: there it shrinks until it fits. */
  minimumScale?: number;
}

/** A text in a control that cannot grow. It becomes a little smaller before it is cut; a large font shrinks first. */
export function FittedText({
  ref,
  children,
  lines = 1,
  minimumScale = MINIMUM_SCALE,
  maxFontSizeMultiplier = MAX_FONT_SCALE,
  style,
  ...props
}: FittedTextProps) {
  const text = useRef<Text>(null);
  useImperativeHandle(ref, () => text.current!);
  const fontScale = Math.max(1, fontScaleUpTo(maxFontSizeMultiplier));
  const minimumFontScale = minimumScale / fontScale;
  useLayoutEffect(() => (text.current ? fitText(text.current, minimumFontScale) : undefined));
  return (
    <Text
      ref={text}
      numberOfLines={typeof children === 'string' && !CAN_WRAP.test(children) ? 1 : lines}
      adjustsFontSizeToFit
      maxFontSizeMultiplier={maxFontSizeMultiplier}
      minimumFontScale={minimumFontScale}
      style={[styles.text, style, fontScale > 1 && styles.large]}
      {...props}
    >
      {children}
    </Text>
  );
}

const styles = StyleSheet.create({
  // a browser would otherwise keep the box as wide as its longest word
  text: { minWidth: 0 },
  // a line of fixed height would not shrink with its letters, and they would shrink in vain
  large: { lineHeight: undefined },
});
