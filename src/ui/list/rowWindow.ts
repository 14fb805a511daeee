/** Rows that follow each other, from `first` up to `end`, which is the first one after them. */
export interface Span {
  first: number;
  end: number;
}

/** The rows between two heights of a list. `tops` says where each row begins and, at its end, where the list ends. */
export function rowsBetween(tops: ArrayLike<number>, from: number, to: number): Span {
  const count = tops.length - 1;
  if (count === 0) return { first: 0, end: 0 };
  const first = Math.min(rowAt(tops, from), count - 1);
  return { first, end: Math.min(Math.max(first, rowAt(tops, to)) + 1, count) };
}

/** Found by halves: a list may have thousands of rows. */
function rowAt(tops: ArrayLike<number>, y: number): number {
  let low = 0;
  let high = tops.length - 1;
  while (low < high) {
    const middle = (low + high) >> 1;
    if (tops[middle + 1]! <= y) low = middle + 1;
    else high = middle;
  }
  return low;
}

/**
 * The rows to draw after `drawn`. What is seen comes at once, the rest of what is wanted one row at a time, so that no
 * frame has much to do. Rows that nobody wants any more stay until others need their places, or the list of now `count`
 * rows has lost them.
 */
export function nextRows(drawn: Span, seen: Span, wanted: Span, count: number): Span {
  const hasLeft = seen.first > drawn.end || seen.end < drawn.first;
  let { first, end } = hasLeft ? seen : { first: drawn.first, end: Math.min(drawn.end, count) };
  if (end < wanted.end) end = Math.max(seen.end, end + 1);
  if (first > wanted.first) first = Math.min(seen.first, first - 1);
  const tooMany = Math.max(0, end - first - Math.max(drawn.end - drawn.first, wanted.end - wanted.first));
  const above = Math.min(tooMany, Math.max(0, wanted.first - first));
  const below = Math.min(tooMany - above, Math.max(0, end - wanted.end));
  return { first: first + above, end: end - below };
}

/** A row that is drawn, in a place that others had before and will have after it. */
export interface PlacedRow<Row> {
  row: Row;
  key: string;
  kind: string;
  place: number;
}

interface Placing<Row> {
  keyOf: (row: Row) => string;
  kindOf: (row: Row) => string;
  reusesPlaces: boolean;
}

/** Gives each row a place: the one that it has, that of a row of its kind that has left, or a new one. */
export function placeRows<Row>(
  rows: readonly Row[],
  before: readonly PlacedRow<Row>[],
  { keyOf, kindOf, reusesPlaces }: Placing<Row>,
): PlacedRow<Row>[] {
  const keys = new Set(rows.map(keyOf));
  const ownPlaces = new Map(before.map(({ key, place }) => [key, place]));
  const free = reusesPlaces ? before.filter(({ key }) => !keys.has(key)) : [];
  let newPlace = Math.max(-1, ...ownPlaces.values()) + 1;
  return rows.map((row) => {
    const key = keyOf(row);
    const kind = kindOf(row);
    const index = ownPlaces.has(key) ? -1 : free.findIndex((other) => other.kind === kind);
    const place = ownPlaces.get(key) ?? free.splice(index, index < 0 ? 0 : 1)[0]?.place ?? newPlace++;
    return { row, key, kind, place };
  });
}
