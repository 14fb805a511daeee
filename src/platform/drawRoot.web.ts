import { registerRootComponent } from 'expo';
import { InteractionManager } from 'react-native';

import { inTime } from '../lib/inTime';
import type { DrawRoot } from './drawRootTypes';

/** Longer, and the page would look dead. */
const FRAME_MS = 16;

/** A browser has no splash screen: a loading view that the first picture replaces at once would only flash. */
export const drawRoot: DrawRoot = (root, whatItShows) => {
  // Without it long lists draw their next rows when the browser is idle, which a page in motion never is.
  InteractionManager.setDeadline(FRAME_MS);
  void inTime(whatItShows, FRAME_MS, () => undefined).then(() => registerRootComponent(root));
};
