/*
 * Checks how a printer's own reports, its record in the REST list and a pending transition combine
 * into one model. Inputs come from the makers through `inputOf`, and `modelOf` reads a single
 * model off a fresh builder. Where the result depends on what was seen earlier, such as a print
 * that ended or was deleted, a test keeps one builder and feeds it inputs in order, so the order
 * of those calls matters. The builders get the fixed `NOW` as their clock. The last group compares
 * object identity as well as content, because unchanged parts must stay the same objects.
 */
import { create } from '@bufbuild/protobuf';
import { timestampFromMs } from '@bufbuild/protobuf/wkt';

import { DeviceInfoSchema } from '../../protocol/velmarin/devlane/shared/v1/device_info_pb';
import { FirmwareInfoSchema } from '../../protocol/velmarin/devlane/shared/v1/firmware_info_pb';
import { FirmwareUpdateSchema } from '../../protocol/velmarin/devlane/shared/v1/firmware_update_pb';
import { PrintStatusType } from '../../protocol/velmarin/devlane/shared/v1/print_status_types_pb';
import { Status_UserFacingState as State } from '../../protocol/velmarin/devlane/tavocielo/v1/status_pb';
import { createNatsDataStore, type NatsDataState } from '../../realtime/broadcasts/dataStore';
import type { SkyhubPrinter } from '../../skyhub/printers';
import {
  makeJob,
  makePhysicalStatus,
  makePrint,
  makePrinter,
  makePrintingStatus,
  makePrintRun,
  makeQueueItem,
  makeRestPrinter,
  makeStatus,
} from './makers';
import { createPrinterModelBuilder, type PrinterModelInput } from './printerModel';

/**
 * All ages in these tests are offsets from this instant, so liveness limits can be tested without
 * waiting or faking timers.
 */
const NOW = Date.parse('2026-03-01T12:00:00Z');
/**
 * With no state case the status names no print, so what has ended must come from the history or
 * from what the builder saw before.
 */
const FINISHED = makeStatus({ userFacingState: State.FINISHED, state: { case: undefined } });

/**
 * Starts from an empty store whose status time is one second old, fresh enough to count as live.
 * Overrides are shallow and `input` is spread last: a `printer` given there replaces the default
 * record as a whole, and a `data` given there would discard the merged one.
 */
function inputOf(data: Partial<NatsDataState>, input: Partial<PrinterModelInput> = {}): PrinterModelInput {
  return {
    serial: 'CloudyOtter',
    printer: makePrinter(),
    data: { ...createNatsDataStore().getState(), statusUpdatedAt: new Date(NOW - 1000), ...data },
    link: { isConnected: true },
    transition: null,
    ...input,
  };
}

/**
 * Makes a new builder for each call, so no earlier print is remembered. A test about a sequence of
 * inputs must create one builder and reuse it.
 */
function modelOf(data: Partial<NatsDataState>, input?: Partial<PrinterModelInput>) {
  return createPrinterModelBuilder(() => NOW)(inputOf(data, input)).model;
}

// With no link there is nothing to wait for, so the model says offline instead of loading. The
// serial stands in as the display name, and the slot count falls to 0 because neither a report nor
// a printer type gives one.
test('knows nothing of a printer that nobody tells of', () => {
  expect(modelOf({}, { serial: 'X', printer: null, link: null })).toMatchObject({
    source: 'none',
    status: { state: 'offline', labelKey: 'OFFLINE', online: false },
    liveness: 'unknown',
    lastUpdatedAt: null,
    deviceInfo: { displayName: 'X', printerTypeInfo: null },
    numCartridgeSlots: 0,
    isInitialLoading: false,
    offlineCause: 'printer',
    actions: { canCommand: false, liveStreamUnavailable: 'printerOff' },
  });
});

test('shows a REST-status printer by its record alone', () => {
  const last_pinged_at = new Date(NOW - 60_000).toISOString();
  const printer = makeRestPrinter({ last_pinged_at });
  // Realtime data is handed in on purpose: for this type of printer the record wins even over a
  // status that is present, so readiness and the next print stay null.
  const data = { status: makeStatus(), jobs: [makeJob()], printQueue: [makeQueueItem()] };
  expect(modelOf(data, { printer })).toMatchObject({
    source: 'skyhub',
    status: { labelKey: 'PRINTING' },
    activePrint: { name: 'Bracket', guid: 'run-1' },
    supportsTankMixer: false,
    readiness: null,
    nextPrint: null,
    lastUpdatedAt: new Date(last_pinged_at),
    liveness: 'cached',
  });
});

// The ping is ten minutes old in both rows and only the record's age differs. A record loaded just
// now proves 600 s of silence, so the printer counts as offline. One loaded 590 s ago held a ping
// that was then 600 - 590 = 10 s old, so its PRINTING still stands. Both are stale, since liveness
// is measured from the ping to now.
test.each([
  ['a new record', 0, { status: { labelKey: 'OFFLINE' }, activePrint: null }],
  ['a record of then', 590_000, { status: { labelKey: 'PRINTING' }, activePrint: { guid: 'run-1' } }],
])('a REST-status printer that was last heard of ten minutes ago by %s', (_case, recordAgeMs, shown) => {
  const printer = makeRestPrinter({ last_pinged_at: new Date(NOW - 600_000).toISOString() });
  const model = modelOf({}, { printer, printerLoadedAt: NOW - recordAgeMs });
  expect(model).toMatchObject({ ...shown, liveness: 'stale' });
});

test('shows a realtime printer in the middle of a print', () => {
  // Progress is the elapsed share of the whole time: 1000 / (1000 + 3000) = 25 %.
  const status = makePrintingStatus({ printTimeElapsedMs: 1000, printTimeRemainingMs: 3000 });
  expect(modelOf({ status, jobs: [makeJob()], physicalStatus: makePhysicalStatus() })).toMatchObject({
    source: 'nats',
    liveness: 'live',
    status: { state: 'printing', labelKey: 'PRINTING', online: true },
    activePrint: { name: 'Bracket', guid: 'print-1', jobGuid: 'job-1', progressPct: 25, totalLayers: 200 },
    actions: { canCommand: true },
    supportsTankMixer: true,
  });
});

// Columns are the printer's status, the run's status, the outcome and the progress. The run's
// status wins where the two differ, as in the third row, and the printer's status decides where
// the run has none. A finished run counts as 100 %, while the others keep the 25 % they had
// reached. `finishedPrint` stays null even for a good outcome, because only a realtime source
// fills it.
test.each([
  ['FINISHED', 'FINISHED', 'finished', 100],
  ['ABORTED', 'ABORTED', 'aborted', 25],
  ['FINISHED', 'ERROR', 'error', 25],
  ['ABORTED', undefined, 'aborted', 25],
])('a REST-status printer that is %s after a run that is %s had it %s', (status, runStatus, outcome, progressPct) => {
  const printer = makeRestPrinter({ status, current_print_run: makePrintRun({ status: runStatus }) });
  expect(modelOf({}, { printer })).toMatchObject({
    status: { state: 'finished' },
    lastPrint: { name: 'Bracket', outcome, progressPct },
    finishedPrint: null,
  });
});

test('is not sure of a print whose printer fell silent', () => {
  // After 120 s without a status the last known state is kept, and only the liveness tells that it
  // may be outdated.
  const silent = { status: makePrintingStatus(), statusUpdatedAt: new Date(NOW - 120_000) };
  expect(modelOf(silent)).toMatchObject({ status: { state: 'printing' }, liveness: 'stale' });
});

// Both faults are set at once to fix their precedence: a failed subscription means offline, and
// the missing streams must then not count as degraded as well.
test('a failed subscription makes the printer offline, not loading', () => {
  expect(modelOf({ status: makeStatus(), subscriptionError: true, streamsMissing: true })).toMatchObject({
    source: 'nats',
    status: { state: 'offline', online: false },
    isRealtimeConnected: false,
    isDegraded: false,
    isInitialLoading: false,
    isLoadingLiveData: false,
    actions: { canCommand: false },
  });
});

const OPEN = makePhysicalStatus({ coverClosed: false });
const DIRTY = makePhysicalStatus({ buildPlatform: 3 });
/**
 * Only the record carries this version. A version that the printer itself reports beside its
 * status takes precedence, as the row with 1.18.0 shows.
 */
const OLD_FIRMWARE = { printer: makePrinter({ firmware_version: '1.16.9' }) };

// The rows fix the order of precedence. An outdated firmware overrules an open cover, and it also
// overrules a start that is still pending. The platform that needs confirming changes the label
// but leaves the state `ready`, whereas the open cover changes both.
test.each([
  ['a dirty platform', { physicalStatus: DIRTY }, {}, 'CONFIRM BUILD PLATFORM', 'ready'],
  ['an open cover', { physicalStatus: OPEN }, {}, 'COVER OPEN', 'not_ready'],
  ['an open cover and old firmware', { physicalStatus: OPEN }, OLD_FIRMWARE, 'NEEDS UPDATE', 'needs_update'],
  [
    'old firmware and a start',
    { physicalStatus: OPEN },
    { ...OLD_FIRMWARE, transition: { id: 1, kind: 'starting' } },
    'NEEDS UPDATE',
    'needs_update',
  ],
  [
    'firmware that was updated since the list was loaded',
    { firmwareInfo: create(FirmwareInfoSchema, { version: '1.18.0' }) },
    OLD_FIRMWARE,
    'READY TO PRINT',
    'ready',
  ],
  ['a start', {}, { transition: { id: 1, kind: 'starting' } }, 'PREPRINT', 'preprint'],
] as const)('a ready printer with %s shows %s', (_case, data, input, labelKey, state) => {
  // `data` is spread last, so a row could replace the idle status too; without one the printer
  // would not count as online.
  const model = modelOf({ status: makeStatus(), ...data }, input);
  expect(model.status).toEqual({ labelKey, state, online: true });
});

// The same transition goes in twice. While the status still says printing, the pending pause
// colours the label. Once the printer itself reports paused, its own label shows and the caller is
// told that the request can go.
test('tells when the printer has caught up with a transition', () => {
  const build = createPrinterModelBuilder(() => NOW);
  const transition = { id: 1, kind: 'pausing' } as const;
  const printing = build(inputOf({ status: makePrintingStatus() }, { transition }));
  expect([printing.model.status.labelKey, printing.isTransitionDone]).toEqual(['PAUSING', false]);
  const paused = build(inputOf({ status: makePrintingStatus({}, State.PAUSED) }, { transition }));
  expect([paused.model.status.labelKey, paused.isTransitionDone]).toEqual(['PAUSED', true]);
});

// One builder goes through a whole life of prints. With nothing seen before, the newest ended
// record is accepted at once. After `new` was seen at work, `old` on top of the history no longer
// answers for the end, so the model waits until `new` arrives there.
test('waits for the history to hold the print that has just ended', () => {
  const build = createPrinterModelBuilder(() => NOW);
  const finished = (printHistory: NatsDataState['printHistory']) =>
    build(inputOf({ status: FINISHED, jobs: [makeJob()], printHistory })).model;

  expect(finished([makePrint({ guid: 'old' })]).finishedPrint?.guid).toBe('old');
  // This result is not looked at, yet the call is needed: it makes the builder remember `new` as a
  // print whose end is still to come.
  build(inputOf({ status: makePrintingStatus({ guid: 'new' }) }));
  expect(finished([makePrint({ guid: 'old' })])).toMatchObject({ isLoadingFinishedPrint: true, finishedPrint: null });
  expect(finished([makePrint({ guid: 'new' })]).finishedPrint?.guid).toBe('new');
  // Somebody has deleted it from the history. The printer still holds it, and not the one before.
  const deleted = finished([makePrint({ guid: 'old', status: PrintStatusType.ERROR })]);
  // The remaining record says error, so the outcome `finished` proves that the remembered end of
  // `new` is used. Its guid is null because there is no record left to open.
  expect(deleted).toMatchObject({ isLoadingFinishedPrint: false, lastPrint: { outcome: 'finished', guid: null } });
  // What was seen is kept by serial, so another printer with an empty history has no print to wait
  // for.
  expect(build(inputOf({ status: FINISHED, printHistory: [] }, { serial: 'Other' })).model.isLoadingFinishedPrint).toBe(
    false,
  );
});

// In minutes after `NOW`, `old` ended at 1, `seen` started at 2 and `missed` ended at 4. Since 4
// is later than 2, `missed` must be newer than the print last seen and may answer for the finished
// status.
test('shows the print that has just ended although the phone missed all of it', () => {
  const build = createPrinterModelBuilder(() => NOW);
  const jobs = [makeJob()];
  const at = (minute: number) => timestampFromMs(NOW + minute * 60_000);
  const ended = (guid: string, minute: number) => makePrint({ guid, printFinishedDate: at(minute) });
  const seen = makePrintingStatus({ guid: 'seen', printStartDate: at(2) });
  build(inputOf({ status: seen, jobs, printHistory: [ended('old', 1)] }));
  // the one that was seen has been deleted, and the history is read before the status
  const printHistory = [ended('missed', 4), ended('old', 1)];
  // The new history arrives while the status still names `seen`. The builder must not lose
  // `missed` here, or the next input would keep waiting for a record that is gone.
  build(inputOf({ status: seen, jobs, printHistory }));
  expect(build(inputOf({ status: FINISHED, jobs, printHistory })).model.finishedPrint?.guid).toBe('missed');
});

// Start and end dates come from the printer, so they cannot be compared once its clock has jumped.
// These cases need the place in the history, and what was in it before, to tell old prints from
// new ones.
describe('a printer whose clock was set while it printed', () => {
  // Counts from `NOW`; negative values lie in the past.
  const hours = (count: number) => timestampFromMs(NOW + count * 3_600_000);
  const old = makePrint({ guid: 'old', printFinishedDate: hours(-2) });
  // Shows the builder a print at work together with a history that already holds `old`, then a
  // finished status with the history under test. The first record of the earlier history is
  // missing from the later one, as if it had been deleted in between.
  const finishedAfter = (startedAt: number, printHistory: NatsDataState['printHistory']) => {
    const build = createPrinterModelBuilder(() => NOW);
    const jobs = [makeJob()];
    const seen = makePrintingStatus({ guid: 'seen', printStartDate: hours(startedAt) });
    build(inputOf({ status: seen, jobs, printHistory: [makePrint({ guid: 'deleted since' }), old] }));
    return build(inputOf({ status: FINISHED, jobs, printHistory })).model;
  };

  test('does not show the print before while the history is on its way', () => {
    // `seen` seems to start at -26 h and `old` to end at -2 h, so by date alone `old` would pass
    // for its successor. It was in the history while `seen` printed and therefore must not be
    // shown.
    expect(finishedAfter(-26, [old])).toMatchObject({ isLoadingFinishedPrint: true, finishedPrint: null });
  });

  test('does not go back to the print before when the last one is deleted', () => {
    const build = createPrinterModelBuilder(() => NOW);
    // `last` comes first in the history although its date, -5 h, is earlier than the -2 h of
    // `old`. Position decides which is newest, not the date.
    const last = makePrint({ guid: 'last', status: PrintStatusType.ABORTED, printFinishedDate: hours(-5) });
    const after = (printHistory: NatsDataState['printHistory']) =>
      build(inputOf({ status: FINISHED, jobs: [makeJob()], printHistory })).model.lastPrint;
    expect(after([last, old])).toMatchObject({ outcome: 'aborted', guid: 'last' });
    // `old` now leads the list and has the later date, but the remembered outcome `aborted` stays
    // and loses only its guid.
    expect(after([old])).toMatchObject({ outcome: 'aborted', guid: null });
  });

  test('shows the later print that the phone missed', () => {
    const ended = (guid: string, at: number) => makePrint({ guid, printFinishedDate: hours(at) });
    // The start at +5 h lies after both ends, at -0.5 h and -1 h, so dates would rule out
    // `missed`. Its place above `seen` shows that it came later.
    const model = finishedAfter(5, [ended('missed', -0.5), ended('seen', -1), old]);
    expect(model).toMatchObject({ isLoadingFinishedPrint: false, finishedPrint: { guid: 'missed' } });
  });
});

describe('a printer that says "finished" and still names its print', () => {
  const { FINISHED: DONE, ABORTED, PRINTING } = PrintStatusType;
  // The status says finished but still carries the details of its print, with a minute left. The
  // state alone does not prove the end, so the history has to confirm it.
  const named = makePrintingStatus({ printTimeRemainingMs: 60_000 }, State.FINISHED);
  const said = (status: PrintStatusType) => ({ jobs: [makeJob()], printHistory: [makePrint({ status })] });

  // Columns after the status are the record's status, the expected active print and the expected
  // last print. In the last row the history is ahead of the printer: while the state is still
  // aborting, the print stays active although its record has ended.
  test.each([
    ['has ended when the history says so', named, DONE, null, { outcome: 'finished', guid: 'print-1' }],
    ['has aborted it, too', named, ABORTED, null, { outcome: 'aborted', guid: 'print-1' }],
    ['waits for the history', named, PRINTING, { guid: 'print-1' }, null],
    ['is not done while it aborts', makePrintingStatus({}, State.ABORTING), ABORTED, { guid: 'print-1' }, null],
  ])('%s', (_case, status, inHistory, activePrint, lastPrint) => {
    const model = modelOf({ status, ...said(inHistory) });
    // The loading flag is true only in the row whose record still says printing, where the
    // finished state has no confirmed end yet.
    expect({ ...model, isWaiting: model.isLoadingFinishedPrint }).toMatchObject({
      activePrint,
      lastPrint,
      isWaiting: inHistory === PRINTING,
    });
  });

  // The first input lets the builder learn the end from the history. When the record then
  // disappears, the status that still names the print must not bring it back as active. A new guid
  // ends this.
  test('is done with it also when somebody deletes it, until it prints again', () => {
    const build = createPrinterModelBuilder(() => NOW);
    build(inputOf({ status: named, ...said(ABORTED) }));
    const deleted = build(inputOf({ status: named, jobs: [makeJob()], printHistory: [] })).model;
    expect(deleted).toMatchObject({ activePrint: null, lastPrint: { outcome: 'aborted', guid: null } });
    const next = build(inputOf({ status: makePrintingStatus({ guid: 'next' }), printHistory: [] })).model;
    expect(next.activePrint?.guid).toBe('next');
  });

  // The old print is still named by a finished status, so it must not be taken as proof that the
  // start has gone through. With a record that says PRINTING the old print even counts as active,
  // and the transition still has to stay pending.
  test.each([DONE, PRINTING])('shows the print that the user has started since: %p', (inHistory) => {
    const print = { ...modelOf({ status: makePrintingStatus() }).activePrint!, name: 'Next', guid: null };
    const transition = { id: 1, kind: 'starting', print } as const;
    const { model, isTransitionDone } = createPrinterModelBuilder(() => NOW)(
      inputOf({ status: named, ...said(inHistory) }, { transition }),
    );
    expect(model).toMatchObject({ status: { state: 'preprint' }, activePrint: { name: 'Next' } });
    expect(isTransitionDone).toBe(false);
  });
});

// A failed print is a last print but never a `finishedPrint`. It disappears as soon as the state
// is no longer finished, even though the history still holds it.
test('keeps a print that ended too early until the printer goes on', () => {
  const printHistory = [makePrint({ status: PrintStatusType.ERROR })];
  const data = { jobs: [makeJob()], printQueue: [], printHistory };
  const ended = modelOf({ ...data, status: FINISHED });
  expect(ended).toMatchObject({ lastPrint: { name: 'Bracket', outcome: 'error' }, finishedPrint: null });
  expect(modelOf({ ...data, status: makeStatus() }).lastPrint).toBeNull();
});

// Loading needs an unknown queue and nothing else to show. A queue with items stays unknown until
// the jobs are there, while an empty queue needs no jobs. A running print or missing streams also
// end the wait, the latter because an answer may not come.
test.each([
  [{ status: makeStatus() }, 'unknown', true],
  [{ status: makeStatus(), printQueue: [makeQueueItem()] }, 'unknown', true],
  [{ status: makeStatus(), printQueue: [makeQueueItem()], jobs: [makeJob()] }, 'filled', false],
  [{ status: makeStatus(), printQueue: [] }, 'empty', false],
  [{ status: makePrintingStatus() }, 'unknown', false],
  [{ status: makeStatus(), streamsMissing: true }, 'unknown', false],
])('waits for the next print while the queue is on its way: %#', (data, queueState, isLoadingNextPrint) => {
  expect(modelOf(data)).toMatchObject({ queueState, isLoadingNextPrint });
});

// Without a status the kept versions might be outdated, so they are withheld. The spaces around
// 1.18.0 check that the offered version is trimmed.
test('reads the firmware only beside a status', () => {
  const data = {
    firmwareInfo: create(FirmwareInfoSchema, { version: '1.17.0' }),
    firmwareUpdateAvailability: create(FirmwareUpdateSchema, { version: ' 1.18.0 ', isCheckInProgress: true }),
  };
  const nothing = { currentVersion: null, availableVersion: null, isCheckInProgress: false, updateInProgress: null };
  expect(modelOf(data).firmware).toMatchObject(nothing);
  expect(modelOf({ ...data, status: makeStatus() }).firmware).toMatchObject({
    currentVersion: '1.17.0',
    availableVersion: '1.18.0',
    isCheckInProgress: true,
    updateInProgress: null,
  });
});

// These printers may never send a status, so the record has to speak for them, but only for as
// long as they are silent.
describe('a printer with firmware too old for the live link', () => {
  const printer = (status: Partial<NonNullable<SkyhubPrinter['printer_status']>>) =>
    makePrinter({ firmware_version: '1.16.9-0', printer_status: status });
  const isPrinting = { status: 'PRINTING', current_print_run: makePrintRun() };

  // The demand for an update replaces the label of an idle or finished printer. It leaves PRINTING
  // and OFFLINE alone, so a running print remains visible.
  test.each([
    ['is at work', isPrinting, 'PRINTING', { guid: 'run-1', remainingTimeMs: 90_000 }],
    ['is idle', { status: 'IDLE' }, 'NEEDS UPDATE', null],
    ['has finished', { status: 'FINISHED' }, 'NEEDS UPDATE', null],
    ['cannot be reached by the service either', { status: 'OFFLINE' }, 'OFFLINE', null],
  ])('is known by its record when it %s and says nothing itself', (_case, status, labelKey, activePrint) => {
    // Silence comes in three forms: nothing yet, a failed subscription and missing streams. None
    // may show as loading or degraded, since the record already gives an answer.
    const silence: Partial<NatsDataState>[] = [{}, { subscriptionError: true }, { streamsMissing: true }];
    for (const data of silence)
      expect(modelOf(data, { printer: printer(status) })).toMatchObject({
        source: 'skyhub',
        status: { labelKey },
        activePrint,
        isInitialLoading: false,
        isDegraded: false,
        firmware: { currentVersion: '1.16.9-0', isUpdateRequired: true },
      });
  });

  test('speaks for itself when it can', () => {
    // The record says PRINTING and has a run, but a single status from the printer switches the
    // source, so that run is no longer shown.
    const model = modelOf({ status: makeStatus() }, { printer: printer(isPrinting) });
    expect(model).toMatchObject({ source: 'nats', status: { labelKey: 'NEEDS UPDATE' }, activePrint: null });
  });
});

// Only the display name changes; the canonical id stays that of the base type, so lookups by id go
// on working.
test('names the medical edition by its own name', () => {
  const printer = makePrinter({ printer_status: { printer_capabilities: ['BiocompatibleMaterials'] } });
  expect(modelOf({}, { printer }).deviceInfo.printerTypeInfo).toMatchObject({
    displayName: 'Tavo Cielo Med',
    canonicalId: 'CIEL-1',
  });
});

// The printer's own alias normally wins over the record. It gives way only when it equals the
// former alias, which shows that the printer has not yet taken on the new name.
test('calls a renamed printer by its new name, whatever it still says itself', () => {
  const data = { deviceInfo: create(DeviceInfoSchema, { deviceAlias: 'Left' }) };
  const printer = makePrinter({ alias: 'Right' });
  expect(modelOf(data, { printer }).deviceInfo.displayName).toBe('Left');
  expect(modelOf(data, { printer, formerAlias: 'Left' }).deviceInfo.displayName).toBe('Right');
});

// The count covers both slots, while the list holds only the filled one. That one keeps its index
// 1, so it is still drawn in its true place.
test('counts the empty cartridge slots', () => {
  const empty = { cartridge: { case: 'cartridgeNotInserted' as const, value: {} } };
  const physicalStatus = makePhysicalStatus({ cartridges: [empty, ...makePhysicalStatus().cartridges] });
  expect(modelOf({ physicalStatus })).toMatchObject({ numCartridgeSlots: 2, cartridgeSlots: [{ index: 1 }] });
});

describe('when only the status changes', () => {
  const jobs = [makeJob(), makeJob({ guid: 'job-2' })];
  // The lists are created once and shared by all inputs. New lists with the same content would
  // hide whether the builder reuses earlier results.
  const data = {
    jobs,
    printQueue: [makeQueueItem('job-2')],
    printHistory: [makePrint()],
    physicalStatus: makePhysicalStatus(),
  };
  const printing = (printTimeElapsedMs: number) =>
    inputOf({ ...data, status: makePrintingStatus({ printTimeElapsedMs }) });

  test('keeps all else as it was', () => {
    const build = createPrinterModelBuilder(() => NOW);
    const before = build(printing(1000)).model;
    const after = build(printing(2000)).model;
    // The elapsed time is part of the active print, so this object has to change.
    expect(after.activePrint).not.toBe(before.activePrint);
    const others = ['cartridgeSlots', 'tank', 'nextPrint', 'deviceInfo', 'firmware', 'actions', 'status'] as const;
    others.forEach((part) => expect(after[part]).toBe(before[part]));
    // The input is built anew with equal content, so this checks that the whole model is reused by
    // comparing values.
    expect(build(printing(2000)).model).toBe(after);
  });

  test('does not walk through the jobs, the queue and the history again', () => {
    const build = createPrinterModelBuilder(() => NOW);
    build(printing(1000));
    // The spies go on after the first build, whose walks are expected. Only what the second build
    // does is counted.
    const walks = [jobs, data.printQueue].map((list) => jest.spyOn(list as unknown[], 'find'));
    build(printing(2000));
    walks.forEach((walk) => expect(walk).not.toHaveBeenCalled());
  });
});
