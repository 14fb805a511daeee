/*
 * Turns the cartridge, tank and build platform fields of a Skyhub printer record into the
 * normalized consumables. Wire texts go through lookup tables, and volumes through knownNumber
 * before any arithmetic. The three exported functions are independent of one another and accept a
 * missing printer. None of them looks at whether the printer is online, so the last reported
 * consumables stay visible.
 */
import { knownNumber } from '../../lib/knownNumber';
import { resolveMaterialCodeName } from '../catalogue/materials';
import type {
  NormalizedBuildPlatform,
  NormalizedCartridgeSlot,
  NormalizedTank,
  TankMixerState,
} from './normalizedStatus';
import type { SkyhubCartridge, SkyhubCartridgeEntry, SkyhubPrinter } from '../../skyhub/printers';
import { isPumpConsumableType, SkyhubBuildPlatformContents, SkyhubTankMixerState } from './wireTexts';

type MaybePrinter = SkyhubPrinter | null | undefined;

/**
 * Names repeat between the two families, so a name alone does not identify the tank type. A type
 * that is not listed takes the record's `display_name`.
 */
const TANK_TYPE_NAMES: ReadonlyMap<string, string> = new Map([
  ['TANK_TYPE_PELLORA', 'V1'],
  ['TANK_TYPE_PELLORA_V2', 'V2'],
  ['TANK_TYPE_PELLORA_V2_1', 'V2.1'],
  ['TANK_TYPE_PELLORA_V3', 'LT'],
  ['TANK_TYPE_KALVET', 'V1'],
  ['TANK_TYPE_KALVET_V2', 'V2'],
  ['TANK_TYPE_KALVET_V3_0', 'V3.0'],
  ['TANK_TYPE_KALVET_V3_1', 'V3.1'],
  ['TANK_TYPE_KALVET_V3_2', 'V3.2'],
]);

const TANK_MIXER_STATES: ReadonlyMap<string, TankMixerState> = new Map<string, TankMixerState>([
  [SkyhubTankMixerState.Present, 'present'],
  [SkyhubTankMixerState.Missing, 'missing'],
  [SkyhubTankMixerState.Unconfirmed, 'needs_confirmation'],
]);

/**
 * Null is a real entry here: it marks a printer that does not report its platform, as opposed to a
 * text that is not listed.
 */
const BUILD_PLATFORMS: ReadonlyMap<string, NormalizedBuildPlatform | null> = new Map<
  string,
  NormalizedBuildPlatform | null
>([
  [SkyhubBuildPlatformContents.NotSupported, null],
  [SkyhubBuildPlatformContents.ConfirmedClear, 'clean'],
  [SkyhubBuildPlatformContents.ConfirmedDirty, 'dirty'],
  [SkyhubBuildPlatformContents.PostPrint, 'dirty'],
  [SkyhubBuildPlatformContents.Missing, 'missing'],
  [SkyhubBuildPlatformContents.Unconfirmed, 'needs_confirmation'],
]);

/**
 * Empty slots are dropped, but the index is taken before that. For an empty first slot and a
 * filled second one the result is a single slot with index 1.
 */
export function normalizeCartridgesFromSkyhub(printer: MaybePrinter): readonly NormalizedCartridgeSlot[] {
  return cartridgeEntriesOf(printer).flatMap((entry, index) =>
    entry?.cartridge ? [cartridgeSlotOf(entry.cartridge, index)] : [],
  );
}

/**
 * The field may hold a list or a single entry; a single one is treated as a list of one, with
 * index 0.
 */
function cartridgeEntriesOf(printer: MaybePrinter): readonly (SkyhubCartridgeEntry | null)[] {
  const entries = printer?.cartridge_status ?? [];
  return Array.isArray(entries) ? entries : [entries];
}

/**
 * Of 1000 ml with 250 dispensed, 750 ml remain and the fraction is 0.75. If more was dispensed
 * than the cartridge held, the rest stops at 0. If either volume is unknown, `remainingMl` is null
 * while the fraction is 0, so check `remainingMl` before reading 0 as empty.
 */
function cartridgeSlotOf(cartridge: SkyhubCartridge, index: number): NormalizedCartridgeSlot {
  const initial = knownNumber(cartridge.initial_volume_ml);
  const dispensed = knownNumber(cartridge.volume_dispensed_ml);
  const remainingMl = initial !== null && dispensed !== null ? Math.max(0, initial - dispensed) : null;
  return {
    index,
    remainingMl,
    fillFraction: initial !== null && initial > 0 ? Math.min(1, (remainingMl ?? 0) / initial) : 0,
    materialName: resolveMaterialCodeName(cartridge.material),
    materialCode: cartridge.material || null,
    isEmpty: cartridge.is_empty === true,
    isPump: isPumpConsumableType(cartridge.consumable_type),
    present: null,
    checksPass: null,
    matchesCapabilities: null,
    matchesTank: null,
    lockedOut: false,
  };
}

/**
 * Null covers both an empty tank bay and a record without tank status; `isTankKnown` in the
 * reported state tells them apart. The mixer state comes from the printer status and not from the
 * tank itself, and a text outside the table becomes "unknown".
 */
export function normalizeTankFromSkyhub(printer: MaybePrinter): NormalizedTank | null {
  const tank = printer?.tank_status?.tank;
  if (!tank) return null;
  return {
    tankTypeName: TANK_TYPE_NAMES.get(tank.tank_type ?? '') ?? (tank.display_name || null),
    numLayersPrinted: knownNumber(tank.layers_printed),
    withinLifetime: null,
    targetTempC: null,
    materialCode: tank.material && tank.material !== 'NONE' ? tank.material : null,
    latched: null,
    checksPass: null,
    matchesCapabilities: null,
    mixerState: TANK_MIXER_STATES.get(printer.printer_status?.tank_mixer_state ?? '') ?? 'unknown',
  };
}

export function normalizeBuildPlatformFromSkyhub(printer: MaybePrinter): NormalizedBuildPlatform | null {
  const contents = printer?.printer_status?.build_platform_contents;
  if (!contents) return null;
  const buildPlatform = BUILD_PLATFORMS.get(contents);
  // Compares with undefined on purpose: `??` would also turn the listed null of an unsupported
  // platform into "unknown".
  return buildPlatform === undefined ? 'unknown' : buildPlatform;
}
