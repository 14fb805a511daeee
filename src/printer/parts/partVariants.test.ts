/*
 * Checks which single variant wins for a cartridge slot and for the tank when several facts
 * compete. Both tables start from a part in good order and change only what a row names. Where a
 * row sets several faults at once, it pins their precedence: the expected variant has to beat the
 * others. Rows without the printer's own verdict also depend on the material catalogue, which is
 * not mocked here.
 */
import type { NormalizedCartridgeSlot, NormalizedTank } from '../model/normalizedStatus';
import { slotVariant, type SlotFacts } from './slotVariant';
import { tankCardVariant } from './tankCardVariant';

const slot: NormalizedCartridgeSlot = {
  index: 0,
  remainingMl: 800,
  fillFraction: 0.8,
  materialName: 'Grey',
  materialCode: 'GREY',
  isEmpty: false,
  isPump: false,
  present: true,
  checksPass: true,
  matchesCapabilities: true,
  matchesTank: true,
  lockedOut: false,
};
/**
 * Null means that the printer gave no verdict, so slotVariant compares the materials itself.
 */
const unchecked = { ...slot, checksPass: null };
const failed = { ...slot, checksPass: false };
/**
 * checksPass stays true here, so the pump rows also show that pump faults are judged before the
 * checks.
 */
const pump = { ...slot, isPump: true, present: false };

// A passing slot stays 'present' even with mixedResin, which only serves to explain a failed
// check.
it.each<[string, Partial<SlotFacts>]>([
  ['open_material', { slot: null, openMaterialMode: true }],
  ['missing', { slot: null }],
  ['unknown', { slot: null, areCartridgesKnown: false }],
  ['pump_error', { slot: pump, pumpState: 'error' }],
  ['pump_disconnected', { slot: pump, pumpState: 'not_present' }],
  ['present', { slot: unchecked, tankMaterialCode: null }],
  ['mismatch', { slot: unchecked, tankMaterialCode: 'CLEAR' }],
  ['present', { slot, mixedResin: true }],
  ['mixed_resin', { slot: { ...failed, matchesCapabilities: false }, mixedResin: true }],
  ['incompatible', { slot: { ...failed, matchesCapabilities: false, matchesTank: false } }],
  ['mismatch', { slot: { ...failed, matchesTank: false, lockedOut: true } }],
  ['locked', { slot: { ...failed, lockedOut: true } }],
  ['error', { slot: failed }],
])('says %s of the slot for %j', (variant, facts) => {
  const plain = {
    slot,
    areCartridgesKnown: true,
    tankMaterialCode: 'GREY',
    pumpState: null,
    openMaterialMode: false,
    mixedResin: false,
  };
  expect(slotVariant({ ...plain, ...facts })).toBe(variant);
});

const tank: NormalizedTank = {
  tankTypeName: 'V2',
  numLayersPrinted: 10,
  withinLifetime: true,
  targetTempC: 35,
  materialCode: 'GREY',
  latched: true,
  checksPass: true,
  matchesCapabilities: true,
  mixerState: 'present',
};
/**
 * One compatible cartridge is enough: with CLEAR twice the GREY tank is a mismatch, with CLEAR and
 * GREY it is present.
 */
const clear = { ...slot, materialCode: 'CLEAR' };

it.each<[string, Partial<NormalizedTank> | null, Partial<Parameters<typeof tankCardVariant>[0]>]>([
  ['missing', null, {}],
  ['unknown', null, { isTankKnown: false }],
  ['unlatched', { latched: false, matchesCapabilities: false }, {}],
  ['incompatible', { matchesCapabilities: false, mixerState: 'needs_confirmation' }, {}],
  ['needs_confirmation', { mixerState: 'needs_confirmation', checksPass: false }, {}],
  ['needs_confirmation', { mixerState: 'unknown' }, { supportsTankMixer: true }],
  ['present', { mixerState: 'unknown' }, {}],
  ['mismatch', { checksPass: false, mixerState: 'missing' }, {}],
  ['mismatch', { checksPass: null }, { cartridgeSlots: [clear, clear] }],
  ['present', { checksPass: null }, { cartridgeSlots: [clear, slot] }],
  ['present', { checksPass: null }, {}],
  ['mixer_missing', { mixerState: 'missing' }, {}],
])('says %s of the tank for %j and %j', (variant, changes, facts) => {
  // A null row has to stay null, as spreading it would give back the good tank.
  const plain = {
    tank: changes && { ...tank, ...changes },
    isTankKnown: true,
    cartridgeSlots: [],
    supportsTankMixer: false,
  };
  expect(tankCardVariant({ ...plain, ...facts })).toBe(variant);
});
