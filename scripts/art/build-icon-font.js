// Outlines the strokes of icon-drawings.js and packs them into assets/fonts/velmarin-icons.ttf.
// The same drawings always give the same bytes.
import { mkdir, writeFile } from 'node:fs/promises';
import { createRequire } from 'node:module';

import svg2ttf from 'svg2ttf';

import { ICON_DRAWINGS } from './icon-drawings.js';

const GRID = 24;
const PEN = 1.75;
const GAP = 1.5;
const FIRST_CODE_POINT = 0xe001;
const EM = 960;
const ASCENT = EM * 0.875;

const require = createRequire(import.meta.url);
const loadCanvasKit = require('canvaskit-wasm/bin/canvaskit.js');
const canvasKit = await loadCanvasKit({ locateFile: (file) => require.resolve(`canvaskit-wasm/bin/${file}`) });

function parse(line) {
  const path = canvasKit.Path.MakeFromSVGString(line);
  if (!path) {
    throw new Error(`Not a path: ${line}`);
  }
  return path;
}

function strokeOf(line, width) {
  return parse(line).makeStroked({ width, cap: canvasKit.StrokeCap.Round, join: canvasKit.StrokeJoin.Round });
}

function combined(first, second, operation) {
  const result = canvasKit.Path.MakeFromOp(first, second, operation);
  if (!result) {
    throw new Error('Two shapes could not be combined');
  }
  return result;
}

function outlineOf(steps) {
  const { Union, Difference } = canvasKit.PathOp;
  let outline = parse('M0 0');
  for (const step of steps) {
    if (typeof step === 'string') {
      outline = combined(outline, strokeOf(step, PEN), Union);
    } else if (step.gap) {
      outline = combined(outline, strokeOf(step.gap, PEN + 2 * GAP), Difference);
    } else {
      outline = combined(outline, strokeOf(step.clear, PEN + 2 * GAP), Difference);
      outline = combined(outline, parse(step.clear), Difference);
    }
  }
  return outline.makeAsWinding();
}

/** Font units count upwards from the baseline; the outline holds absolute commands only, so its numbers are pairs. */
function inFontUnits(svgPath) {
  const scale = EM / GRID;
  let index = 0;
  return svgPath.replace(/-?[\d.]+(?:e-?\d+)?/g, (number) => {
    const isVertical = index++ % 2 === 1;
    return ` ${Math.round(isVertical ? ASCENT - number * scale : number * scale)}`;
  });
}

const glyphs = Object.entries(ICON_DRAWINGS).map(([name, steps], index) => {
  const codePoint = (FIRST_CODE_POINT + index).toString(16);
  const path = inFontUnits(outlineOf(steps).toSVGString());
  return `<glyph glyph-name="${name}" unicode="&#x${codePoint};" horiz-adv-x="${EM}" d="${path}"/>`;
});

const svgFont = `<svg xmlns="http://www.w3.org/2000/svg"><defs><font id="velmarin-icons" horiz-adv-x="${EM}">
<font-face font-family="velmarin-icons" units-per-em="${EM}" ascent="${ASCENT}" descent="${ASCENT - EM}"/>
<missing-glyph horiz-adv-x="${EM}"/>${glyphs.join('\n')}</font></defs></svg>`;

const font = Buffer.from(svg2ttf(svgFont, { ts: 0, version: '1.0' }).buffer);
const folder = new URL('../../assets/fonts/', import.meta.url);
await mkdir(folder, { recursive: true });
await writeFile(new URL('velmarin-icons.ttf', folder), font);
console.log(`${glyphs.length} glyphs, ${font.length} bytes`);
