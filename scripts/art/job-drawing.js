// A job on the build platform, seen from above: every part is a pile of thin slices, as the printer makes it.

const CANVAS = { width: 480, height: 320 };

/** Where a point of the platform at a height lies on the canvas. */
const place = (x, y, height) => `matrix(0.92 0.36 -0.92 0.36 ${240 + (x - y) * 0.92} ${196 + (x + y) * 0.36 - height})`;

/**
 * Centred on the origin, and `width` and `depth` are half sizes: `roundedBox(128, 96, 12)`
 * measures 256 by 192.
 */
const roundedBox = (width, depth, r) =>
  `M${r - width} ${-depth}H${width - r}Q${width} ${-depth} ${width} ${r - depth}V${depth - r}Q${width} ${depth} ${width - r} ${depth}` +
  `H${r - width}Q${-width} ${depth} ${-width} ${depth - r}V${r - depth}Q${-width} ${-depth} ${r - width} ${-depth}Z`;

/**
 * An outline whose radius depends on the angle. Subtracting `turn` rotates the pattern, not the
 * points. 72 steps leave 5 degrees between points, so finer shapes need more.
 */
function ring(radiusAt, turn = 0, steps = 72) {
  const points = Array.from({ length: steps }, (_, index) => {
    const angle = (index / steps) * 2 * Math.PI;
    const radius = radiusAt(angle - turn);
    return `${(radius * Math.cos(angle)).toFixed(2)} ${(radius * Math.sin(angle)).toFixed(2)}`;
  });
  return `M${points.join('L')}Z`;
}

/**
 * Stacks slices from the bottom up, so that higher ones cover lower ones. `sliceAt` gets the share
 * of the height, from 0 to 1. A height of 118 gives 236 steps and 237 slices; one that rounds to
 * no step would divide zero by zero.
 */
function pile({ x, y, from = 0, height, step = 0.5, sliceAt, fill, top }) {
  const count = Math.round(height / step);
  return Array.from({ length: count + 1 }, (_, index) => {
    const isTop = index === count;
    const isJoint = !isTop && index % 7 === 6;
    // With `evenodd` a second outline inside the first becomes a hole, whichever way it runs.
    const slice = `d="${sliceAt(index / count)}" transform="${place(x, y, from + index * step)}" fill-rule="evenodd"`;
    return `<path ${slice} fill="url(#${isTop ? top : fill})"/>${isJoint ? `<path ${slice} opacity="0.07"/>` : ''}`;
  }).join('');
}

/**
 * Cutting off the steepened cosine gives flat tips, flat valleys and steep flanks. For `gear(38,
 * 13)` the radius moves between 35.15 and 40.85, and 280 points leave 20 for each tooth.
 */
const tooth = (angle, teeth) => Math.max(-1, Math.min(1, Math.cos(angle * teeth) * 2.6));
const gear = (outer, bore) => ring((angle) => outer + tooth(angle, 14) * outer * 0.075, 0, 280) + ring(() => bore);

/**
 * The id is what `pile` names in `fill` and `top`, so both must be defined in the drawing.
 */
const side = (id, light, middle, dark) =>
  `<linearGradient id="${id}" x1="0" y1="1" x2="1" y2="0"><stop stop-color="${light}"/><stop offset="0.45" stop-color="${middle}"/><stop offset="1" stop-color="${dark}"/></linearGradient>`;

const plate = roundedBox(128, 96, 12);

/**
 * SVG knows no depth, so the order decides what covers what: plate, shadows, then parts. The slab
 * rises from -9 to 0, which makes 0 the floor of the parts. The dome stops at a share of 0.985 and
 * so keeps a small flat top, about 4.5 in radius.
 */
export const JOB_DRAWING = `<svg xmlns="http://www.w3.org/2000/svg" viewBox="0 0 ${CANVAS.width} ${CANVAS.height}">
  <defs>
    ${side('plate', '#9A9D9F', '#7A7D80', '#55585B')}
    ${side('plateTop', '#C3C6C8', '#AEB1B4', '#989B9E')}
    ${side('resin', '#B9BEC3', '#8D949A', '#5C636A')}
    ${side('resinTop', '#E9ECEE', '#D5D9DC', '#BFC4C8')}
    <filter id="soft" x="-30%" y="-30%" width="160%" height="160%"><feGaussianBlur stdDeviation="5"/></filter>
  </defs>
  <path d="${plate}" transform="${place(8, 8, -14)}" fill="#000" opacity="0.35" filter="url(#soft)"/>
  ${pile({ x: 0, y: 0, from: -9, height: 9, sliceAt: () => plate, fill: 'plate', top: 'plateTop' })}
  ${[-64, -32, 0, 32, 64].map((at) => `<path d="M${at * 1.6} -88V88" transform="${place(0, 0, 0)}" stroke="#000" stroke-opacity="0.1"/>`).join('')}
  ${[
    [-58, -30, 46],
    [66, -46, 30],
    [-50, 56, 26],
    [44, 40, 40],
  ]
    .map(
      ([x, y, r]) =>
        `<circle r="${r}" transform="${place(x + 8, y + 8, 0)}" fill="#000" opacity="0.3" filter="url(#soft)"/>`,
    )
    .join('')}
  ${pile({
    x: -58,
    y: -30,
    height: 118,
    sliceAt: (share) =>
      ring((angle) => (21 + 11 * Math.sin(0.5 + share * 4.4)) * (1 + 0.1 * Math.cos(angle * 7)), share * 1.6),
    fill: 'resin',
    top: 'resinTop',
  })}
  ${pile({ x: 66, y: -46, height: 58, sliceAt: (share) => ring(() => 26 * Math.sqrt(1 - (share * 0.985) ** 2)), fill: 'resin', top: 'resinTop' })}
  ${pile({ x: -50, y: 56, height: 34, sliceAt: () => roundedBox(25, 25, 6) + ring(() => 14), fill: 'resin', top: 'resinTop' })}
  ${pile({ x: 44, y: 40, height: 20, sliceAt: () => gear(38, 13), fill: 'resin', top: 'resinTop' })}
</svg>`;
