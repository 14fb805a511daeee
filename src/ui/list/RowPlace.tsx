import { createContext, memo, type ReactElement, use, useEffect, useState } from 'react';
import { StyleSheet, View } from 'react-native';
import Animated, { FadeIn, LinearTransition } from 'react-native-reanimated';

import { useHeight } from '../../platform/useHeight';
import type { ListGeometry } from './ListGeometry';

const MOTION_MS = 350;
const GLIDE = LinearTransition.duration(MOTION_MS);
const APPEAR = FadeIn.duration(MOTION_MS);

interface RowPlaceProps<Row> {
  place: number;
  /** Nothing of it is seen until another row comes. */
  isSpare: boolean;
  row: Row;
  renderRow: (row: Row) => ReactElement;
  onHeight: (place: number, height: number) => void;
  /** Null when the focus leaves it. */
  onFocus: (place: number | null) => void;
}

const viewProps = <Row,>({ place, isSpare, row, renderRow, onFocus }: RowPlaceProps<Row>) => ({
  onFocus: () => onFocus(place),
  onBlur: () => onFocus(null),
  style: isSpare && styles.spare,
  children: renderRow(row),
});

export const StillPlace = memo(function StillPlace<Row>(props: RowPlaceProps<Row>) {
  const { place, onHeight } = props;
  return <View {...useHeight((height) => onHeight(place, height))} {...viewProps(props)} />;
}) as <Row>(props: RowPlaceProps<Row>) => ReactElement;

/** When another row leaves or joins, this one glides to where it belongs. */
export const GlidingPlace = memo(function GlidingPlace<Row>(props: RowPlaceProps<Row>) {
  const { place, onHeight } = props;
  const isMoving = use(RowMotion);
  return (
    <Animated.View
      entering={isMoving ? APPEAR : undefined}
      layout={isMoving ? GLIDE : undefined}
      onLayout={({ nativeEvent }) => onHeight(place, nativeEvent.layout.height)}
      {...viewProps(props)}
    />
  );
}) as <Row>(props: RowPlaceProps<Row>) => ReactElement;

export const RowMotion = createContext(false);

interface MotionOptions<Row> {
  keyOf: (row: Row) => string;
  geometry: ListGeometry<Row>;
  isGliding: boolean;
  holdsPlace: boolean;
}

/**
 * `isMoving` from a change of the rows until they have come to rest: motion that is always on stops a list that scrolls.
 * `moves` counts the changes that have brought other rows under the finger.
 */
export function useRowMotion<Row>(
  rows: readonly Row[],
  { keyOf, geometry, isGliding, holdsPlace }: MotionOptions<Row>,
) {
  const [shown, setShown] = useState({ rows, isMoving: false, hasMoved: false, moves: 0 });
  if (shown.rows !== rows) {
    const isSameList = shown.rows.length > 0 && rows.length > 0;
    const hasChanged = () =>
      rows.length !== shown.rows.length || rows.some((row, index) => keyOf(row) !== keyOf(shown.rows[index]!));
    // what stays where it is, since the list scrolls with it, has no way to glide
    const shift = isSameList && holdsPlace ? geometry.shiftOf(shown.rows, rows) : 0;
    const isMoving = shift === 0 && (shown.isMoving || (isGliding && isSameList && hasChanged()));
    const moves = shown.moves + (isSameList && geometry.showsOthers(shown.rows, rows, shift) ? 1 : 0);
    setShown({ rows, isMoving, hasMoved: shown.hasMoved || isMoving, moves });
  }
  const { isMoving } = shown;
  useEffect(() => {
    if (!isMoving) return undefined;
    const timer = setTimeout(() => setShown((last) => ({ ...last, isMoving: false })), MOTION_MS);
    return () => clearTimeout(timer);
  }, [isMoving, rows]);
  return shown;
}

const styles = StyleSheet.create({ spare: { display: 'none' } });
