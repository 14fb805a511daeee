import { createContext } from 'react';
import type { SharedValue } from 'react-native-reanimated';

interface PagerParts {
  /** The pane in front; between two whole numbers while they move. */
  position: SharedValue<number>;
  /** The finger is on something inside the panes that keeps its drags. */
  isTaken: SharedValue<boolean>;
}

/** Null outside a pager. */
export const PagerContext = createContext<PagerParts | null>(null);
