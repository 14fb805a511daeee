/*
 * The REST API's texts for the states of a printer record. The app compares by member and never spells a text out, so
 * a text that the API changes is changed here alone. The local cloud answers with the same members. This file imports
 * nothing, so that it can be read outside the app.
 */

export const SkyhubCameraStatusValues = {
  ENABLED: 'CAMERA_STATUS_ENABLED',
  DISABLED: 'CAMERA_STATUS_DISABLED',
} as const;

export const SkyhubTankMixerState = {
  Present: 'TANK_MIXER_STATE_PRESENT',
  Missing: 'TANK_MIXER_STATE_MISSING',
  Unconfirmed: 'TANK_MIXER_STATE_UNCONFIRMED',
} as const;

export const SkyhubBuildPlatformContents = {
  NotSupported: 'BUILD_PLATFORM_CONTENTS_NOT_SUPPORTED',
  ConfirmedClear: 'BUILD_PLATFORM_CONTENTS_CONFIRMED_CLEAR',
  ConfirmedDirty: 'BUILD_PLATFORM_CONTENTS_CONFIRMED_DIRTY',
  PostPrint: 'BUILD_PLATFORM_CONTENTS_POST_PRINT',
  Missing: 'BUILD_PLATFORM_CONTENTS_MISSING',
  Unconfirmed: 'BUILD_PLATFORM_CONTENTS_UNCONFIRMED',
} as const;

export const SkyhubConsumableType = {
  Cartridge: 'CONSUMABLE_TYPE_CARTRIDGE',
  CartridgeV2: 'CONSUMABLE_TYPE_CARTRIDGE_V2',
  HighVolumeCartridge: 'CONSUMABLE_TYPE_HIGH_VOLUME_CARTRIDGE',
  Pump: 'CONSUMABLE_TYPE_PUMP',
  HighVolumePump: 'CONSUMABLE_TYPE_HIGH_VOLUME_PUMP',
} as const;

const PUMP_CONSUMABLE_TYPES: ReadonlySet<string> = new Set([
  SkyhubConsumableType.Pump,
  SkyhubConsumableType.HighVolumePump,
]);

export function isPumpConsumableType(consumableType: string | null | undefined): boolean {
  return consumableType != null && PUMP_CONSUMABLE_TYPES.has(consumableType);
}
