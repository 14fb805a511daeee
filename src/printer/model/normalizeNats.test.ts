import { create } from '@bufbuild/protobuf';
import { timestampFromDate } from '@bufbuild/protobuf/wkt';

import { ActiveNotificationEventsSchema } from '../../protocol/velmarin/devlane/shared/v1/active_notification_events_pb';
import { DeviceInfoSchema } from '../../protocol/velmarin/devlane/shared/v1/device_info_pb';
import { JobCompatibilitySeverity as Severity } from '../../protocol/velmarin/devlane/shared/v1/job_compatibility_pb';
import { PrintStatusType } from '../../protocol/velmarin/devlane/shared/v1/print_status_types_pb';
import { Resolution } from '../../protocol/velmarin/devlane/shared/v1/resolution_pb';
import { UserSchema } from '../../protocol/velmarin/devlane/shared/v1/user_pb';
import { Status_UserFacingState as UserFacingState } from '../../protocol/velmarin/devlane/tavocielo/v1/status_pb';
import { DeviceAppearanceSchema } from '../../protocol/velmarin/devlane/tavonook/v1/device_appearance_pb';
import { makeJob, makePhysicalStatus, makePrint, makeQueueItem, makeStatus } from './makers';
import { OFFLINE_STATUS } from './normalizedStatus';
import {
  type NatsReportedInput,
  normalizeAppearanceFromNats,
  normalizeDeviceInfoFromNats,
  normalizeFirmwareUpdateFromNats,
  normalizeReadinessFromNats,
  normalizeReportedFromNats,
  normalizeStatusFromNats,
} from './normalizeNats';
import {
  natsPrintResult,
  natsUserDisplayName,
  normalizeActivePrintFromNats,
  normalizeLastPrintFromNats,
  normalizeNextPrintFromNats,
  queueItemGuidForJob,
  queueItemStartBlock,
} from './normalizeNatsPrints';

test.each([
  [1, 'NOT READY', 'not_ready'],
  [2, 'READY TO PRINT', 'ready'],
  [3, 'PRINTING', 'printing'],
  [4, 'FINISHED', 'finished'],
  [5, 'PREPRINT', 'preprint'],
  [6, 'PAUSING', 'pausing'],
  [7, 'PAUSED', 'paused'],
  [8, 'CHECK PRINTER', 'error'],
  [9, 'MAINTENANCE', 'maintenance'],
  [10, 'UPDATING', 'updating'],
  [11, 'ABORTING', 'aborting'],
  [12, 'INITIALIZING', 'initializing'],
  [13, 'OFFLINE', 'offline'],
])('shows the user-facing state %i as %s', (userFacingState, labelKey, state) => {
  expect(normalizeStatusFromNats(makeStatus({ userFacingState }))).toEqual({ labelKey, state, online: true });
});

test('counts a printer that names no state as offline', () => {
  expect(normalizeStatusFromNats(makeStatus({ userFacingState: 0 }))).toBe(OFFLINE_STATUS);
  expect(normalizeStatusFromNats(null)).toBeNull();
});

const EVENTS = create(ActiveNotificationEventsSchema, {
  warnings: [
    { notificationEvent: { id: 'w1', title: 'Low resin' } },
    { notificationEvent: { id: '', title: 'Nameless' } },
    {},
  ],
  resolutionRequests: [
    {
      notificationEvent: {
        id: 'r1',
        title: 'Debris',
        errorCode: 17,
        categories: [1],
        infoUrl: { case: 'infoUrlAvailable', value: 'https://help.example/17' },
        confirmationMessage: { case: 'confirmationMessageNotAvailable', value: {} },
      },
      options: [Resolution.RETRY, Resolution.ABORT],
    },
  ],
  confirmationRequests: [{ notificationEvent: { id: 'c1' } }],
});

function report(input: Partial<NatsReportedInput>) {
  return normalizeReportedFromNats({
    status: null,
    physicalStatus: null,
    notificationEvents: null,
    activePrint: null,
    job: null,
    printGuid: null,
    hasConnectionError: false,
    ...input,
  });
}

test('lists the requests before the warnings and drops what has no id', () => {
  expect(report({ status: makeStatus(), notificationEvents: EVENTS }).notificationEvents).toEqual([
    {
      key: 'r1',
      type: 'resolutionRequest',
      title: 'Debris',
      message: '',
      errorCode: 17,
      isError: true,
      infoUrl: 'https://help.example/17',
      confirmationMessage: null,
      isDebris: true,
      options: [Resolution.RETRY, Resolution.ABORT],
    },
    {
      key: 'w1',
      type: 'notification',
      title: 'Low resin',
      message: '',
      errorCode: 0,
      isError: false,
      infoUrl: null,
      confirmationMessage: null,
      isDebris: false,
    },
  ]);
});

test.each([
  ['a calibration', { status: makeStatus({ state: { case: 'stateLeveling', value: {} } }) }, ['w1']],
  ['a firmware update', { status: makeStatus({ state: { case: 'stateFirmwareUpdate', value: {} } }) }, ['r1', 'w1']],
  ['no named state', { status: makeStatus({ state: { case: undefined } }) }, ['r1', 'w1']],
  ['no status yet', {}, ['r1', 'w1']],
  ['an offline status', { status: makeStatus({ userFacingState: 0 }) }, []],
  ['a connection error', { status: makeStatus(), hasConnectionError: true }, []],
])('with %s shows the events %p', (_case, input, keys) => {
  expect(report({ ...input, notificationEvents: EVENTS }).notificationEvents.map(({ key }) => key)).toEqual(keys);
});

test('still tells of the print when the connection fails', () => {
  const reported = report({ status: makeStatus(), activePrint: makePrint(), hasConnectionError: true });
  expect(reported.status).toBe(OFFLINE_STATUS);
  expect(reported.activePrint).not.toBeNull();
});

const UNKNOWN_STATUS = 99 as PrintStatusType;

test('reads a print with its job', () => {
  const print = makePrint({
    status: PrintStatusType.PAUSED,
    jobGuid: 'other',
    currentlyPrintingLayerState: { case: 'currentlyPrintingLayer', value: 199 },
    printTimeRemainingMs: 0,
    layerTimeElapsedMs: 4000,
    printStartDate: timestampFromDate(new Date('2026-03-01T11:00:00Z')),
  });
  const names = [' ', ' Ada L '].map((formalityDefaultLengthDefault) => ({ formalityDefaultLengthDefault }));
  const user = { username: 'ada', names };
  const job = makeJob({ name: '', userCustomLabel: 'For Ada', materialName: 'House grey', models: [{}, {}], user });
  expect(normalizeActivePrintFromNats(print, job, 'print-1')).toEqual({
    name: 'For Ada',
    material: 'House grey',
    quantityMl: 42,
    userDisplayName: 'Ada L',
    username: 'ada',
    layerThicknessMm: 0.1,
    totalLayers: 200,
    totalDurationMs: 7_200_000,
    modelsCount: 2,
    printSettingsName: null,
    outcome: 'paused',
    guid: 'print-1',
    jobGuid: 'job-1',
    currentLayer: 200,
    progressPct: 99.5,
    remainingTimeMs: 0,
    elapsedTimeMs: null,
    layerTimeElapsedMs: 4000,
    totalLayerTimeEstimatedMs: null,
    startedAt: new Date('2026-03-01T11:00:00Z'),
    thumbnailUri: null,
  });
});

test('an unset guid is no guid', () => {
  const print = normalizeActivePrintFromNats(makePrint({ jobGuid: '', status: UNKNOWN_STATUS }), null, '');
  expect(print).toMatchObject({ guid: null, jobGuid: null, name: '', totalLayers: 0, outcome: null });
});

test('names a user only by a name that says something', () => {
  expect(natsUserDisplayName(create(UserSchema, { names: [{ formalityDefaultLengthDefault: '  ' }] }))).toBeNull();
});

const MATERIAL = 14942211;
const BUSY = 14942210;

test.each([
  ['no verdict', undefined, 'ready', undefined, null, null],
  ['no verdict on a printer that is not ready', undefined, 'not_ready', false, 'printerNotReady', null],
  ['no issue', [], 'ready', true, null, null],
  ['no issue on a printer that updates', [], null, false, null, null],
  ['an unknown error', [{ errorCode: 5, severity: Severity.ERROR }], 'ready', false, null, null],
  [
    'two errors',
    [
      { errorCode: BUSY, severity: Severity.ERROR },
      { errorCode: MATERIAL, severity: Severity.ERROR },
    ],
    null,
    false,
    'materialMismatch',
    null,
  ],
  ['the bare material code', [{ errorCode: 323, severity: Severity.ERROR }], 'ready', false, 'materialMismatch', null],
  [
    'an error on a printer that is not ready',
    [{ errorCode: MATERIAL, severity: Severity.ERROR }],
    'not_ready',
    false,
    'printerNotReady',
    null,
  ],
  [
    'a warning and a hint',
    [
      { errorCode: BUSY, severity: Severity.WARNING },
      { errorCode: MATERIAL, severity: Severity.INFO },
    ],
    'needs_confirmation',
    true,
    null,
    'printerBusy',
  ],
] as const)('with %s a queued job may start: %#', (_case, issues, readiness, canStart, reason, warning) => {
  const block = queueItemStartBlock(makeQueueItem('job-1', issues && [...issues]), makeJob(), readiness);
  expect(block).toMatchObject({ canStart, reason, warning });
});

test.each([
  ['Loaded (VMEVBK04), needs (VMEVGR05)', '', 'Everyday Black V4', 'Everyday Grey V5'],
  ['Loaded (VMEVBK04), needs (VMEVGR05)', 'VMEVWH05', 'Everyday Black V4', 'Everyday White V5'],
  ['Loaded (), needs (ZZ)', '', null, 'ZZ'],
  ['wrong material', 'VMEVWH05', null, 'Everyday White V5'],
  ['wrong material', '', null, null],
])('names the materials of "%s" for a job of %p', (details, materialCode, loadedName, requiredName) => {
  const item = makeQueueItem('job-1', [{ errorCode: MATERIAL, severity: Severity.ERROR, details }]);
  const { materialMismatch } = queueItemStartBlock(item, makeJob({ materialCode }), 'ready');
  expect(materialMismatch).toEqual({ loadedName, requiredName });
});

test('takes the first queue item that names a job, even before the job is known', () => {
  const queue = [makeQueueItem(''), makeQueueItem('job-2'), makeQueueItem('job-1')];
  expect(normalizeNextPrintFromNats(queue, [makeJob()], 'ready')).toMatchObject({ jobGuid: 'job-2', name: '' });
  expect(normalizeNextPrintFromNats([makeQueueItem('')], [], null)).toBeNull();
  expect(queueItemGuidForJob(queue, 'job-1')).toBe('item-job-1');
  expect(queueItemGuidForJob(queue, '')).toBeUndefined();
});

test('reads how the newest print of the history ended', () => {
  const finished = makePrint({
    userSuccessVote: { case: 'userSuccessVotePresent', value: false },
    printTimeElapsedMs: 5000,
  });
  expect(normalizeLastPrintFromNats(finished, [makeJob()])).toMatchObject({
    outcome: 'finished',
    name: 'Bracket',
    guid: 'print-1',
    jobGuid: 'job-1',
    successVote: 'FAILURE',
    totalLayers: 200,
    currentLayer: 200,
    progressPct: 100,
    elapsedMs: 5000,
    totalDurationMs: 7_200_000,
    startedAt: null,
  });
  const failed = makePrint({
    status: PrintStatusType.ERROR,
    currentlyPrintingLayerState: { case: 'currentlyPrintingLayer', value: 49 },
    printTimeElapsedMs: 1000,
    printTimeRemainingMs: 3000,
  });
  expect(normalizeLastPrintFromNats(failed, [makeJob()])).toMatchObject({
    outcome: 'error',
    currentLayer: 50,
    totalLayers: 200,
    progressPct: 25,
  });
  expect(normalizeLastPrintFromNats(makePrint({ status: PrintStatusType.PRINTING }), [])).toBeNull();
  expect(normalizeLastPrintFromNats(makePrint({ jobGuid: '' }), [makeJob({ guid: '' })])?.name).toBe('');
});

test('lets the vote that was just given win over the recorded one', () => {
  const print = makePrint({ userSuccessVote: { case: 'userSuccessVotePresent', value: false } });
  expect(natsPrintResult(print)).toBe('failed');
  expect(natsPrintResult(print, 'SUCCESS')).toBe('successful');
  expect(natsPrintResult(makePrint({ status: UNKNOWN_STATUS }), 'SUCCESS')).toBeNull();
});

test.each([
  ['substateReadyToPrint', 'ready'],
  ['substateNeedsUserConfirmationToPrint', 'needs_confirmation'],
  ['substateNotReadyToPrint', 'not_ready'],
] as const)('reads the idle substate %s as %s', (substate, readiness) => {
  const state = { case: 'stateIdle', value: { substate: { case: substate, value: {} } } } as const;
  expect(normalizeReadinessFromNats(makeStatus({ state }))).toBe(readiness);
});

test.each([
  [UserFacingState.READY, 'stateIdle', 'ready'],
  [UserFacingState.NOT_READY, 'stateIdle', 'not_ready'],
  [UserFacingState.FINISHED, 'stateIdle', null],
  [UserFacingState.READY, 'statePrint', null],
  [UserFacingState.READY, 'stateFirmwareUpdate', null],
  [UserFacingState.READY, 'stateLogUpload', null],
  [UserFacingState.READY, 'stateError', null],
  [UserFacingState.READY, undefined, null],
] as const)('without a substate, a printer that calls itself %p in its state %p is %p', (name, state, readiness) => {
  const status = makeStatus({ userFacingState: name, state: { case: state, value: {} } as never });
  expect(normalizeReadinessFromNats(status)).toBe(readiness);
});

test.each([
  [0.456, 46],
  [0.125, 13],
  [1.2, 100],
  [-1, 0],
])('shows an update at %p as %p percent', (progress, progressPct) => {
  const status = makeStatus({ state: { case: 'stateFirmwareUpdate', value: { progress } } });
  expect(normalizeFirmwareUpdateFromNats(status, '')).toEqual({ targetVersion: null, progressPct });
});

test('names a device by its alias, then by its default alias, then by its serial', () => {
  const nameOf = (init: object) => normalizeDeviceInfoFromNats(create(DeviceInfoSchema, init), 'S1');
  expect(nameOf({ deviceAlias: 'A', defaultDeviceAlias: 'D' })).toMatchObject({ displayName: 'A', alias: 'A' });
  expect(nameOf({ defaultDeviceAlias: 'D' })).toMatchObject({ displayName: 'D', alias: null, serial: 'S1' });
  expect(nameOf({ machineTypeId: 'WREN-1-0' })).toMatchObject({
    displayName: 'S1',
    printerTypeInfo: { displayName: 'Tavo Nook' },
  });
});

test.each([
  [' #a1b2c3 ', '#A1B2C3'],
  ['#a1b2c', null],
  ['a1b2c3', null],
  ['', null],
])('reads the shell colour %p as %p', (shellColorHex, color) => {
  const appearance = create(DeviceAppearanceSchema, { isVanguardEdition: true, shellColorHex });
  expect(normalizeAppearanceFromNats(appearance)).toEqual({ vanguardEdition: true, shellColorHex: color });
});

test('reads the consumables of the physical status', () => {
  expect(report({ physicalStatus: makePhysicalStatus() })).toMatchObject({
    cartridgeSlots: [{ index: 0 }],
    tank: { tankTypeName: 'V1' },
    buildPlatform: 'clean',
  });
});
