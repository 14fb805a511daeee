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
  /** The user is in it with the keyboard or the mouse. It leaves with its row: no other may get what was meant for that. */
  focused?: number | null;
}

export interface PlacedRows<Row> {
  placed: readonly PlacedRow<Row>[];
  /** Places that no row needs now. They keep their last one, unseen, until others do. */
  spare: readonly PlacedRow<Row>[];
}

/** Gives each row a place: the one that it has, that of a row of its kind that has left, or a new one. */
export function placeRows<Row>(
  rows: readonly Row[],
  last: PlacedRows<Row>,
  { keyOf, kindOf, reusesPlaces, focused }: Placing<Row>,
): PlacedRows<Row> {
  const before = [...last.placed, ...last.spare];
  const keys = new Set(rows.map(keyOf));
  const ownPlaces = new Map(before.map(({ key, place }) => [key, place]));
  const free = reusesPlaces ? before.filter(({ key, place }) => !keys.has(key) && place !== focused) : [];
  const firstKept = rows.findIndex((row) => ownPlaces.has(keyOf(row)));
  let newPlace = Math.max(-1, ...ownPlaces.values()) + 1;

  function placeOf(key: string, kind: string, index: number): number {
    // To put an old view above others, React moves all the others, and the keyboard loses its place among them.
    const found = index < firstKept ? -1 : free.findIndex((other) => other.kind === kind);
    return ownPlaces.get(key) ?? (found < 0 ? newPlace++ : free.splice(found, 1)[0]!.place);
  }
  const placed = rows.map((row, index) => {
    const key = keyOf(row);
    const kind = kindOf(row);
    return { row, key, kind, place: placeOf(key, kind, index) };
  });
  return { placed, spare: free.slice(0, Math.max(0, before.length - placed.length)) };
}
