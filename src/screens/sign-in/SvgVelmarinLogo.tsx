/*
 * Draws the wordmark as two paths in one view box, the letters and the mark from the touch icon.
 * The mark is scaled to the full height and set against the right edge. Props are spread last, so
 * a caller can override the size, and both paths take `color` through `currentColor`.
 */
import type { ComponentProps } from 'react';
import Svg, { Path } from 'react-native-svg';

import { TOUCH_ICON_MARK_BOX, TOUCH_ICON_PATH_D } from '../../ui/brandMarkPaths';

const WIDTH = 226.637;
const HEIGHT = 33.094;

/**
 * The pieces can be joined without a separator because each starts with an absolute M. Inner
 * contours run against their outer ones, which keeps them open under the default nonzero fill
 * rule.
 */
const LETTERS = [
  'M0 4.5L5.1 4.5L11 22.1L16.9 4.5L22 4.5L13.5 28.5L8.5 28.5z',
  'M24.2 4.5L40.2 4.5L40.2 8.8L29 8.8L29 14.3L38.8 14.3L38.8 18.6L29 18.6L29 24.2L40.2 24.2L40.2 28.5L24.2 28.5z',
  'M44.2 4.5L49 4.5L49 24.2L59.2 24.2L59.2 28.5L44.2 28.5z',
  'M63 28.5L63 4.5L68.3 4.5L75.5 17.7L82.7 4.5L88 4.5L88 28.5L83.4 28.5L83.4 12.9L77.3 23.9L73.7 23.9L67.6 12.9L67.6 28.5z',
  'M98.3 4.5L103.3 4.5L111.8 28.5L106.7 28.5L105 23.4L96.6 23.4L94.9 28.5L89.8 28.5z',
  'M98 19.2L103.6 19.2L100.8 10.7z',
  'M114.6 28.5V4.5h10.6c5 0 8.1 3 8.1 7.6 0 3.5-1.9 6.1-5.2 7.1l6.1 9.3h-5.6l-5.4-8.7h-3.8v8.7zm4.8-19.7v6.8h5.3c2.4 0 3.7-1.2 3.7-3.4s-1.3-3.4-3.7-3.4z',
  'M138.2 4.5L143 4.5L143 28.5L138.2 28.5z',
  'M147.8 28.5L147.8 4.5L152.8 4.5L163.5 20.9L163.5 4.5L168.2 4.5L168.2 28.5L163.2 28.5L152.5 12.1L152.5 28.5z',
].join('');

/** Puts the maker's mark behind the letters, as high as the whole wordmark. */
const MARK_SCALE = HEIGHT / TOUCH_ICON_MARK_BOX.h;
/**
 * Chosen so that the right edge of the scaled box lands exactly on WIDTH.
 */
const MARK_LEFT = WIDTH - (TOUCH_ICON_MARK_BOX.x + TOUCH_ICON_MARK_BOX.w) * MARK_SCALE;
/**
 * SVG applies the scale first and the translation after it, so both offsets are already in scaled
 * units.
 */
const MARK_TRANSFORM = `translate(${MARK_LEFT} ${-TOUCH_ICON_MARK_BOX.y * MARK_SCALE}) scale(${MARK_SCALE})`;

/** The wordmark, in the colour given as `color`. */
export function SvgVelmarinLogo(props: ComponentProps<typeof Svg>) {
  return (
    <Svg width={227} height={33} viewBox={`0 0 ${WIDTH} ${HEIGHT}`} fill="none" {...props}>
      <Path d={LETTERS} fill="currentColor" />
      <Path
        d={TOUCH_ICON_PATH_D}
        transform={MARK_TRANSFORM}
        fill="currentColor"
        fillRule="evenodd"
        clipRule="evenodd"
      />
    </Svg>
  );
}
