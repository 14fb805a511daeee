import type { OnPageClose } from './pageCloseTypes';

/** An app that the system ends is in the background before. */
export const onPageClose: OnPageClose = () => () => {};
