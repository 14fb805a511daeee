import { isMaterialCompatible } from '../catalogue/materials';
import type { NormalizedCartridgeSlot, NormalizedPumpState } from '../model/normalizedStatus';
import type { PrinterModel } from '../model/printerModel';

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

export interface SlotWithVariant {
  slot: NormalizedCartridgeSlot | null;
  /** Position in the printer, from 0. */
  index: number;
  variant: SlotVariant;
}

type PrinterWithSlots = Pick<
  PrinterModel,
  'cartridgeSlots' | 'areCartridgesKnown' | 'tank' | 'pumpState' | 'openMaterialMode' | 'mixedResin'
>;

/** The slot at a position, whatever stands before it in the list of the filled ones. */
export function slotAt(printer: PrinterWithSlots, index: number): SlotWithVariant {
  const slot = printer.cartridgeSlots.find((candidate) => candidate.index === index) ?? null;
  const tankMaterialCode = printer.tank?.materialCode ?? null;
  return { slot, index, variant: slotVariant({ ...printer, slot, tankMaterialCode }) };
}

/** The one thing to say about a cartridge slot, most urgent first. */
export function slotVariant(facts: SlotFacts): SlotVariant {
  const { slot, pumpState } = facts;
  if (facts.openMaterialMode) return 'open_material';
  if (!slot) return facts.areCartridgesKnown ? 'missing' : 'unknown';
  if (slot.isPump && pumpState === 'error') return 'pump_error';
  if (slot.isPump && slot.present === false) return 'pump_disconnected';
  // Some printers check nothing themselves.
  const passes = slot.checksPass ?? isMaterialCompatible(slot.materialCode, facts.tankMaterialCode);
  if (passes) return 'present';
  if (slot.checksPass === null) return 'mismatch';
  if (facts.mixedResin) return 'mixed_resin';
  if (slot.matchesCapabilities === false) return 'incompatible';
  if (slot.matchesTank === false) return 'mismatch';
  return slot.lockedOut ? 'locked' : 'error';
}
