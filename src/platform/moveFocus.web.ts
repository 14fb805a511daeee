import type { MoveFocus } from './moveFocusTypes';

export const moveFocus: MoveFocus = (view) => {
  const before = document.activeElement;
  const element = view as unknown as HTMLElement;
  if (element.tabIndex < 0) {
    // reachable from here, but no control: the Tab key passes it, and it shows no focus ring
    element.tabIndex = -1;
    element.style.outline = 'none';
    element.addEventListener('blur', () => element.removeAttribute('tabindex'), { once: true });
  }
  element.focus({ preventScroll: true });

  return () => {
    if (before instanceof HTMLElement && before.isConnected) {
      before.focus({ preventScroll: true });
    }
  };
};
