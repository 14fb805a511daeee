import { Platform, type ViewStyle } from 'react-native';

/** Style of a scroll view under floating bars: a browser then brings what gets the focus clear of them. */
export function scrollPadding(top: number, bottom = 0): ViewStyle {
  return Platform.OS === 'web' ? ({ scrollPaddingTop: top, scrollPaddingBottom: bottom } as ViewStyle) : {};
}
