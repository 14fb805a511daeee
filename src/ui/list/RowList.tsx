import { type ReactElement, type ReactNode, type Ref, useEffect, useImperativeHandle, useRef, useState } from 'react';
import { Dimensions, ScrollView, type ScrollViewProps, View } from 'react-native';

import { useHeight } from '../../platform/useHeight';
import { useLatest } from '../useLatest';
import { ListGeometry } from './ListGeometry';
import { ListPace, ListPaceContext } from './ListPace';
import { GlidingPlace, RowMotion, StillPlace, useIsMoving } from './RowPlace';
import { nextRows, type PlacedRow, placeRows, type Span } from './rowWindow';

/** In heights of the list: so much is drawn above and below what is seen. */
const AHEAD = 0.5;
/** A longer list is scrolled far, and its places stay light. */
const LONGEST_GLIDING_LIST = 100;

export interface RowListRef {
  /** Brings a row to the middle. */
  scrollToRow: (index: number) => void;
}

export interface RowListProps<Row> extends Omit<ScrollViewProps, 'children' | 'ref' | 'onScroll' | 'onLayout'> {
  ref?: Ref<RowListRef>;
  rows: readonly Row[];
  /** This, `kindOf` and `usualHeight` stay the same for the whole life of the list. */
  keyOf: (row: Row) => string;
  /** A row takes over the views of its own kind only. */
  kindOf?: (row: Row) => string;
  /** Counts until the row was drawn. */
  usualHeight: (row: Row) => number;
  renderRow: (row: Row) => ReactElement;
  /** While the list is short, rows fade in, and glide when others leave or join. */
  glides?: boolean;
  header?: ReactNode;
  footer?: ReactNode;
  /** In place of the rows while there are none. */
  empty?: ReactNode;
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

/**
 * A list of any length, of which only what is seen exists. A row that comes into view takes over the views of one that
 * has left, which is far quicker than new ones. So whatever a row remembers by itself must be keyed by the row: the next
 * one would find it.
 */
export function RowList<Row>({
  ref,
  rows,
  keyOf,
  kindOf = oneKind,
  usualHeight,
  renderRow,
  glides = false,
  header,
  footer,
  empty,
  onNearEnd,
  onSeen,
  ...scrollView
}: RowListProps<Row>) {
  const [geometry] = useState(() => new ListGeometry(keyOf, usualHeight, Dimensions.get('window').height));
  const [pace] = useState(() => new ListPace());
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
    setDrawn(draw);
    const { first, end } = geometry.inView(rows);
    if (seen.current.of === rows && seen.current.first === first && seen.current.end === end) return;
    seen.current = { of: rows, first, end };
    onSeen?.(rows.slice(first, end));
  });
  // what is wanted and not drawn yet comes row by row, one in a frame
  useEffect(() => {
    const frame = requestAnimationFrame(() => update.current());
    return () => cancelAnimationFrame(frame);
  }, [drawn, update]);

  const isEndDrawn = rows.length > 0 && drawn.end === rows.length;
  const nearEnd = useLatest(onNearEnd);
  useEffect(() => {
    if (isEndDrawn) nearEnd.current?.();
  }, [isEndDrawn, rows.length, nearEnd]);

  const scroller = useRef<ScrollView>(null);
  useImperativeHandle(ref, () => ({
    scrollToRow: (index) => scroller.current?.scrollTo({ y: geometry.middleOf(rows, index), animated: true }),
  }));

  const tops = geometry.topsOf(rows);
  const Place = isGliding ? GlidingPlace : StillPlace;
  return (
    <ScrollView
      ref={scroller}
      {...scrollView}
      scrollEventThrottle={1}
      onScroll={({ nativeEvent: { contentOffset } }) => {
        geometry.scroll(contentOffset.y);
        pace.scroll(contentOffset.y, performance.now());
        update.current();
      }}
      onLayout={({ nativeEvent }) => {
        geometry.resize(nativeEvent.layout.height);
        update.current();
      }}
    >
      {header && <Header onHeight={geometry.resizeHeader}>{header}</Header>}
      {rows.length === 0 && empty}
      <ListPaceContext value={pace}>
        <RowMotion value={useIsMoving(rows, keyOf)}>
          <View style={{ paddingTop: tops[drawn.first], paddingBottom: tops.at(-1)! - tops[drawn.end]! }}>
            {drawn.placed.map(({ row, place }) => (
              <Place key={place} place={place} row={row} renderRow={renderRow} onHeight={geometry.resizePlace} />
            ))}
          </View>
        </RowMotion>
      </ListPaceContext>
      {footer}
    </ScrollView>
  );
}

function Header({ onHeight, children }: { onHeight: (height: number) => void; children: ReactNode }) {
  return <View {...useHeight(onHeight)}>{children}</View>;
}
