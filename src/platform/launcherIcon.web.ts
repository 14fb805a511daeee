/*
 * Exports null instead of a function, so callers must check for it before they ask for an icon.
 */
import type { SetLauncherIcon } from './launcherIconTypes';

export const setLauncherIcon: SetLauncherIcon = null;
