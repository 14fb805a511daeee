import type { SubscribeScreenReader } from './screenReaderTypes';

/** Browsers do not tell pages. */
export const subscribeScreenReader: SubscribeScreenReader = () => () => {};
