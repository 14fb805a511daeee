/*
 * Checks how printer records from the Skyhub REST API become the app's status, holds, active
 * print, consumables, names and results. The makers supply a default printer that is printing a
 * run, and each test overrides just the fields it is about. Time is passed in as a fixed NOW, so
 * the rules on the last contact don't depend on the clock. The tables also pin the fallbacks for
 * texts that the app doesn't recognise, which differ by field: an offline label, 'unknown' or
 * null.
 */
import { makePrinter, makePrintRun, makeRestPrinter } from './makers';
import { OFFLINE_STATUS } from './normalizedStatus';
import {
  getPrinterStatusCategory,
  normalizeActivePrintFromSkyhub,
  normalizeDeviceInfoFromSkyhub,
  normalizeReportedFromSkyhub,
  normalizeStatusFromSkyhub,
  skyhubPrintResult,
} from './normalizeSkyhub';
import {
  normalizeBuildPlatformFromSkyhub,
  normalizeCartridgesFromSkyhub,
  normalizeTankFromSkyhub,
} from './normalizeSkyhubConsumables';
import { SkyhubBuildPlatformContents, SkyhubConsumableType, SkyhubTankMixerState } from './wireTexts';

/**
 * The maker's default last contact has to count as recent against this moment, since tests that
 * set no last_pinged_at expect an online printer.
 */
const NOW = Date.parse('2026-03-01T12:00:00Z');
/**
 * Gives the moment `ms` before NOW as ISO text; a negative number lies in the future.
 */
const before = (ms: number) => new Date(NOW - ms).toISOString();

// Several REST texts share one label, and an aborted print is filed under FINISHED. The last row
// matters most: an unrecognised text gets the offline label and state, yet online stays true
// because the printer is still in contact.
test.each([
  ['PRINTING', 'PRINTING', 'printing'],
  ['READY', 'READY TO PRINT', 'ready'],
  ['READY_TO_PRINT', 'READY TO PRINT', 'ready'],
  ['NOT_PRIMED', 'NOT READY', 'not_ready'],
  ['STARTED', 'PREPRINT', 'preprint'],
  ['DOWNLOADING', 'PREPRINT', 'preprint'],
  ['DOWNLOAD_FINISHED', 'PREPRINT', 'preprint'],
  ['SLICING', 'PREPRINT', 'preprint'],
  ['PAUSED', 'PAUSED', 'paused'],
  ['ABORTING', 'ABORTING', 'aborting'],
  ['INITIALIZING', 'INITIALIZING', 'initializing'],
  ['FIRMWARE_UPDATE', 'UPDATING', 'updating'],
  ['PYXA_COOLING', 'MAINTENANCE', 'maintenance'],
  ['CHAMBER_COOLING', 'MAINTENANCE', 'maintenance'],
  ['FINISHED', 'FINISHED', 'finished'],
  ['SUCCESS', 'FINISHED', 'finished'],
  ['MARKED_AS_COMPLETE', 'FINISHED', 'finished'],
  ['ABORTED', 'FINISHED', 'finished'],
  ['HARVESTING', 'FINISHED', 'finished'],
  ['ERROR', 'CHECK PRINTER', 'error'],
  ['CHECK_PRINTER', 'CHECK PRINTER', 'error'],
  ['DOWNLOAD_FAILED', 'CHECK PRINTER', 'error'],
  ['SOMETHING_NEW', 'OFFLINE', 'offline'],
])('shows the REST status %s as %s', (status, labelKey, state) => {
  // The default run is removed, because a run can change the label that the status alone would
  // give.
  const printer = makeRestPrinter({ status, current_print_run: undefined });
  expect(normalizeStatusFromSkyhub(printer, NOW)).toEqual({ labelKey, state, online: true });
});

// Unlike an unrecognised text, these give the complete OFFLINE_STATUS, even with a recent contact.
// An empty or missing status belongs to them.
test.each(['UNKNOWN', 'OFFLINE', 'CONN_ERR', 'SERVER_ERR', '', undefined])('counts %p as offline', (status) => {
  expect(normalizeStatusFromSkyhub(makeRestPrinter({ status }), NOW)).toEqual(OFFLINE_STATUS);
});

// Readiness refines IDLE and PRIMED. With none reported, the machine type decides for IDLE: a BRIO
// shows IDLE, a CIEL shows NOT READY. A primed printer counts as ready unless readiness says
// otherwise.
test.each([
  ['IDLE', 'READY_TO_PRINT_READY', 'BRIO-1-0', 'READY TO PRINT'],
  ['IDLE', 'READY_TO_PRINT_NEEDS_CONFIRMATION', 'BRIO-1-0', 'CONFIRM ON PRINTER'],
  ['IDLE', 'READY_TO_PRINT_NOT_READY', 'BRIO-1-0', 'IDLE'],
  ['IDLE', undefined, 'BRIO-1-0', 'IDLE'],
  ['IDLE', undefined, 'CIEL-1-0', 'NOT READY'],
  ['PRIMED', undefined, 'BRIO-1-0', 'READY TO PRINT'],
  ['PRIMED', 'READY_TO_PRINT_NEEDS_CONFIRMATION', 'BRIO-1-0', 'CONFIRM ON PRINTER'],
  ['PRIMED', 'READY_TO_PRINT_NOT_READY', 'BRIO-1-0', 'NOT READY'],
])('shows %s with %s on a %s as %s', (status, ready_to_print, machine_type_id, labelKey) => {
  // The first argument overrides the status part of the record, the second the printer around it,
  // where the machine type is.
  const printer = makeRestPrinter({ status, ready_to_print, current_print_run: undefined }, { machine_type_id });
  expect(normalizeStatusFromSkyhub(printer, NOW)?.labelKey).toBe(labelKey);
});

test('shows a primed printer that works on a run as printing', () => {
  // The same status and readiness give NOT READY in the table above. Here the default run is left
  // in place, and it outweighs the readiness.
  const printer = makeRestPrinter({ status: 'PRIMED', ready_to_print: 'READY_TO_PRINT_NOT_READY' });
  expect(normalizeStatusFromSkyhub(printer, NOW)?.labelKey).toBe('PRINTING');
});

// Contact counts for five minutes, limit included: 300,000 ms is online and 300,001 ms is not. A
// time in the future passes, as a printer's clock may run ahead. Text that is no date means
// offline, while a missing time leaves the printer online.
test.each([
  [before(299_999), true],
  [before(300_000), true],
  [before(300_001), false],
  [before(-60_000), true],
  ['yesterday, perhaps', false],
  [undefined, true],
])('with the last contact at %s, online is %p', (last_pinged_at, online) => {
  const printer = makeRestPrinter({ last_pinged_at });
  expect(normalizeStatusFromSkyhub(printer, NOW)?.online).toBe(online);
});

test('shows a paused run of a printing printer as a hold with its print', () => {
  // The printer itself still says it is printing; just its run is paused. The status and the event
  // show the hold, while the outcome of the active print stays 'printing'.
  const printer = makeRestPrinter({ current_print_run: makePrintRun({ status: 'PAUSED' }) });
  const reported = normalizeReportedFromSkyhub(printer, NOW);
  expect(reported.status).toEqual({ state: 'paused', labelKey: 'PAUSED', online: true });
  // The key joins the run's id with the kind of hold, so a pause and a resolution of one run get
  // different keys.
  expect(reported.notificationEvents).toEqual([
    expect.objectContaining({ key: 'skyhub:run-1:paused', type: 'notification', skyhubHold: { kind: 'paused' } }),
  ]);
  expect(reported.activePrint?.outcome).toBe('printing');
});

// The run's message becomes the resolution type. An empty one gives null, but the request itself
// is still raised.
test.each([
  ['CHECK_RESIN', 'CHECK_RESIN'],
  ['', null],
])('shows a run that waits for a resolution with the message %p', (message, resolutionType) => {
  const run = makePrintRun({ status: 'WAITING_FOR_RESOLUTION', message });
  const reported = normalizeReportedFromSkyhub(makeRestPrinter({ current_print_run: run }), NOW);
  expect(reported.status.labelKey).toBe('PAUSED');
  expect(reported.notificationEvents).toEqual([
    expect.objectContaining({
      key: 'skyhub:run-1:resolution',
      type: 'resolutionRequest',
      skyhubHold: { kind: 'resolution', resolutionType },
    }),
  ]);
});

// The counterpart of the hold above: with PAUSED as the printer's own status, the same paused run
// yields the label but neither an event nor a print.
test('knows no hold and no print of a printer that calls itself paused', () => {
  const run = makePrintRun({ status: 'PAUSED' });
  const reported = normalizeReportedFromSkyhub(makeRestPrinter({ status: 'PAUSED', current_print_run: run }), NOW);
  expect(reported).toMatchObject({ status: { labelKey: 'PAUSED' }, notificationEvents: [], activePrint: null });
});

test('hides the print of a silent printer and keeps its consumables', () => {
  // One millisecond past the contact limit, with a run that would otherwise raise a hold. Print
  // and hold must vanish, while the cartridge and the tank stay.
  const printer = makeRestPrinter(
    { last_pinged_at: before(300_001), current_print_run: makePrintRun({ status: 'PAUSED' }) },
    { cartridge_status: { cartridge: { material: 'VMEVGR05' } }, tank_status: { tank: {} } },
  );
  const reported = normalizeReportedFromSkyhub(printer, NOW);
  expect(reported).toMatchObject({ status: OFFLINE_STATUS, notificationEvents: [], activePrint: null });
  expect(reported.cartridgeSlots).toHaveLength(1);
  expect(reported.tank).not.toBeNull();
});

test('reads the print from the run', () => {
  // Sets the fields that have fallbacks: the empty name gives way to the custom label, and the
  // missing last name leaves 'Ada' without a trailing space.
  const run = makePrintRun({
    name: '',
    user_custom_label: 'For Ada',
    print_started_at: '2026-03-01T11:00:00Z',
    print_thumbnail: { thumbnail: 'https://pictures.example/1' },
    parts: [{}, {}],
    user: { first_name: 'Ada', last_name: undefined, username: 'ada' },
    volume_ml: 12.5,
  });
  // The progress of 25 fits both sources: 30,000 ms of 120,000 ms in total, and layer 50 of 200.
  // This test therefore doesn't tell which of them was used.
  expect(normalizeActivePrintFromSkyhub(makeRestPrinter({ current_print_run: run }))).toEqual({
    name: 'For Ada',
    material: 'Everyday Grey V5',
    quantityMl: 12.5,
    userDisplayName: 'Ada',
    username: 'ada',
    layerThicknessMm: null,
    totalLayers: 200,
    totalDurationMs: null,
    modelsCount: 2,
    printSettingsName: null,
    outcome: 'printing',
    guid: 'run-1',
    jobGuid: null,
    currentLayer: 50,
    progressPct: 25,
    remainingTimeMs: 90_000,
    elapsedTimeMs: 30_000,
    layerTimeElapsedMs: null,
    totalLayerTimeEstimatedMs: null,
    startedAt: new Date('2026-03-01T11:00:00Z'),
    thumbnailUri: 'https://pictures.example/1',
  });
});

// Volumes are computed here, not measured: 1000 - 250 leaves 750, a fraction of 0.75, and 1000 -
// 1200 is raised to 0.
test('keeps the place of each cartridge', () => {
  const full = { cartridge: { initial_volume_ml: 1000, volume_dispensed_ml: 250, material: 'ZZ' } };
  const pump = { cartridge: { consumable_type: SkyhubConsumableType.Pump, is_empty: true } };
  const overdrawn = { cartridge: { initial_volume_ml: 1000, volume_dispensed_ml: 1200 } };
  // The record may hold one cartridge as a plain object or several as a list, so the helper
  // accepts both.
  const read = (cartridge_status: typeof full | object[]) =>
    normalizeCartridgesFromSkyhub(makePrinter({ cartridge_status }));

  // A lone object counts as slot 0, and a material code that the catalogue doesn't know, such as
  // 'ZZ', serves as its own name.
  expect(read(full)).toEqual([
    expect.objectContaining({ index: 0, remainingMl: 750, fillFraction: 0.75, materialName: 'ZZ', isEmpty: false }),
  ]);
  // The empty first entry is dropped without moving the others, so the indexes are 1 and 2. The
  // pump reports no volumes, hence null remaining with a fraction of 0, and its is_empty flag is
  // taken over.
  expect(read([{}, pump, overdrawn])).toEqual([
    expect.objectContaining({ index: 1, remainingMl: null, fillFraction: 0, isPump: true, isEmpty: true }),
    expect.objectContaining({ index: 2, remainingMl: 0, fillFraction: 0, isPump: false }),
  ]);
  expect(normalizeCartridgesFromSkyhub(makePrinter())).toEqual([]);
});

// Known types have fixed short names, and display_name serves for a type that is not listed. Both
// '' and 'NONE' mean no material. An empty tank object is still a tank, with null for both fields.
test.each([
  [{ tank_type: 'TANK_TYPE_KALVET_V3_1', material: 'VMEVGR05' }, 'V3.1', 'VMEVGR05'],
  [{ tank_type: 'TANK_TYPE_PELLORA_V3', material: '' }, 'LT', null],
  [{ tank_type: 'TANK_TYPE_NEW', display_name: 'Deep tank', material: 'NONE' }, 'Deep tank', null],
  [{}, null, null],
])('reads the tank %p', (tank, tankTypeName, materialCode) => {
  const printer = makePrinter({ tank_status: { tank } });
  expect(normalizeTankFromSkyhub(printer)).toMatchObject({ tankTypeName, materialCode });
});

test.each([
  [SkyhubTankMixerState.Present, 'present'],
  [SkyhubTankMixerState.Missing, 'missing'],
  [SkyhubTankMixerState.Unconfirmed, 'needs_confirmation'],
  ['else', 'unknown'],
  [undefined, 'unknown'],
])('reads the mixer state %p as %s', (tank_mixer_state, mixerState) => {
  // The mixer state stands in printer_status, not with the tank, but it is reported through the
  // tank, so an empty tank is needed to read it.
  const printer = makePrinter({ tank_status: { tank: {} }, printer_status: { tank_mixer_state } });
  expect(normalizeTankFromSkyhub(printer)?.mixerState).toBe(mixerState);
});

// A printer without platform sensing and one that reports nothing both give null, while an
// unrecognised text gives 'unknown'. A platform after a print counts as dirty without any
// confirmation.
test.each([
  [SkyhubBuildPlatformContents.NotSupported, null],
  [SkyhubBuildPlatformContents.ConfirmedClear, 'clean'],
  [SkyhubBuildPlatformContents.ConfirmedDirty, 'dirty'],
  [SkyhubBuildPlatformContents.PostPrint, 'dirty'],
  [SkyhubBuildPlatformContents.Missing, 'missing'],
  [SkyhubBuildPlatformContents.Unconfirmed, 'needs_confirmation'],
  ['else', 'unknown'],
  [undefined, null],
])('reads the platform contents %p as %p', (build_platform_contents, platform) => {
  expect(normalizeBuildPlatformFromSkyhub(makePrinter({ printer_status: { build_platform_contents } }))).toBe(platform);
});

test('names a printer by what the user called it, then by its own name, then by its serial', () => {
  // The makers' default name has a space and the default serial has none, which is how the last
  // two expectations tell the two apart.
  const nameOf = (overrides: object) => normalizeDeviceInfoFromSkyhub(makePrinter(overrides), 'other')?.displayName;
  expect(nameOf({ user_facing_name: 'Left one' })).toBe('Left one');
  expect(nameOf({ user_facing_name: '' })).toBe('Cloudy Otter');
  expect(nameOf({ alias: null })).toBe('CloudyOtter');
});

test('files a printer without a record under offline', () => {
  expect(getPrinterStatusCategory(null)).toBe('offline');
  // Guards against a normalizer that files everything under offline: the default record is in
  // contact and printing.
  expect(getPrinterStatusCategory(makeRestPrinter())).toBe('printing');
});

// A vote passed in wins over the recorded one, so a recorded FAILURE turns 'successful'. A
// finished run with no vote at all is merely 'completed', and without a run there is no result,
// whatever the vote.
test.each([
  [{ status: 'FINISHED', print_run_success: { print_run_success: 'FAILURE' } }, undefined, 'failed'],
  [{ status: 'FINISHED', print_run_success: { print_run_success: 'FAILURE' } }, 'SUCCESS', 'successful'],
  [{ status: 'FINISHED' }, null, 'completed'],
  [null, 'SUCCESS', null],
] as const)('the result of %p with the vote %p is %p', (run, vote, result) => {
  expect(skyhubPrintResult(run, vote)).toBe(result);
});
