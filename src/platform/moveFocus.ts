import { AccessibilityInfo } from 'react-native';

import type { MoveFocus } from './moveFocusTypes';

export const moveFocus: MoveFocus = (view) => {
  AccessibilityInfo.sendAccessibilityEvent(view, 'focus');
  // the screen reader finds its way back by itself
  return () => {};
};
