/**
 * Tells when the user has first seen what React has just changed, by the clock of `performance`. On a slow phone that is long
 * after the touch that led there. Gives the function that calls it off.
 */
export type WhenDrawn = (tell: (atMs: number) => void) => () => void;
