// Paints the drawings of this folder into the pictures of assets/.
import { mkdir } from 'node:fs/promises';
import { dirname } from 'node:path';
import { fileURLToPath } from 'node:url';

import { BRAND_DRAWINGS } from './brand-drawings.js';
import { photograph, withBrowser } from './browser.js';
import { JOB_DRAWING } from './job-drawing.js';
import { PRINTER_DRAWINGS } from './printer-drawings.js';
import { scenesAt } from './scene-drawings.js';

const named = (folder, drawings, width, ending) =>
  Object.fromEntries(
    Object.entries(drawings).map(([name, drawing]) => [`${folder}/${name}`, { width, drawing, ending }]),
  );

const pictures = {
  ...BRAND_DRAWINGS,
  ...named('printers', PRINTER_DRAWINGS, 600),
  ...named('onboarding', { 'build-viewport': JOB_DRAWING }, 960),
  // They fill the screen and let nothing through, so they can do with the smaller kind of file.
  ...named('onboarding', scenesAt(0), 1080, 'jpg'),
};

await withBrowser(async (browser) => {
  for (const [name, { width, drawing, ending = 'png' }] of Object.entries(pictures)) {
    const [, canvasWidth, canvasHeight] = drawing.match(/viewBox="0 0 (\d+) (\d+)"/);
    const path = fileURLToPath(new URL(`../../assets/${name}.${ending}`, import.meta.url));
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
