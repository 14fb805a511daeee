/** How one decimal place of a counter gets to its new digit, on a strip that runs from 0 to 9 twice. */
export interface DigitRoll {
  /** 1, 10, 100, … */
  unit: number;
  from: number;
  to: number;
  /** The number before had no such place. */
  isNew: boolean;
}

/** The places of a counter that has just gone up by one, the highest first. */
export function digitRolls(value: number): DigitRoll[] {
  const previous = value - 1;
  const rolls: DigitRoll[] = [];
  for (let unit = 1; unit <= Math.max(1, value); unit *= 10) {
    const from = digitAt(previous, unit);
    const digit = digitAt(value, unit);
    rolls.unshift({ unit, from, to: digit < from ? digit + 10 : digit, isNew: previous < unit });
  }
  return rolls;
}

function digitAt(value: number, unit: number): number {
  return Math.floor(Math.max(0, value) / unit) % 10;
}
