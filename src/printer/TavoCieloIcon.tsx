/*
 * Draws a printer as a vector icon in a single colour that the caller passes in. The path strings
 * share one coordinate system and are layered in order: cabinet, inner lines, block, then bars.
 * The square view box is centred on the cabinet and leaves a margin around it, so changing the box
 * shifts or rescales the whole drawing.
 */
import Svg, { G, Path } from 'react-native-svg';

// A cabinet on a low foot: its contour, with the inside cut out.
const BODY =
  'M2.46 0.16H23.03A2.3 2.3 0 0 1 25.33 2.46V30.08A2.3 2.3 0 0 1 23.2 32.38V33.22H2.3V32.38A2.3 2.3 0 0 1 0.16 30.08' +
  'V2.46A2.3 2.3 0 0 1 2.46 0.16ZM2.46 0.72A1.74 1.74 0 0 0 0.72 2.46V30.08A1.74 1.74 0 0 0 2.46 31.82H23.03' +
  'A1.74 1.74 0 0 0 24.77 30.08V2.46A1.74 1.74 0 0 0 23.03 0.72Z';

/**
 * Each piece begins with an absolute `M`, so joining them without a separator starts a new subpath
 * instead of connecting the lines.
 */
const LINES = [
  'M0.74 22.14H24.78',
  'M12.82 23.27V31.68',
  'M4.44 1.31V18.5M10.74 1.31V18.5M14.52 1.31V18.5M20.86 1.31V18.5',
  'M3.49 0.88H21.81',
  'M2.65 18.54H22.64L22.53 21.2H2.76Z',
].join('');

const BLOCK =
  'M18.46 17.85H19.83A0.2 0.2 0 0 1 20.03 18.05V21.93A0.2 0.2 0 0 1 19.83 22.13H18.46' +
  'A0.2 0.2 0 0 1 18.26 21.93V18.05A0.2 0.2 0 0 1 18.46 17.85Z';

/**
 * The two bars overlap. Both run clockwise, so the default fill rule keeps the overlap solid;
 * `evenodd`, as used for the body, would cut a hole there.
 */
const BARS =
  'M6.55 4.54H18.74A0.3 0.3 0 0 1 19.04 4.84V7.09A0.3 0.3 0 0 1 18.74 7.39H6.55' +
  'A0.3 0.3 0 0 1 6.25 7.09V4.84A0.3 0.3 0 0 1 6.55 4.54Z' +
  'M17.64 1.85H18.75A0.2 0.2 0 0 1 18.95 2.05V5.79A0.2 0.2 0 0 1 18.75 5.99H17.64' +
  'A0.2 0.2 0 0 1 17.44 5.79V2.05A0.2 0.2 0 0 1 17.64 1.85Z';

/** A printer from the front, in lines of one colour. It stands for every model. */
export function TavoCieloIcon({ size = 36, color }: { size?: number; color: string }) {
  return (
    <Svg width={size} height={size} viewBox="-10.817 -6.876 47.134 47.134" fill="none">
      <Path d={BODY} fill={color} fillRule="evenodd" stroke={color} strokeWidth={0.33} />
      <G stroke={color} strokeWidth={0.231} strokeLinecap="round" strokeLinejoin="round">
        <Path d={LINES} />
        <Path d={BLOCK} fill={color} />
      </G>
      <Path d={BARS} fill={color} />
    </Svg>
  );
}
