/*
 * Checks how a printer's physical status message becomes the consumable values that the app shows.
 * Most tests build a Tavo Cielo status with makePhysicalStatus and compare the normalized result,
 * while one creates a Tavo Nook message to show what that model leaves unknown. The expectations
 * keep three answers apart: false for a flag that was reported as unset, null for something that
 * was not reported, and 'unknown' for a state outside the lookup tables.
 */
import { create } from '@bufbuild/protobuf';

import { PhysicalStatusSchema as NookPhysicalStatusSchema } from '../../protocol/velmarin/devlane/tavonook/v1/physical_status_pb';
import { makePhysicalStatus } from './makers';
import {
  normalizeBuildPlatformFromNats,
  normalizeCartridgesFromNats,
  normalizeConsumableAggregateFromNats,
  normalizeCoverClosedFromNats,
  normalizePumpStateFromNats,
  normalizeTankFromNats,
} from './normalizeNatsConsumables';

/**
 * Wraps a value in the case/value shape of a protobuf oneof. The `as const` keeps the case a
 * literal type, which the union of cases needs.
 */
const inserted = (value: object) => ({ cartridge: { case: 'cartridgeInserted' as const, value } });
const notInserted = { cartridge: { case: 'cartridgeNotInserted' as const, value: {} } };

test('keeps the place and the checks of each cartridge', () => {
  // The empty slot comes first, so the expected indexes start at 1. The flags are shorter than the
  // cartridge list on purpose: the cartridge at index 1 has an entry, the one at index 2 has none.
  const physicalStatus = makePhysicalStatus({
    cartridges: [
      notInserted,
      inserted({
        materialCode: 'VMEVGR05',
        measuredVolumeML: 250,
        originalVolumeML: 1000,
        estimatedVolumeDispensedML: 750,
      }),
      inserted({ measuredVolumeML: -3, originalVolumeML: 1000, estimatedVolumeDispensedML: 1000, lockedOut: true }),
    ],
    statusFlags: { cartridges: [{}, { allChecksPass: true, isPump: true, resinMatchesTankResin: true }] },
  });
  // At index 1, 250 / 1000 gives 0.25, and 750 dispensed is below 1000, so it is not empty. At
  // index 2, -3 is raised to 0, and 1000 dispensed of 1000 makes it empty. Flags missing inside an
  // existing entry read false, while a missing entry gives null.
  expect(normalizeCartridgesFromNats(physicalStatus)).toEqual([
    {
      index: 1,
      remainingMl: 250,
      fillFraction: 0.25,
      materialName: 'Everyday Grey V5',
      materialCode: 'VMEVGR05',
      isEmpty: false,
      isPump: true,
      present: false,
      checksPass: true,
      matchesCapabilities: false,
      matchesTank: true,
      lockedOut: false,
    },
    {
      index: 2,
      remainingMl: 0,
      fillFraction: 0,
      materialName: '',
      materialCode: null,
      isEmpty: true,
      isPump: false,
      present: null,
      checksPass: null,
      matchesCapabilities: null,
      matchesTank: null,
      lockedOut: true,
    },
  ]);
});

// An explicit 0 differs from an absent field here. With both volumes sent as 0, 0 >= 0 counts as
// empty; with either one absent the answer stays false.
test.each([
  [{ originalVolumeML: 0, estimatedVolumeDispensedML: 0 }, true],
  [{ originalVolumeML: 1000 }, false],
  [{ estimatedVolumeDispensedML: 10 }, false],
  [{}, false],
])('a cartridge that reports %p is empty: %p', (volumes, isEmpty) => {
  const [slot] = normalizeCartridgesFromNats(makePhysicalStatus({ cartridges: [inserted(volumes)] }));
  expect(slot?.isEmpty).toBe(isEmpty);
});

test('reads the tank of a Tavo Cielo', () => {
  // withinLifetime is left out of flags that do exist, hence false below, whereas the absent tank
  // type gives null.
  const physicalStatus = makePhysicalStatus({
    tankLatched: false,
    tank: {
      case: 'tankInserted',
      value: {
        numLayersPrinted: 12,
        lastResinUsed: { case: 'lastResinUsedPresent', value: { materialCode: 'VMEVGR05' } },
      },
    },
    resinTarget: { temperature: { case: 'temperatureTargetC', value: 35 } },
    statusFlags: { tank: { allChecksPass: true }, tankMixer: 1 },
  });
  expect(normalizeTankFromNats(physicalStatus)).toEqual({
    tankTypeName: null,
    numLayersPrinted: 12,
    withinLifetime: false,
    targetTempC: 35,
    materialCode: 'VMEVGR05',
    latched: false,
    checksPass: true,
    matchesCapabilities: false,
    mixerState: 'needs_confirmation',
  });
});

test('knows no tank when none is inserted, whatever the checks say', () => {
  // The tank flags are present here, so this fails if the flags rather than the oneof case decide
  // whether there is a tank.
  const tank = { case: 'tankNotInserted' as const, value: {} };
  expect(normalizeTankFromNats(makePhysicalStatus({ tank, statusFlags: { tank: {} } }))).toBeNull();
});

test('reads no checks, latch, mixer or pump of a Tavo Nook', () => {
  // allChecksPass is true in this message, yet checksPass is expected to be null, because
  // cartridge flags are read from a Tavo Cielo alone.
  const physicalStatus = create(NookPhysicalStatusSchema, {
    tank: { case: 'tankInserted', value: {} },
    cartridges: [inserted({})],
    statusFlags: { cartridges: [{ allChecksPass: true }] },
  });
  expect(normalizeTankFromNats(physicalStatus)).toMatchObject({ latched: null, mixerState: 'unknown' });
  expect(normalizePumpStateFromNats(physicalStatus)).toBeNull();
  expect(normalizeCartridgesFromNats(physicalStatus)).toEqual([
    expect.objectContaining({ isPump: false, present: null, checksPass: null, matchesTank: null }),
  ]);
});

// One number is fed to two unrelated enums, so a row pairs two independent answers. 6 lies outside
// the platform table but is a pump error, and 99 is in neither.
test.each([
  [0, 'unknown', 'unknown'],
  [1, 'missing', 'not_present'],
  [2, 'clean', 'only_inserted'],
  [3, 'dirty', 'only_connected'],
  [4, 'needs_confirmation', 'present'],
  [5, 'remove_parts', 'firmware_update'],
  [6, 'unknown', 'error'],
  [99, 'unknown', 'unknown'],
])('reads the number %i as platform %s and pump %s', (number, buildPlatform, pumpState) => {
  const physicalStatus = makePhysicalStatus({ buildPlatform: number, pump: { state: number } });
  expect(normalizeBuildPlatformFromNats(physicalStatus)).toBe(buildPlatform);
  expect(normalizePumpStateFromNats(physicalStatus)).toBe(pumpState);
});

test('knows nothing before the physical status has arrived', () => {
  // Single values are null without a status, but the aggregate falls back to two false flags, so
  // its callers need no null check.
  expect(normalizeBuildPlatformFromNats(null)).toBeNull();
  expect(normalizeCoverClosedFromNats(null)).toBeNull();
  expect(normalizeConsumableAggregateFromNats(null)).toEqual({ openMaterialMode: false, mixedResin: false });
});
