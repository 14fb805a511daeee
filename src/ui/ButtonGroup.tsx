import { Children, createContext, use, useState, type ReactNode } from 'react';
import { StyleSheet, View, type StyleProp, type ViewStyle } from 'react-native';

interface Place {
  isFirst: boolean;
  isLast: boolean;
  isStacked: boolean;
}

const PlaceContext = createContext<Place>({ isFirst: true, isLast: true, isStacked: false });

export interface ButtonGroupProps {
  children: ReactNode;
  /** Looks of the box around the buttons. */
  style?: StyleProp<ViewStyle>;
}

/** Two buttons of equal width side by side. When the words of one need more than its half, each gets a line. */
export function ButtonGroup({ children, style }: ButtonGroupProps) {
  const [isStacked, setStacked] = useState(false);
  const buttons = Children.toArray(children);
  return (
    <View style={[styles.group, style]}>
      {buttons.map((button, index) => {
        const isFirst = index === 0;
        const isLast = index === buttons.length - 1;
        return (
          <View
            key={index}
            style={[styles.share, !(isFirst && isLast) && styles.half]}
            onLayout={
              isLast ? ({ nativeEvent: { layout } }) => setStacked(!isFirst && layout.y > layout.height / 2) : undefined
            }
          >
            <PlaceContext value={{ isFirst, isLast, isStacked }}>{button}</PlaceContext>
          </View>
        );
      })}
    </View>
  );
}

/** Corners of a button in a group: round where the group ends, and nearly square towards its neighbour. */
export function useGroupCorners(outer: number, inner: number): ViewStyle {
  const { isFirst, isLast, isStacked } = use(PlaceContext);
  const start = isFirst ? outer : inner;
  const end = isLast ? outer : inner;
  return {
    borderTopLeftRadius: start,
    borderTopRightRadius: isStacked ? start : end,
    borderBottomLeftRadius: isStacked ? end : start,
    borderBottomRightRadius: end,
  };
}

const styles = StyleSheet.create({
  group: { flexDirection: 'row', flexWrap: 'wrap', gap: 2 },
  // the width of its words decides whether a button fits beside the other; the rest of the line is shared
  share: { flexGrow: 1, flexShrink: 1, maxWidth: '100%' },
  // half of a box that is 200 wide, less the gap
  half: { minWidth: '49.5%' },
});
