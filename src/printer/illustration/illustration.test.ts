/*
 * Checks the two steps from a printer's state to its picture. The first table changes single
 * fields of a healthy printer model and compares the layers that come out. The drawing tests skip
 * the model, hand layers straight to the SVG builder and search the markup as text.
 */
import { getThemeColors } from '../../ui/theme/colors';
import { makePhysicalStatus, makePrinter, makeStatus } from '../model/makers';
import type { NormalizedCartridgeSlot, NormalizedTank } from '../model/normalizedStatus';
import { createPrinterModelBuilder } from '../model/printerModel';
import { createNatsDataStore } from '../../realtime/broadcasts/dataStore';
import {
  type DispenseLayer,
  type IllustratedPrinter,
  illustrationLayers,
  type IllustrationLayers,
  type IllustrationModelId,
} from './illustrationLayers';
import { artPalette, printerArtXml } from './printerArt';

/** A healthy printer: every part in its place, one material in all of them. */
function printerWith(physicalStatus = makePhysicalStatus()) {
  return createPrinterModelBuilder()({
    serial: 'CloudyOtter',
    printer: makePrinter(),
    data: { ...createNatsDataStore().getState(), status: makeStatus(), physicalStatus },
    link: { isConnected: true },
    transition: null,
  }).model;
}
/**
 * Built once by the real model builder and shared by the cases, which spread it into new objects
 * and do not change it.
 */
const healthy = printerWith();
const tank = healthy.tank!;
const slot = healthy.cartridgeSlots[0]!;

const tankIs = (changes: Partial<NormalizedTank>) => ({ tank: { ...tank, ...changes } });
/**
 * A slot takes its index from its position unless the changes name one: slotsAre({ index: 1 })
 * gives a single slot that belongs to the second bay and leaves the first empty.
 */
const slotsAre = (...slots: Partial<NormalizedCartridgeSlot>[]) => ({
  cartridgeSlots: slots.map((changes, index) => ({ ...slot, index, ...changes })),
});

// Each row names just the layers that matter to it. With open latches the healthy mixer is still
// present, which makes "error-mixer"; a missing mixer makes plain "error". For tavocielo the
// second bay is "cartridge-missing" whatever the slots say.
test.each<[string, IllustrationModelId, Partial<IllustratedPrinter>, Partial<IllustrationLayers>]>([
  [
    'in order',
    'tavocielo',
    {},
    { tank: 'ready', platform: 'ready', dispense: ['cartridge-ready', 'cartridge-missing'] },
  ],
  ['with open latches', 'tavocielo', tankIs({ latched: false }), { tank: 'error-mixer' }],
  ['without its mixer', 'tavocielomax', tankIs({ mixerState: 'missing' }), { tank: 'error' }],
  ['with a mixer to confirm', 'tavocielo', tankIs({ mixerState: 'needs_confirmation' }), { tank: 'latched' }],
  ['without a tank', 'wren', { tank: null }, { tank: 'missing' }],
  ['with a print to remove', 'tavocielo', { buildPlatform: 'remove_parts' }, { platform: 'inserted' }],
  [
    'with the second bay alone filled',
    'tavocielomax',
    slotsAre({ index: 1 }),
    { dispense: ['cartridge-missing', 'cartridge-ready'] },
  ],
  [
    'with a cartridge that fails its checks and one that is used up',
    'tavocielomax',
    slotsAre({ checksPass: false }, { isEmpty: true }),
    { dispense: ['cartridge-error', 'cartridge-disabled'] },
  ],
  [
    'with two resins and no tank to tell which is right',
    'tavocielomax',
    { tank: null, ...slotsAre({ materialCode: 'A' }, { materialCode: 'B' }) },
    { dispense: ['cartridge-inserted', 'cartridge-inserted'] },
  ],
  [
    'with a pump that is being updated',
    'tavocielo',
    { pumpState: 'firmware_update', ...slotsAre({ isPump: true }) },
    { dispense: ['pump-inserted', 'cartridge-missing'] },
  ],
  [
    'with the cable of a pump alone',
    'tavocielo',
    { pumpState: 'only_connected', cartridgeSlots: [] },
    { dispense: ['pump-missing', 'cartridge-missing'] },
  ],
])('shows a printer %s', (_case, model, changes, layers) => {
  // toMatchObject passes over layers that a row leaves out, but compares the dispense pair in
  // full.
  expect(illustrationLayers(model, { ...healthy, ...changes })).toMatchObject(layers);
});

describe('the drawing', () => {
  const colors = getThemeColors('light');
  // Starts from a drawing with nothing missing, so that a dash comes from the layers a test passes
  // in.
  const draw = (model: IllustrationModelId, layers: Partial<IllustrationLayers> = {}, neutral = false) => {
    const ready: IllustrationLayers = {
      tank: 'ready',
      platform: 'ready',
      dispense: ['cartridge-ready', 'cartridge-ready'],
    };
    return printerArtXml(model, { ...ready, ...layers }, artPalette(colors, '#123456'), neutral);
  };
  // Between them the pairs put a cartridge and a pump into each bay, so both alternatives of a bay
  // get drawn.
  const bays: [DispenseLayer, DispenseLayer][] = [
    ['cartridge-error', 'pump-disabled'],
    ['pump-missing', 'cartridge-inserted'],
  ];

  test.each(['tavocielo', 'tavocielomax', 'wren'] as const)('of %s leaves no place unfilled', (model) => {
    for (const dispense of bays) {
      // Braces and bars belong to the template places, so one left over means that a place was not
      // replaced. "undefined" would show a colour that the palette lacks.
      expect(draw(model, { tank: 'missing', platform: 'error', dispense })).not.toMatch(/[{}|]|undefined|NaN/);
    }
  });

  // Counts the dash attributes. A latched tank dashes the mixer alone, which makes 1; a missing
  // tank dashes its own outline as well, which makes 2; the neutral form drops them all.
  test('dashes what is missing, the mixer by itself, and nothing while no state is known', () => {
    const dashes = (xml: string) => xml.match(/stroke-dasharray/g)?.length ?? 0;
    expect(dashes(draw('tavocielo'))).toBe(0);
    expect(dashes(draw('tavocielo', { tank: 'latched' }))).toBe(1);
    expect(dashes(draw('tavocielo', { tank: 'missing' }))).toBe(2);
    expect(dashes(draw('tavocielo', { tank: 'missing' }, true))).toBe(0);
  });
});
