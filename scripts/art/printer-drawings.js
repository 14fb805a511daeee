// The printers, drawn from the front on a canvas of 300 by 400. One light from the upper left, one floor, one set of
// parts; the measures and the finish make the machine.

import { brandMarkPath } from './brand-mark.js';

export const CANVAS = { width: 300, height: 400 };
const MIDDLE = 150;
/**
 * Where the shadow on the floor has its centre. The body ends 5 above it, at 373, and the feet
 * reach from 368 to 377, so their upper half hides behind the body.
 */
const FLOOR = 378;

/**
 * The body's gradient runs from edge through light, face and deep back to edge, which makes the
 * flat shape look round. The rim draws the bright lines along outline and seam, and mark colours
 * the brand mark and the cross. A new finish needs all six.
 */
const FINISHES = {
  shell: { edge: '#8E8A81', light: '#F6F3EC', face: '#DEDAD0', deep: '#B3AEA3', rim: '#FFFFFF', mark: '#8E8A81' },
  graphite: { edge: '#23221F', light: '#8A8781', face: '#57544F', deep: '#34322F', rim: '#B7B3AB', mark: '#B7B3AB' },
  clinic: { edge: '#8FA0A3', light: '#FFFFFF', face: '#E9EFF0', deep: '#BECBCD', rim: '#FFFFFF', mark: '#2C9DA3' },
};

/** A box with its own roundness above and below. */
function slab(x, y, width, height, above, below = above) {
  // Each corner is a quadratic curve whose control point is the sharp corner itself. The straight
  // runs take what the corners leave, so neither radius may exceed half the width, nor both
  // together the height, or the outline runs backwards. A radius of 0 gives a square corner.
  return (
    `M${x + above} ${y}H${x + width - above}Q${x + width} ${y} ${x + width} ${y + above}V${y + height - below}` +
    `Q${x + width} ${y + height} ${x + width - below} ${y + height}H${x + below}` +
    `Q${x} ${y + height} ${x} ${y + height - below}V${y + above}Q${x} ${y} ${x + above} ${y}Z`
  );
}

/**
 * Each stop is a list of offset, colour and opacity; without the third it is opaque.
 */
const stops = (...list) =>
  list
    .map(([offset, color, opacity = 1]) => `<stop offset="${offset}" stop-color="${color}" stop-opacity="${opacity}"/>`)
    .join('');

/**
 * The ids are the same in each drawing. Two of them inlined in one document would take each
 * other's gradients, so they belong in separate images, as the scenes embed them.
 */
function definitions({ finish, resin }) {
  const { edge, light, face, deep } = FINISHES[finish];
  return `<defs>
    <linearGradient id="body">${stops([0, edge], [0.035, light], [0.3, light], [0.62, face], [0.94, deep], [1, edge])}</linearGradient>
    <linearGradient id="fall" x2="0" y2="1">${stops([0, '#FFF', 0.3], [0.1, '#FFF', 0], [0.8, '#000', 0], [1, '#000', 0.22])}</linearGradient>
    <linearGradient id="room" x2="0" y2="1">${stops([0, '#15171A'], [0.55, '#22272C'], [1, '#30383F'])}</linearGradient>
    <radialGradient id="lamp" cx="0.5" cy="1" r="0.8">${stops([0, resin, 0.55], [1, resin, 0])}</radialGradient>
    <linearGradient id="metal">${stops([0, '#6F7378'], [0.2, '#E8EAEC'], [0.55, '#A9AEB3'], [1, '#5C6065'])}</linearGradient>
    <linearGradient id="resin" x2="0" y2="1">${stops([0, resin, 0.95], [1, resin, 0.55])}</linearGradient>
    <linearGradient id="part">${stops([0, '#FFF', 0.25], [0.35, '#FFF', 0.1], [1, '#000', 0.4])}</linearGradient>
    <linearGradient id="glint" x2="1" y2="1">${stops([0, '#FFF', 0.34], [0.5, '#FFF', 0.07], [1, '#FFF', 0])}</linearGradient>
    <radialGradient id="floor">${stops([0, '#000', 0.5], [0.6, '#000', 0.2], [1, '#000', 0])}</radialGradient>
  </defs>`;
}

/** What hangs below the platform while it is printed, by its height and half its width. */
const PARTS = {
  // Like the other parts, it starts at y 0, the platform's underside, grows downward to h and is
  // centred on x 0. The neck is half as wide as the belly, which reaches the full r at 0.66 of the
  // height.
  vase: (h, r) =>
    `M${-r * 0.5} 0H${r * 0.5}C${r * 0.45} ${h * 0.25} ${r} ${h * 0.4} ${r} ${h * 0.66}C${r} ${h * 0.85} ${r * 0.75} ${h} ${r * 0.6} ${h}H${-r * 0.6}C${-r * 0.75} ${h} ${-r} ${h * 0.85} ${-r} ${h * 0.66}C${-r} ${h * 0.4} ${-r * 0.45} ${h * 0.25} ${-r * 0.5} 0Z`,
  // The second outline is a hole, which shows only because the part is filled by the even-odd
  // rule. At a height of 100 the hole reaches from 10 to 72, which leaves 28 of solid resin below
  // it.
  arch: (h, r) =>
    `M${-r} 0H${r}V${h * 0.35}C${r} ${h * 0.8} ${r * 0.6} ${h} 0 ${h}S${-r} ${h * 0.8} ${-r} ${h * 0.35}Z` +
    `M${-r * 0.55} ${h * 0.1}V${h * 0.35}C${-r * 0.5} ${h * 0.6} ${-r * 0.3} ${h * 0.72} 0 ${h * 0.72}S${r * 0.5} ${h * 0.6} ${r * 0.55} ${h * 0.35}V${h * 0.1}Z`,
  // Each tower is 0.55 r wide and they start at -1, -0.3 and 0.4 r, which leaves gaps of 0.15 r
  // and ends the last at 0.95 r.
  towers: (h, r) =>
    [-1, -0.3, 0.4].map((at, index) => slab(at * r, 0, r * 0.55, h * [0.7, 1, 0.85][index], 0.5, r * 0.25)).join(''),
};

function printRoom({ room, resin, part, wide, lift = 0, light = 1 }) {
  const [x, y, width, height] = room;
  const middle = x + width / 2;
  // Where the platform is at lift 0. The lift is taken off separately, because the part's height
  // must be measured from here.
  const restingY = y + height * 0.4;
  const platformY = restingY - lift;
  const tankY = y + height - 22;
  const platformWidth = width * (wide ? 0.62 : 0.56);
  // Measured from the resting place, so a raised platform carries the part up without stretching
  // it. In the room of cielo, 146 high from 122, the platform rests at 180.4 and the tank starts
  // at 246: the part is 59.6 high and ends at 242, 4 above the tank.
  const partHeight = tankY - restingY - 6;
  const columns = wide ? [-0.36, 0.36] : [0];
  // Painted from back to front: columns, lamp glow, arm, platform, part, tank. The part is drawn
  // twice, first in the resin's colour and then with a gradient that shades it from left to right.
  // Only the glow follows the light; the tank keeps its brightness.
  return `
    ${columns.map((at) => `<path d="${slab(middle + at * width - 6, y, 12, height, 0)}" fill="url(#metal)" opacity="0.32"/>`).join('')}
    <rect x="${x}" y="${y}" width="${width}" height="${height}" fill="url(#lamp)" opacity="${light}"/>
    <path d="${slab(middle - 9, platformY - 22, 18, 22, 3)}" fill="url(#metal)" opacity="0.8"/>
    <path d="${slab(middle - platformWidth / 2, platformY - 8, platformWidth, 10, 2.5)}" fill="url(#metal)"/>
    <g transform="translate(${middle} ${platformY + 2})">
      <path d="${PARTS[part](partHeight, platformWidth * 0.34)}" fill="${resin}" fill-rule="evenodd"/>
      <path d="${PARTS[part](partHeight, platformWidth * 0.34)}" fill="url(#part)" fill-rule="evenodd"/>
    </g>
    <path d="${slab(middle - width * 0.39, tankY, width * 0.78, 22, 3, 0)}" fill="url(#resin)"/>
    <path d="M${middle - width * 0.39 + 3} ${tankY + 0.6}h${width * 0.78 - 6}" stroke="#FFF" stroke-opacity="0.6" stroke-width="1.2"/>`;
}

/** The powder machine has no tank: a round eye, behind which the laser draws on the bed. */
function powderEye({ eye, resin, aim = 0.24 }) {
  // Centre and radius, unlike a room, which is given by its left, top, width and height.
  const [x, y, r] = eye;
  // Seven lines make a round patch: the middle one reaches 0.52 r to either side, the first and
  // last 0.25 r. They lie from 0.16 r to 0.76 r below the centre and fade from 0.95 to 0.35 on the
  // way down.
  const lines = Array.from({ length: 7 }, (_, index) => {
    const at = y + r * (0.16 + index * 0.1);
    const half = r * (0.52 - Math.abs(index - 3) * 0.09);
    return `<path d="M${x - half} ${at}H${x + half}" stroke="${resin}" stroke-opacity="${0.95 - index * 0.1}" stroke-width="2.2" stroke-linecap="round"/>`;
  }).join('');
  // The laser falls from the top of the eye to the height of the first line, at aim times r beside
  // the centre. That line reaches 0.25 r to either side, so an aim between -0.25 and 0.25 keeps
  // the beam's end on it.
  return `
    <circle cx="${x}" cy="${y}" r="${r}" fill="url(#room)"/>
    <clipPath id="eye"><circle cx="${x}" cy="${y}" r="${r}"/></clipPath>
    <g clip-path="url(#eye)">
      <rect x="${x - r}" y="${y - r}" width="${2 * r}" height="${2 * r}" fill="url(#lamp)"/>
      <path d="M${x} ${y - r}L${x - r * 0.5} ${y + r * 0.17}H${x + r * 0.5}Z" fill="${resin}" opacity="0.16"/>
      <path d="M${x} ${y - r}L${x + r * aim} ${y + r * 0.16}" stroke="${resin}" stroke-width="1.4"/>
      ${lines}
      <path d="M${x - r} ${y - r}H${x + r * 0.3}L${x - r * 0.5} ${y + r}H${x - r}Z" fill="url(#glint)"/>
    </g>
    <circle cx="${x}" cy="${y}" r="${r + 4}" fill="none" stroke="url(#metal)" stroke-width="7"/>
    <circle cx="${x}" cy="${y}" r="${r + 7.7}" fill="none" stroke="#000" stroke-opacity="0.3"/>`;
}

function display({ screen, resin }) {
  const [x, y, width, height] = screen;
  const r = height * 0.25;
  const middle = y + height / 2;
  const ringX = x + height * 0.52;
  // The ring's length, for its dashes: one dash of 0.68 of it and a gap of a whole turn leave a
  // single arc. The quarter turn back makes it start at the top rather than at the right.
  const around = 2 * Math.PI * r;
  // The two lines beside the ring start one screen height from the left and end 9 before the right
  // edge, so a screen must be wider than its height plus 9. One of 68 by 34 gets lines of 25 and
  // 15.
  return `
    <path d="${slab(x - 2, y - 2, width + 4, height + 4, 7)}" fill="#000" opacity="0.28"/>
    <path d="${slab(x, y, width, height, 5.5)}" fill="#101112"/>
    <circle cx="${ringX}" cy="${middle}" r="${r}" fill="none" stroke="#FFF" stroke-opacity="0.2" stroke-width="2.6"/>
    <circle cx="${ringX}" cy="${middle}" r="${r}" fill="none" stroke="${resin}" stroke-width="2.6" stroke-linecap="round"
      stroke-dasharray="${around * 0.68} ${around}" transform="rotate(-90 ${ringX} ${middle})"/>
    <path d="M${x + height} ${middle - 4}h${width - height - 9}M${x + height} ${middle + 4}h${(width - height - 9) * 0.6}"
      stroke="#FFF" stroke-opacity="0.75" stroke-width="2.6" stroke-linecap="round"/>
    <path d="${slab(x, y, width, height / 2, 5.5, 0)}" fill="#FFF" opacity="0.06"/>`;
}

/**
 * Each bay is the middle of a cartridge that stands 13 above the body's top and reaches 9 below
 * it. The body is painted later and hides the lower end, even where its corner curves away: beside
 * the bay of cielo at 196 the edge has dropped by about 6. A machine without bays gets none.
 */
function cartridges({ bays = [], top, finish, resin }) {
  return bays
    .map(
      (x) => `
    <path d="${slab(x - 17, top - 13, 34, 22, 6, 0)}" fill="url(#body)"/>
    <path d="${slab(x - 17, top - 13, 34, 22, 6, 0)}" fill="none" stroke="${FINISHES[finish].edge}" stroke-opacity="0.6"/>
    <path d="M${x - 9} ${top - 6.5}h18" stroke="${resin}" stroke-width="3" stroke-linecap="round"/>`,
    )
    .join('');
}

function drawPrinter(machine) {
  const { width, height, corners, finish, seam, screen, mark } = machine;
  const x = MIDDLE - width / 2;
  // The body is centred and stands on the floor, so its place follows from width and height: cielo
  // starts at x 61 and y 105. Room, eye, seam, screen, mark, bays, vents and handle are places on
  // the canvas instead, so whoever changes the body's size must move them too.
  const top = FLOOR - 5 - height;
  const [above, below] = corners;
  const body = slab(x, top, width, height, above, below);
  const colors = FINISHES[finish];
  // A machine has either a room with its glass or an eye. Without a room these stay undefined, and
  // the eye is drawn in its place.
  const [roomX, roomY, roomWidth, roomHeight] = machine.room ?? [];
  const glass = machine.room && slab(roomX, roomY, roomWidth, roomHeight, machine.glass[0], machine.glass[1]);
  const markHeight = 9;
  const markWidth = markHeight * 1.504;
  // The order is the depth: the shadow, feet and cartridges come before the body that covers their
  // ends, and the window, handle and screen lie on top of it.
  return `<svg xmlns="http://www.w3.org/2000/svg" viewBox="0 0 ${CANVAS.width} ${CANVAS.height}">
    ${definitions(machine)}
    <ellipse cx="${MIDDLE}" cy="${FLOOR}" rx="${width * 0.6}" ry="11" fill="url(#floor)"/>
    ${[x + 22, x + width - 46].map((foot) => `<path d="${slab(foot, FLOOR - 10, 24, 9, 0, 3)}" fill="#1B1B1A"/>`).join('')}
    ${cartridges({ ...machine, top })}
    <path d="${body}" fill="url(#body)"/>
    <path d="${body}" fill="url(#fall)" stroke="${colors.edge}" stroke-opacity="0.55"/>
    <path d="${slab(x + 0.7, top + 0.7, width - 1.4, height - 1.4, above, below)}" fill="none" stroke="${colors.rim}" stroke-opacity="0.5"/>
    <clipPath id="inside"><path d="${body}"/></clipPath>
    <g clip-path="url(#inside)" fill="none">
      <path d="M${x} ${seam}Q${MIDDLE} ${seam + 30} ${x + width} ${seam}" stroke="#000" stroke-opacity="0.4" stroke-width="1.8"/>
      <path d="M${x} ${seam + 1.7}Q${MIDDLE} ${seam + 31.7} ${x + width} ${seam + 1.7}" stroke="${colors.rim}" stroke-opacity="0.6" stroke-width="1.2"/>
    </g>
    ${
      glass
        ? `<path d="${glass}" fill="url(#room)"/>
    <clipPath id="glass"><path d="${glass}"/></clipPath>
    <g clip-path="url(#glass)">
      ${printRoom(machine)}
      <path d="M${roomX} ${roomY}H${roomX + roomWidth * 0.46}L${roomX + roomWidth * 0.14} ${roomY + roomHeight}H${roomX}Z" fill="url(#glint)"/>
    </g>
    <path d="${glass}" fill="none" stroke="#000" stroke-opacity="0.45" stroke-width="2.4"/>
    <path d="${slab(roomX + 1.6, roomY + 1.6, roomWidth - 3.2, roomHeight - 3.2, machine.glass[0] - 1, machine.glass[1] - 1)}" fill="none" stroke="#FFF" stroke-opacity="0.22"/>`
        : powderEye(machine)
    }
    ${machine.handle ? `<path d="${slab(...machine.handle, 3)}" fill="url(#metal)"/><path d="${slab(...machine.handle, 3)}" fill="none" stroke="#000" stroke-opacity="0.35"/>` : ''}
    ${machine.vents ? Array.from({ length: 5 }, (_, index) => `<path d="M${machine.vents[0]} ${machine.vents[1] + index * 6}h${machine.vents[2]}" stroke="#000" stroke-opacity="0.35" stroke-width="2.4" stroke-linecap="round"/>`).join('') : ''}
    ${display({ ...machine, screen })}
    <path d="${brandMarkPath({ x: mark[0] - markWidth / 2, y: mark[1], width: markWidth, height: markHeight })}" fill="${colors.mark}"/>
    ${machine.cross ? `<path d="M${machine.cross[0]} ${machine.cross[1] - 5}v10M${machine.cross[0] - 5} ${machine.cross[1]}h10" stroke="${colors.mark}" stroke-width="3.6" stroke-linecap="round"/>` : ''}
  </svg>`;
}

const cielo = {
  width: 178,
  height: 268,
  corners: [58, 16],
  finish: 'shell',
  resin: '#5BB4E8',
  part: 'vase',
  room: [77, 122, 146, 146],
  glass: [44, 10],
  seam: 276,
  screen: [116, 314, 68, 34],
  mark: [83, 326],
  bays: [196],
};

/**
 * The base of the other Brio machines. They spread it, which replaces whole values: a list such as
 * room or corners must be given in full, and a change here reaches each machine that does not
 * override it.
 */
const brio = {
  width: 196,
  height: 226,
  corners: [14, 26],
  finish: 'graphite',
  resin: '#F4845F',
  part: 'arch',
  room: [66, 161, 112, 132],
  glass: [10, 26],
  seam: 300,
  screen: [189, 166, 46, 30],
  mark: [212, 214],
  bays: [150],
};

/**
 * Finish, resin and the top fitting's colours come from brio; wide gives the room a second column
 * and a broader platform.
 */
const brioMax = {
  ...brio,
  width: 262,
  height: 268,
  part: 'towers',
  wide: true,
  room: [36, 120, 172, 168],
  glass: [10, 30],
  seam: 298,
  screen: [218, 126, 52, 32],
  mark: [244, 176],
  bays: [112, 188],
};

/**
 * The keys are the names that callers draw by. An unknown name finds no measures, and the drawing
 * then throws when it takes the corners apart.
 */
const PRINTERS = {
  TavoCielo: cielo,
  TavoCieloMax: {
    ...cielo,
    width: 248,
    height: 310,
    corners: [66, 18],
    part: 'towers',
    wide: true,
    room: [44, 82, 212, 190],
    glass: [50, 12],
    seam: 284,
    screen: [108, 322, 84, 36],
    mark: [56, 335],
    bays: [118, 182],
    handle: [246, 150, 6, 56],
  },
  TavoBrio: brio,
  TavoBrioMed: { ...brio, finish: 'clinic', resin: '#3FC1C0', cross: [212, 244] },
  TavoBrioMax: brioMax,
  TavoBrioMedMax: { ...brioMax, finish: 'clinic', resin: '#3FC1C0', cross: [244, 206] },
  TavoAlto: {
    width: 142,
    height: 338,
    corners: [30, 14],
    finish: 'shell',
    resin: '#A98BEF',
    part: 'vase',
    room: [93, 54, 114, 224],
    glass: [20, 40],
    seam: 286,
    screen: [120, 324, 60, 32],
    mark: [98, 335],
    bays: [],
  },
  PyxaOne: {
    width: 252,
    height: 316,
    corners: [20, 12],
    finish: 'graphite',
    resin: '#FFB347',
    part: 'arch',
    eye: [122, 152, 58],
    seam: 246,
    screen: [204, 92, 56, 40],
    mark: [232, 148],
    vents: [54, 312, 60],
    handle: [138, 296, 80, 8],
  },
};

/**
 * A printer's picture as an SVG document. At work it differs: `lift` raises the platform, `light` dims the lamp below the
 * tank, and `aim` leads the laser of a powder machine.
 */
export const printerAtWork = (name, work) => drawPrinter({ ...PRINTERS[name], ...work });

/**
 * The still pictures, drawn without any work: the platform at rest, the lamp at full light and the
 * laser at its default aim.
 */
export const PRINTER_DRAWINGS = Object.fromEntries(Object.keys(PRINTERS).map((name) => [name, printerAtWork(name)]));
