import type { IgnorePointer } from './ignorePointerTypes';

/** Phones have no mouse. */
export const ignorePointer: IgnorePointer = () => {};
