import { registerRootComponent } from 'expo';

import { sleep } from '../lib/sleep';
import type { DrawRoot } from './drawRootTypes';

/** Longer, and the page would look dead. */
const FRAME_MS = 16;

/** A browser has no splash screen: a loading view that the first picture replaces at once would only flash. */
export const drawRoot: DrawRoot = (root, whatItShows) => {
  void Promise.race([whatItShows, sleep(FRAME_MS)]).then(() => registerRootComponent(root));
};
