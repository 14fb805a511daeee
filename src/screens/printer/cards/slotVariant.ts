/*
 * Reduces the facts about a slot to a single variant by a chain of early returns. The order is the
 * priority: open material mode hides everything else, then come an absent slot and pump faults,
 * then the material checks. Moving a line changes which problem the user sees first.
 */
import { isMaterialCompatible } from '../../../printer/catalogue/materials';
import type { NormalizedCartridgeSlot, NormalizedPumpState } from '../../../printer/model/normalizedStatus';

export type SlotVariant =
  | 'open_material'
  | 'unknown'
  | 'missing'
  | 'pump_error'
  | 'pump_disconnected'
  | 'present'
  | 'mismatch'
  | 'mixed_resin'
  | 'incompatible'
  | 'locked'
  | 'error';

export interface SlotFacts {
  slot: NormalizedCartridgeSlot | null;
  /** Without a slot: nothing is inserted. */
  areCartridgesKnown: boolean;
  tankMaterialCode: string | null;
  pumpState: NormalizedPumpState | null;
  openMaterialMode: boolean;
  mixedResin: boolean;
}

/** The one thing to say about a cartridge slot, most urgent first. */
export function slotVariant(facts: SlotFacts): SlotVariant {
  const { slot, pumpState } = facts;
  if (facts.openMaterialMode) return 'open_material';
  // An empty slot is called missing only when the cartridges are known.
  if (!slot) return facts.areCartridgesKnown ? 'missing' : 'unknown';
  if (slot.isPump && pumpState === 'error') return 'pump_error';
  if (slot.isPump && slot.present === false) return 'pump_disconnected';
  // Some printers check nothing themselves.
  const passes = slot.checksPass ?? isMaterialCompatible(slot.materialCode, facts.tankMaterialCode);
  if (passes) return 'present';
  // Null means that the comparison of materials above decided, so a failure can only be a
  // mismatch, whatever `mixedResin` says.
  if (slot.checksPass === null) return 'mismatch';
  if (facts.mixedResin) return 'mixed_resin';
  if (slot.matchesCapabilities === false) return 'incompatible';
  if (slot.matchesTank === false) return 'mismatch';
  // The checks failed and no cause above fits, so only the lock tells the two apart.
  return slot.lockedOut ? 'locked' : 'error';
}
