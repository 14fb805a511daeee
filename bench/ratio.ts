export function median(values: readonly number[]): number {
  const sorted = [...values].sort((a, b) => a - b);
  return sorted[Math.floor(sorted.length / 2)] ?? Number.NaN;
}

/** The value below which this share of the others lies. */
export function quantile(values: readonly number[], share: number): number {
  const sorted = [...values].sort((a, b) => a - b);
  return sorted[Math.min(sorted.length - 1, Math.floor(sorted.length * share))] ?? Number.NaN;
}

type Work = () => void | Promise<void>;

async function timeOf(work: Work): Promise<number> {
  const startedAt = performance.now();
  await work();
  return performance.now() - startedAt;
}

/**
 * How many times longer the work takes than what it is compared with. Both run in turn, so that a machine that is busy
 * with other things slows them alike; the first rounds only warm up.
 */
export async function timeRatio(work: Work, comparison: Work, rounds: number, warmUpRounds = 3): Promise<number> {
  const ratios: number[] = [];
  for (let round = -warmUpRounds; round < rounds; round += 1) {
    const workFirst = round % 2 === 0;
    const first = await timeOf(workFirst ? work : comparison);
    const second = await timeOf(workFirst ? comparison : work);
    if (round >= 0) ratios.push(workFirst ? first / second : second / first);
  }
  return median(ratios);
}
