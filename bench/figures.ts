export interface Figure {
  what: string;
  value: number;
  /** The most that it may be. */
  limit: number;
  unit: '×' | '%' | 'ms' | 'MB' | 'frames';
  /** What the figure is made of, or why it cannot be trusted. */
  note?: string;
}

const DIGITS = { '×': 2, '%': 1, ms: 0, MB: 2, frames: 0 } as const;

const text = (value: number, unit: Figure['unit']) => `${value.toFixed(DIGITS[unit])} ${unit}`;

/** A figure that could not be measured is missed too. */
export const isMissed = ({ value, limit }: Figure) => !(value <= limit);

export function showFigures(figures: readonly Figure[]) {
  const width = Math.max(...figures.map(({ what }) => what.length));
  console.log(`\n  ${' '.repeat(width)}  ${'measured'.padStart(10)}  ${'at most'.padStart(10)}`);
  for (const figure of figures) {
    const { what, value, limit, unit, note } = figure;
    const mark = isMissed(figure) ? '✗' : '✓';
    console.log(`${mark} ${what.padEnd(width)}  ${text(value, unit).padStart(10)}  ${text(limit, unit).padStart(10)}`);
    if (note) console.log(`    ${note}`);
  }
}
