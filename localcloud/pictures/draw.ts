// Draws the models of the demo jobs into this folder: npx tsx localcloud/pictures/draw.ts
import { writeFileSync } from 'node:fs';
import { join } from 'node:path';
import { deflateSync } from 'node:zlib';
import { pngChunk } from './pngChunk';

/**
 * Serves as a position, a direction and, through Colour, as red, green and blue parts from 0 to 1.
 */
type Point = readonly [number, number, number];
/** Distance from a point to the model's surface, negative inside. z points up; the model fits a radius of 1. */
type Shape = (x: number, y: number, z: number) => number;
type Colour = Point;

const SIZE = 360;
/**
 * Rays along each side of a pixel, so 2 means 2 × 2 = 4 rays per pixel; the running time grows
 * with its square.
 */
const SAMPLES = 2;
const CAMERA_DISTANCE = 4.2;
const MAX_STEPS = 300;

/**
 * Half sizes a, b and c include the rounding: the box is shrunk by round first and grown again at
 * the end. With a = 0.3 and the point (0.5, 0, 0), dx is 0.23, outside is 0.23 and the result is
 * 0.2, the plain distance to the face.
 */
const box = (x: number, y: number, z: number, a: number, b: number, c: number, round = 0.03) => {
  const [dx, dy, dz] = [Math.abs(x) - a + round, Math.abs(y) - b + round, Math.abs(z) - c + round];
  const outside = Math.hypot(Math.max(dx, 0), Math.max(dy, 0), Math.max(dz, 0));
  return outside + Math.min(Math.max(dx, dy, dz), 0) - round;
};
const cylinder = (x: number, y: number, z: number, radius: number, half: number) =>
  Math.max(Math.hypot(x, y) - radius, Math.abs(z) - half);
/**
 * Joins two shapes with a soft seam. Where the distances differ by k or more, h is 0 and this is a
 * plain minimum; where they are equal, the result drops by k / 4, so a = b = 0.1 with k = 0.12
 * gives 0.07.
 */
const blend = (a: number, b: number, k: number) => {
  const h = Math.max(k - Math.abs(a - b), 0) / k;
  return Math.min(a, b) - (h * h * k) / 4;
};

/**
 * Each key becomes a file name. Minimum joins two bodies, maximum keeps what they share, and
 * maximum with a negated distance cuts one out. Factors below 1 shorten the ray's steps where a
 * formula grows faster than the real distance; without them a ray could jump through a thin part.
 */
const SHAPES: Record<string, Shape> = {
  gear(x, y, z) {
    // Fourteen teeth around the rim; tanh flattens the cosine, so the radius moves between about
    // 0.79 and 0.93 with steep flanks.
    const tooth = 0.07 * Math.tanh(4 * Math.cos(14 * Math.atan2(y, x)));
    const wheel = Math.max(Math.hypot(x, y) - 0.86 - tooth, Math.abs(z) - 0.2) * 0.2;
    const hub = cylinder(x, y, z, 0.36, 0.42);
    // Snaps the direction to the nearest multiple of 60 degrees, so one hole formula yields six
    // holes: a point at 50 degrees is measured against the hole at 60.
    const angle = (Math.round((Math.atan2(y, x) * 3) / Math.PI) * Math.PI) / 3;
    const hole = Math.hypot(x - 0.58 * Math.cos(angle), y - 0.58 * Math.sin(angle)) - 0.13;
    // The order matters: the six holes are cut from the wheel alone, then the hub is added, and
    // the bore of radius 0.18 goes through both.
    return Math.max(Math.min(Math.max(wheel, -hole), hub), 0.18 - Math.hypot(x, y));
  },
  lampshade(x, y, z) {
    const radius = 0.52 + 0.26 * Math.sin(1.1 * z + 0.5) + 0.035 * Math.cos(12 * (Math.atan2(y, x) + 1.1 * z));
    // The absolute value turns the surface into a wall 0.07 thick, open at the top and bottom.
    return Math.max(Math.abs(Math.hypot(x, y) - radius) - 0.035, Math.abs(z) - 0.95) * 0.6;
  },
  rook(x, y, z) {
    const r = Math.hypot(x, y);
    const body = Math.max(r - 0.34 - 0.16 * Math.exp(-5 * (z + 0.95)) - 0.05 * z * z, Math.abs(z) - 0.95);
    const foot = Math.max(r - 0.58, Math.abs(z + 0.85) - 0.1);
    const crown = Math.max(r - 0.47, Math.abs(z - 0.72) - 0.23);
    // The smaller of |x| and |y| describes two crossed slots, each 0.18 wide, which exist only
    // above z = 0.72.
    const notches = Math.max(Math.min(Math.abs(x), Math.abs(y)) - 0.09, 0.72 - z);
    const hollow = Math.max(r - 0.3, 0.66 - z);
    return Math.max(Math.min(body, foot, crown), -notches, -hollow) * 0.8;
  },
  bracket(x, y, z) {
    const plate = Math.min(box(x, y, z + 0.72, 0.85, 0.5, 0.1), box(x + 0.75, y, z - 0.05, 0.1, 0.5, 0.85));
    const rib = Math.max(Math.abs(y) - 0.07, x + z * 0.95 - 0.02, -0.75 - x, -0.72 - z) * 0.7;
    const holes = Math.min(
      Math.hypot(x - 0.45, Math.abs(y) - 0.25) - 0.1,
      Math.hypot(z - 0.5, Math.abs(y) - 0.25) - 0.1,
    );
    return Math.max(Math.min(plate, rib), -holes);
  },
  lattice(x, y, z) {
    const k = 7;
    const gyroid =
      Math.sin(k * x) * Math.cos(k * y) + Math.sin(k * y) * Math.cos(k * z) + Math.sin(k * z) * Math.cos(k * x);
    // At the origin the wave sum rises by about 12 per unit of length, so dividing by 7 × 1.7 =
    // 11.9 brings it back to the scale of a distance before it is compared with the box.
    return Math.max((Math.abs(gyroid) - 0.42) / (k * 1.7), box(x, y, z, 0.68, 0.68, 0.68));
  },
  arch(x, y, z) {
    const angle = Math.atan2(y + 0.35, x * 1.15);
    const ring = Math.hypot(Math.hypot(x * 1.15, y + 0.35) - 0.72, z + 0.18) - 0.24;
    const gum = Math.max(ring, -0.35 - y, -0.36 - z);
    const step = Math.PI / 13;
    // Only the nearest tooth is measured. An angle of 0.3 is 1.24 steps, which rounds to 1 and
    // gives the tooth at about 0.242.
    const tooth = Math.round(angle / step) * step;
    const [tx, ty] = [(0.72 * Math.cos(tooth)) / 1.15, 0.72 * Math.sin(tooth) - 0.35];
    const crown = Math.hypot((x - tx) / 0.09, (y - ty) / 0.09, (z - 0.1) / 0.2) - 1;
    return blend(gum, Math.max(crown * 0.08, -0.3 - y), 0.06) * 0.8;
  },
  rings(x, y, z) {
    // The order of the arguments picks the plane of the ring. The second call swaps y and z, so
    // its ring stands upright and passes through the hole of the first.
    const torus = (a: number, b: number, c: number, radius: number) => Math.hypot(Math.hypot(a, b) - radius, c) - 0.11;
    return Math.min(torus(x + 0.32, y, z, 0.5), torus(x - 0.32, z, y, 0.5)) * 0.95;
  },
  owl(x, y, z) {
    const body = Math.hypot(x / 0.62, y / 0.52, (z + 0.2) / 0.78) - 1;
    const head = Math.hypot(x, y, z - 0.48) - 0.45;
    // The absolute value of x mirrors one eye into two; the ears below use the same trick.
    const eyes = Math.hypot(Math.abs(x) - 0.19, y + 0.36, z - 0.55) - 0.15;
    const ears = Math.hypot((Math.abs(x) - 0.3) / 0.12, y / 0.12, (z - 0.88) / 0.2) - 1;
    const figure = blend(blend(body * 0.5, head, 0.12), Math.min(eyes, ears * 0.12), 0.04);
    return Math.max(figure, -0.93 - z) * 0.9;
  },
};

const normalize = ([x, y, z]: Point): Point => {
  const length = Math.hypot(x, y, z);
  return [x / length, y / length, z / length];
};
const dot = (a: Point, b: Point) => a[0] * b[0] + a[1] * b[1] + a[2] * b[2];

/**
 * Points from the model to the camera. RIGHT must stay perpendicular to it (0.62 × 1 - 1 × 0.62 =
 * 0), and UP is their cross product, so a new EYE needs a matching RIGHT or the picture is skewed.
 */
const EYE: Point = normalize([0.62, -1, 0.62]);
const RIGHT: Point = normalize([1, 0.62, 0]);
const UP: Point = [
  EYE[1] * RIGHT[2] - EYE[2] * RIGHT[1],
  EYE[2] * RIGHT[0] - EYE[0] * RIGHT[2],
  EYE[0] * RIGHT[1] - EYE[1] * RIGHT[0],
];

/** Light of the surface that a ray meets, or null when it passes the model. */
function trace(shape: Shape, u: number, v: number, light: Point): number | null {
  // Rays start on a plane and all run along -EYE, so the view has no perspective and u and v are
  // lengths on the model.
  const origin = EYE.map(
    (value, axis) => value * CAMERA_DISTANCE + RIGHT[axis]! * u + UP[axis]! * v,
  ) as unknown as Point;
  let travelled = 2.6;
  // Each step goes as far as the shape's distance allows. The plane through the model's centre
  // lies at 4.2, so the range from 2.6 to 6 encloses a model of radius 1; a ray that runs out of
  // steps counts as a miss.
  for (let step = 0; step < MAX_STEPS && travelled < 6; step += 1) {
    const [x, y, z] = origin.map((value, axis) => value - EYE[axis]! * travelled) as unknown as Point;
    const distance = shape(x, y, z);
    if (distance < 0.002) {
      const e = 0.004;
      const here = shape(x, y, z);
      // The surface direction comes from how the distance changes over a small move along each
      // axis.
      const normal = normalize([shape(x + e, y, z) - here, shape(x, y + e, z) - here, shape(x, y, z + e) - here]);
      const shine =
        Math.max(0, dot(normal, normalize([light[0] + EYE[0], light[1] + EYE[1], light[2] + EYE[2]]))) ** 40;
      // The parts can add up to 1.3, which is why draw clips the channels.
      return 0.3 + 0.25 * Math.max(0, normal[2]) + 0.5 * Math.max(0, dot(normal, light)) + 0.25 * shine;
    }
    travelled += distance;
  }
  return null;
}

function encodePng(pixels: Uint8Array, size: number): Buffer {
  const header = Buffer.alloc(13);
  header.writeUInt32BE(size, 0);
  header.writeUInt32BE(size, 4);
  header.set([8, 6], 8); // eight bits a channel, with transparency
  // PNG wants a filter byte before each row; 0 means that the row is stored unfiltered.
  const rows = Array.from({ length: size }, (_, row) =>
    Buffer.concat([Buffer.from([0]), pixels.subarray(row * size * 4, (row + 1) * size * 4)]),
  );
  const signature = Buffer.from([0x89, 0x50, 0x4e, 0x47, 0x0d, 0x0a, 0x1a, 0x0a]);
  const data = deflateSync(Buffer.concat(rows), { level: 9 });
  return Buffer.concat([
    signature,
    pngChunk('IHDR', header),
    pngChunk('IDAT', data),
    pngChunk('IEND', Buffer.alloc(0)),
  ]);
}

type Look = { colour: Colour; light: Point; background?: (u: number, v: number) => Colour };

function draw(shape: Shape, { colour, light, background }: Look): Buffer {
  const pixels = new Uint8Array(SIZE * SIZE * 4);
  const scale = 2.5 / SIZE;
  for (let pixel = 0; pixel < SIZE * SIZE; pixel += 1) {
    const sum = [0, 0, 0];
    let covered = 0;
    for (let sample = 0; sample < SAMPLES * SAMPLES; sample += 1) {
      // The picture spans -1.25 to 1.25, and rays go through the middles of the pixel's quarters:
      // the first has u = (0.25 - 180) × 2.5 / 360, about -1.248.
      const u = ((pixel % SIZE) + ((sample % SAMPLES) + 0.5) / SAMPLES - SIZE / 2) * scale;
      const v = (SIZE / 2 - Math.floor(pixel / SIZE) - (Math.floor(sample / SAMPLES) + 0.5) / SAMPLES) * scale;
      const brightness = trace(shape, u, v, light);
      const seen = brightness === null ? background?.(u, v) : colour.map((channel) => channel * brightness);
      if (!seen) continue;
      covered += 1;
      seen.forEach((channel, index) => {
        sum[index]! += Math.min(channel, 1);
      });
    }
    // Colour is averaged over the covered rays only, and the coverage goes into the alpha channel.
    // With 2 of 4 rays on the model, the colour keeps its full strength and alpha is 128, so edges
    // get no dark fringe.
    const value = covered === 0 ? [0, 0, 0] : sum.map((channel) => Math.round((255 * channel) / covered));
    pixels.set([...value, Math.round((255 * covered) / SAMPLES ** 2)], pixel * 4);
  }
  return encodePng(pixels, SIZE);
}

const GREY: Colour = [0.78, 0.8, 0.83];
const AMBER: Colour = [1, 0.62, 0.22];
const STUDIO: Point = normalize([-0.5, -0.7, 0.9]);
const UNDER_THE_COVER: Point = normalize([0.7, -0.6, 0.5]);
const chamber = (u: number, v: number): Colour => {
  const glow = 0.25 + 0.35 * Math.exp(-1.2 * (u * u + v * v));
  return [glow, 0.5 * glow, 0.14 * glow];
};

for (const [name, shape] of Object.entries(SHAPES)) {
  writeFileSync(join(__dirname, `${name}.png`), draw(shape, { colour: GREY, light: STUDIO }));
}
// as the printer's camera sees a print that hangs from the platform
const hanging: Shape = (x, y, z) => Math.min(SHAPES.owl!(x, y, 0.1 - z), box(x, y, z - 1.1, 1.1, 0.8, 0.08));
// The background answers each ray that misses, so this picture is opaque throughout. The flip by
// 0.1 - z moves the owl's flat foot from -0.93 to 1.03, just inside the platform, whose underside
// is at 1.02.
writeFileSync(
  join(__dirname, 'photo.png'),
  draw(hanging, { colour: AMBER, light: UNDER_THE_COVER, background: chamber }),
);
