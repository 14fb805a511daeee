import { type ReactNode, type Ref, useImperativeHandle, useLayoutEffect, useRef, useState } from 'react';
import { Dimensions, Platform, ScrollView, type ScrollViewProps, View } from 'react-native';

import { ignorePointer } from '../../platform/ignorePointer';
import { useHeight } from '../../platform/useHeight';
import { DrawnRows, type DrawnRowsProps } from './DrawnRows';
import { ListGeometry } from './ListGeometry';
import { ListPace, ListPaceContext } from './ListPace';

export interface RowListRef {
  /** Brings a row to the middle. */
  scrollToRow: (index: number) => void;
  /** At once: the rows there are drawn before anything else is seen. */
  scrollToTop: () => void;
}

export interface RowListProps<Row>
  extends DrawnRowsProps<Row>, Omit<ScrollViewProps, 'children' | 'ref' | 'onScroll' | 'onLayout'> {
  ref?: Ref<RowListRef>;
  /** Counts until the row was drawn. */
  usualHeight: (row: Row) => number;
  header?: ReactNode;
  footer?: ReactNode;
  /** In place of the rows while there are none. */
  empty?: ReactNode;
}

/**
 * A list of any length, of which only what is seen exists. A row that comes into view takes over the views of one that
 * has left, which is far quicker than new ones. So whatever a row remembers by itself must be keyed by the row: the next
 * one would find it.
 */
export function RowList<Row>({
  ref,
  rows,
  keyOf,
  kindOf,
  usualHeight,
  renderRow,
  glides,
  restsAfter,
  header,
  footer,
  empty,
  holdsPlace = false,
  onNearEnd,
  onSeen,
  keyboardDismissMode,
  ...scrollView
}: RowListProps<Row>) {
  const [geometry] = useState(() => new ListGeometry(keyOf, usualHeight, Dimensions.get('window').height));
  const [pace] = useState(() => new ListPace());
  const scroller = useRef<ScrollView>(null);
  const content = useRef<View>(null);
  useImperativeHandle(ref, () => ({
    scrollToRow: (index) =>
      geometry.whenMeasured(() => scroller.current?.scrollTo({ y: geometry.middleOf(rows, index), animated: true })),
    scrollToTop: () => {
      geometry.scroll(0);
      scroller.current?.scrollTo({ y: 0, animated: false });
    },
  }));

  const shown = useRef(rows);
  useLayoutEffect(() => {
    const before = shown.current;
    shown.current = rows;
    if (!holdsPlace || before === rows) return;
    const shift = geometry.shiftOf(before, rows);
    if (shift !== 0) scroller.current?.scrollTo({ y: geometry.scrolledTo + shift, animated: false });
  }, [geometry, holdsPlace, rows]);

  return (
    <ScrollView
      ref={scroller}
      {...scrollView}
      // In a browser each scroll would take the focus from a search field, also the scroll that brings it into view.
      keyboardDismissMode={Platform.OS === 'web' ? 'none' : keyboardDismissMode}
      scrollEventThrottle={1}
      onScroll={({ nativeEvent: { contentOffset } }) => {
        pace.scroll(contentOffset.y, performance.now());
        geometry.scroll(contentOffset.y);
        if (content.current) ignorePointer(content.current);
      }}
      onLayout={({ nativeEvent }) => geometry.resize(nativeEvent.layout.height)}
    >
      {header && <Header onHeight={geometry.resizeHeader}>{header}</Header>}
      {rows.length === 0 && empty}
      <ListPaceContext value={pace}>
        <DrawnRows
          ref={content}
          geometry={geometry}
          rows={rows}
          keyOf={keyOf}
          kindOf={kindOf}
          renderRow={renderRow}
          glides={glides}
          holdsPlace={holdsPlace}
          restsAfter={restsAfter}
          onNearEnd={onNearEnd}
          onSeen={onSeen}
        />
      </ListPaceContext>
      {footer}
    </ScrollView>
  );
}

function Header({ onHeight, children }: { onHeight: (height: number) => void; children: ReactNode }) {
  return <View {...useHeight(onHeight)}>{children}</View>;
}
