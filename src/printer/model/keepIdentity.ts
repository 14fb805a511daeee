/** Computes anew only when an argument has changed, and gives the same result until then. */
export function keepLast<Args extends readonly unknown[], Result>(
  compute: (...args: Args) => Result,
): (...args: Args) => Result {
  let last: { args: Args; result: Result } | null = null;
  return (...args) => {
    if (!last || last.args.some((arg, index) => arg !== args[index])) last = { args, result: compute(...args) };
    return last.result;
  };
}

/**
 * Gives the next value with every part that equals the previous one replaced by it, so that whoever compares by
 * identity sees only what has really changed. Looks into plain records, lists and dates; all else is compared as it is.
 */
export function reuseEqual<Value>(previous: unknown, next: Value): Value {
  if (previous === next) return next;
  if (previous instanceof Date && next instanceof Date) {
    return previous.getTime() === next.getTime() ? (previous as Value) : next;
  }
  if (Array.isArray(previous) && Array.isArray(next)) {
    const items = next.map((item, index) => reuseEqual(previous[index], item));
    const isSame = items.length === previous.length && items.every((item, index) => item === previous[index]);
    return (isSame ? previous : items) as Value;
  }
  if (!isPlainRecord(previous) || !isPlainRecord(next)) return next;
  const keys = Object.keys(next);
  const fields = Object.fromEntries(keys.map((key) => [key, reuseEqual(previous[key], next[key])]));
  const isSame = keys.length === Object.keys(previous).length && keys.every((key) => fields[key] === previous[key]);
  return (isSame ? previous : fields) as Value;
}

function isPlainRecord(value: unknown): value is Record<string, unknown> {
  return typeof value === 'object' && value !== null && Object.getPrototypeOf(value) === Object.prototype;
}
