import { PixelRatio, type ViewStyle } from 'react-native';

const LARGE_FONT_SCALE = 1.3;

/** Whether the system font is so large that texts that share a line need lines of their own. */
export function isFontLarge(): boolean {
  return PixelRatio.getFontScale() >= LARGE_FONT_SCALE;
}

/** For titles and fields, which are large already and have one line. */
export const LINE_MAX_FONT_SCALE = 1.5;

/** The number of lines after which a text is cut. In a large font it takes as many as it needs. */
export function lineLimit(lines: number): number | undefined {
  return isFontLarge() ? undefined : lines;
}

/** The size of the system font, for a text that grows only as far as its place can hold it. */
export const fontScaleUpTo = (max: number) => Math.min(max, PixelRatio.getFontScale());

/** For a dot or an icon beside a text: it stands level with the text's first line in every size of the system font. */
export function firstLine(lineHeight: number, maxFontScale = Infinity): ViewStyle {
  return { height: lineHeight * fontScaleUpTo(maxFontScale), justifyContent: 'center' };
}
