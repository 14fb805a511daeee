import { memo, type ReactElement } from 'react';
import { type CellRendererProps, View } from 'react-native';

type Props = CellRendererProps<unknown>;

/**
 * For the `CellRendererComponent` of a long list without separators. The list draws all its places at each step of a
 * scroll; this one is drawn only when its row gets other props.
 */
export const ListCell = memo(function ListCell({ children, onFocusCapture, onLayout, style }: Props) {
  const place = { onFocusCapture, onLayout, style };
  return <View {...place}>{children}</View>;
}, hasSameRow);

function hasSameRow(before: Props, now: Props): boolean {
  const [old, row] = [rowOf(before), rowOf(now)];
  const names = Object.keys(row.props);
  return (
    row.type === old.type &&
    names.length === Object.keys(old.props).length &&
    names.every((name) => Object.is(row.props[name], old.props[name]))
  );
}

/** The list hands over the row and its separator. */
const rowOf = ({ children }: Props) => (children as [ReactElement<Record<string, unknown>>])[0];
