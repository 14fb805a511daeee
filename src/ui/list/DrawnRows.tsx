import { type ReactElement, type RefObject, useEffect, useLayoutEffect, useRef, useState } from 'react';
import { View } from 'react-native';

import { moveFocus } from '../../platform/moveFocus';
import { RestingArea } from '../RestingArea';
import { taps } from '../taps';
import { useLatest } from '../useLatest';
import type { ListGeometry } from './ListGeometry';
import { GlidingPlace, RowMotion, StillPlace, useRowMotion } from './RowPlace';
import { nextRows, type PlacedRows, placeRows, type Span } from './rowWindow';

/** In heights of the list: so much is drawn above and below what is seen. */
const AHEAD = 0.5;
/** With more rows that are new at once, those beside the screen wait. */
const FEW_ROWS = 4;
/** A longer list is scrolled far, and its places stay light. */
const LONGEST_GLIDING_LIST = 100;

export interface DrawnRowsProps<Row> {
  rows: readonly Row[];
  /** This, `kindOf` and `usualHeight` stay the same for the whole life of the list. */
  keyOf: (row: Row) => string;
  /** A row takes over the views of its own kind only. */
  kindOf?: (row: Row) => string;
  renderRow: (row: Row) => ReactElement;
  /** While the list is short, rows fade in, and glide when others leave or join. */
  glides?: boolean;
  /** What is read stays where it is when rows join or leave above it. */
  holdsPlace?: boolean;
  /** With each change of this, rows become higher or lower by themselves. */
  restsAfter?: unknown;
  /** Once for each length of the list, shortly before its end is seen. */
  onNearEnd?: () => void;
  /** Told whenever other rows are in view. */
  onSeen?: (rows: readonly Row[]) => void;
}

interface Drawn<Row> extends Span, PlacedRows<Row> {
  of: readonly Row[];
}

const oneKind = () => '';

/** The part of a `RowList` that is drawn again while it scrolls. */
export function DrawnRows<Row>({
  ref,
  geometry,
  rows,
  keyOf,
  kindOf = oneKind,
  renderRow,
  glides = false,
  holdsPlace = false,
  restsAfter,
  onNearEnd,
  onSeen,
}: DrawnRowsProps<Row> & { ref: RefObject<View | null>; geometry: ListGeometry<Row> }) {
  const isGliding = glides && rows.length <= LONGEST_GLIDING_LIST;
  const { isMoving, hasMoved, moves } = useRowMotion(rows, { keyOf, geometry, isGliding, holdsPlace });

  function draw(last: Drawn<Row>): Drawn<Row> {
    geometry.measureRows(last.placed);
    const seen = geometry.inView(rows);
    const next = nextRows(last, seen, geometry.inView(rows, AHEAD), rows.length);
    if (last.of === rows && last.first === next.first && last.end === next.end) return last;
    const before = new Set(last.placed.map(({ key }) => key));
    const newRows = rows.slice(next.first, next.end).filter((row) => !before.has(keyOf(row)));
    const { first, end } = newRows.length > FEW_ROWS ? seen : next;
    // A view that has glided would do so again as another row. And a finger means what it touches.
    const reusesPlaces = isGliding ? last.of === rows && !hasMoved : last.of === rows || !geometry.isTouched;
    const placing = { keyOf, kindOf, reusesPlaces, focused: geometry.focused };
    return { of: rows, first, end, ...placeRows(rows.slice(first, end), last, placing) };
  }

  const [drawn, setDrawn] = useState(() => draw({ of: [], placed: [], spare: [], first: 0, end: 0 }));
  if (drawn.of !== rows) setDrawn(draw);

  const seen = useRef({ of: rows, first: 0, end: 0 });
  const tellSeen = useLatest(() => {
    const { first, end } = geometry.inView(rows);
    if (seen.current.of === rows && seen.current.first === first && seen.current.end === end) return;
    seen.current = { of: rows, first, end };
    onSeen?.(rows.slice(first, end));
  });
  // other rows can come into view without a scroll
  useEffect(() => tellSeen.current(), [rows, tellSeen]);
  const update = useLatest(() => {
    const next = draw(drawn);
    if (next !== drawn) setDrawn(next);
    tellSeen.current();
  });
  useEffect(() => geometry.subscribe(() => update.current()), [geometry, update]);
  // what is wanted and not drawn yet comes row by row, one in a frame
  useEffect(() => {
    const frame = requestAnimationFrame(() => update.current());
    return () => cancelAnimationFrame(frame);
  }, [drawn, update]);

  // The keyboard still scrolls the list when the row that it was in has left.
  useLayoutEffect(() => {
    if (geometry.focused === null || drawn.placed.some(({ place }) => place === geometry.focused)) return;
    geometry.focus(null);
    if (ref.current) moveFocus(ref.current);
  }, [geometry, drawn, ref]);

  const isEndDrawn = rows.length > 0 && drawn.end === rows.length;
  const nearEnd = useLatest(onNearEnd);
  useEffect(() => {
    if (isEndDrawn) nearEnd.current?.();
  }, [isEndDrawn, rows.length, nearEnd]);

  const tops = geometry.topsOf(rows);
  const Place = isGliding ? GlidingPlace : StillPlace;
  return (
    <RowMotion value={isMoving}>
      <RestingArea
        ref={ref}
        of={`${moves} ${restsAfter}`}
        onTouchStart={() => {
          geometry.touch(true);
          taps.graze();
        }}
        onTouchEnd={() => geometry.touch(false)}
        onTouchCancel={() => geometry.touch(false)}
        style={{ paddingBottom: tops.at(-1)! - tops[drawn.end]! }}
      >
        {/* With padding in its place, browsers no longer hold the rows still when one above has another height. */}
        <View style={{ height: tops[drawn.first] }} />
        {[...drawn.placed, ...drawn.spare].map(({ row, place }, index) => (
          <Place
            key={place}
            place={place}
            isSpare={index >= drawn.placed.length}
            row={row}
            renderRow={renderRow}
            onHeight={geometry.resizePlace}
            onFocus={geometry.focus}
          />
        ))}
      </RestingArea>
    </RowMotion>
  );
}
