// Films a print that grows layer by layer, for the timelapses of the demo prints. Needs Debian's ffmpeg:
// npx tsx localcloud/videos/film.ts
import { spawn } from 'node:child_process';
import { once } from 'node:events';
import { join } from 'node:path';

const WIDTH = 640;
const HEIGHT = 480;
const SECONDS = 60;
const FRAMES_PER_SECOND = 10;
const FRAMES = SECONDS * FRAMES_PER_SECOND;
/** Seen from above at this slope, a circle is an ellipse. */
const TILT = 0.42;
const CENTRE = { x: 320, y: 372 };
const TALLEST = 268;

type Colour = readonly [number, number, number];
type Part = { x: number; y: number; height: number; radius: (share: number, angle: number) => number; hollow?: number };

const PARTS: Part[] = [
  {
    x: -92,
    y: -36,
    height: TALLEST,
    radius: (share, angle) => (50 + 20 * Math.sin(0.6 + share * 4.6)) * (1 + 0.08 * Math.cos(7 * (angle - share * 2))),
    hollow: 0.86,
  },
  { x: 118, y: -58, height: 150, radius: (share) => 60 * Math.sqrt(1 - (share * 0.98) ** 2) },
  { x: 70, y: 64, height: 74, radius: (_, angle) => 54 + 5 * Math.cos(12 * angle), hollow: 0.36 },
];

const mix = (from: Colour, to: Colour, share: number) =>
  from.map((value, index) => value + (to[index]! - value) * share) as unknown as Colour;

const scene = new Uint8Array(WIDTH * HEIGHT * 3);
function paint(x: number, y: number, colour: Colour) {
  if (x < 0 || y < 0 || x >= WIDTH || y >= HEIGHT) return;
  scene.set(colour, (y * WIDTH + x) * 3);
}

/** The chamber behind its amber cover, with the platform on which the parts stand. */
function paintChamber() {
  for (let y = 0; y < HEIGHT; y++) {
    for (let x = 0; x < WIDTH; x++) {
      const glow = Math.exp(-(((x - 320) / 300) ** 2) - ((y - 200) / 240) ** 2);
      const fromCentre = Math.hypot((x - CENTRE.x) / 262, (y - CENTRE.y) / (262 * TILT));
      const edge = Math.hypot((x - CENTRE.x) / 262, (y - 9 - CENTRE.y) / (262 * TILT));
      if (fromCentre < 1) paint(x, y, mix([148, 146, 141], [104, 101, 96], fromCentre));
      else if (edge < 1) paint(x, y, [62, 59, 55]);
      else paint(x, y, mix([20, 16, 13], [92, 52, 22], glow));
    }
  }
}

/** One slice at this height. The next one covers all of it but its rim, which is what shows of the part's side. */
function paintSlice({ x: partX, y: partY, height, radius, hollow = 0 }: Part, z: number) {
  const share = z / height;
  const [centreX, centreY] = [CENTRE.x + partX, CENTRE.y + partY * TILT - z];
  const reach = 90;
  for (let y = Math.floor(centreY - reach * TILT); y <= centreY + reach * TILT; y++) {
    for (let x = centreX - reach; x <= centreX + reach; x++) {
      const [dx, dy] = [x - centreX, (y - centreY) / TILT];
      const distance = Math.hypot(dx, dy);
      const angle = Math.atan2(dy, dx);
      const edge = radius(share, angle);
      if (distance > edge || distance < edge * hollow) continue;
      const isRim = distance > edge - 5 || (hollow > 0 && distance < edge * hollow + 3);
      const light = 0.5 - 0.5 * Math.cos(angle - 0.5);
      const side = mix([112, 118, 122], [214, 218, 220], light * (z % 6 < 1 ? 0.82 : 1));
      paint(x, y, isRim ? side : [226, 229, 230]);
    }
  }
}

const encoder = spawn(
  'ffmpeg',
  [
    ...['-y', '-loglevel', 'error'],
    ...['-f', 'rawvideo', '-pix_fmt', 'rgb24', '-s', `${WIDTH}x${HEIGHT}`, '-r', `${FRAMES_PER_SECOND}`, '-i', '-'],
    ...['-c:v', 'libx264', '-profile:v', 'main', '-pix_fmt', 'yuv420p', '-preset', 'veryslow', '-crf', '29'],
    // whoever seeks gets a picture at once
    ...['-g', `${FRAMES_PER_SECOND / 2}`, '-keyint_min', `${FRAMES_PER_SECOND / 2}`, '-sc_threshold', '0'],
    // the index comes first, so that the film plays while it loads
    ...['-movflags', '+faststart', '-fflags', '+bitexact', '-flags:v', '+bitexact'],
    join(__dirname, 'timelapse.mp4'),
  ],
  { stdio: ['pipe', 'inherit', 'inherit'] },
);

async function film() {
  paintChamber();
  let painted = -1;
  for (let frame = 0; frame < FRAMES; frame++) {
    const top = Math.floor(((frame + 1) / FRAMES) * TALLEST);
    for (let z = painted + 1; z <= top; z++) PARTS.forEach((part) => z < part.height && paintSlice(part, z));
    painted = Math.max(painted, top);
    if (!encoder.stdin.write(Uint8Array.from(scene))) await once(encoder.stdin, 'drain');
  }
  encoder.stdin.end();
}
void film();
