import { createStore, type StoreApi } from 'zustand/vanilla';

import { coverScreens } from '../popup/screenCovers';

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

/** Lets a link close the open drawer. Gives the function that ends that. */
export function coverByDrawer(drawer: Drawer): () => void {
  let uncover: (() => void) | null = null;
  function follow({ isOpen }: DrawerState) {
    if (isOpen === (uncover !== null)) return;
    uncover?.();
    uncover = isOpen ? coverScreens('drawer', () => drawer.setState({ isOpen: false })) : null;
  }
  follow(drawer.getState());
  const unsubscribe = drawer.subscribe(follow);
  return () => {
    unsubscribe();
    uncover?.();
  };
}

export const isDrawerOpen = ({ isOpen }: DrawerState) => isOpen;
/** Not in the frames in which the slide begins or ends, which have enough to do: many views change with it. */
export const isDrawerOverPanes = ({ isFullyOpen }: DrawerState) => isFullyOpen;
