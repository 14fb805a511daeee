import { useLayoutEffect, useRef } from 'react';
import { PixelRatio, StyleSheet, Text, type TextProps } from 'react-native';

import { fitText } from '../platform/fitText';

/** Smaller letters are hard to read. */
const MINIMUM_SCALE = 0.8;

export interface FittedTextProps extends Omit<TextProps, 'numberOfLines'> {
  /** How many lines the control can hold. A single word is never broken into two. */
  lines?: number;
  /** Down to which share of its size it may shrink. */
  minimumScale?: number;
}

/** A text in a control that cannot grow. It becomes a little smaller before it is cut; a large font shrinks first. */
export function FittedText({ children, lines = 1, minimumScale = MINIMUM_SCALE, style, ...props }: FittedTextProps) {
  const text = useRef<Text>(null);
  const minimumFontScale = minimumScale / Math.max(1, PixelRatio.getFontScale());
  useLayoutEffect(() => (text.current ? fitText(text.current, minimumFontScale) : undefined));
  return (
    <Text
      ref={text}
      numberOfLines={typeof children === 'string' && !children.includes(' ') ? 1 : lines}
      adjustsFontSizeToFit
      minimumFontScale={minimumFontScale}
      style={[styles.text, style]}
      {...props}
    >
      {children}
    </Text>
  );
}

const styles = StyleSheet.create({
  // a browser would otherwise keep the box as wide as its longest word
  text: { minWidth: 0 },
});
