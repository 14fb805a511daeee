/*
 * Decides which accent the app wears from the special-edition printers an account has. A printer's
 * shell colour is reduced to hue and saturation and matched to a colourway, the editions of the
 * account's printers form the owned set, and the user's choice or the selected printer is then
 * checked against that set. The functions keep no state, so callers have to hold the previous set
 * and the choice.
 */
import { ACCENT_PALETTE, type AccentVariant, isVanguardEdition } from '../../ui/theme/colors';
import type { NormalizedAppearance } from '../model/normalizedStatus';

/** The colourway of a special-edition printer, in which its owner may dress the app. */
export type VanguardColourway = Exclude<AccentVariant, 'velmarin'>;

/**
 * Below this the colour is treated as grey, since its hue says little.
 */
const GRAPHITE_SATURATION_LIMIT = 0.15;
/**
 * Graphite is missing because saturation, not hue, selects it. On equal distance the earlier entry
 * wins.
 */
const HUE_COLOURWAYS = ['vanguard-violet', 'vanguard-aqua', 'vanguard-teal'] as const;

/** Takes "#RRGGBB"; the hue is in degrees, the saturation from 0 to 1. */
export function hueAndSaturation(color: string): { hue: number; saturation: number } {
  const channel = (start: number) => parseInt(color.slice(start, start + 2), 16) / 255;
  const [red, green, blue] = [channel(1), channel(3), channel(5)];
  const max = Math.max(red, green, blue);
  const min = Math.min(red, green, blue);
  const delta = max - min;
  // Grey has no hue, and going on would divide by zero.
  if (delta === 0) return { hue: 0, saturation: 0 };
  const saturation = delta / (1 - Math.abs(max + min - 1));
  // The sextant is negative for reds that lean towards blue: #FF0080 gives about -30.12 degrees,
  // and adding 360 makes it 329.88.
  return { hue: (hueSextant(red, green, blue, max, delta) * 60 + 360) % 360, saturation };
}

/**
 * Needs a `delta` above zero. The offsets 0, 2 and 4 place the result around red, green or blue,
 * in steps of 60 degrees.
 */
function hueSextant(red: number, green: number, blue: number, max: number, delta: number): number {
  if (max === red) return (green - blue) / delta;
  return max === green ? (blue - red) / delta + 2 : (red - green) / delta + 4;
}

export function colourwayForShell(shellColorHex: string): VanguardColourway {
  const { hue, saturation } = hueAndSaturation(shellColorHex);
  if (saturation < GRAPHITE_SATURATION_LIMIT) return 'vanguard-graphite';
  const distanceTo = (colourway: VanguardColourway) => {
    const distance = Math.abs(hue - hueAndSaturation(ACCENT_PALETTE[colourway].dark).hue);
    // Hue is a circle: 350 and 10 are 20 degrees apart, not 340.
    return Math.min(distance, 360 - distance);
  };
  return HUE_COLOURWAYS.reduce((best, colourway) => (distanceTo(colourway) < distanceTo(best) ? colourway : best));
}

export function vanguardEditionFor(appearance: NormalizedAppearance): VanguardColourway | null {
  if (!appearance.vanguardEdition) return null;
  // An edition printer whose colour is not known still counts as an edition, with graphite
  // standing in.
  return appearance.shellColorHex ? colourwayForShell(appearance.shellColorHex) : 'vanguard-graphite';
}

/** `serials` are the account's printers; while they are not known, every remembered printer counts. */
export function ownedColourways(
  editions: Readonly<Record<string, string>>,
  serials: readonly string[] | null,
): ReadonlySet<VanguardColourway> {
  const counted = Object.keys(editions).filter((serial) => serials === null || serials.includes(serial));
  return new Set(counted.map((serial) => editions[serial]).filter(isVanguardEdition));
}

/**
 * Gives one colourway even when several are new: the first in the order of `current`.
 */
export function newlyOwned(
  previous: ReadonlySet<VanguardColourway>,
  current: ReadonlySet<VanguardColourway>,
): VanguardColourway | null {
  return [...current].find((colourway) => !previous.has(colourway)) ?? null;
}

export function ownedChoice(choice: AccentVariant, owned: ReadonlySet<VanguardColourway>): AccentVariant {
  return isVanguardEdition(choice) && owned.has(choice) ? choice : 'velmarin';
}

interface AccentInput {
  choice: AccentVariant;
  owned: ReadonlySet<VanguardColourway>;
  /** The app dresses like the selected printer, whatever the choice. */
  matchPrinter: boolean;
  selectedEdition: VanguardColourway | null;
}

/**
 * Ownership is checked last, on either path, so a selected edition that is not owned also ends as
 * the default. When nothing is owned, the result is 'velmarin' whatever the other inputs are.
 */
export function resolveAccentVariant({ choice, owned, matchPrinter, selectedEdition }: AccentInput): AccentVariant {
  return ownedChoice(matchPrinter && owned.size > 0 ? (selectedEdition ?? 'velmarin') : choice, owned);
}
