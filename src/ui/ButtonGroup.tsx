import { Children, createContext, use, useState, type ReactElement, type ReactNode } from 'react';
import { StyleSheet, View, type StyleProp, type ViewStyle } from 'react-native';

import { cornersOf, hasRows, type GroupCorner } from './buttonGroupCorners';

interface Place {
  corners: ReadonlySet<GroupCorner>;
  isStacked: boolean;
}

const ALONE: Place = { corners: new Set(['topLeft', 'topRight', 'bottomLeft', 'bottomRight']), isStacked: false };
const PlaceContext = createContext(ALONE);

/** What each of that many buttons takes at least, less the gaps in a box that is 200 wide. */
const LEAST_SHARE = { 1: '100%', 2: '49.5%', 3: '32.6%' } as const;

interface ButtonGroupProps {
  children: ReactNode;
  /** Looks of the box around the buttons. */
  style?: StyleProp<ViewStyle>;
}

/** Up to three buttons of equal width side by side. When the words of one need more than its share, they wrap. */
export function ButtonGroup({ children, style }: ButtonGroupProps) {
  const buttons = Children.toArray(children) as ReactElement[];
  const [tops, setTops] = useState<readonly number[]>([]);
  const minWidth = LEAST_SHARE[buttons.length as keyof typeof LEAST_SHARE] ?? LEAST_SHARE[2];
  const places = buttons.map((_, index) => tops[index] ?? 0);
  return (
    <View style={[styles.group, style]}>
      {buttons.map((button, index) => (
        <View
          key={button.key} // a button stays the same when one comes before it
          style={[styles.share, { minWidth }]}
          onLayout={({ nativeEvent }) => setTops(withTop(index, nativeEvent.layout.y))}
        >
          <PlaceContext value={{ corners: cornersOf(index, places), isStacked: hasRows(places) }}>
            {button}
          </PlaceContext>
        </View>
      ))}
    </View>
  );
}

function withTop(index: number, top: number) {
  return (tops: readonly number[]) => (tops[index] === top ? tops : Object.assign([...tops], { [index]: top }));
}

/** Whether the group has several rows, in which each button needs the height of a finger. */
export function useIsStacked(): boolean {
  return use(PlaceContext).isStacked;
}

/** Corners of a button in a group: round where the group ends, and nearly square towards its neighbours. */
export function useGroupCorners(outer: number, inner: number): ViewStyle {
  const { corners } = use(PlaceContext);
  const radius = (corner: GroupCorner) => (corners.has(corner) ? outer : inner);
  return {
    borderTopLeftRadius: radius('topLeft'),
    borderTopRightRadius: radius('topRight'),
    borderBottomLeftRadius: radius('bottomLeft'),
    borderBottomRightRadius: radius('bottomRight'),
  };
}

const styles = StyleSheet.create({
  group: { flexDirection: 'row', flexWrap: 'wrap', gap: 2 },
  // the width of its words decides whether a button fits beside the others; the rest of the line is shared
  share: { flexGrow: 1, flexShrink: 1, maxWidth: '100%' },
});
