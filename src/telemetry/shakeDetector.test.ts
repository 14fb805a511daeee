import { createShakeDetector } from './shakeDetector';

/** Times at which the detector tells a shake. A reading is its time and its force. */
function shakes(readings: readonly (readonly [atMs: number, force: number])[]) {
  const detect = createShakeDetector();
  return readings.flatMap(([atMs, force]) => (detect({ x: 0, y: force, z: 0 }, atMs) ? [atMs] : []));
}

/** Jolts at these times, with the phone at rest before each. */
const jolts = (...times: number[]) => times.flatMap((atMs) => [[atMs - 50, 1] as const, [atMs, 2] as const]);

it.each([
  { name: 'four jolts within a second are one', readings: jolts(100, 300, 500, 700), expected: [700] },
  { name: 'the first jolt is over after a second', readings: jolts(100, 500, 900, 1100), expected: [] },
  {
    name: 'a long swing is one jolt',
    readings: [0, 50, 100, 150, 200].map((atMs) => [atMs, 2] as const),
    expected: [],
  },
  {
    name: 'a swing that only weakens does not begin anew',
    readings: [0, 100, 200, 300, 400].flatMap((atMs) => [[atMs, 1.8] as const, [atMs + 50, 1.4] as const]),
    expected: [],
  },
  {
    name: 'jolts right after a shake do not count, also not for the next one',
    readings: jolts(100, 300, 500, 700, 900, 1100, 1300, 2600, 2750, 2900, 3050, 3200),
    expected: [700, 3200],
  },
])('a shake: $name', ({ readings, expected }) => {
  expect(shakes(readings)).toEqual(expected);
});
