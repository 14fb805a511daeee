import Svg, { G, Path } from 'react-native-svg';

const MARK = 32;
/** A bracket along the top and left edges of its box, 4 thick, with round ends and smooth bends. */
const MARK_PATH = 'M0 30V12.8C0 4.2 4.2 0 12.8 0H30a2 2 0 0 1 0 4H10.4C5.8 4 4 5.8 4 10.4V30a2 2 0 0 1-4 0z';

/** Four brackets around a square. */
export function CornerMarks({ color, size }: { color: string; size: number }) {
  const far = size - MARK;
  const corners = [
    [0, 0],
    [far, 0],
    [far, far],
    [0, far],
  ];
  return (
    <Svg aria-hidden width={size} height={size}>
      {corners.map(([x, y], index) => (
        <G key={index} transform={`translate(${x} ${y}) rotate(${index * 90} ${MARK / 2} ${MARK / 2})`}>
          <Path d={MARK_PATH} fill={color} />
        </G>
      ))}
    </Svg>
  );
}
