/*
 * Does nothing and returns a release that does nothing, so callers need no check of the platform.
 */
import type { HoldFocus } from './holdFocusTypes';

export const holdFocus: HoldFocus = () => () => {};
