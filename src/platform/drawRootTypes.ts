import type { ComponentType } from 'react';

/** Puts the app on the screen. `whatItShows` ends when its first picture can be more than a loading view. */
export type DrawRoot = (root: ComponentType, whatItShows: Promise<unknown>) => void;
