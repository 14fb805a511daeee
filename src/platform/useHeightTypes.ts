import type { RefObject } from 'react';
import type { LayoutChangeEvent, View } from 'react-native';

/**
 * Tells the height of a view whenever it changes. Gives the properties for that view, which keeps the function for its
 * whole life.
 */
export type UseHeight = (onHeight: (height: number) => void) => {
  ref?: RefObject<View | null>;
  onLayout?: (event: LayoutChangeEvent) => void;
};
