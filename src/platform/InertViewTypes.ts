import type { ViewProps } from 'react-native';

export interface InertViewProps extends ViewProps {
  /** Nothing inside can be pressed, focused or heard by a screen reader. */
  inert: boolean;
}
