import { moveFocus } from './moveFocus.web';
import type { HoldFocusInPlace, KeepPlace, LeadToHeading } from './screenFocusTypes';

/** What had the focus, and all around it, from the inside out: once it has gone, nobody else knows where it was. */
type Place = readonly HTMLElement[];

const NOWHERE: Place = [];
/** Dialogs give the focus back by themselves, a moment after they have gone. */
const OTHERS_FIRST_MS = 100;

/** Of the screen in front. */
let heading: HTMLElement | null = null;
let place = NOWHERE;
/** Where the user was before he came into the dialog that he is in. */
let placeBehind = NOWHERE;

const isInSight = (element: Element) => element.isConnected && element.checkVisibility({ visibilityProperty: true });
const takesKeys = (element: Element) => isInSight(element) && !element.matches(':disabled');

function isFocusFree(): boolean {
  const { activeElement, body } = document;
  return !activeElement || activeElement === body || !takesKeys(activeElement);
}

function notePlace({ target }: FocusEvent) {
  const around: HTMLElement[] = [];
  for (
    let element = target as HTMLElement | null;
    element && element !== document.body;
    element = element.parentElement
  )
    around.push(element);
  // a dialog lies beside the app on the page
  if (around.at(-1) !== place.at(-1)) placeBehind = place;
  place = around;
}

/** Leads to the first place of which something is left. Where only the screen itself is, that is its heading. */
function leadBack(places: readonly Place[], headingThere: HTMLElement | null) {
  const [control, ...around] = places.find((all) => all.some(isInSight)) ?? NOWHERE;
  if (!control) return;
  if (takesKeys(control)) {
    control.focus({ preventScroll: true });
    return;
  }
  // the whole screen has gone, and the next one brings a heading of its own
  if (!headingThere || !isInSight(headingThere)) return;
  const rest = around.find(isInSight)!;
  moveFocus((rest.contains(headingThere) ? headingThere : rest) as never);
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
    if (timer || (activeElement !== body && !activeElement?.matches(':disabled'))) return;
    timer = setTimeout(() => {
      timer = undefined;
      if (isFocusFree()) leadBack([place, placeBehind], heading);
    }, OTHERS_FIRST_MS);
  });
  const follow = (event: FocusEvent) => {
    notePlace(event);
    // only who uses the keyboard misses the focus, and the others need not pay for this
    if (!(event.target as Element).matches(':focus-visible')) observer.disconnect();
    else observer.observe(document.body, { subtree: true, childList: true, attributeFilter: ['disabled'] });
  };
  document.addEventListener('focusin', follow);
  return () => {
    document.removeEventListener('focusin', follow);
    observer.disconnect();
    clearTimeout(timer);
  };
};
