/*
 * Turns the layers of a printer into an SVG document. The model picks a template, the layers
 * choose its fragments, and the places in the joined markup are then filled with dashes and
 * colours. Layers lead to colours in two steps: a state names a tone, and the palette, made from
 * the theme, gives that tone its fill and line.
 */
import type { ThemeColors } from '../../ui/theme/colors';
import type { ArtTemplate } from './artTemplate';
import type { IllustrationLayers, IllustrationModelId } from './illustrationLayers';
import { TAVOCIELO_ART } from './tavoCieloArt';
import { TAVOCIELOMAX_ART } from './tavoCieloMaxArt';
import { TAVO_NOOK_ART } from './tavoNookArt';

const TEMPLATES: Readonly<Record<IllustrationModelId, ArtTemplate>> = {
  tavocielo: TAVOCIELO_ART,
  tavocielomax: TAVOCIELOMAX_ART,
  wren: TAVO_NOOK_ART,
};

interface Tone {
  fill: string;
  line: string;
}
type ToneName = 'ready' | 'error' | 'present' | 'absent' | 'neutral';

interface ArtPalette {
  /** The colour on which the drawing sits: it hides lines with it. */
  background: string;
  stroke: string;
  tone: Readonly<Record<ToneName, Tone>>;
}

export function artPalette(colors: ThemeColors, background: string): ArtPalette {
  return {
    background,
    stroke: colors.s8,
    tone: {
      ready: { fill: colors.illustrationReadyFill, line: colors.illustrationReadyLine },
      error: { fill: colors.illustrationErrorFill, line: colors.illustrationErrorLine },
      present: { fill: colors.s3, line: colors.s11 },
      absent: { fill: colors.s3, line: colors.s8 },
      neutral: { fill: colors.s3, line: colors.s10 },
    },
  };
}

/**
 * The keys are plain strings, so the compiler does not ask for an entry when a layer gets a new
 * state. Without one, toneOf finds no tone and the drawing throws.
 */
const PART_TONE: Readonly<Record<string, ToneName>> = {
  ready: 'ready',
  error: 'error',
  'error-mixer': 'error',
  latched: 'present',
  inserted: 'present',
  missing: 'absent',
  disabled: 'absent',
};

/** The printer as an SVG document. In the neutral form no part says how it is. */
export function printerArtXml(
  model: IllustrationModelId,
  { tank, platform, dispense }: IllustrationLayers,
  palette: ArtPalette,
  neutral = false,
): string {
  const { viewBox, fragments, order } = TEMPLATES[model];
  // Cuts off the kind of the bay: "pump-missing" becomes "missing", so pumps and cartridges share
  // their tones.
  const [bay1, bay2] = dispense.map((layer) => layer.slice(layer.indexOf('-') + 1));
  const states: Readonly<Record<string, string | undefined>> = { tank, platform, bay1, bay2 };
  // The mixer has no state of its own; it follows from the tank. "error-mixer" is not listed,
  // because there the mixer is in place.
  const missing = neutral
    ? []
    : [
        ...Object.keys(states).filter((part) => states[part] === 'missing'),
        // the states in which no mixer was seen
        ...(['missing', 'latched', 'error'].includes(tank) ? ['mixer'] : []),
      ];
  const toneOf = (part: string) => palette.tone[neutral ? 'neutral' : PART_TONE[states[part] ?? 'missing']!];

  // Fragments are joined in drawing order, so later ones cover earlier ones. A name without a
  // fragment joins as nothing, without an error. With bay 1 at "cartridge-missing", {?bay1:A|B}
  // becomes A and {F:bay1} the fill of "absent". Neither A nor B may contain a brace or a bar,
  // since the pattern ends at them.
  const art = order((bay) => dispense[bay - 1]!.startsWith('pump-'))
    .map((name) => fragments[name])
    .join('')
    .replace(/\{\?(\w+):([^|}]*)\|([^}]*)\}/g, (_, part: string, whenMissing: string, otherwise: string) =>
      missing.includes(part) ? whenMissing : otherwise,
    )
    .replace(/\{([FL]):(\w+)\}/g, (_, kind: string, part: string) => toneOf(part)[kind === 'F' ? 'fill' : 'line'])
    .replaceAll('{bg}', palette.background)
    .replaceAll('{stroke}', palette.stroke);
  // Paths inherit fill="none", so one that names no fill is drawn as an outline only.
  return `<svg viewBox="${viewBox}" fill="none" xmlns="http://www.w3.org/2000/svg">${art}</svg>`;
}
