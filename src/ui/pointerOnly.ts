import { Platform, type PressableProps } from 'react-native';

/**
 * For a surface that only fingers and pointers use, as keyboard and screen reader have a control of their own for it.
 * A browser's dialog gives the focus to the first element that takes it, and one with any tabIndex does.
 */
export const POINTER_ONLY: Pick<PressableProps, 'accessible' | 'accessibilityRole' | 'aria-hidden' | 'tabIndex'> = {
  accessible: false,
  accessibilityRole: 'none', // browsers lead the keyboard to any button
  'aria-hidden': true,
  tabIndex: Platform.OS === 'web' ? (null as unknown as undefined) : -1,
};
