import type { LayoutChangeEvent, LayoutRectangle } from 'react-native';

/** For `onLayout`. A browser says that a page has no size while another screen lies over it, which is no measure. */
export function whenSeen(measure: (layout: LayoutRectangle) => void) {
  return ({ nativeEvent: { layout } }: LayoutChangeEvent) => {
    if (layout.width > 0) measure(layout);
  };
}
