import Svg, { ClipPath, Defs, Path } from 'react-native-svg';

import { TOUCH_ICON_MARK_BOX, TOUCH_ICON_PATH_D } from './brandMarkPaths';
import { useThemeColors } from './theme/themeStore';

const TOUCH_ICON_BORDER_WIDTH = 1.8;
const TOUCH_ICON_BORDER_OPACITY = 0.15;
const TOUCH_ICON_BORDER_COLOR = { light: '#000000', dark: '#FFFFFF' } as const;
const CLIP_ID = 'touchIconMark';

/** The maker's mark in the accent colour, with a faint inner border. */
export function TouchIconMarkView({ width }: { width: number }) {
  const { accent, scheme } = useThemeColors();
  const { x, y, w, h } = TOUCH_ICON_MARK_BOX;
  return (
    <Svg aria-hidden width={width} height={(width * h) / w} viewBox={`${x} ${y} ${w} ${h}`}>
      <Defs>
        <ClipPath id={CLIP_ID}>
          <Path d={TOUCH_ICON_PATH_D} />
        </ClipPath>
      </Defs>
      <Path d={TOUCH_ICON_PATH_D} fill={accent} />
      <Path
        d={TOUCH_ICON_PATH_D}
        fill="none"
        stroke={TOUCH_ICON_BORDER_COLOR[scheme]}
        strokeOpacity={TOUCH_ICON_BORDER_OPACITY}
        strokeWidth={TOUCH_ICON_BORDER_WIDTH}
        strokeLinejoin="round"
        clipPath={`url(#${CLIP_ID})`}
      />
    </Svg>
  );
}
