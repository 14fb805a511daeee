// The app's line icons: a grid of 24, one pen, round caps and joins; drawings stay between 2.5 and 21.5.
// A drawing is a list of steps. A text is a line to draw, `{ solid }` an area to fill. `{ gap }` rubs out a band along a line, and
// `{ clear }` rubs out an area and a band around it, so that what is drawn next stands free.
// The order is that of the code points in src/ui/Icon.tsx, from U+E001 on.

const circle = (x, y, r) => `M${x - r} ${y}a${r} ${r} 0 1 1 ${2 * r} 0a${r} ${r} 0 1 1 ${-2 * r} 0z`;

/**
 * Goes clockwise from the end of the top left corner, with sides shortened by both corners. `r`
 * may be at most half the shorter side, or a side would run backwards. `box(3.5, 3.75, 17, 6.25,
 * 2)` starts at 5.5, 3.75 and has straight sides of 13 and 2.25.
 */
const box = (x, y, width, height, r) =>
  `M${x + r} ${y}h${width - 2 * r}a${r} ${r} 0 0 1 ${r} ${r}v${height - 2 * r}a${r} ${r} 0 0 1 ${-r} ${r}` +
  `h${2 * r - width}a${r} ${r} 0 0 1 ${-r} ${-r}v${2 * r - height}a${r} ${r} 0 0 1 ${r} ${-r}z`;

/**
 * The tiny length gives the pen a line to put its round caps on, so the result is a dot as wide as
 * the pen.
 */
const dot = (x, y) => `M${x} ${y}h.01`;

/**
 * Takes absolute points and closes the shape itself, so the first point is not repeated at the
 * end.
 */
const polygon = (points) => `M${points.map(([x, y]) => `${x.toFixed(2)} ${y.toFixed(2)}`).join('L')}z`;

/**
 * Degrees count clockwise from the top, and y points down, hence the minus before the cosine: 90
 * degrees on a radius of 9 around 12, 12 gives 21, 12.
 */
const onCircle = (x, y, r, degrees) => [
  x + r * Math.sin((degrees * Math.PI) / 180),
  y - r * Math.cos((degrees * Math.PI) / 180),
];

/**
 * A tip at `top` over a round belly of radius `r` that ends at `bottom`. The belly's middle must
 * lie below the tip, so `bottom - r` has to be greater than `top`.
 */
function drop(x, top, r, bottom) {
  const middle = bottom - r;
  // Heights of the control points. For `drop(12, 11, 2, 16.75)` the middle is 14.75, `inner`
  // 12.575 and `outer` 13.25. The outer point stands straight above the side of the belly, so the
  // curve meets the arc without a kink; moving it sideways would make a corner there.
  const [inner, outer] = [top + (middle - top) * 0.42, middle - r * 0.75];
  return (
    `M${x} ${top}C${x + r * 0.35} ${inner} ${x + r} ${outer} ${x + r} ${middle}` +
    `a${r} ${r} 0 0 1 ${-2 * r} 0C${x - r} ${outer} ${x - r * 0.35} ${inner} ${x} ${top}z`
  );
}

/**
 * One closed outline with straight flanks, whose first tooth points up. `outer` is the radius of
 * the tips and `inner` that of the valleys; a hole in the middle has to be a step of its own.
 */
function gear(x, y, outer, inner, teeth) {
  const step = 360 / teeth;
  // Four corners for each tooth, as shares of a step to either side of its middle. With 8 teeth a
  // step is 45 degrees: the tip spans 18, the foot 30.6, and 14.4 are left for the valley. A share
  // of 0.5 at the foot would close the valley, and a greater one would make neighbours overlap.
  const points = Array.from({ length: teeth }, (_, tooth) => [
    onCircle(x, y, inner, (tooth - 0.34) * step),
    onCircle(x, y, outer, (tooth - 0.2) * step),
    onCircle(x, y, outer, (tooth + 0.2) * step),
    onCircle(x, y, inner, (tooth + 0.34) * step),
  ]).flat();
  return polygon(points);
}

/**
 * Ten corners 36 degrees apart, in turn on the outer and the inner radius, beginning with a tip at
 * the top. The lower tips reach less far from the centre than the top one: `star(12, 12.6, 9.6,
 * 4.3)` goes from y 3 to about y 20.37, though its centre is at 12.6.
 */
function star(x, y, outer, inner) {
  return polygon(Array.from({ length: 10 }, (_, index) => onCircle(x, y, index % 2 ? inner : outer, index * 36)));
}

/**
 * `from` and `to` are distances from the centre, and the lines are spread evenly from the top on.
 * They form a single path and so count as one step. `rays(12, 12, 7.1, 9.25, 8)` begins with a
 * line from 12, 4.9 to 12, 2.75 and turns by 45 degrees for the next.
 */
const rays = (x, y, from, to, count) =>
  Array.from({ length: count }, (_, index) => {
    const degrees = (index * 360) / count;
    const [start, end] = [onCircle(x, y, from, degrees), onCircle(x, y, to, degrees)];
    return `M${start.map((value) => value.toFixed(2)).join(' ')}L${end.map((value) => value.toFixed(2)).join(' ')}`;
  }).join('');

const ring = circle(12, 12, 9);
/**
 * The body alone; the icons that use it add the clapper as a second line.
 */
const bell = 'M4.75 17c1.2-1.1 1.75-2.3 1.75-4.25V10a5.5 5.5 0 0 1 11 0v2.75c0 1.95.55 3.15 1.75 4.25z';
/**
 * A list of steps, unlike `ring` or `bell`, so a drawing has to spread it. The same goes for
 * `exclamation`.
 */
const letterI = ['M12 11.25v5', dot(12, 7.9)];
const exclamation = ['M12 7.5v5', dot(12, 16.1)];
const cloud = 'M7.25 18.75h9.9a4.1 4.1 0 0 0 .95-8.08A6.25 6.25 0 0 0 6.2 9.6a4.63 4.63 0 0 0 1.05 9.15z';

/**
 * The key becomes the glyph's name and its position the code point, so a new drawing belongs at
 * the end; sorting or removing entries changes the codes of those that follow. Within a drawing
 * the order counts as well: CloudOffline rubs out the band across the cloud before it draws the
 * slash into it, and NotificationSettings clears its corner after the bell but before the small
 * gear. The other way round, the new lines would be rubbed out too.
 */
export const ICON_DRAWINGS = {
  ArrowRight: ['M4.5 12h15', 'M13.25 5.75 19.5 12l-6.25 6.25'],
  Camera: [
    'M9.1 5.25h5.8l1.7 2.75h2.15a2.25 2.25 0 0 1 2.25 2.25v6.75a2.25 2.25 0 0 1-2.25 2.25H5.25A2.25 2.25 0 0 1 3 17v-6.75A2.25 2.25 0 0 1 5.25 8H7.4z',
    circle(12, 13.4, 3.1),
  ],
  CheckmarkCircle: ['M20.3 8.6A9 9 0 1 1 16.2 4', 'M8.25 11.25 12 15l8.75-9.25'],
  ChevronDown: ['M5.75 9.25 12 15.5l6.25-6.25'],
  ChevronRight: ['M9.25 5.75 15.5 12l-6.25 6.25'],
  Close: ['M6 6l12 12', 'M18 6 6 18'],
  CloudOffline: [cloud, { gap: 'M4 4l16.5 16.5' }, 'M4 4l16.5 16.5'],
  Delete: [
    'M4 6.5h16',
    'M8.75 6.5V5a1.75 1.75 0 0 1 1.75-1.75h3A1.75 1.75 0 0 1 15.25 5v1.5',
    'M6 6.5l.75 12.15a2.25 2.25 0 0 0 2.25 2.1h6a2.25 2.25 0 0 0 2.25-2.1L18 6.5',
    'M10.1 11v5.25',
    'M13.9 11v5.25',
  ],
  Download: [
    'M12 3.5v11.25',
    'M7 9.75l5 5 5-5',
    'M4 15.5v2.75a2.25 2.25 0 0 0 2.25 2.25h11.5A2.25 2.25 0 0 0 20 18.25V15.5',
  ],
  Duplicate: [
    box(8.75, 8.75, 12, 12, 2.25),
    'M5.75 15.25H5.5A2.25 2.25 0 0 1 3.25 13V5.5A2.25 2.25 0 0 1 5.5 3.25H13a2.25 2.25 0 0 1 2.25 2.25v.25',
  ],
  Hamburger: ['M4 6.75h16', 'M4 12h16', 'M4 17.25h16'],
  Info: [box(3.25, 3.25, 17.5, 17.5, 4.25), ...letterI],
  Levels: [
    'M5.5 4v6.5',
    'M5.5 15.5V20',
    circle(5.5, 13, 2),
    'M12 4v1.5',
    'M12 10.5V20',
    circle(12, 8, 2),
    'M18.5 4v8.5',
    'M18.5 17.5V20',
    circle(18.5, 15, 2),
  ],
  MoveToBottom: ['M12 3.75v11.5', 'M6.75 10 12 15.25 17.25 10', 'M4.5 20.25h15'],
  MoveToTop: ['M12 20.25V8.75', 'M6.75 14 12 8.75 17.25 14', 'M4.5 3.75h15'],
  Notification: [bell, 'M9.75 20.25a2.5 2.5 0 0 0 4.5 0'],
  Pause: [box(5.75, 4.5, 4.25, 15, 1.25), box(14, 4.5, 4.25, 15, 1.25)],
  Printers: [
    'M8.5 2.75h7.75a2.25 2.25 0 0 1 2.25 2.25v6.5l.75.2a2 2 0 0 1 1.75 2v3',
    'M5 14.75V9a2.25 2.25 0 0 1 2.25-2.25h5A2.25 2.25 0 0 1 14.5 9v5.75',
    box(2.75, 14.75, 14, 6.25, 2),
    'M9.75 6.75v3',
  ],
  Prints: [
    'M12 2.75l5.75 3.3v6.6L12 15.95l-5.75-3.3v-6.6z',
    'M6.25 6.05 12 9.35l5.75-3.3',
    'M12 9.35v6.6',
    'M3.5 20.5h17',
  ],
  Profile: [circle(12, 7.75, 4), 'M4.75 20.25a7.25 7.25 0 0 1 14.5 0'],
  Queue: [box(3.5, 3.75, 17, 6.25, 2), 'M4 14.5h16', 'M4 19.25h10'],
  SeeAll: [
    box(3.5, 3.5, 6.75, 6.75, 1.75),
    box(13.75, 3.5, 6.75, 6.75, 1.75),
    box(3.5, 13.75, 6.75, 6.75, 1.75),
    box(13.75, 13.75, 6.75, 6.75, 1.75),
  ],
  Settings: [gear(12, 12, 9.25, 6.9, 8), circle(12, 12, 2.9)],
  Stop: [box(5, 5, 14, 14, 2.25)],
  Timelapse: ['M12 3a9 9 0 1 1-9 9', dot(3.7, 8.4), dot(5.75, 5.5), dot(8.7, 3.6), { solid: 'M10.25 9v6l4.75-3z' }],
  Warning: [
    'M10.3 4.5 2.9 17.4a1.95 1.95 0 0 0 1.7 2.9h14.8a1.95 1.95 0 0 0 1.7-2.9L13.7 4.5a1.97 1.97 0 0 0-3.4 0z',
    'M12 9.25v4.25',
    dot(12, 16.9),
  ],
  ArrowLeft: ['M19.5 12h-15', 'M10.75 5.75 4.5 12l6.25 6.25'],
  CheckmarkDouble: ['M2.5 12.75l4.25 4.25 9-9.75', 'M12.25 16.6l.4.4 9-9.75'],
  NotificationSettings: [
    bell,
    'M9.75 20.25a2.5 2.5 0 0 0 4.5 0',
    { clear: circle(17.75, 17.25, 3.5) },
    circle(17.75, 17.25, 2),
    rays(17.75, 17.25, 2, 3.75, 6),
  ],
  Search: [circle(10.75, 10.75, 7), 'M15.9 15.9l4.6 4.6'],
  Checkmark: ['M4.5 12.5l5 5L19.5 6.75'],
  Pencil: ['M4 20l1.1-4.6L16.3 4.2a2 2 0 0 1 2.8 0l.7.7a2 2 0 0 1 0 2.8L8.6 18.9z', 'M14 6.5l3.5 3.5'],
  Plus: ['M12 4.75v14.5', 'M4.75 12h14.5'],
  Orders: [
    'M5.4 8h13.2l1.05 10.3a2.25 2.25 0 0 1-2.25 2.45H6.6a2.25 2.25 0 0 1-2.25-2.45z',
    'M8.5 11V6.75a3.5 3.5 0 0 1 7 0V11',
  ],
  LiveSupport: [
    'M4.25 14v-2.5a7.75 7.75 0 0 1 15.5 0V14',
    box(3.25, 12.75, 3.75, 5.5, 1.5),
    box(17, 12.75, 3.75, 5.5, 1.5),
    'M18.9 18.25A3.1 3.1 0 0 1 15.8 21H13',
  ],
  Materials: ['M9.25 3.25h5.5v3.5', 'M9.25 3.25v3.5', box(5.5, 6.75, 13, 14, 2.5), { solid: drop(12, 11, 2, 16.75) }],
  PrintHistory: ['M3.5 12.75a8.5 8.5 0 1 0 2.4-6.7L3.4 8.5', 'M3.4 4v4.5h4.5', 'M12 7.5v4.75l3.25 2'],
  Timelapses: [box(3, 8.25, 18, 12.5, 2.25), 'M5.5 5.4h13', 'M8.25 2.75h7.5', { solid: 'M10.5 12.25v4.5l3.75-2.25z' }],
  Printer: [
    'M6.25 14.75V5.5A2.5 2.5 0 0 1 8.75 3h6.5a2.5 2.5 0 0 1 2.5 2.5v9.25',
    box(3.25, 14.75, 17.5, 6.25, 2),
    'M12 3v4.5',
    'M9.75 7.5h4.5',
    dot(16.75, 17.9),
  ],
  Filter: ['M4 6.75h16', 'M7 12h10', 'M10 17.25h4'],
  Alarm: [
    circle(12, 13, 7.25),
    'M12 9.25V13l2.5 1.75',
    'M5.5 3.5 2.75 6.1',
    'M18.5 3.5l2.75 2.6',
    'M6.75 18.5l-1.9 2',
    'M17.25 18.5l1.9 2',
  ],
  Drops: [drop(9, 5.25, 5.5, 20.75), drop(18.25, 3, 2.75, 11)],
  Cube3d: ['M12 2.9l7.9 4.55v9.1L12 21.1l-7.9-4.55v-9.1z', 'M4.1 7.45 12 12l7.9-4.55', 'M12 12v9.1'],
  ClockNine: [ring, 'M12 6.75V12H7.75'],
  Layers: ['M12 3.25l9 4.6-9 4.6-9-4.6z', 'M3 12.15l9 4.6 9-4.6', 'M3 16.4l9 4.6 9-4.6'],
  InfoSmall: [circle(12, 12, 7), 'M12 11.5v3.75', dot(12, 8.75)],
  MobilePhone: [box(6.5, 2.75, 11, 18.5, 2.5), 'M10.75 17.9h2.5'],
  Sun: [circle(12, 12, 4), rays(12, 12, 7.1, 9.25, 8)],
  Moon: ['M20.5 14.1A8.75 8.75 0 1 1 9.9 3.5a6.9 6.9 0 0 0 10.6 10.6z'],
  InfoCircle: [ring, ...letterI],
  Star: [star(12, 12.6, 9.6, 4.3)],
  MinusCircle: [ring, 'M8 12h8'],
  MiniscreenArrow: ['M13.75 4.75v5.5h5.5', 'M13.75 10.25l6.5-6.5', 'M10.25 19.25v-5.5h-5.5', 'M10.25 13.75l-6.5 6.5'],
  FullscreenArrow: ['M14.25 3.75h6v6', 'M20.25 3.75l-6.5 6.5', 'M9.75 20.25h-6v-6', 'M3.75 20.25l6.5-6.5'],
  ExclamationOctagon: [
    polygon(Array.from({ length: 8 }, (_, index) => onCircle(12, 12, 9.6, 22.5 + index * 45))),
    ...exclamation,
  ],
  CheckCircle: [ring, 'M7.75 12.25l3 3 5.75-6.25'],
};
