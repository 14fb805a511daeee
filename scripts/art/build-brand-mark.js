// Writes the mark into the app's sources, in the two boxes that the app draws it from.
import { writeFile } from 'node:fs/promises';

import { brandMarkPath } from './brand-mark.js';

const touchIconPath = brandMarkPath({ x: 18, y: 43.3346, width: 144, height: 95.7494 });
const brandMarkPathData = brandMarkPath({ x: 12, y: 30, width: 103.125, height: 68.25 });

const source = `// Written by scripts/art/build-brand-mark.js.

/** The mark in \`TOUCH_ICON_MARK_BOX\`. */
export const TOUCH_ICON_PATH_D =
  '${touchIconPath}';

export const TOUCH_ICON_MARK_BOX = { x: 18, y: 43.3346, w: 144, h: 95.7494 } as const;

/** The mark on a canvas of 128 by 128, of which it fills \`BRAND_MARK_BOX\`. */
export const BRAND_MARK_PATH_D =
  '${brandMarkPathData}';

export const BRAND_MARK_BOX = { x: 12, y: 30, width: 103.125, height: 68.25 } as const;
`;

await writeFile(new URL('../../src/ui/brandMarkPaths.ts', import.meta.url), source);
