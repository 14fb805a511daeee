/** A printer or a service can send a number that is none, or an endless one: then nothing is known. */
export function knownNumber(value: number | null | undefined): number | null {
  return typeof value === 'number' && Number.isFinite(value) ? value : null;
}

/** The same for a date, which can lie outside of all that a clock can show. */
export function knownDate(value: Date | null | undefined): Date | null {
  return value && !Number.isNaN(value.getTime()) ? value : null;
}
