/*
 * Writes the title straight to the document, where it stays until the next call.
 */
import type { SetPageTitle } from './pageTitleTypes';

export const setPageTitle: SetPageTitle = (title) => {
  document.title = title;
};
