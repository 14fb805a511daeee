import { createStore, type StoreApi } from 'zustand/vanilla';

interface DrawerState {
  /** It lies open, or is on its way there. */
  isOpen: boolean;
  /** Some of it can be seen. */
  isVisible: boolean;
  /** It lies open to its full width. What can wait for that does not hold up the slide. */
  isFullyOpen: boolean;
}

/** Where a drawer is. Only who asks for a part of it is drawn when that changes, so that nothing holds up the slide. */
export type Drawer = StoreApi<DrawerState>;

export function createDrawer(): Drawer {
  return createStore(() => ({ isOpen: false, isVisible: false, isFullyOpen: false }));
}

export const isDrawerOpen = ({ isOpen }: DrawerState) => isOpen;
/** Not in the frames in which the slide begins or ends, which have enough to do: many views change with it. */
export const isDrawerOverPanes = ({ isFullyOpen }: DrawerState) => isFullyOpen;
