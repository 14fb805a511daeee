import { moveFocus } from './moveFocus.web';
import type { HoldFocusInPlace, KeepPlace, LeadToHeading } from './screenFocusTypes';

interface Spot {
  element: HTMLElement;
  /** What stood before it. */
  before: Element | null;
}

/** What had the focus, and all around it, from the inside out: once it has gone, nobody else knows where it was. */
type Place = readonly Spot[];

const NOWHERE: Place = [];
/** Dialogs give the focus back by themselves, a moment after they have gone. */
const OTHERS_FIRST_MS = 100;

/** Of the screen in front. */
let heading: HTMLElement | null = null;
let place = NOWHERE;
/** Where the user was before he came into the dialog that he is in. */
let placeBehind = NOWHERE;

const OUT_OF_REACH = ':disabled, [inert], [inert] *';

const isInSight = (element: Element) =>
  element.isConnected &&
  !element.matches('[inert], [inert] *') &&
  element.checkVisibility({ visibilityProperty: true }) &&
  // a dialog leaves its empty frame
  element.getBoundingClientRect().height > 0;
const takesKeys = (element: Element) => isInSight(element) && !element.matches(':disabled');

/** Bars and the drawer wait beside the window until they are needed. */
function isInWindow(element: Element): boolean {
  const { top, right, bottom, left } = element.getBoundingClientRect();
  return bottom > 0 && right > 0 && top < window.innerHeight && left < window.innerWidth;
}

function isFocusFree(): boolean {
  const { activeElement, body } = document;
  return !activeElement || activeElement === body || !takesKeys(activeElement);
}

function notePlace({ target }: FocusEvent) {
  const around: Spot[] = [];
  for (
    let element = target as HTMLElement | null;
    element && element !== document.body;
    element = element.parentElement
  )
    around.push({ element, before: element.previousElementSibling });
  // a dialog lies beside the app on the page
  if (around.at(-1)?.element !== place.at(-1)?.element) placeBehind = place;
  place = around;
}

/**
 * Leads to the first place of which something is left: to what stands there now, such as the next row of a list. Where only
 * the screen itself is left, that is its heading.
 */
function leadBack(places: readonly Place[], headingThere: HTMLElement | null) {
  const spots = places.find((all) => all.some(({ element }) => isInSight(element)));
  if (!spots) return;
  const { element: control } = spots[0]!;
  if (takesKeys(control)) {
    control.focus({ preventScroll: true });
    return;
  }
  // the whole screen has gone, and the next one brings a heading of its own
  if (!headingThere || !isInSight(headingThere)) return;
  const left = spots.findIndex(({ element }) => element !== control && isInSight(element) && isInWindow(element));
  if (left < 0) return;
  const { element: rest } = spots[left]!;
  const { element: gone, before } = spots[left - 1] ?? {};
  const next = before?.nextElementSibling;
  // what was only switched off or put aside still stands there
  const now = next && next !== gone && rest.contains(next) && isInSight(next) ? next : rest;
  moveFocus((rest.contains(headingThere) ? headingThere : now) as never);
}

export const leadToHeading: LeadToHeading = (view) => {
  heading = view as unknown as HTMLElement;
  // a page that has just loaded is read from its start
  if (place.length > 0 && isFocusFree()) moveFocus(view);
};

export const keepPlace: KeepPlace = () => {
  const places = [place, placeBehind];
  const headingThere = heading;
  return () => leadBack(places, headingThere);
};

export const holdFocusInPlace: HoldFocusInPlace = () => {
  let timer: ReturnType<typeof setTimeout> | undefined;
  const observer = new MutationObserver(() => {
    const { activeElement, body } = document;
    if (timer || (activeElement !== body && !activeElement?.matches(OUT_OF_REACH))) return;
    timer = setTimeout(() => {
      timer = undefined;
      if (isFocusFree()) leadBack([place, placeBehind], heading);
    }, OTHERS_FIRST_MS);
  });
  const follow = (event: FocusEvent) => {
    notePlace(event);
    // only who uses the keyboard misses the focus, and the others need not pay for this
    if (!(event.target as Element).matches(':focus-visible')) observer.disconnect();
    else observer.observe(document.body, { subtree: true, childList: true, attributeFilter: ['disabled', 'inert'] });
  };
  document.addEventListener('focusin', follow);
  return () => {
    document.removeEventListener('focusin', follow);
    observer.disconnect();
    clearTimeout(timer);
  };
};
