// Outlines the strokes of icon-drawings.js and packs them into assets/fonts/velmarin-icons.ttf.
// The same drawings always give the same bytes.
import { mkdir, writeFile } from 'node:fs/promises';
import { createRequire } from 'node:module';

import svg2ttf from 'svg2ttf';

import { ICON_DRAWINGS } from './icon-drawings.js';

const GRID = 24;
const PEN = 1.75;
/**
 * A band that is rubbed out is `PEN + 2 * GAP` wide, which is 4.75. A line drawn along its middle
 * then has 1.5 free on either side.
 */
const GAP = 1.5;
/**
 * Each drawing gets the next code point by its place in `ICON_DRAWINGS`. A new one in the middle
 * would shift those after it.
 */
const FIRST_CODE_POINT = 0xe001;
const EM = 960;
/**
 * 840 of the 960 units lie above the baseline and 120 below it.
 */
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

/**
 * A glyph is a filled shape, so a line must become the outline of its stroke first. The round caps
 * turn a very short line into a disc.
 */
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

/**
 * Steps apply in order to what is there so far, so a gap or a cleared area spares whatever is
 * drawn after it. The start, a bare move, covers no area. A solid is also stroked, which rounds
 * its corners and lets it grow by half the pen.
 */
function outlineOf(steps) {
  const { Union, Difference } = canvasKit.PathOp;
  let outline = parse('M0 0');
  for (const step of steps) {
    if (typeof step === 'string') {
      outline = combined(outline, strokeOf(step, PEN), Union);
    } else if (step.solid) {
      outline = combined(outline, parse(step.solid), Union);
      outline = combined(outline, strokeOf(step.solid, PEN), Union);
    } else if (step.gap) {
      outline = combined(outline, strokeOf(step.gap, PEN + 2 * GAP), Difference);
    } else {
      outline = combined(outline, strokeOf(step.clear, PEN + 2 * GAP), Difference);
      outline = combined(outline, parse(step.clear), Difference);
    }
  }
  return withHoles(outline.toSVGString());
}

/** The contours of a path, each as its points and the number of points that its segments add. */
function contoursOf(svgPath) {
  // Relies on absolute M, L, Q and C commands. Each run of numbers is one segment: one point for M
  // or L, two for Q, three for C.
  return svgPath.split(/(?=M)/).map((contour) => {
    const points = [];
    const segments = [];
    for (const [numbers] of contour.matchAll(/[^MLQCZ]+/g)) {
      const values = numbers.match(/-?[\d.]+(?:e-?\d+)?/g).map(Number);
      segments.push(values.length / 2);
      for (let index = 0; index < values.length; index += 2) {
        points.push([values[index], values[index + 1]]);
      }
    }
    return { points, segments };
  });
}

/**
 * The sum is twice the signed area. With y pointing down, a positive one means clockwise on the
 * screen. Control points count as corners, since only the sign matters.
 */
const isClockwise = (points) =>
  points.reduce((area, [x, y], index) => {
    const [nextX, nextY] = points[(index + 1) % points.length];
    return area + x * nextY - nextX * y;
  }, 0) > 0;

function contains(points, [x, y]) {
  let isInside = false;
  points.forEach(([fromX, fromY], index) => {
    const [toX, toY] = points[(index + 1) % points.length];
    // Counts the edges to the right of the point; an odd number means inside. A level edge fails
    // the first test, so nothing is divided by zero.
    if (fromY > y !== toY > y && x < fromX + ((y - fromY) / (toY - fromY)) * (toX - fromX)) {
      isInside = !isInside;
    }
  });
  return isInside;
}

/** A font tells a hole by its direction. The contours do not cross, so the direction follows from the nesting. */
function withHoles(svgPath) {
  const contours = contoursOf(svgPath).filter(({ segments }) => segments.length > 1);
  return contours
    .map(({ points, segments }) => {
      // An even depth is ink and runs clockwise, an odd one is a hole and runs the other way. In
      // InfoCircle the ring's outer edge has depth 0, its inner edge 1 and the letter 2.
      const depth = contours.filter((other) => other.points !== points && contains(other.points, points[0])).length;
      const isReversed = isClockwise(points) !== (depth % 2 === 0);
      const ordered = isReversed ? points.toReversed() : points;
      const [, ...sizes] = segments;
      // Reversed points need their segments in reverse too, while M stays in front: M, L, C
      // becomes M, C, L. The size of a segment picks its letter.
      const commands = ['M', ...(isReversed ? sizes.toReversed() : sizes).map((size) => ' LQC'[size])];
      let next = 0;
      return `${commands
        .map((command, index) => {
          const end = next + (index === 0 ? 1 : ' LQC'.indexOf(command));
          const text = `${command}${ordered.slice(next, end).flat().join(' ')}`;
          next = end;
          return text;
        })
        .join('')}Z`;
    })
    .join('');
}

/** Font units count upwards from the baseline; the outline holds absolute commands only, so its numbers are pairs. */
function inFontUnits(svgPath) {
  const scale = EM / GRID;
  let index = 0;
  return svgPath.replace(/-?[\d.]+(?:e-?\d+)?/g, (number) => {
    // The count runs through the whole path, so every second number is a y. At 40 units to a grid
    // step, x 12 becomes 480, y 12 becomes 360 and y 21 lies on the baseline.
    const isVertical = index++ % 2 === 1;
    return ` ${Math.round(isVertical ? ASCENT - number * scale : number * scale)}`;
  });
}

const glyphs = Object.entries(ICON_DRAWINGS).map(([name, steps], index) => {
  const codePoint = (FIRST_CODE_POINT + index).toString(16);
  const path = inFontUnits(outlineOf(steps));
  return `<glyph glyph-name="${name}" unicode="&#x${codePoint};" horiz-adv-x="${EM}" d="${path}"/>`;
});

const svgFont = `<svg xmlns="http://www.w3.org/2000/svg"><defs><font id="velmarin-icons" horiz-adv-x="${EM}">
<font-face font-family="velmarin-icons" units-per-em="${EM}" ascent="${ASCENT}" descent="${ASCENT - EM}"/>
<missing-glyph horiz-adv-x="${EM}"/>${glyphs.join('\n')}</font></defs></svg>`;

/**
 * A fixed `ts` keeps the time of the build out of the font.
 */
const font = Buffer.from(svg2ttf(svgFont, { ts: 0, version: '1.0' }).buffer);
const folder = new URL('../../assets/fonts/', import.meta.url);
await mkdir(folder, { recursive: true });
await writeFile(new URL('velmarin-icons.ttf', folder), font);
console.log(`${glyphs.length} glyphs, ${font.length} bytes`);
