/**
 * A printer in pieces of SVG markup, with places for what its state decides: `{bg}` and `{stroke}` are the ground and
 * the plain lines, `{F:tank}` and `{L:tank}` the fill and line colour of a part, and `{?tank:A|B}` gives A when the part
 * is missing, else B.
 */
export interface ArtTemplate {
  viewBox: string;
  fragments: Readonly<Record<string, string>>;
  /** The fragments to draw, from back to front. A bay shows a pump or a cartridge. */
  order: (isPump: (bay: 1 | 2) => boolean) => readonly string[];
}
