import type { ViewProps } from 'react-native';

/**
 * Props that keep keyboard and screen reader out of a view and all that is in it, though it may still be seen, such as
 * the neighbour of a page or what lies under a cover.
 */
export function outOfReach(isOut: boolean): ViewProps {
  const props = {
    'aria-hidden': isOut,
    importantForAccessibility: isOut ? 'no-hide-descendants' : 'auto',
    inert: isOut,
  };
  return props as ViewProps; // browsers alone know `inert`
}
