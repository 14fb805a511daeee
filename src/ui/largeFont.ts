import { PixelRatio } from 'react-native';

const LARGE_FONT_SCALE = 1.3;

/** Whether the system font is so large that texts that share a line need lines of their own. */
export function isFontLarge(): boolean {
  return PixelRatio.getFontScale() >= LARGE_FONT_SCALE;
}

/** The number of lines after which a text is cut. In a large font it takes as many as it needs. */
export function lineLimit(lines: number): number | undefined {
  return isFontLarge() ? undefined : lines;
}
