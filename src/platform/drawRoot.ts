import { registerRootComponent } from 'expo';

import type { DrawRoot } from './drawRootTypes';

/** At once: the system asks for the component as soon as the scripts are loaded, and shows its splash screen meanwhile. */
export const drawRoot: DrawRoot = (root) => registerRootComponent(root);
