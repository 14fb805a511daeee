import type { AddBackListener, BackListener } from './backTypes';

const listeners: BackListener[] = [];

// An open dialog closes on the same key's release and stops the event at the document. Listening to the release too,
// one level further up, keeps that press from also leaving the screen below.
function onKeyUp(event: KeyboardEvent) {
  if (event.key !== 'Escape' || event.isComposing || event.defaultPrevented) {
    return;
  }
  for (const listener of listeners.toReversed()) {
    if (listener() === true) {
      event.preventDefault();
      return;
    }
  }
}

/** The browser's stand-in for the back button is the Escape key. */
export const addBackListener: AddBackListener = (listener) => {
  if (listeners.length === 0) {
    window.addEventListener('keyup', onKeyUp);
  }
  // its own function, so that a listener added twice is removed one at a time
  const entry: BackListener = () => listener();
  listeners.push(entry);

  return () => {
    const index = listeners.indexOf(entry);
    if (index < 0) {
      return;
    }
    listeners.splice(index, 1);
    if (listeners.length === 0) {
      window.removeEventListener('keyup', onKeyUp);
    }
  };
};
