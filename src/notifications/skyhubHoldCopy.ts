/*
 * Picks the translation keys for the title and message of a held print. A paused hold gets a fixed
 * pair; any other kind is looked up by its resolution type, and a general title steps in where the
 * table has no entry.
 */
import type { SkyhubHold } from '../printer/model/normalizedStatus';

/**
 * Several types may share one title, as both mismatch types do. The const assertion keeps the keys
 * literal, and the two types below are derived from them, so a new entry widens both without
 * further edits.
 */
const RESOLUTION_TITLE_KEYS = {
  OUT_OF_LEVEL: 'printerView.restResolutionOutOfLevel',
  TANK_TOO_EMPTY: 'printerView.restResolutionTankLow',
  TANK_TOO_FULL: 'printerView.restResolutionTankOverfilled',
  TANK_CARTRIDGE_MISMATCH: 'printerView.restResolutionIncompatibleResin',
  TANK_TYPE_MISMATCH: 'printerView.restResolutionIncompatibleResin',
  TANK_END_OF_LIFETIME: 'printerView.restResolutionTankLifetime',
  CARTRIDGE_LOCKOUT: 'printerView.restResolutionCartridgeWornOut',
  CARTRIDGE_LOW: 'printerView.restResolutionCartridgeLow',
  CARTRIDGE_EMPTY: 'printerView.restResolutionCartridgeEmpty',
  RESIN_CARD_EMPTY: 'printerView.restResolutionCartridgeEmpty',
  LEVELSENSE_READING_OUT_OF_BOUNDS: 'printerView.restResolutionLevelSensor',
  LEVELSENSE_SENSOR_ERROR: 'printerView.restResolutionLevelSensor',
  LEVELSENSE_FLOAT_NOT_PRESENT: 'printerView.restResolutionLevelSensor',
  HEATER_TEMPERATURE_TIMEOUT: 'printerView.restResolutionHeater',
  MIXER_CHECK_FAILURE: 'printerView.restResolutionMixer',
  TENSIONER_ERROR: 'printerView.restResolutionTensioner',
  PEEL_POTENTIAL_PRINT_FAILURE: 'printerView.restResolutionPrintFailure',
  REFILL_CONFIRMATION: 'printerView.restResolutionRefill',
  UNKNOWN_MATERIAL: 'printerView.restResolutionUnsupportedResin',
} as const;

type ResolutionType = keyof typeof RESOLUTION_TITLE_KEYS;
type ResolutionTitleKey = (typeof RESOLUTION_TITLE_KEYS)[ResolutionType];

/** Null for a condition without a title of its own. */
export function resolutionTitleKey(type: string | null | undefined): ResolutionTitleKey | null {
  // An own-property test, because a plain index would also find inherited names: 'toString' would
  // yield a function instead of a key. Null, undefined and an empty type stop at the first
  // operand.
  return type && Object.hasOwn(RESOLUTION_TITLE_KEYS, type) ? RESOLUTION_TITLE_KEYS[type as ResolutionType] : null;
}

/** The texts for a print that only the printer's own screen can take up again. */
export function skyhubHoldCopy(hold: SkyhubHold) {
  if (hold.kind === 'paused') {
    return { titleKey: 'printerView.restPausedTitle', messageKey: 'printerView.restPausedMessage' } as const;
  }
  // 'CARTRIDGE_LOW' gets its own title here, an unlisted type the general one; the message is the
  // same for both.
  return {
    titleKey: resolutionTitleKey(hold.resolutionType) ?? ('printerView.restResolutionTitle' as const),
    messageKey: 'printerView.restResolutionMessage' as const,
  };
}
