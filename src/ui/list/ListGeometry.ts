import { createListeners } from '../../lib/listeners';
import { type PlacedRow, rowsBetween, type Span } from './rowWindow';

/** What a list knows of its measures. A row that was never drawn counts as high as rows usually are. */
export class ListGeometry<Row> {
  /** Told when other rows may be in view. */
  private readonly listeners = createListeners();
  /** A finger lies on a row. */
  isTouched = false;
  /** The place of the row that the keyboard is in, or the mouse has pressed. */
  focused: number | null = null;
  scrolledTo = 0;
  private isMeasured = false;
  private awaiting: (() => void) | null = null;
  private headerHeight = 0;
  private readonly placeHeights = new Map<number, number>();
  private readonly rowHeights = new Map<string, number>();
  private rows: readonly Row[] | null = null;
  private tops = new Float64Array(1);

  constructor(
    private readonly keyOf: (row: Row) => string,
    private readonly usualHeight: (row: Row) => number,
    /** Of what is seen of the list. */
    private height: number,
  ) {}

  subscribe = this.listeners.subscribe;

  scroll(to: number) {
    if (to === this.scrolledTo) return;
    this.scrolledTo = to;
    this.listeners.notify();
  }

  resize(height: number) {
    // a browser says so of a list over which another screen lies
    this.isMeasured = height > 0;
    if (!this.isMeasured) return;
    this.height = height;
    this.listeners.notify();
    this.awaiting?.();
    this.awaiting = null;
  }

  /** Runs the latest of these at once, or when it is known how much is seen of the list. */
  whenMeasured(act: () => void) {
    if (this.isMeasured) act();
    else this.awaiting = act;
  }

  touch(isTouched: boolean) {
    this.isTouched = isTouched;
  }

  focus = (place: number | null) => {
    this.focused = place;
  };

  resizeHeader = (height: number) => {
    this.headerHeight = height;
  };

  /** Kept for the place: a row that follows there with the same height is not measured again. */
  resizePlace = (place: number, height: number) => {
    // a spare place has none
    if (height > 0) this.placeHeights.set(place, height);
  };

  /** To be called while the rows still have their places. */
  measureRows(placed: readonly PlacedRow<Row>[]) {
    for (const { row, key, place } of placed) {
      const height = this.placeHeights.get(place);
      if (height === undefined) continue;
      if (height !== (this.rowHeights.get(key) ?? this.usualHeight(row))) this.rows = null;
      this.rowHeights.set(key, height);
    }
  }

  /** Where each row begins below the header and, at the end, where the list ends. */
  topsOf(rows: readonly Row[]): Float64Array {
    if (rows === this.rows) return this.tops;
    this.rows = rows;
    this.tops = new Float64Array(rows.length + 1);
    for (const [index, row] of rows.entries()) {
      this.tops[index + 1] = this.tops[index]! + (this.rowHeights.get(this.keyOf(row)) ?? this.usualHeight(row));
    }
    return this.tops;
  }

  /** The rows that are seen, and those up to `ahead` above and below, in heights of the list; or after a `shift`. */
  inView(rows: readonly Row[], ahead = 0, shift = 0): Span {
    const top = this.scrolledTo + shift - this.headerHeight;
    return rowsBetween(this.topsOf(rows), top - ahead * this.height, top + (1 + ahead) * this.height);
  }

  /** How far the first row in view has moved because others joined or left above it. */
  shiftOf(before: readonly Row[], rows: readonly Row[]): number {
    const { first, end } = this.inView(before);
    if (first === end || this.scrolledTo <= this.headerHeight) return 0;
    const top = this.topsOf(before)[first]!;
    const key = this.keyOf(before[first]!);
    const index = rows.findIndex((row) => this.keyOf(row) === key);
    return index < 0 ? 0 : this.topsOf(rows)[index]! - top;
  }

  /** Whether others are seen when these rows follow, and the list scrolls by `shift` for that. */
  showsOthers(before: readonly Row[], rows: readonly Row[], shift: number): boolean {
    const old = this.inView(before);
    const { first, end } = this.inView(rows, 0, shift);
    const isSame = (row: Row, index: number) => this.keyOf(row) === this.keyOf(before[old.first + index]!);
    return end - first !== old.end - old.first || !rows.slice(first, end).every(isSame);
  }

  /** How far to scroll until a row stands in the middle. */
  middleOf(rows: readonly Row[], index: number): number {
    const tops = this.topsOf(rows);
    return this.headerHeight + ((tops[index] ?? 0) + (tops[index + 1] ?? 0) - this.height) / 2;
  }
}
