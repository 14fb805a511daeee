import type { FitText } from './fitTextTypes';

const STEP_PERCENT = 5;
/** Browsers place boxes in steps of 1/64. */
const ROUNDING = 0.05;

export const fitText: FitText = (text, minimumScale) => {
  const element = text as unknown as HTMLElement;

  function fit() {
    element.style.fontSize = '';
    if (!isTooLong(element)) return;
    const size = parseFloat(getComputedStyle(element).fontSize);
    const boxes = boxesAround(element);
    const widths = boxes.map(widthOf);
    const lowest = Math.round(minimumScale * 100);
    for (let percent = 100 - STEP_PERCENT; isTooLong(element) && percent >= lowest; percent -= STEP_PERCENT) {
      element.style.fontSize = `${(size * percent) / 100}px`;
    }
    // A box that has shrunk with the text does not grow when there is room again: the first one that has not will tell.
    follow(boxes.find((box, index) => widthOf(box) === widths[index]));
  }

  // It also reports at once, when the page has been laid out and not yet been drawn: measuring then costs nothing.
  const observer = new ResizeObserver(fit);
  const followed = new Set<HTMLElement>();
  function follow(box: HTMLElement | undefined) {
    if (!box || followed.has(box)) return;
    followed.add(box);
    observer.observe(box);
  }
  follow(boxesAround(element)[0]);
  return () => observer.disconnect();
};

const widthOf = (content: Element | Range) => content.getBoundingClientRect().width;

function boxesAround({ parentElement }: HTMLElement): HTMLElement[] {
  return parentElement ? [parentElement, ...boxesAround(parentElement)] : [];
}

function isTooLong(element: HTMLElement) {
  if (element.scrollWidth > element.clientWidth || element.scrollHeight > element.clientHeight + 1) return true;
  const { whiteSpace, paddingLeft, paddingRight } = getComputedStyle(element);
  if (whiteSpace !== 'nowrap') return false;
  // the whole numbers that the browser gives can hide that a letter is cut
  const letters = document.createRange();
  letters.selectNodeContents(element);
  return widthOf(letters) + parseFloat(paddingLeft) + parseFloat(paddingRight) > widthOf(element) + ROUNDING;
}
