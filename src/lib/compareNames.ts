import { onFirstUse } from './onFirstUse';

const collator = onFirstUse(() => new Intl.Collator());

/** Sorts as people do. On a phone `localeCompare` makes a new collator for every comparison. */
export function compareNames(a: string, b: string): number {
  return collator().compare(a, b);
}
