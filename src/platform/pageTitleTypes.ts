/** Names the browser's tab, which is also the first thing that a screen reader says of a page. */
export type SetPageTitle = (title: string) => void;
