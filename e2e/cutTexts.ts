import type { Page } from 'playwright-core';

/** Texts that do not fit into the lines that they may have, leave their button or their row, or leave the screen. Runs in the page. */
function find(): string[] {
  const isBeyond = (inner: DOMRect, outer: { left: number; right: number }) =>
    inner.left < outer.left - 1 || inner.right > outer.right + 1;
  /** What finds no room beside other texts can lie below the edge of their row. The rest of a list is seen later. */
  const isClippedAway = ({ parentElement }: Element, place: DOMRect): boolean => {
    const overflow = parentElement && getComputedStyle(parentElement).overflowY;
    if (!overflow || /auto|scroll/.test(overflow)) return false;
    const isBelow = place.top >= parentElement.getBoundingClientRect().bottom - 1;
    return (overflow !== 'visible' && isBelow) || isClippedAway(parentElement, place);
  };
  /** It then lies over what stands beside its row. What floats has no row. */
  const leavesRow = (element: Element, place: DOMRect): boolean => {
    const { parentElement } = element;
    if (!parentElement || /absolute|fixed/.test(getComputedStyle(element).position)) return false;
    if (getComputedStyle(parentElement).overflowX !== 'visible') return false;
    const row = parentElement.getBoundingClientRect();
    return (row.width > 0 && isBeyond(place, row)) || leavesRow(parentElement, place);
  };
  return [...document.querySelectorAll<HTMLElement>('[dir=auto]')]
    .filter((text) => {
      // what only measures, what scrolls past, and a row that is kept for later are no texts to read
      if (text.closest('[aria-hidden=true]') || !text.innerText.trim() || text.getClientRects().length === 0)
        return false;
      const place = text.getBoundingClientRect();
      if (isClippedAway(text, place)) return false;
      const { webkitLineClamp, whiteSpace, paddingLeft, paddingRight } = getComputedStyle(text);
      const letters = document.createRange();
      letters.selectNodeContents(text);
      const neededWidth = letters.getBoundingClientRect().width + parseFloat(paddingLeft) + parseFloat(paddingRight);
      const isCut =
        webkitLineClamp !== 'none'
          ? text.scrollHeight > text.clientHeight + 1
          : whiteSpace === 'nowrap'
            ? neededWidth > place.width + 0.1
            : text.scrollWidth > text.clientWidth + 1;
      const button = text.closest('button')?.getBoundingClientRect();
      const leavesButton =
        button && (isBeyond(place, button) || place.top < button.top - 1 || place.bottom > button.bottom + 1);
      return isCut || leavesButton || leavesRow(text, place) || isBeyond(place, { left: 0, right: innerWidth });
    })
    .map((text) => text.innerText);
}

export const findCutTexts = (page: Page): Promise<string[]> => page.evaluate(find);
