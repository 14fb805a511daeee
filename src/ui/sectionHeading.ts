/** Role of a heading inside a screen. In a browser it is one level below the one that names the screen. */
export const SECTION_HEADING = { accessibilityRole: 'header', 'aria-level': 2 } as const;
