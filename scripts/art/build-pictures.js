// Paints the drawings of this folder into the PNG files of assets/.
import { mkdir } from 'node:fs/promises';
import { dirname } from 'node:path';
import { fileURLToPath } from 'node:url';

import { BRAND_DRAWINGS } from './brand-drawings.js';
import { photograph, withBrowser } from './browser.js';
import { PRINTER_DRAWINGS } from './printer-drawings.js';

const pictures = {
  ...BRAND_DRAWINGS,
  ...Object.fromEntries(
    Object.entries(PRINTER_DRAWINGS).map(([name, drawing]) => [`printers/${name}`, { width: 600, drawing }]),
  ),
};

await withBrowser(async (browser) => {
  for (const [name, { width, drawing }] of Object.entries(pictures)) {
    const [, canvasWidth, canvasHeight] = drawing.match(/viewBox="0 0 (\d+) (\d+)"/);
    const path = fileURLToPath(new URL(`../../assets/${name}.png`, import.meta.url));
    await mkdir(dirname(path), { recursive: true });
    await photograph(browser, {
      html: `<style>body { margin: 0 } svg { display: block; width: 100vw }</style>${drawing}`,
      width,
      height: Math.round((width * canvasHeight) / canvasWidth),
      path,
    });
  }
});
console.log(`${Object.keys(pictures).length} pictures`);
