/*
 * Presents the parent of the given view to screen readers as a modal dialog and makes the Tab key
 * go round inside it. Only the step across either end is handled here; between controls the
 * browser moves the focus itself. The controls are looked up at each Tab, so those that appear or
 * are disabled later are taken into account.
 */
import type { HoldFocus } from './holdFocusTypes';

const CONTROLS = 'a[href], button:enabled, input:enabled, textarea:enabled, [tabindex="0"]';

function controlsOf(sheet: HTMLElement): HTMLElement[] {
  // The selector also matches hidden controls and links with a negative tabindex. Tab does not
  // stop at those, so with one of them at an end the wrap would be missed.
  return [...sheet.querySelectorAll<HTMLElement>(CONTROLS)].filter(
    (control) => control.tabIndex >= 0 && control.checkVisibility({ visibilityProperty: true }),
  );
}

export const holdFocus: HoldFocus = (part, label) => {
  const sheet = (part as unknown as HTMLElement).parentElement;
  if (!sheet) {
    return () => {};
  }
  sheet.setAttribute('role', 'dialog');
  sheet.setAttribute('aria-modal', 'true');
  sheet.setAttribute('aria-label', label);

  function onKeyDown(event: KeyboardEvent) {
    if (event.key !== 'Tab' || !sheet) {
      return;
    }
    const controls = controlsOf(sheet);
    // With controls A, B and C, Tab on C leads to A, and Shift+Tab on A leads to C.
    const [last, next] = event.shiftKey ? [controls[0], controls.at(-1)] : [controls.at(-1), controls[0]];
    // what stands in the sheet without being a control, such as its title, has the focus only at the start
    const isAtStart = event.shiftKey && !controls.some((control) => control === document.activeElement);
    if (document.activeElement === last || isAtStart) {
      event.preventDefault();
      next?.focus();
    }
  }
  sheet.addEventListener('keydown', onKeyDown);
  return () => sheet.removeEventListener('keydown', onKeyDown);
};
