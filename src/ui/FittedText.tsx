import { PixelRatio, Text, type TextProps } from 'react-native';

/** One line for a control of fixed width. With a large system font it shrinks to its normal size before it is cut. */
export function FittedText(props: TextProps) {
  const fontScale = PixelRatio.getFontScale();
  return (
    <Text
      numberOfLines={1}
      adjustsFontSizeToFit={fontScale > 1}
      minimumFontScale={1 / Math.max(1, fontScale)}
      {...props}
    />
  );
}
