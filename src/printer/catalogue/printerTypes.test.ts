import {
  coarseRemainingMs,
  connectableModel,
  displayRemainingMs,
  getDevlaneModel,
  getPrinterDisplayName,
  getPrinterTypeInfo,
  getRealtimeCapabilityStatus,
  printerHasStaleRestSnapshot,
  printerIsSupported,
  printerSupportsTankMixer,
  printerUsesRestStatus,
} from './printerTypes';

const BROKER_URL = 'wss://broker.example';

test.each([
  ['CIEL-1-0', 'Tavo Cielo'],
  ['ciel-1-0', 'Tavo Cielo'],
  ['CIEL-1-1', undefined],
  ['WREN-1-2', 'Tavo Nook'],
  ['WREN-1-10', 'Tavo Nook'],
  ['Tavo Nook', undefined],
  ['BRIO-1-2', 'Tavo Brio Plus'],
  ['BRDA-1-0', 'Tavo Brio'],
  ['BRDB-1-0', 'Tavo Brio Max'],
  ['BRMD-1-1', 'Tavo Brio Med Plus'],
  ['BRMM-1-0', 'Tavo Brio Med Max'],
  ['PX30-1-1', 'Pyxa One Plus (30W)'],
  ['Tavo Cielo Max', 'Tavo Cielo Max'],
  ['TAVO CIELO MAX', 'Tavo Cielo'],
  ['Tavo Cielo Med', 'Tavo Cielo'],
  ['TAVO BRIO MED', 'Tavo Brio'],
  ['', undefined],
  [null, undefined],
])('finds the model of %p', (id, displayName) => {
  expect(getPrinterTypeInfo(id)?.displayName).toBe(displayName);
});

test.each([
  ['CIEL-1-0', ['BiocompatibleMaterials'], 'Tavo Cielo Med'],
  ['CIMX-1-0', ['Other', 'BiocompatibleMaterials'], 'Tavo Cielo Med Max'],
  ['ciel-1-0', ['BiocompatibleMaterials'], 'Tavo Cielo'],
  ['BRIO-1-0', ['BiocompatibleMaterials'], 'Tavo Brio'],
  ['CIEL-1-0', null, 'Tavo Cielo'],
  ['XYZ-9', ['BiocompatibleMaterials'], 'XYZ-9'],
  ['', ['BiocompatibleMaterials'], ''],
  [undefined, null, null],
])('names %p with capabilities %p', (id, capabilities, name) => {
  expect(getPrinterDisplayName(id, capabilities)).toBe(name);
});

test.each([
  ['CIEL-1-0', 'tavocielo', false, true, true, false],
  ['CIMX-1-0', 'tavocielo', false, true, true, false],
  ['WREN-1-0', 'tavonook', false, true, false, true],
  ['BRIO-1-0', null, true, true, true, false],
  ['BRDA-1-0', null, true, true, true, false],
  ['BRDB-1-0', null, true, true, true, false],
  ['BRMM-1-0', null, true, true, true, false],
  ['ALTO-1-0', null, false, false, true, false],
  ['PYXK-1-0', null, false, false, false, false],
  ['XYZ-9', null, false, false, false, false],
])('%s: model %p, REST status %p, supported %p, mixer %p, stale %p', (id, model, rest, supported, mixer, stale) => {
  const printer = { serial: 'S1', machine_type_id: id };
  expect(getDevlaneModel(id)).toBe(model);
  expect(connectableModel(printer, BROKER_URL)).toBe(model);
  expect(connectableModel(printer, '')).toBeNull();
  expect(printerUsesRestStatus(printer)).toBe(rest);
  expect(printerIsSupported(printer)).toBe(supported);
  expect(printerSupportsTankMixer(printer)).toBe(mixer);
  expect(printerHasStaleRestSnapshot(printer)).toBe(stale);
});

test.each(['AB 1', 'AB.1', 'AB*', '>'])('knows a printer with the serial %p by its REST record alone', (serial) => {
  const printer = { serial, machine_type_id: 'CIEL-1-0' };
  expect(connectableModel(printer, BROKER_URL)).toBeNull();
  expect(printerUsesRestStatus(printer)).toBe(true);
});

test.each([
  ['CIEL-1-0', '1.16.9', 'needs_update'],
  ['CIEL-1-0', '1.17.0', 'capable'],
  ['CIEL-1-0', undefined, 'capable'],
  ['WREN-1-0', '0.8.0', 'needs_update'],
  ['BRIO-1-0', '0.0.1', 'unsupported'],
])('%s with firmware %p is %s for realtime', (machine_type_id, firmware_version, status) => {
  expect(getRealtimeCapabilityStatus({ serial: 'S1', machine_type_id, firmware_version })).toBe(status);
});

test.each([
  [10_000, 60_000],
  [90_000, 120_000],
  [899_999, 900_000],
  [900_000, 900_000],
  [1_000_000, 900_000],
  [3_600_000, 3_600_000],
  [21_600_000, 21_600_000],
  [0, 0],
  [-5, 0],
  [null, null],
  [Infinity, null],
])('rounds a remaining time of %p ms to %p', (ms, rounded) => {
  expect(coarseRemainingMs(ms)).toBe(rounded);
});

test('shows the exact remaining time of models with a precise estimate', () => {
  expect(displayRemainingMs(10_000, undefined)).toBe(10_000);
  expect(displayRemainingMs(10_000, true)).toBe(60_000);
});
