import { useWindowDimensions } from 'react-native';

import { isFontLarge } from '../../ui/largeFont';

/** Of every row in a usual font. */
const DRAWER_ROW_HEIGHT = 90;
export const NAME_LINE_HEIGHT = 22;
export const DETAIL_LINE_HEIGHT = 18;
const SECTION_HEIGHT = 40;
const PADDING = 8;
/** Below this width a status needs a line more, and in a large font name and material do, too. */
const NARROW_WIDTH = 360;

/** The heights of the list's parts. They are known beforehand, so that no row moves when its texts arrive. */
export function useListHeights(): { row: number; section: number } {
  const { fontScale, width } = useWindowDimensions();
  const isNarrow = width < NARROW_WIDTH;
  const details = isFontLarge() ? (isNarrow ? 7 : 5) : isNarrow ? 4 : 3;
  const texts = (NAME_LINE_HEIGHT + details * DETAIL_LINE_HEIGHT) * fontScale;
  return { row: Math.max(DRAWER_ROW_HEIGHT, Math.ceil(texts) + PADDING), section: SECTION_HEIGHT * fontScale };
}
