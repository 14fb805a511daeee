import { isMaterialCompatible } from '../catalogue/materials';
import type { NormalizedBuildPlatform, NormalizedCartridgeSlot, NormalizedPumpState } from '../model/normalizedStatus';
import type { PrinterModel } from '../model/printerModel';
import { slotAt, type SlotVariant } from '../parts/slotVariant';
import { tankCardVariant } from '../parts/tankCardVariant';

export type IllustrationModelId = 'tavocielo' | 'tavocielomax' | 'wren';

type BayKind = 'cartridge' | 'pump';
type BayState = 'missing' | 'inserted' | 'error' | 'disabled' | 'ready';
export type DispenseLayer = `${BayKind}-${BayState}`;

/** The state of every part that the illustration of a printer shows. */
export interface IllustrationLayers {
  /** "latched" for a tank whose mixer was not seen yet, "error-mixer" for a wrong tank with its mixer in place. */
  tank: 'missing' | 'ready' | 'latched' | 'error' | 'error-mixer';
  platform: 'ready' | 'inserted' | 'error' | 'missing';
  /** What feeds the tank: bay 1, then bay 2. */
  dispense: readonly [DispenseLayer, DispenseLayer];
}

export type IllustratedPrinter = Pick<
  PrinterModel,
  | 'tank'
  | 'isTankKnown'
  | 'supportsTankMixer'
  | 'cartridgeSlots'
  | 'areCartridgesKnown'
  | 'pumpState'
  | 'openMaterialMode'
  | 'mixedResin'
  | 'buildPlatform'
>;

/** For a printer whose state is not known. */
export const UNCONFIRMED_LAYERS: IllustrationLayers = {
  tank: 'latched',
  platform: 'inserted',
  dispense: ['cartridge-inserted', 'cartridge-inserted'],
};

const MODELS: ReadonlyMap<string, IllustrationModelId> = new Map([
  ['CIEL-1', 'tavocielo'],
  ['CIMX-1', 'tavocielomax'],
  ['WREN', 'wren'],
]);

/** The pump is there, or its cable is. */
const PUMP_SEEN: ReadonlySet<NormalizedPumpState | null> = new Set<NormalizedPumpState>([
  'only_connected',
  'present',
  'firmware_update',
  'error',
]);

/** Null for a printer that has no illustration. */
export function illustrationModel(canonicalId: string | null | undefined): IllustrationModelId | null {
  return MODELS.get(canonicalId ?? '') ?? null;
}

/** Follows the verdicts of the cards about the same parts, so that picture and words never disagree. */
export function illustrationLayers(model: IllustrationModelId, printer: IllustratedPrinter): IllustrationLayers {
  const seen = model === 'wren' ? { ...printer, pumpState: null } : printer;
  const isMax = model === 'tavocielomax';
  return {
    tank: tankVariant(printer),
    platform: platformVariant(printer.buildPlatform),
    dispense: [dispenseVariant(0, seen, isMax), isMax ? dispenseVariant(1, seen, isMax) : 'cartridge-missing'],
  };
}

function platformVariant(buildPlatform: NormalizedBuildPlatform | null): IllustrationLayers['platform'] {
  switch (buildPlatform) {
    case 'clean':
      return 'ready';
    case 'dirty':
      return 'error';
    case 'missing':
      return 'missing';
    default:
      return 'inserted';
  }
}

function tankVariant(printer: IllustratedPrinter): IllustrationLayers['tank'] {
  switch (tankCardVariant(printer)) {
    case 'missing':
      return 'missing';
    case 'present':
      return 'ready';
    case 'unknown':
    case 'needs_confirmation':
      return 'latched';
    default:
      return printer.tank?.mixerState === 'present' ? 'error-mixer' : 'error';
  }
}

function dispenseVariant(slotIndex: number, printer: IllustratedPrinter, isTavoCieloMax: boolean): DispenseLayer {
  const { cartridgeSlots, areCartridgesKnown, pumpState } = printer;
  if (!isTavoCieloMax && PUMP_SEEN.has(pumpState) && !cartridgeSlots.some(({ isPump }) => isPump)) {
    return 'pump-missing';
  }
  const { slot, variant } = slotAt(printer, slotIndex);
  if (!slot) return areCartridgesKnown ? 'cartridge-missing' : 'cartridge-inserted';
  return `${slot.isPump ? 'pump' : 'cartridge'}-${bayState(slot, variant, printer)}`;
}

function bayState(
  slot: NormalizedCartridgeSlot,
  variant: SlotVariant,
  { tank, cartridgeSlots, pumpState }: IllustratedPrinter,
): BayState {
  if (slot.isPump && pumpState === 'firmware_update') return 'inserted';
  if (variant === 'open_material') return 'disabled';
  if (variant !== 'present') return 'error';
  const isPumpReady = !slot.isPump || pumpState === null || pumpState === 'present';
  // Without a tank nobody can say which of two resins is the right one.
  if (!isPumpReady || (!tank && hasTwoMaterials(cartridgeSlots))) return 'inserted';
  return slot.isEmpty ? 'disabled' : 'ready';
}

function hasTwoMaterials(slots: readonly NormalizedCartridgeSlot[]): boolean {
  return slots.some(({ materialCode }) => !isMaterialCompatible(materialCode, slots[0]?.materialCode));
}
