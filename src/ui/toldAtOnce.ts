import { type AccessibilityProps, Platform } from 'react-native';

/** For a view that comes with news. Browsers tell only of alerts then; of other live views they tell later changes. */
export const TOLD_AT_ONCE: AccessibilityProps = {
  accessibilityLiveRegion: 'polite',
  role: Platform.OS === 'web' ? 'alert' : undefined,
};
