import type { ComponentProps } from 'react';
import Svg, { Path } from 'react-native-svg';

import { TOUCH_ICON_MARK_BOX, TOUCH_ICON_PATH_D } from '../../ui/brandMarkPaths';

const WIDTH = 226.637;
const HEIGHT = 33.094;

const LETTERS = [
  'M0 4.5L5.1 4.5L11 22.1L16.9 4.5L22 4.5L13.5 28.5L8.5 28.5z',
  'M24.6 4.5L40.6 4.5L40.6 8.8L29.4 8.8L29.4 14.3L39.2 14.3L39.2 18.6L29.4 18.6L29.4 24.2L40.6 24.2L40.6 28.5L24.6 28.5z',
  'M45 4.5L49.8 4.5L49.8 24.2L60 24.2L60 28.5L45 28.5z',
  'M64.2 28.5L64.2 4.5L69.5 4.5L76.7 17.7L83.9 4.5L89.2 4.5L89.2 28.5L84.6 28.5L84.6 12.9L78.5 23.9L74.9 23.9L68.8 12.9L68.8 28.5z',
  'M99.9 4.5L104.9 4.5L113.4 28.5L108.3 28.5L106.6 23.4L98.2 23.4L96.5 28.5L91.4 28.5zM99.6 19.2L105.2 19.2L102.4 10.7z',
  'M116.6 28.5V4.5h10.6c5 0 8.1 3 8.1 7.6 0 3.5-1.9 6.1-5.2 7.1l6.1 9.3h-5.6l-5.4-8.7h-3.8v8.7zm4.8-19.7v6.8h5.3c2.4 0 3.7-1.2 3.7-3.4s-1.3-3.4-3.7-3.4z',
  'M140.6 4.5L145.4 4.5L145.4 28.5L140.6 28.5z',
  'M150.6 28.5L150.6 4.5L155.6 4.5L166.3 20.9L166.3 4.5L171 4.5L171 28.5L166 28.5L155.3 12.1L155.3 28.5z',
].join('');

/** Puts the maker's mark behind the letters, as high as the whole wordmark. */
const MARK_SCALE = HEIGHT / TOUCH_ICON_MARK_BOX.h;
const MARK_LEFT = WIDTH - (TOUCH_ICON_MARK_BOX.x + TOUCH_ICON_MARK_BOX.w) * MARK_SCALE;
const MARK_TRANSFORM = `translate(${MARK_LEFT} ${-TOUCH_ICON_MARK_BOX.y * MARK_SCALE}) scale(${MARK_SCALE})`;

/** The wordmark, in the colour given as `color`. */
export function SvgVelmarinLogo(props: ComponentProps<typeof Svg>) {
  return (
    <Svg width={227} height={33} viewBox={`0 0 ${WIDTH} ${HEIGHT}`} fill="none" {...props}>
      <Path d={LETTERS} fill="currentColor" />
      <Path d={TOUCH_ICON_PATH_D} transform={MARK_TRANSFORM} fill="currentColor" fillRule="evenodd" clipRule="evenodd" />
    </Svg>
  );
}
