import { useSyncExternalStore } from 'react';

import { createListeners } from '../../lib/listeners';

/** A window lies over everything, toasts included; a sheet only over the screens. */
type Cover = 'window' | 'sheet';

const open: Record<Cover, number> = { window: 0, sheet: 0 };
const { subscribe, notify } = createListeners();

function change(cover: Cover, by: number) {
  open[cover] += by;
  notify();
}

/** Tells that something lies over the screens. Call the returned function once when it has gone. */
export function coverScreens(cover: Cover): () => void {
  change(cover, 1);
  return () => change(cover, -1);
}

/** Whether the user is busy with something other than a screen, such as a question. */
export const areScreensCovered = () => open.window + open.sheet > 0;

const areToastsCovered = () => open.window > 0;

export function useAreToastsCovered(): boolean {
  return useSyncExternalStore(subscribe, areToastsCovered, areToastsCovered);
}
