import { type ReactElement, type Ref, useEffect, useRef, useState } from 'react';
import { View } from 'react-native';

import { useLatest } from '../useLatest';
import type { ListGeometry } from './ListGeometry';
import { GlidingPlace, RowMotion, StillPlace, useIsMoving } from './RowPlace';
import { nextRows, type PlacedRow, placeRows, type Span } from './rowWindow';

/** In heights of the list: so much is drawn above and below what is seen. */
const AHEAD = 0.5;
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
  /** Once for each length of the list, shortly before its end is seen. */
  onNearEnd?: () => void;
  /** Told whenever other rows are in view. */
  onSeen?: (rows: readonly Row[]) => void;
}

interface Drawn<Row> extends Span {
  of: readonly Row[];
  placed: readonly PlacedRow<Row>[];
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
  onNearEnd,
  onSeen,
}: DrawnRowsProps<Row> & { ref: Ref<View>; geometry: ListGeometry<Row> }) {
  const isGliding = glides && rows.length <= LONGEST_GLIDING_LIST;

  function draw(last: Drawn<Row>): Drawn<Row> {
    geometry.measureRows(last.placed);
    const { first, end } = nextRows(last, geometry.inView(rows), geometry.inView(rows, AHEAD), rows.length);
    if (last.of === rows && last.first === first && last.end === end) return last;
    // what has left a gliding list must not come back from there as another row
    const reusesPlaces = !isGliding || last.of === rows;
    const placed = placeRows(rows.slice(first, end), last.placed, { keyOf, kindOf, reusesPlaces });
    return { of: rows, first, end, placed };
  }

  const [drawn, setDrawn] = useState(() => draw({ of: [], placed: [], first: 0, end: 0 }));
  if (drawn.of !== rows) setDrawn(draw);

  const seen = useRef({ of: rows, first: 0, end: 0 });
  const update = useLatest(() => {
    const next = draw(drawn);
    if (next !== drawn) setDrawn(next);
    const { first, end } = geometry.inView(rows);
    if (seen.current.of === rows && seen.current.first === first && seen.current.end === end) return;
    seen.current = { of: rows, first, end };
    onSeen?.(rows.slice(first, end));
  });
  useEffect(() => geometry.subscribe(() => update.current()), [geometry, update]);
  // what is wanted and not drawn yet comes row by row, one in a frame
  const isComplete = draw(drawn) === drawn;
  useEffect(() => {
    if (isComplete) return undefined;
    const frame = requestAnimationFrame(() => update.current());
    return () => cancelAnimationFrame(frame);
  }, [isComplete, drawn, update]);

  const isEndDrawn = rows.length > 0 && drawn.end === rows.length;
  const nearEnd = useLatest(onNearEnd);
  useEffect(() => {
    if (isEndDrawn) nearEnd.current?.();
  }, [isEndDrawn, rows.length, nearEnd]);

  const tops = geometry.topsOf(rows);
  const Place = isGliding ? GlidingPlace : StillPlace;
  return (
    <RowMotion value={useIsMoving(rows, keyOf)}>
      <View ref={ref} style={{ paddingTop: tops[drawn.first], paddingBottom: tops.at(-1)! - tops[drawn.end]! }}>
        {drawn.placed.map(({ row, place }) => (
          <Place key={place} place={place} row={row} renderRow={renderRow} onHeight={geometry.resizePlace} />
        ))}
      </View>
    </RowMotion>
  );
}
