/*
 * Reduces the tank's state to one variant for its card by testing conditions in order and
 * returning at the first that holds. A wrong resin therefore hides a missing mixer, and 'present'
 * is what remains when nothing else applies.
 */
import { isMaterialCompatible } from '../catalogue/materials';
import type { NormalizedCartridgeSlot, NormalizedTank } from '../model/normalizedStatus';

export type TankCardVariant =
  | 'unknown'
  | 'missing'
  | 'unlatched'
  | 'incompatible'
  | 'needs_confirmation'
  | 'mismatch'
  | 'present'
  | 'mixer_missing';

interface TankFacts {
  tank: NormalizedTank | null;
  isTankKnown: boolean;
  cartridgeSlots: readonly NormalizedCartridgeSlot[];
  supportsTankMixer: boolean;
}

/** The one thing to say about the tank, most urgent first. */
export function tankCardVariant({ tank, isTankKnown, cartridgeSlots, supportsTankMixer }: TankFacts): TankCardVariant {
  if (!tank) return isTankKnown ? 'missing' : 'unknown';
  const { mixerState } = tank;
  if (tank.latched === false) return 'unlatched';
  if (tank.matchesCapabilities === false) return 'incompatible';
  // An unknown mixer state counts only where supportsTankMixer is set; elsewhere the tank can
  // still be 'present'.
  if (mixerState === 'needs_confirmation' || (supportsTankMixer && mixerState === 'unknown')) {
    return 'needs_confirmation';
  }
  if (hasWrongResin(tank, cartridgeSlots)) return 'mismatch';
  return mixerState === 'missing' ? 'mixer_missing' : 'present';
}

/** Printers that check nothing themselves have a mismatch when none of their cartridges holds the tank's resin. */
function hasWrongResin(
  { checksPass, materialCode }: NormalizedTank,
  cartridgeSlots: readonly NormalizedCartridgeSlot[],
): boolean {
  if (checksPass !== null) return !checksPass;
  // Without the length test an empty list would count as a mismatch, since some() is false for it.
  return (
    cartridgeSlots.length > 0 && !cartridgeSlots.some((slot) => isMaterialCompatible(slot.materialCode, materialCode))
  );
}
