const DEFAULTS = {
  /** Force of a jolt, in g. */
  thresholdG: 1.8,
  /** Below this the next jolt counts: one long swing is one jolt. */
  rearmG: 1.4,
  minJolts: 4,
  windowMs: 1000,
  cooldownMs: 2000,
};

type ShakeDetectorOptions = Partial<typeof DEFAULTS>;

/** Acceleration along the axes of the device in g, gravity included. */
interface Acceleration {
  x: number;
  y: number;
  z: number;
}

/** Tells of each reading whether it completes a shake. */
export function createShakeDetector(options: ShakeDetectorOptions = {}) {
  const { thresholdG, rearmG, minJolts, windowMs, cooldownMs } = { ...DEFAULTS, ...options };
  let jolts: number[] = [];
  let cooldownEnd = -Infinity;
  let isArmed = true;

  return ({ x, y, z }: Acceleration, atMs: number): boolean => {
    const force = Math.hypot(x, y, z);
    if (force < rearmG) isArmed = true;
    if (!isArmed || force < thresholdG) return false;
    isArmed = false;
    if (atMs < cooldownEnd) return false;
    jolts = [...jolts.filter((jolt) => atMs - jolt < windowMs), atMs];
    if (jolts.length < minJolts) return false;
    jolts = [];
    cooldownEnd = atMs + cooldownMs;
    return true;
  };
}
