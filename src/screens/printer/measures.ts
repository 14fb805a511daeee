/** The app bar's pill floats over the page, so the page pads its content by this and the gap under it. */
export const PRINTER_APP_BAR_PILL_H = 64;
export const PRINTER_APP_BAR_GAP = 12;

/** Between two cards, also those that stand side by side. */
export const PAGE_GAP = 12;

/** Height of the collapsed hero on a phone. */
export const HERO_VIEWPORT_H = 390;
