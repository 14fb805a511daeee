import type { FitText } from './fitTextTypes';

const STEP = 0.05;

export const fitText: FitText = (text, minimumScale) => {
  const element = text as unknown as HTMLElement;

  function fit() {
    element.style.fontSize = '';
    const size = parseFloat(getComputedStyle(element).fontSize);
    for (let scale = 1; isTooLong(element) && scale - STEP >= minimumScale; scale -= STEP) {
      element.style.fontSize = `${size * (scale - STEP)}px`;
    }
  }

  // It also reports at once, when the page has been laid out and not yet been drawn: measuring then costs nothing.
  const observer = new ResizeObserver(fit);
  if (element.parentElement) observer.observe(element.parentElement);
  return () => observer.disconnect();
};

function isTooLong({ scrollWidth, clientWidth, scrollHeight, clientHeight }: HTMLElement) {
  return scrollWidth > clientWidth || scrollHeight > clientHeight + 1;
}
