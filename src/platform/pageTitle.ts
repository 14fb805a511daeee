import type { SetPageTitle } from './pageTitleTypes';

/** Only a page has a title of its own. */
export const setPageTitle: SetPageTitle = () => {};
