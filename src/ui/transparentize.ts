const SHORT_HEX = /^#([\da-f])([\da-f])([\da-f])[\da-f]?$/i;
const LONG_HEX = /^(#[\da-f]{6})[\da-f]{0,2}$/i;
const RGB = /rgba?\(\s*([\d.]+)\s*,\s*([\d.]+)\s*,\s*([\d.]+)/;

/** The fully transparent form of a colour, so that a fade keeps its hue on the way. */
export function transparentize(colour: string): string {
  const short = SHORT_HEX.exec(colour);
  if (short) {
    const [, red, green, blue] = short;
    return `#${red}${red}${green}${green}${blue}${blue}00`;
  }
  const long = LONG_HEX.exec(colour);
  if (long) {
    return `${long[1]}00`;
  }
  const rgb = RGB.exec(colour);
  return rgb ? `rgba(${rgb[1]}, ${rgb[2]}, ${rgb[3]}, 0)` : 'transparent';
}
