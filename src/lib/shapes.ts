/**
 * Reads a value that came from outside: what it holds of the shape, or undefined when it is something else. A broken part
 * counts as absent and takes nothing else with it.
 */
export type Shape<T> = (value: unknown) => T | undefined;

export type ValueOf<S> = S extends Shape<infer T> ? T : never;

interface Needed<T> {
  needed: Shape<T>;
}

type Fields = Record<string, Shape<unknown> | Needed<unknown>>;

type RecordOf<F extends Fields> = {
  [K in keyof F as F[K] extends Needed<unknown> ? K : never]: F[K] extends Needed<infer T> ? T : never;
} & {
  [K in keyof F as F[K] extends Needed<unknown> ? never : K]?: ValueOf<F[K]>;
};

type Flat<T> = { [K in keyof T]: T[K] };

export const text: Shape<string> = (value) => (typeof value === 'string' ? value : undefined);

export const number: Shape<number> = (value) => (Number.isFinite(value) ? (value as number) : undefined);

export const flag: Shape<boolean> = (value) => (typeof value === 'boolean' ? value : undefined);

/** Some services number their records, others name them. */
export const id: Shape<string | number> = (value) => text(value) ?? number(value);

/** As text, for ids that are compared with those of other records. */
export const textId: Shape<string> = (value) => id(value)?.toString();

/** Marks a field without which, or with an empty text in which, the whole record says nothing. */
export function needed<T>(shape: Shape<T>): Needed<T> {
  return { needed: shape };
}

/** Only the named fields are taken over. */
export function record<F extends Fields>(fields: F): Shape<Flat<RecordOf<F>>> {
  return (value) => {
    if (!isRecord(value)) return undefined;
    const found: Record<string, unknown> = {};
    for (const [name, field] of Object.entries(fields)) {
      const isNeeded = typeof field === 'object';
      const held = (isNeeded ? field.needed : field)(value[name]);
      if (isNeeded && (held === undefined || held === '')) return undefined;
      if (held !== undefined) found[name] = held;
    }
    return found as Flat<RecordOf<F>>;
  };
}

/** For records that go back to their sender: what the app does not know stays in them, unread. */
export function wholeRecord<F extends Fields>(fields: F): Shape<Flat<RecordOf<F>>> {
  const known = record(fields);
  return (value) => {
    const found = known(value);
    if (!found) return undefined;
    const whole: Record<string, unknown> = { ...(value as object) };
    for (const name of Object.keys(fields)) delete whole[name];
    return Object.assign(whole, found);
  };
}

/** An entry of another shape is left out. */
export function list<T>(shape: Shape<T>): Shape<T[]> {
  return (value) => (Array.isArray(value) ? value.map(shape).filter((entry) => entry !== undefined) : undefined);
}

/**
 * The list that a reply was asked for. When not one of its entries can be read, it does not say that there are none: the
 * whole reply is of another shape. Of entries that are the same by `identity`, the first counts.
 */
export function mainList<T>(shape: Shape<T>, identity?: keyof T): Shape<T[]> {
  return (value) => {
    const entries = list(shape)(value);
    if (entries?.length === 0 && (value as unknown[]).length > 0) return undefined;
    const seen = new Set<unknown>();
    return entries?.filter((entry) => {
      const key = identity === undefined ? entry : entry[identity];
      return !seen.has(key) && seen.add(key);
    });
  };
}

/** The first of the shapes that the value has. */
export function either<A, B>(first: Shape<A>, second: Shape<B>): Shape<A | B> {
  return (value) => first(value) ?? second(value);
}

function isRecord(value: unknown): value is Record<string, unknown> {
  return typeof value === 'object' && value !== null && !Array.isArray(value);
}
