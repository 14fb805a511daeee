/*
 * Turns the physical status that a printer sends over NATS into the app's own types for
 * cartridges, tank, build platform, pump, cover and material mode. Each exported function takes
 * the whole status, which may be absent, and picks out its own part without changing it. Fields
 * that only a Tavo Cielo has are read behind isTavoCieloPhysicalStatus, so another model yields
 * null, false or 'unknown' for them. Enum numbers go through lookup maps, and a number without an
 * entry becomes 'unknown' where the map is read.
 */
import { isFieldSet } from '@bufbuild/protobuf';

import { knownNumber } from '../../lib/knownNumber';
import { onFirstUse } from '../../lib/onFirstUse';
import { BuildPlatformState } from '../../protocol/velmarin/devlane/shared/v1/build_platform_state_pb';
import { type Cartridge, CartridgeSchema } from '../../protocol/velmarin/devlane/shared/v1/cartridge_pb';
import type { CartridgeFlags } from '../../protocol/velmarin/devlane/tavocielo/v1/cartridge_flags_pb';
import { PhysicalStatus_StatusFlags_TankMixer as TankMixer } from '../../protocol/velmarin/devlane/tavocielo/v1/physical_status_pb';
import { Pump_PumpState } from '../../protocol/velmarin/devlane/tavocielo/v1/pump_pb';
import type { NatsPhysicalStatus } from '../../realtime/broadcasts/dataStore';
import { isTavoCieloPhysicalStatus } from '../../realtime/services/modelServices';
import { resolveMaterialCodeName } from '../catalogue/materials';
import type {
  ConsumableAggregate,
  NormalizedBuildPlatform,
  NormalizedCartridgeSlot,
  NormalizedPumpState,
  NormalizedTank,
  TankMixerState,
} from './normalizedStatus';

type MaybePhysicalStatus = NatsPhysicalStatus | null | undefined;

/**
 * UNSPECIFIED has no entry on purpose: the lookup then misses and the caller's fallback gives
 * 'unknown'. The same holds for the two maps below.
 */
const tankMixerStates = onFirstUse(
  () =>
    new Map<number, TankMixerState>([
      [TankMixer.PRESENT, 'present'],
      [TankMixer.MISSING, 'missing'],
      [TankMixer.UNCONFIRMED, 'needs_confirmation'],
    ]),
);

const buildPlatforms = onFirstUse(
  () =>
    new Map<number, NormalizedBuildPlatform>([
      [BuildPlatformState.CLEAN, 'clean'],
      [BuildPlatformState.DIRTY, 'dirty'],
      [BuildPlatformState.REMOVE_PARTS, 'remove_parts'],
      [BuildPlatformState.MISSING, 'missing'],
      [BuildPlatformState.UNCONFIRMED, 'needs_confirmation'],
    ]),
);

const pumpStates = onFirstUse(
  () =>
    new Map<number, NormalizedPumpState>([
      [Pump_PumpState.NOT_PRESENT, 'not_present'],
      [Pump_PumpState.ONLY_INSERTED, 'only_inserted'],
      [Pump_PumpState.ONLY_CONNECTED, 'only_connected'],
      [Pump_PumpState.PRESENT, 'present'],
      [Pump_PumpState.FIRMWARE_UPDATE, 'firmware_update'],
      [Pump_PumpState.ERROR, 'error'],
    ]),
);

/**
 * Empty slots are dropped, so a position in the result is not the slot number; use the `index` of
 * each entry for that.
 */
export function normalizeCartridgesFromNats(physicalStatus: MaybePhysicalStatus): readonly NormalizedCartridgeSlot[] {
  if (!physicalStatus) return [];
  const flags = isTavoCieloPhysicalStatus(physicalStatus) ? physicalStatus.statusFlags?.cartridges : undefined;
  // The index comes from the unfiltered list, because the flags are matched to cartridges by
  // position. With slot 0 empty, the cartridge in slot 1 still gets flags[1].
  return physicalStatus.cartridges.flatMap(({ cartridge }, index) =>
    cartridge.case === 'cartridgeInserted' ? [cartridgeSlotOf(cartridge.value, index, flags?.[index])] : [],
  );
}

/** Each slot says whether something is in it. */
export function areCartridgesKnownFromNats(physicalStatus: MaybePhysicalStatus): boolean {
  // An empty cartridge list counts as known, since `every` holds for no elements; a missing status
  // does not.
  return physicalStatus?.cartridges.every(({ cartridge }) => cartridge.case !== undefined) ?? false;
}

function cartridgeSlotOf(
  cartridge: Cartridge,
  index: number,
  flags: CartridgeFlags | undefined,
): NormalizedCartridgeSlot {
  const measuredMl = knownNumber(cartridge.measuredVolumeML);
  // A volume that is not known stays null instead of passing for 0, while a negative reading such
  // as -3 becomes 0.
  const remainingMl = measuredMl === null ? null : Math.max(0, measuredMl);
  // An unknown original volume becomes 0, which sends fillFraction to its 0 branch and avoids a
  // division by zero. Otherwise 250 of 1000 gives 0.25, and a reading above the original is capped
  // at 1.
  const originalMl = knownNumber(cartridge.originalVolumeML) ?? 0;
  return {
    index,
    remainingMl,
    fillFraction: originalMl > 0 ? Math.min(1, (remainingMl ?? 0) / originalMl) : 0,
    materialName: resolveMaterialCodeName(cartridge.materialCode),
    materialCode: cartridge.materialCode || null,
    isEmpty: areVolumesKnown(cartridge) && cartridge.estimatedVolumeDispensedML >= originalMl,
    isPump: flags?.isPump ?? false,
    present: flags?.consumablePresent ?? null,
    checksPass: flags?.allChecksPass ?? null,
    matchesCapabilities: flags?.resinMatchesPrinterCapabilities ?? null,
    matchesTank: flags?.resinMatchesTankResin ?? null,
    lockedOut: cartridge.lockedOut,
  };
}

/** Volumes that were never sent read as 0, and would make a full cartridge an empty one. */
function areVolumesKnown(cartridge: Cartridge): boolean {
  // isFieldSet needs the field descriptors of the schema, since the plain property cannot tell an
  // absent number from a sent 0. The finite checks then keep NaN and Infinity out of the
  // comparison that decides isEmpty.
  const { originalVolumeML, estimatedVolumeDispensedML } = CartridgeSchema.field;
  return (
    isFieldSet(cartridge, originalVolumeML) &&
    isFieldSet(cartridge, estimatedVolumeDispensedML) &&
    Number.isFinite(cartridge.originalVolumeML) &&
    Number.isFinite(cartridge.estimatedVolumeDispensedML)
  );
}

export function normalizeTankFromNats(physicalStatus: MaybePhysicalStatus): NormalizedTank | null {
  // Covers a missing status as well, because the optional chain then gives undefined. Past this
  // line the tank value is known to be an inserted tank.
  if (physicalStatus?.tank.case !== 'tankInserted') return null;
  const tank = physicalStatus.tank.value;
  // `flags?.x ?? null` below keeps false apart from unreported: null appears only where the flags
  // themselves are absent.
  const flags = physicalStatus.statusFlags?.tank;
  const temperature = physicalStatus.resinTarget?.temperature;
  const lastResin = tank.lastResinUsed.case === 'lastResinUsedPresent' ? tank.lastResinUsed.value : null;
  // Latch and mixer are read through this. For another model the latch becomes null, and the mixer
  // falls back to UNSPECIFIED, which the map does not hold, so it reads 'unknown'.
  const cielo = isTavoCieloPhysicalStatus(physicalStatus) ? physicalStatus : null;
  return {
    tankTypeName: tank.tankType?.name ?? null,
    numLayersPrinted: tank.numLayersPrinted,
    withinLifetime: flags?.withinLifetime ?? null,
    targetTempC: temperature?.case === 'temperatureTargetC' ? knownNumber(temperature.value) : null,
    materialCode: lastResin?.materialCode || null,
    latched: cielo?.tankLatched ?? null,
    checksPass: flags?.allChecksPass ?? null,
    matchesCapabilities: flags?.resinMatchesPrinterCapabilities ?? null,
    mixerState: tankMixerStates().get(cielo?.statusFlags?.tankMixer ?? TankMixer.UNSPECIFIED) ?? 'unknown',
  };
}

export function normalizeBuildPlatformFromNats(physicalStatus: MaybePhysicalStatus): NormalizedBuildPlatform | null {
  // null means that no status has arrived; 'unknown' means that one has, with a number that the
  // map does not list.
  return physicalStatus ? (buildPlatforms().get(physicalStatus.buildPlatform) ?? 'unknown') : null;
}

export function normalizePumpStateFromNats(physicalStatus: MaybePhysicalStatus): NormalizedPumpState | null {
  // The null check has to come before the model check. Another model and a Tavo Cielo without pump
  // data both end up as null, not 'unknown'.
  const pump = physicalStatus && isTavoCieloPhysicalStatus(physicalStatus) ? physicalStatus.pump : null;
  return pump ? (pumpStates().get(pump.state) ?? 'unknown') : null;
}

export function normalizeConsumableAggregateFromNats(physicalStatus: MaybePhysicalStatus): ConsumableAggregate {
  // An absent aggregate reads as both modes being off, so callers cannot tell "off" from "not
  // reported" here.
  const aggregate = physicalStatus?.statusFlags?.aggregate;
  return {
    openMaterialMode: aggregate?.isOpenMaterialMode ?? false,
    mixedResin: aggregate?.isMixedResin ?? false,
  };
}

export function normalizeCoverClosedFromNats(physicalStatus: MaybePhysicalStatus): boolean | null {
  return physicalStatus?.coverClosed ?? null;
}
