// The Velmarin mark: a V, cut into layers along the lines of a hull. Written as one path, to any box that is asked for.

const ARM = 0.222;
const FOOT = 0.16;
const GAP = 0.07;
const CUTS = [0.24, 0.54];
const SAG = 0.13;
const CORNER = 0.026;

/** Units: the mark's width and height are 1 each. A cut hangs like the line of a hull, deepest in the middle. */
const hullLine = (ends) => ({
  y: (x) => ends + SAG * (1 - (2 * x - 1) ** 2),
  slope: (x) => -4 * SAG * (2 * x - 1),
});
const level = (y) => ({ y: () => y, slope: () => 0 });

/** The slanted edges of the V, each as x by height. */
const outerLeft = (y) => y * (0.5 - FOOT / 2);
const innerLeft = (y) => ARM + y * (0.5 - FOOT / 2);
const innerRight = (y) => 1 - innerLeft(y);
const outerRight = (y) => 1 - outerLeft(y);

function crossing(edge, line) {
  let x = edge(line.y(0.5));
  for (let step = 0; step < 40; step++) {
    x = edge(line.y(x));
  }
  return [x, line.y(x)];
}

/** A layer between two cuts and two slanted edges, as four curves that go round it. */
function layer(top, bottom, left, right) {
  const along = (line, from, to) => {
    const third = (to[0] - from[0]) / 3;
    return [
      from,
      [from[0] + third, from[1] + third * line.slope(from[0])],
      [to[0] - third, to[1] - third * line.slope(to[0])],
      to,
    ];
  };
  const straight = (from, to) => [from, between(from, to, 1 / 3), between(from, to, 2 / 3), to];
  const corners = [crossing(left, top), crossing(right, top), crossing(right, bottom), crossing(left, bottom)];
  return [
    along(top, corners[0], corners[1]),
    straight(corners[1], corners[2]),
    along(bottom, corners[2], corners[3]),
    straight(corners[3], corners[0]),
  ];
}

const between = (from, to, share) => [from[0] + (to[0] - from[0]) * share, from[1] + (to[1] - from[1]) * share];

/** The part of a curve between two shares of its way. */
function part([a, b, c, d], start, end) {
  const split = ([p, q, r, s], t) => {
    const [pq, qr, rs] = [between(p, q, t), between(q, r, t), between(r, s, t)];
    const [pqr, qrs] = [between(pq, qr, t), between(qr, rs, t)];
    const middle = between(pqr, qrs, t);
    return [
      [p, pq, pqr, middle],
      [middle, qrs, rs, s],
    ];
  };
  const [, rest] = split([a, b, c, d], start);
  return split(rest, (end - start) / (1 - start))[0];
}

function shapes() {
  const [upper, lower] = CUTS;
  const half = GAP / 2;
  return [
    layer(level(0), hullLine(upper - half), outerLeft, innerLeft),
    layer(level(0), hullLine(upper - half), innerRight, outerRight),
    layer(hullLine(upper + half), hullLine(lower - half), outerLeft, innerLeft),
    layer(hullLine(upper + half), hullLine(lower - half), innerRight, outerRight),
    layer(hullLine(lower + half), level(1), outerLeft, outerRight),
  ];
}

/** The mark as path data that fills the box. */
export function brandMarkPath({ x, y, width, height }) {
  const write = (point) => `${+(x + point[0] * width).toFixed(2)} ${+(y + point[1] * height).toFixed(2)}`;
  return shapes()
    .map((curves) => {
      const lengths = curves.map(([from, , , to]) => Math.hypot((to[0] - from[0]) * (width / height), to[1] - from[1]));
      const shortened = curves.map((curve, index) => {
        const cut = (CORNER * 1.5) / lengths[index];
        return part(curve, cut, 1 - cut);
      });
      const segments = shortened.map(([, b, c, d], index) => {
        const next = shortened[(index + 1) % shortened.length];
        return `C${write(b)} ${write(c)} ${write(d)}Q${write(curves[index][3])} ${write(next[0])}`;
      });
      return `M${write(shortened[0][0])}${segments.join('')}Z`;
    })
    .join('');
}
