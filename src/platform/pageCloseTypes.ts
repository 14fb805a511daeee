/** The listener may send a request that outlives the page; nothing after it is sure to run. */
export type OnPageClose = (listener: () => void) => () => void;
