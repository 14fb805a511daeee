import type { IgnorePointer } from './ignorePointerTypes';

const SCROLL_PAUSE_MS = 100;

let timer: ReturnType<typeof setTimeout> | undefined;
let ignoring: HTMLElement | null = null;

/** Otherwise each row in passing lights up and is drawn again, which takes a third of all the work of scrolling. */
export const ignorePointer: IgnorePointer = (content) => {
  const element = content as unknown as HTMLElement;
  if (ignoring !== element) {
    heed();
    ignoring = element;
    element.style.pointerEvents = 'none';
  }
  clearTimeout(timer);
  timer = setTimeout(heed, SCROLL_PAUSE_MS);
};

function heed() {
  if (ignoring) ignoring.style.pointerEvents = '';
  ignoring = null;
}
