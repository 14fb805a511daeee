/*
 * Listens for pagehide, which also fires when the browser keeps the page for going back, so one
 * listener can be called several times.
 */
import type { OnPageClose } from './pageCloseTypes';

export const onPageClose: OnPageClose = (listener) => {
  window.addEventListener('pagehide', listener);
  return () => window.removeEventListener('pagehide', listener);
};
